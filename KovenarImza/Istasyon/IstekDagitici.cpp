/*
 * Turns an opened message into a request, checks its shape, age and novelty, and then answers it
 * from the station's own state or classifies it and hands it to the job runner. For forwarded
 * calls the class comes first, since it decides the size limit, the right that the user needs and
 * how the job is run. Refusals leave either as error answers or as exceptions, and an expired
 * token also makes the request forgotten.
 */
#include "KovenarImza/Istasyon/IstekDagitici.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakSiniflama.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

namespace kovenar::imza {

namespace {

// What a client may make the station keep, and read on its main thread.
constexpr qsizetype enKisaKimlik = 16;
constexpr qsizetype enUzunKimlik = 64;
constexpr qsizetype enUzunHedef = 2'048;
constexpr qsizetype enUzunBelirtec = 8'192;
// Documents come only with what signs or writes.
constexpr qsizetype enUzunSorgu = 65'536;

const QString gecit = u"/uyap/fetch"_s;

IstasyonIstegi istegiOku(const MuhurluIstek& acilan, OrtakKaynak kaynak, qint64 gelis)
{
    const JSONDegeri& duz = acilan.duz;
    const QString id = metinYaDaBos(duz[u"id"]);
    const auto hedef = duz[u"yol"].metinDegeri();
    const QString belirtec = metinYaDaBos(duz[u"belirtec"]);
    // A missing or non-text id reads as empty and fails here like a short one: 15 characters are
    // refused, 16 and 64 pass. The path inside the body has the same limit as the outer target.
    if (id.size() < enKisaKimlik || id.size() > enUzunKimlik || !hedef || hedef->size() > enUzunHedef ||
        belirtec.size() > enUzunBelirtec || metinYaDaBos(duz[u"govde"][u"path"]).size() > enUzunHedef)
        throw OrtakHatalari::zarf();
    // Any method but the exact text "GET", a missing one too, becomes POST.
    return {.cihaz = acilan.cihaz,
            .kaynak = kaynak,
            .gelis = gelis,
            .boy = acilan.boy,
            .id = id,
            .hedef = *hedef,
            .yol = yalinYol(*hedef),
            .yontem = duz[u"method"].metinDegeri() == "GET"_L1 ? u"GET"_s : u"POST"_s,
            .govde = OrtakSiniflama::pinsizGovde(duz[u"govde"].nesne()),
            .belirtec = belirtec,
            .arkaPlan = bayrak(duz[u"arkaPlan"])};
}

} // namespace

Gorev<OrtakIcYanit> IstekDagitici::istegiYurut(MuhurluIstek acilan, OrtakKaynak kaynak, qint64 gelis)
{
    const IstasyonIstegi istek = istegiOku(acilan, kaynak, gelis);
    co_await tekrar_.kayittanOgren();
    // The log's knowledge is taken in before this check for repeats, and the computer counts as
    // seen after the check has let the request through.
    tekrar_.zamanVeTekrarDenetle(istek, acilan.duz[u"zaman"]);
    tekrar_.cihazGoruldu(istek);
    try {
        co_return co_await yonlendir(istek);
    } catch (const KovenarHatasi& hata) {
        // Forgetting the request lets the client send it again under the same id with a fresh
        // token. After other errors it stays known.
        if (hata.kod == YetkiBelirteci::sureDolduKodu)
            tekrar_.unut(istek);
        throw;
    }
}

Gorev<OrtakIcYanit> IstekDagitici::yonlendir(IstasyonIstegi istek)
{
    if (istek.yol == OrtakYollar::uzakDurum)
        co_return OrtakIcYanit::tamam(co_await uzakDurum_.al(co_await yetki_.hakkiVar(istek)));
    if (istek.yol == OrtakYollar::sira)
        co_return OrtakIcYanit::tamam(isler_.sira().durum());
    // The computer's id comes from the opened message and not from the body, so a client can't
    // name another computer as the job's owner.
    if (istek.yol == OrtakYollar::siraIptal)
        co_return OrtakIcYanit::tamam(isler_.geriAl(metinYaDaBos(istek.govde[u"id"]), istek.cihaz.id));
    if (istek.yol == OrtakYollar::uyapPencere)
        co_return co_await pencereler_.pencereleriEsitle(istek);
    if (istek.yol == OrtakYollar::uyapGirisImzasi)
        co_return co_await pencereler_.girisImzasiIstegi(istek);
    co_return co_await uygulamayaIlet(istek);
}

Gorev<OrtakIcYanit> IstekDagitici::uygulamayaIlet(IstasyonIstegi istek)
{
    UcSinifi sinif = UyapSiniflama::sinifla(istek.yol, istek.govde, ortam_.b.uyapOkumaYolu);
    if (sinif == UcSinifi::yasak)
        co_return OrtakIcYanit::hata(
            {u"ORTAK_YASAK"_s, u"Bu işlem ortak e-imza ile uzaktan yapılamaz."_s, 403});
    // These classes and the paid queries carry no document, so their decrypted text may have
    // 65,536 bytes; one more is refused, before any work on the user's right.
    const bool belgesiz = sinif == UcSinifi::cihaz || sinif == UcSinifi::sorgu ||
                          UyapSiniflama::ucretliSorguMu(istek.yol, istek.govde);
    if (belgesiz && istek.boy > enUzunSorgu)
        co_return OrtakIcYanit::hata(OrtakHatalari::buyuk());
    // This check also fills in the user and imzalayabilir, which baglanmadan and the log fields
    // read later. For the class cihaz they stay empty and false.
    if (sinif != UcSinifi::cihaz)
        co_await yetki_.yetkiDenetle(istek, sinif);
    // Whoever sets the recipe decides what the reading routes call, so the station has its own or none.
    if (istek.yol == "/uyap/tarif"_L1) {
        const JSONDegeri tarif = co_await ortam_.icOku(u"/uyap/tarif/durum"_s);
        co_return OrtakIcYanit{200, tarif.birlestir({{u"ok"_s, true}, {u"ortak"_s, true}}).veri()};
    }
    if (istek.yol == "/uyap/oto-baglan"_L1) {
        // An answer here ends the call without a job. Nothing means that the card is needed, so
        // the class is raised to imza and the job runs under a signature's rules.
        if (auto yanit = co_await baglanmadan(istek.imzalayabilir))
            co_return *yanit;
        sinif = UcSinifi::imza;
    }
    // Nobody knows what it does over there, so it leaves once.
    if (sinif == UcSinifi::yazma && istek.yol == gecit)
        istek.govde.ayarla(u"yazma"_s, true);
    YerelYanit yanit = co_await isler_.yurut(std::move(istek), sinif);
    co_return co_await arkaPlanda([gelen = std::move(yanit)] { return OrtakIcYanit::yerelden(gelen); });
}

// Connecting signs with the card, which the right to read does not cover.
Gorev<std::optional<OrtakIcYanit>> IstekDagitici::baglanmadan(bool imzalayabilir) const
{
    const JSONDegeri oturum = co_await ortam_.uyapOturumu();
    const bool bagli = oturum[u"status"].metinDegeri() == "CONNECTED"_L1;
    // Only an unconnected station and a user who may sign lead on to a job. A connected one gives
    // "ok" true, and a user without the right gets "ok" false with the reason, both with status
    // 200.
    if (!bagli && imzalayabilir)
        co_return std::nullopt;
    JSONDegeri yanit = JSONDegeri::Nesne{
        {u"ok"_s, bagli}, {u"status"_s, oturum[u"status"]}, {u"otoBaglan"_s, oturum[u"otoBaglan"]}};
    if (!bagli)
        yanit =
            yanit.birlestir({{u"engel"_s, u"ORTAK_YETKI"_s}, {u"mesaj"_s, OrtakHatalari::oturumYok().ileti}});
    co_return OrtakIcYanit{200, yanit.veri()};
}

} // namespace kovenar::imza
