#include "EkranOrnegi.h"

namespace kovenar::ornekler {

namespace {

QWidget* eimza(const std::function<void(EimzaBilgisi&)>& degistir,
               const std::function<void(OnizlemeOrtami&)>& hazirla = {})
{
    return sayfaPenceresi(Sayfa::eimza, Senaryo::olagan, [&](OnizlemeOrtami& o) {
        degistir(o.servisler.eimza);
        if (hazirla)
            hazirla(o);
    });
}

// The page below the sheet is the one that asked for the PIN.
QWidget* pin(const std::optional<QString>& hata, qint64 kalanMs)
{
    return sayfaPenceresi(Sayfa::uyap, Senaryo::kopuk, [&](OnizlemeOrtami& o) {
        o.servisler.eimza.pinHatirlaniyor = true;
        o.model.pinIstegi.ata(
            PinIstegi{QUuid::createUuid(), u"UYAP'a bağlanmak için"_s, o.saat.simdiMs() + kalanMs, hata});
    });
}

} // namespace

QList<Ornek> kartOrnekleri()
{
    return {
        {u"eimza"_s,
         {1440, 900},
         [] {
             return eimza([](EimzaBilgisi& e) {
                 e.surucuAd = u"AKİS"_s;
                 e.surucuYolu = u"/usr/lib/x86_64-linux-gnu/libakisp11.so"_s;
                 e.pinHatirlaniyor = true;
                 e.sertifika = SertifikaOzeti{u"ELİF ŞAHİNOĞLU"_s,
                                              u"Örnek Nitelikli Elektronik Sertifika Hizmet "
                                              u"Sağlayıcısı - Sürüm 5"_s,
                                              1'893'000'000'000};
             });
         }},
        // Known to the signing application alone, and about to end.
        {u"eimza-bitiyor"_s,
         {1000, 720},
         [] {
             return eimza([](EimzaBilgisi& e) {
                 e.sertifika = SertifikaOzeti{u"ELİF ŞAHİNOĞLU"_s, u"Örnek Nitelikli Elektronik Sertifika"_s,
                                              SistemSaati().simdiMs() + qint64(12) * 86'400'000};
             });
         }},
        {u"eimza-kart-yok"_s,
         {1440, 900},
         [] {
             return eimza([](EimzaBilgisi& e) {
                 e.kartTakili = false;
                 e.surucuMimariUyusmazligi = true;
                 e.adaletEimzaAcik = false;
             });
         }},
        {u"eimza-istasyon"_s,
         {1440, 900},
         [] {
             return eimza([](EimzaBilgisi& e) { e.ortakIstemci = true; },
                          [](OnizlemeOrtami& o) { o.kaynakServisleri.ortakImzaPortu.istemciYap(); });
         }},
        {u"pin"_s, {1000, 720}, [] { return pin({}, 97'000); }, sayfacigaGec},
        {u"pin-hata"_s,
         {1000, 720},
         [] { return pin(u"PIN hatalı. Kalan deneme: 2"_s, 18'000); },
         sayfacigaGec},
    };
}

} // namespace kovenar::ornekler
