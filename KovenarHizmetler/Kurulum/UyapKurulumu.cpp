#include "KovenarHizmetler/Kurulum/UyapKurulumu.h"

#include "KovenarHizmetler/Kasa/KasaSifreliDepo.h"
#include "KovenarUyap/Avukat/URLSessionKesif.h"

namespace kovenar::hizmet {

std::shared_ptr<uyap::UyapModulu> UyapKurulumu::kur(const QString& veriKlasoru, KasaPortu& kasa,
                                                    SaatPortu& saat, HTTPIstemciPortu& http,
                                                    std::shared_ptr<uyap::WebOturumuFabrikasi> web,
                                                    ImzaPortlari imza)
{
    uyap::UyapAvukatOrtami ortam{saat,
                                 std::move(web),
                                 std::move(imza.adaletEimza),
                                 std::move(imza.pinKoruma),
                                 std::make_shared<uyap::URLSessionKesif>(http),
                                 std::make_shared<DosyaDeposu>(veriKlasoru),
                                 std::make_shared<KasaSifreliDepo>(depoKlasoru(veriKlasoru), kasa)};
    return std::make_shared<uyap::UyapModulu>(std::move(ortam), std::move(imza.belgeImza), imza.uetsImza);
}

QString UyapKurulumu::depoKlasoru(const QString& veriKlasoru)
{
    return veriKlasoru + u"/uyap"_s;
}

Gorev<void> UyapKurulumu::baglan(std::shared_ptr<uyap::UyapModulu> modul, PinIleCalistir pinIle)
{
    modul->avukat().otoBaglanSifirla();
    co_await pinIle(modul->avukat().korunanGiris());
}

} // namespace kovenar::hizmet
