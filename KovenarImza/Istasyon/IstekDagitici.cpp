#include "KovenarImza/Istasyon/IstekDagitici.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakSiniflama.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

namespace kovenar::imza {

namespace {

IstasyonIstegi istegiOku(const MuhurluIstek& acilan, OrtakKaynak kaynak, qint64 gelis)
{
    const JSONDegeri& duz = acilan.duz;
    const QString id = metinYaDaBos(duz[u"id"]);
    const auto hedef = duz[u"yol"].metinDegeri();
    if (id.size() < 16 || !hedef)
        throw OrtakHatalari::zarf();
    return {.cihaz = acilan.cihaz,
            .kaynak = kaynak,
            .gelis = gelis,
            .id = id,
            .hedef = *hedef,
            .yol = yalinYol(*hedef),
            .yontem = duz[u"method"].metinDegeri() == "GET"_L1 ? u"GET"_s : u"POST"_s,
            .govde = OrtakSiniflama::pinsizGovde(duz[u"govde"].nesne()),
            .belirtec = metinYaDaBos(duz[u"belirtec"]),
            .arkaPlan = bayrak(duz[u"arkaPlan"])};
}

} // namespace

Gorev<OrtakIcYanit> IstekDagitici::istegiYurut(MuhurluIstek acilan, OrtakKaynak kaynak, qint64 gelis)
{
    const IstasyonIstegi istek = istegiOku(acilan, kaynak, gelis);
    tekrar_.zamanVeTekrarDenetle(istek, acilan.duz[u"zaman"]);
    tekrar_.cihazGoruldu(istek);
    if (istek.yol == OrtakYollar::uzakDurum)
        co_return OrtakIcYanit::tamam(co_await uzakDurum_.al());
    if (istek.yol == OrtakYollar::sira)
        co_return OrtakIcYanit::tamam(isler_.sira().durum());
    if (istek.yol == OrtakYollar::siraIptal)
        co_return OrtakIcYanit::tamam(isler_.sira().iptal(metinYaDaBos(istek.govde[u"id"]), istek.cihaz.id));
    if (istek.yol == OrtakYollar::uyapPencere)
        co_return co_await pencereler_.pencereleriEsitle(istek);
    if (istek.yol == OrtakYollar::uyapGirisImzasi)
        co_return co_await pencereler_.girisImzasiIstegi(istek);
    co_return co_await uygulamayaIlet(istek);
}

Gorev<OrtakIcYanit> IstekDagitici::uygulamayaIlet(IstasyonIstegi istek)
{
    const UcSinifi sinif = UyapSiniflama::sinifla(istek.yol, istek.govde);
    if (sinif == UcSinifi::yasak)
        co_return OrtakIcYanit::hata(
            {u"ORTAK_YASAK"_s, u"Bu işlem ortak e-imza ile uzaktan yapılamaz."_s, 403});
    if (sinif != UcSinifi::cihaz)
        co_await yetki_.yetkiDenetle(istek, sinif);
    // The station keeps the recipe that it has.
    if (istek.yol == "/uyap/tarif"_L1) {
        const JSONDegeri tarif = co_await ortam_.icOku(u"/uyap/tarif/durum"_s);
        if (tarif[u"yuklu"].jsDogru())
            co_return OrtakIcYanit{200, tarif.birlestir({{u"ok"_s, true}, {u"ortak"_s, true}}).veri()};
    }
    YerelYanit yanit = co_await isler_.yurut(std::move(istek), sinif);
    co_return co_await arkaPlanda([gelen = std::move(yanit)] { return OrtakIcYanit::yerelden(gelen); });
}

} // namespace kovenar::imza
