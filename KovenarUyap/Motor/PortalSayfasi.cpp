#include "KovenarUyap/Motor/PortalSayfasi.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarUyap/WebOturumu/SayfaMotoru.h"

#include <QApplication>
#include <QAuthenticator>
#include <QFileDialog>
#include <QInputDialog>
#include <QLabel>
#include <QMessageBox>
#include <QPushButton>
#include <QTimer>
#include <QWebEngineFileSystemAccessRequest>
#include <QWebEngineFullScreenRequest>
#include <QWebEngineProfile>
#include <QWebEngineQuotaRequest>
#include <QWebEngineRegisterProtocolHandlerRequest>
#include <QWebEngineView>
#include <QWindow>

namespace kovenar::uyap {

namespace {

QString baslik(const QUrl& koken)
{
    return koken.host() + u" — Kovenar"_s;
}

// While a page waits for its answer, the engine serves no other page either, a payment's included. Nobody
// there means no.
void sinirla(QDialog& soru)
{
    QTimer::singleShot(60'000, &soru, &QDialog::reject);
}

} // namespace

bool AcikSorular::calistir(QDialog& soru, QWidget& pencere)
{
    if (kapaninca_)
        return false;
    soru.setWindowModality(Qt::WindowModal);
    soru.winId();
    soru.windowHandle()->setTransientParent(pencere.window()->windowHandle());
    sorular_.push_back(&soru);
    const bool tamam = soru.exec() == QDialog::Accepted;
    std::erase(sorular_, &soru);
    if (kapaninca_ && sorular_.empty())
        kapaninca_();
    return tamam;
}

void AcikSorular::kapat(std::function<void()> kapaninca)
{
    kapaninca_ = std::move(kapaninca);
    if (sorular_.empty())
        kapaninca_();
    for (auto* soru : std::vector(sorular_))
        soru->reject();
}

PortalSayfasi::PortalSayfasi(QWebEngineProfile* profil, AcikSorular& sorular, QObject* ust)
    : QWebEnginePage(profil, ust)
    , sorular_(sorular)
{
#if QT_VERSION >= QT_VERSION_CHECK(6, 8, 0)
    connect(this, &QWebEnginePage::permissionRequested, this,
            [](const QWebEnginePermission& izin) { izin.deny(); });
#else
    connect(this, &QWebEnginePage::featurePermissionRequested, this,
            [this](const QUrl& koken, Feature ozellik) {
                setFeaturePermission(koken, ozellik, PermissionDeniedByUser);
            });
#endif
    // Left unanswered, a challenge makes the engine repeat the request dozens of times.
    connect(this, &QWebEnginePage::authenticationRequired, this,
            [](const QUrl&, QAuthenticator* yanit) { *yanit = QAuthenticator(); });
    connect(this, &QWebEnginePage::proxyAuthenticationRequired, this, &PortalSayfasi::vekileYanitla);
    connect(this, &QWebEnginePage::fullScreenRequested, this,
            [](QWebEngineFullScreenRequest istek) { istek.reject(); });
    connect(this, &QWebEnginePage::quotaRequested, this,
            [](QWebEngineQuotaRequest istek) { istek.reject(); });
    connect(this, &QWebEnginePage::registerProtocolHandlerRequested, this,
            [](QWebEngineRegisterProtocolHandlerRequest istek) { istek.reject(); });
    connect(this, &QWebEnginePage::fileSystemAccessRequested, this,
            [](QWebEngineFileSystemAccessRequest istek) { istek.reject(); });
}

void PortalSayfasi::vekileYanitla(const QUrl& adres, QAuthenticator* yanit)
{
    *yanit = QAuthenticator();
    const QStringList kimlik = qApp->property(vekilKimligi).toStringList();
    // Asked for the same address again, it has refused them.
    if (kimlik.value(0).isEmpty() || vekileSorulanlar_.remove(adres))
        return;
    vekileSorulanlar_.insert(adres);
    yanit->setUser(kimlik[0]);
    yanit->setPassword(kimlik[1]);
}

bool PortalSayfasi::gosteriliyor() const
{
    const auto* gorunum = QWebEngineView::forPage(this);
    return gorunum && gorunum->isVisible();
}

// Every further window is a child of the session's own view, so it ends with it.
QWebEnginePage* PortalSayfasi::createWindow(WebWindowType)
{
    if (!gosteriliyor())
        return nullptr;
    auto* gorunum = QWebEngineView::forPage(this);
    auto* ana = qobject_cast<QWebEngineView*>(gorunum->parentWidget());
    auto* pencere = new QWebEngineView(ana ? ana : gorunum);
    pencere->setWindowFlags(Qt::Window);
    pencere->setAttribute(Qt::WA_DeleteOnClose);
    auto* sayfa = new PortalSayfasi(profile(), sorular_, pencere);
    pencere->setPage(sayfa);
    connect(sayfa, &QWebEnginePage::windowCloseRequested, pencere, &QWidget::close);
    connect(sayfa, &QWebEnginePage::titleChanged, pencere, &QWidget::setWindowTitle);
    pencere->resize(gorunum->size());
    pencere->show();
    return sayfa;
}

QStringList PortalSayfasi::chooseFiles(FileSelectionMode kip, const QStringList&, const QStringList& turler)
{
    if (!gosteriliyor())
        return {};
    QFileDialog soru;
    soru.setFileMode(kip == FileSelectOpenMultiple ? QFileDialog::ExistingFiles
                     : kip == FileSelectOpen       ? QFileDialog::ExistingFile
                     : kip == FileSelectSave       ? QFileDialog::AnyFile
                                                   : QFileDialog::Directory);
    if (kip == FileSelectSave)
        soru.setAcceptMode(QFileDialog::AcceptSave);
    QStringList mimeTurleri;
    for (const auto& tur : turler) {
        if (tur.contains(u'/'))
            mimeTurleri.append(tur);
    }
    if (!mimeTurleri.isEmpty())
        soru.setMimeTypeFilters(mimeTurleri << u"application/octet-stream"_s);
    return sor(soru) ? soru.selectedFiles() : QStringList();
}

void PortalSayfasi::javaScriptAlert(const QUrl& koken, const QString& ileti)
{
    if (!gosteriliyor())
        return;
    // The page doesn't wait for it.
    if (!uyari_) {
        uyari_ = new QMessageBox(QMessageBox::Information, baslik(koken), ileti, QMessageBox::Ok,
                                 QWebEngineView::forPage(this));
        uyari_->setAttribute(Qt::WA_DeleteOnClose);
        uyari_->setTextFormat(Qt::PlainText);
        uyari_->open();
    } else if (!uyari_->text().contains(ileti)) {
        uyari_->setText(uyari_->text() + u"\n\n"_s + ileti);
    }
}

bool PortalSayfasi::javaScriptConfirm(const QUrl& koken, const QString& ileti)
{
    QMessageBox soru(QMessageBox::Question, baslik(koken), ileti);
    soru.setTextFormat(Qt::PlainText);
    soru.addButton(u"Vazgeç"_s, QMessageBox::RejectRole);
    const QPushButton* tamam = soru.addButton(u"Tamam"_s, QMessageBox::AcceptRole);
    sinirla(soru);
    sor(soru);
    return soru.clickedButton() == tamam;
}

bool PortalSayfasi::javaScriptPrompt(const QUrl& koken, const QString& ileti, const QString& varsayilan,
                                     QString* sonuc)
{
    QInputDialog soru;
    soru.setWindowTitle(baslik(koken));
    soru.setLabelText(ileti);
    for (auto* etiket : soru.findChildren<QLabel*>())
        etiket->setTextFormat(Qt::PlainText);
    soru.setTextValue(varsayilan);
    soru.setOkButtonText(u"Tamam"_s);
    soru.setCancelButtonText(u"Vazgeç"_s);
    sinirla(soru);
    if (!sor(soru))
        return false;
    *sonuc = soru.textValue();
    return true;
}

bool PortalSayfasi::sor(QDialog& soru)
{
    return gosteriliyor() && sorular_.calistir(soru, *QWebEngineView::forPage(this));
}

} // namespace kovenar::uyap
