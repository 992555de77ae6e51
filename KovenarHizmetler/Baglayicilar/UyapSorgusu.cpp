#include "KovenarHizmetler/Baglayicilar/UyapSorgusu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"

namespace kovenar::hizmet {

namespace {
const QString uyapHata = u"UYAP_HATA"_s;
}

JSONDegeri UyapSorgusu::govde(const YerelYanit& yanit)
{
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    const JSONDegeri& hata = govde[u"uyapHata"];
    if (const auto mesaj = duzMetin(hata[u"mesaj"]))
        throw KovenarHatasi(duzMetin(hata[u"kod"]).value_or(uyapHata), *mesaj, 502);
    if (bayrak(govde[u"expired"]))
        throw KovenarHatasi(u"EXPIRED"_s, u"UYAP oturumu sona ermiş. Lütfen yeniden bağlanın."_s, 401);
    return yanitiOku(yanit);
}

JSONDegeri UyapSorgusu::veri(const YerelYanit& yanit, ListeSinamasi listeMi)
{
    const JSONDegeri veri = govde(yanit)[u"data"];
    if (listeMi(veri))
        return veri;
    const auto hata = YanitBicimi::hata(veri);
    if (!hata)
        throw yanitOkunamadi();
    throw KovenarHatasi(uyapHata, hata->ileti.isEmpty() ? u"UYAP isteği kabul etmedi."_s : hata->ileti, 502);
}

JSONDegeri UyapSorgusu::aramaGovdesi(YargiTuru tur, const QString& birimKodu, bool acik, int sayfa,
                                     int sayfaBoyutu)
{
    return JSONDegeri::Nesne{{u"birim"_s, birimKodu},
                             {u"yargiTuru"_s, yargiTuruKodu(tur)},
                             {u"dosyaDurumKod"_s, acik ? 0 : 1},
                             {u"pageSize"_s, sayfaBoyutu},
                             {u"pageNumber"_s, sayfa}};
}

Gorev<YerelYanit> UyapSorgusu::sor(UyapIstemciPortu& port, UyapIslemi islem, JSONDegeri govde)
{
    return port.isle(islem, std::move(govde), kaynakBaglami(u"POST"_s, hamDeger(islem)));
}

} // namespace kovenar::hizmet
