/*
 * Builds requests for the lawyer portal and turns its answers into usable JSON or a
 * `KovenarHatasi`. `sor` sends a request; `govde` picks out the errors that a body can carry, and
 * `veri` builds on it and insists on a list under `data`. The functions share no changing state.
 */
#include "KovenarHizmetler/Baglayicilar/UyapSorgusu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarUyap/Yanit/UyapHataSinifi.h"

namespace kovenar::hizmet {

namespace {
const QString uyapHata = u"UYAP_HATA"_s;
}

JSONDegeri UyapSorgusu::govde(const YerelYanit& yanit)
{
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    const JSONDegeri& hata = govde[u"uyapHata"];
    // Read before the general check, so that the portal's own message is the one thrown. The
    // old-file code becomes `OTURUM_DEGISTI`; otherwise the portal's `kod` is kept, or `UYAP_HATA`
    // stands in when it has none.
    if (const auto mesaj = duzMetin(hata[u"mesaj"])) {
        const bool eski = hata[u"uyapKodu"] == JSONDegeri(uyap::eskiDosyaKodu);
        throw KovenarHatasi(eski ? u"OTURUM_DEGISTI"_s : duzMetin(hata[u"kod"]).value_or(uyapHata), *mesaj,
                            502);
    }
    // The flag alone decides, whatever the answer's status, and the error is given as a 401.
    if (bayrak(govde[u"expired"]))
        throw KovenarHatasi(u"EXPIRED"_s, u"UYAP oturumu sona ermiş. Lütfen yeniden bağlanın."_s, 401);
    return yanitiOku(yanit);
}

JSONDegeri UyapSorgusu::veri(const YerelYanit& yanit, ListeSinamasi listeMi)
{
    const JSONDegeri veri = govde(yanit)[u"data"];
    if (listeMi(veri))
        return veri;
    // What failed the list test is searched for a reason. An error's text comes first, then a
    // message in the first row, such as `[{"mesaj": "Kayıt yok"}]`. With neither the answer counts
    // as unreadable; an error without text gets the general sentence below.
    const auto hata = YanitBicimi::hata(veri);
    // A notice may stand where the rows should.
    const QString ileti =
        hata ? hata->ileti
             : ilkOkunan(veri.dizi().value(0), {u"mesaj", u"message"}, duzMetin).value_or(QString());
    if (!hata && ileti.isEmpty())
        throw yanitOkunamadi();
    throw KovenarHatasi(uyapHata, ileti.isEmpty() ? u"UYAP isteği kabul etmedi."_s : ileti, 502);
}

JSONDegeri UyapSorgusu::aramaGovdesi(YargiTuru tur, const QString& birimKodu, bool acik, int sayfa,
                                     int sayfaBoyutu)
{
    // The state number runs against the flag: open files are 0 and closed ones 1.
    return JSONDegeri::Nesne{{u"birim"_s, birimKodu},
                             {u"yargiTuru"_s, yargiTuruKodu(tur)},
                             {u"dosyaDurumKod"_s, acik ? 0 : 1},
                             {u"pageSize"_s, sayfaBoyutu},
                             {u"pageNumber"_s, sayfa}};
}

Gorev<YerelYanit> UyapSorgusu::sor(UyapIstemciPortu& port, UyapIslemi islem, JSONDegeri govde,
                                   std::shared_ptr<const KartPini> pin)
{
    IstekBaglami baglam = kaynakBaglami(u"POST"_s, hamDeger(islem));
    baglam.pin = std::move(pin);
    return port.isle(islem, std::move(govde), std::move(baglam));
}

} // namespace kovenar::hizmet
