#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"
#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"

namespace kovenar::uyap {

namespace {

using namespace PortalIstegi;
using Nesne = UyapJSON::Nesne;
using Dizi = UyapJSON::Dizi;

Gorev<UyapJSON> adliyeler(UyapCagrisi c)
{
    const QString il = c.istek.sorgu.value(u"ilKodu"_s);
    return getir(c, u"adliyeler"_s, il.isEmpty() ? QString() : u"?ilKodu="_s + sorguDegeriKodla(il));
}

// The text of the first member that is there, also an empty one.
QString ilkMetin(const UyapJSON& oge, std::initializer_list<QStringView> anahtarlar)
{
    return ilkOkunan(oge, anahtarlar, nullDegilse).value_or(nullptr).metinHali();
}

Dizi bankalar(const UyapJSON& liste)
{
    Dizi sonuc;
    for (const UyapJSON& oge : liste.dizi()) {
        const QString ad = ilkMetin(oge, {u"ilgili", u"asilTaraf", u"ad", u"bankaAdi"});
        const QString id =
            ilkMetin(oge, {u"ilgiliKisiIlkKisiKurumId", u"asilTarafIlkKisiKurumId", u"kisiKurumId", u"id"});
        if (const auto yalin = kenarBosluksuz(ad); !yalin.isEmpty())
            sonuc.append(Nesne{{u"id"_s, kenarBosluksuz(id)}, {u"ad"_s, yalin}});
    }
    return sonuc;
}

// The entries that have an identifier, which is answered as `idAdi`.
Dizi secenekler(const UyapJSON& liste, const QString& idAdi, std::initializer_list<QStringView> idAnahtarlari,
                std::initializer_list<QStringView> adAnahtarlari)
{
    Dizi sonuc;
    for (const UyapJSON& oge : liste.dizi()) {
        if (const QString id = ilkMetin(oge, idAnahtarlari); !id.isEmpty())
            sonuc.append(Nesne{{idAdi, id}, {u"ad"_s, ilkMetin(oge, adAnahtarlari)}});
    }
    return sonuc;
}

Gorev<UyapJSON> bankaHacziParams(UyapCagrisi c)
{
    const auto yanit =
        co_await iste(c, tarifle(c.avukat, u"bankaHacziParams"_s, secilen(c.govde, {u"dosyaId"})));
    // Empty lists would say that no bank can be seized.
    if (!yanit.json)
        co_return yanit.yanitJSON();
    if (yanit.status >= 400 || YanitBicimi::hata(*yanit.json))
        co_return yanit.yanitJSON().birlestir({{u"ok"_s, false}, {u"status"_s, yanit.status}});
    const Dizi& listeler = yanit.json->dizi();
    const auto turler = [&](int sira) {
        return secenekler(listeler.value(sira), u"value"_s, {u"value"}, {u"name"});
    };
    Nesne sonuc{{u"ok"_s, true},
                {u"bankalar"_s, bankalar(listeler.value(0))},
                {u"hesapTurleri"_s,
                 secenekler(listeler.value(1), u"tktId"_s, {u"tktId", u"kod"}, {u"aciklama", u"ad"})},
                {u"evrakTurleri"_s, turler(2)},
                {u"haricTurleri"_s, turler(3)},
                {u"ham"_s, *yanit.json}};
    if (yanit.uyapHata)
        sonuc.ayarla(u"uyapHata"_s, yanit.uyapHata->json());
    co_return sonuc;
}

} // namespace

UyapUclari::Tablo UyapUclari::icra()
{
    using C = UyapCagrisi;
    return {{"GET"_L1, UyapIslemi::icraAdliyeler, adliyeler},
            {"GET"_L1, UyapIslemi::icraBarokart, [](C c) { return getir(c, u"barokartBakiyesi"_s); }},
            {"GET"_L1, UyapIslemi::icraOdemeTipleri, [](C c) { return oku(c, u"odemeTipleri"_s, {}); }},
            {"POST"_L1, UyapIslemi::icraBankaHacizParams, bankaHacziParams}};
}

} // namespace kovenar::uyap
