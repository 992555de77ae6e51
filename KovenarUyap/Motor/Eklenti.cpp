#include "KovenarUyap/Motor/WebEngineMotoru.h"

namespace kovenar::uyap {

class WebEngineEklentisi final : public QObject, public SayfaMotoruEklentisi
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID KOVENAR_SAYFA_MOTORU)
    Q_INTERFACES(kovenar::uyap::SayfaMotoruEklentisi)

public:
    std::unique_ptr<SayfaMotoru> olustur(WebOturumuTuru tur, SayfaMotoruDinleyicisi& dinleyici) override
    {
        return std::make_unique<WebEngineMotoru>(tur, dinleyici);
    }
};

} // namespace kovenar::uyap

#include "Eklenti.moc"
