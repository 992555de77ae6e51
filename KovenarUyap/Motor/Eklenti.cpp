#include "KovenarUyap/Motor/WebEngineMotoru.h"

#include <QQuickWindow>
#include <QScopeGuard>

#include <cstdio>

namespace kovenar::uyap {

class WebEngineEklentisi final : public QObject, public SayfaMotoruEklentisi
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID KOVENAR_SAYFA_MOTORU)
    Q_INTERFACES(kovenar::uyap::SayfaMotoruEklentisi)

public:
    std::unique_ptr<SayfaMotoru> olustur(WebOturumuTuru tur, SayfaMotoruDinleyicisi& dinleyici) override
    {
        if (std::exchange(basladi_, true))
            return std::make_unique<WebEngineMotoru>(tur, dinleyici);
        // The program has no GL context.
        QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
        // While it starts, the engine tells the terminal all its settings.
        const auto onceki =
            qInstallMessageHandler([](QtMsgType duzey, const QMessageLogContext&, const QString& ileti) {
                if (duzey == QtCriticalMsg || duzey == QtFatalMsg)
                    std::fprintf(stderr, "%s\n", qPrintable(ileti));
            });
        const auto geriAl = qScopeGuard([onceki] { qInstallMessageHandler(onceki); });
        return std::make_unique<WebEngineMotoru>(tur, dinleyici);
    }

private:
    bool basladi_ = false;
};

} // namespace kovenar::uyap

#include "Eklenti.moc"
