#include "KovenarImza/Istemci/IstasyonHatti.h"

#include "KovenarImza/Kanal/OrtakUzakKurallari.h"

namespace kovenar::imza {

Gorev<HttpYanit> IstasyonHatti::gonder(QString adres, QString yol, std::optional<QByteArray> govde,
                                       std::chrono::milliseconds sinir)
{
    if (const auto kimlik = OrtakBulutAdresi::kimlikCikar(adres))
        return buluttan(*kimlik, std::move(yol), std::move(govde), sinir);
    GidenIstek istek;
    istek.yontem = govde ? "POST" : "GET";
    istek.adres = u"http://"_s + adres + yol;
    istek.govde = std::move(govde);
    istek.baslikKoy("content-type", "application/json");
    // An address that the station has left answers nothing, not even a refusal.
    istek.baglanmaSiniri = std::chrono::seconds(5);
    istek.duzMetneIzin = true;
    istek.yonlendirmeIzle = false;
    return tasiyici_.gonder(std::move(istek), sinir);
}

Gorev<HttpYanit> IstasyonHatti::buluttan(QString istasyonId, QString yol, std::optional<QByteArray> govde,
                                         std::chrono::milliseconds sinir)
{
    // A copy: the carrier may be replaced while the call is under way.
    const BulutTasiyici tasiyici = bulutTasiyici_;
    if (!tasiyici)
        throw HttpHatasi(HttpHatasi::Tur::gonderilemedi);
    HttpYanit yanit;
    try {
        yanit = co_await tasiyici(istasyonId, yol, std::move(govde),
                                  std::min(sinir, OrtakUzakKurallari::cagriSiniri));
    } catch (const IptalEdildi&) {
        throw;
    } catch (const std::exception&) {
        throw HttpHatasi(HttpHatasi::Tur::yanitYok);
    }
    yanit.govde = OrtakUzakKurallari::bulutYanitiCoz(yanit.durum, std::move(yanit.govde));
    co_return yanit;
}

} // namespace kovenar::imza
