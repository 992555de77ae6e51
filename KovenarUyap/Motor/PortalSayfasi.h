#pragma once

#include <QPointer>
#include <QSet>
#include <QUrl>
#include <QWebEnginePage>

#include <functional>
#include <vector>

class QDialog;
class QMessageBox;

namespace kovenar::uyap {

// The dialogs that the pages of one session have open. The engine wants its answers at once, so they run
// a nested event loop, and the session's pages must stay until it is left.
class AcikSorular
{
public:
    bool calistir(QDialog& soru, QWidget& pencere);
    // Refuses what is open; calls the function when no loop is left.
    void kapat(std::function<void()> kapaninca);

private:
    std::vector<QDialog*> sorular_;
    std::function<void()> kapaninca_;
};

// A page in front of which there may be nobody: its dialogs, new windows and downloads exist only while
// its window is shown, and it gets no permissions.
class PortalSayfasi final : public QWebEnginePage
{
    Q_OBJECT

public:
    PortalSayfasi(QWebEngineProfile* profil, AcikSorular& sorular, QObject* ust = nullptr);

    bool gosteriliyor() const;

protected:
    QWebEnginePage* createWindow(WebWindowType tur) override;
    QStringList chooseFiles(FileSelectionMode kip, const QStringList& eskiler,
                            const QStringList& turler) override;
    void javaScriptAlert(const QUrl& koken, const QString& ileti) override;
    bool javaScriptConfirm(const QUrl& koken, const QString& ileti) override;
    bool javaScriptPrompt(const QUrl& koken, const QString& ileti, const QString& varsayilan,
                          QString* sonuc) override;
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString&, int, const QString&) override
    {}

private:
    bool sor(QDialog& soru);
    void vekileYanitla(const QUrl& adres, QAuthenticator* yanit);

    AcikSorular& sorular_;
    QSet<QUrl> vekileSorulanlar_;
    QPointer<QMessageBox> uyari_;
};

} // namespace kovenar::uyap
