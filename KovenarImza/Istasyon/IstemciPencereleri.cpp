/*
 * Counts the portal sessions of the station and of client windows, and lets a log-in signature
 * through while fewer than five are open. A window enters the map after its signature succeeded,
 * and stays as long as its computer reports it at least every five minutes. A log-in is counted
 * twice, before it queues and again when its turn comes, because the number can change during the
 * wait. The map is held in memory, and each count first clears it of expired windows.
 */
#include "KovenarImza/Istasyon/IstemciPencereleri.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/UyapGirisMetni.h"
#include "KovenarImza/Istasyon/SahipDenetimi.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"

namespace kovenar::imza {

namespace {

constexpr qsizetype oturumSiniri = 5;
constexpr qint64 pencereOmruMs = 300'000;
const QString gecersizPencere = u"Geçersiz pencere kimliği."_s;

// An empty text counts as missing, so an error answer never goes out with a blank code or message.
QString doluMetin(const JSONDegeri& deger, const QString& yoksa)
{
    const QString metin = metinYaDaBos(deger);
    return metin.isEmpty() ? yoksa : metin;
}

} // namespace

JsonDeger IstemciPencereleri::Sayim::jsonDegeri() const
{
    return JsonDeger::Nesne{{u"ok"_s, true},
                            {u"sinir"_s, oturumSiniri},
                            {u"toplam"_s, toplam()},
                            {u"pencere"_s, pencere},
                            {u"istasyonOturumu"_s, istasyonOturumu},
                            {u"buCihaz"_s, buCihaz}};
}

std::optional<YerelYanit> IstemciPencereleri::Sayim::oturumSiniriYaniti() const
{
    // The station's own session takes a place too: with it and four windows the total is 5 and the
    // next is refused, with three windows one more fits.
    if (toplam() < oturumSiniri)
        return std::nullopt;
    return YerelYanit::hata(
        409, u"UYAP_OTURUM_SINIRI"_s,
        u"UYAP'ta en çok %1 oturum açık olabilir; şu an %2 açık. Önce bir oturumu kapatın."_s
            .arg(oturumSiniri)
            .arg(toplam()),
        {{u"oturum"_s, jsonDegeri().jsonDegeri()}});
}

Gorev<IstemciPencereleri::Sayim> IstemciPencereleri::uyapOturumSayimi(QString cihazId)
{
    Sayim sayim;
    // The wait comes before the walk through the map, since other requests may change the map
    // meanwhile and no iterator may live across that.
    const JSONDegeri oturum = co_await ortam_.uyapOturumu();
    sayim.istasyonOturumu = oturum[u"status"].metinDegeri() == "CONNECTED"_L1;
    // At 1,000,000 ms the bound is 700,000: a window last seen at 699,999 goes, one seen at
    // 700,000 stays.
    const qint64 enEski = ortam_.simdi() - pencereOmruMs;
    for (auto cihaz = pencereler_.begin(); cihaz != pencereler_.end();) {
        cihaz->removeIf([enEski](QMap<QString, Pencere>::iterator pencere) { return pencere->son < enEski; });
        sayim.pencere += cihaz->size();
        cihaz = cihaz->isEmpty() ? pencereler_.erase(cihaz) : std::next(cihaz);
    }
    // Reading with value() adds no empty entry for a computer without windows.
    sayim.buCihaz = pencereler_.value(cihazId).size();
    co_return sayim;
}

Gorev<OrtakIcYanit> IstemciPencereleri::pencereleriEsitle(IstasyonIstegi istek)
{
    // Without an array the call merely counts. An empty array is a report too, and closes all of
    // this computer's windows.
    if (istek.govde[u"acik"].diziDegeri()) {
        const QStringList aciklar = metinDizisi(istek.govde[u"acik"]);
        // All entries are taken out and the reported ones put back with a fresh time and their old
        // user. Reported names that were not in the map are thus ignored.
        const auto eskiler = pencereler_.take(istek.cihaz.id);
        for (auto pencere = eskiler.begin(); pencere != eskiler.end(); ++pencere) {
            // An unreported window is logged as closed. One listed at the sixth place or later is
            // dropped without a log entry.
            const qsizetype yer = aciklar.indexOf(pencere.key());
            if (yer < 0)
                ortam_.olayYaz(u"uyap-kapandi"_s,
                               istek.cihazAlanlari() +
                                   JsonDeger::Nesne{{u"kullanici"_s, pencere->kullanici},
                                                    {u"pencere"_s, pencere.key().left(8)}});
            else if (yer < oturumSiniri)
                pencereler_[istek.cihaz.id].insert(pencere.key(), {ortam_.simdi(), pencere->kullanici});
        }
    }
    const Sayim sayim = co_await uyapOturumSayimi(istek.cihaz.id);
    co_return OrtakIcYanit::tamam(sayim.jsonDegeri());
}

Gorev<OrtakIcYanit> IstemciPencereleri::girisImzasiIstegi(IstasyonIstegi istek)
{
    if (istek.buluttan()) {
        ortam_.olayYaz(u"uzak-pencere-reddi"_s,
                       istek.cihazAlanlari() + JsonDeger::Nesne{{u"kaynak"_s, hamDeger(istek.kaynak)}});
        co_return OrtakIcYanit::hata(OrtakUzakKurallari::uzakPencereYok());
    }
    if (istek.govde[u"icerik"].metinDegeri() != uyapGirisMetni) {
        // The user is not known until yetkiDenetle has run below, so the refusals up to there log
        // the computer alone.
        ortam_.olayYaz(u"serbest-imza-reddi"_s, istek.cihazAlanlari());
        co_return OrtakIcYanit::hata(
            {u"ORTAK_SERBEST_IMZA_YASAK"_s, u"Bu kanaldan yalnız UYAP giriş metni imzalanabilir."_s, 403});
    }
    const QString pencereId = metinYaDaBos(istek.govde[u"pencereId"]);
    // The identifier becomes a key of the map and partly a log field, so its form is checked
    // before it is used.
    if (!OrtakAg::pencereKimligiGecerli(pencereId))
        co_return OrtakIcYanit::hata({OrtakHatalari::zarf().kod, gecersizPencere, 400});
    co_await yetki_.yetkiDenetle(istek, UcSinifi::imza);
    // A refusal at this point spares the owner an approval and the queue a job that could not
    // succeed.
    auto yanit = (co_await uyapOturumSayimi(istek.cihaz.id)).oturumSiniriYaniti();
    if (!yanit)
        yanit = co_await isler_.siraylaCalistir(istek, u"UYAP girişi (pencere)"_s,
                                                sirasiGelince(istek, pencereId));
    co_return OrtakIcYanit::yerelden(*yanit);
}

Gorev<YerelYanit> IstemciPencereleri::sirasiGelince(IstasyonIstegi istek, QString pencereId)
{
    // Another window or the station itself may have logged in since the first count.
    if (const auto ret = (co_await uyapOturumSayimi(istek.cihaz.id)).oturumSiniriYaniti())
        co_return *ret;
    // Two sessions under one identifier would count as one.
    if (pencereler_.value(istek.cihaz.id).contains(pencereId))
        co_return YerelYanit::hata(400, OrtakHatalari::zarf().kod, gecersizPencere);
    YerelYanit yanit =
        co_await isler_.isCalistir(istek, UcSinifi::imza, isler_.gecerliyken(istek, girisImzasiAl()));
    // A failed signature takes up no place. The time set here gives the client five minutes until
    // its first report is due.
    if (yanit.durum == 200) {
        pencereler_[istek.cihaz.id].insert(pencereId, {ortam_.simdi(), istek.kullanici});
        ortam_.olayYaz(u"uyap-ac"_s,
                       istek.kimlikAlanlari() + JsonDeger::Nesne{{u"pencere"_s, pencereId.left(8)}});
    }
    co_return yanit;
}

Gorev<YerelYanit> IstemciPencereleri::girisImzasiAl() const
{
    // Asked right before the card is used, after all waiting, and a refusal is answered as a job
    // that has not begun.
    if (const auto hata = co_await SahipDenetimi::engel(ortam_, UcSinifi::imza))
        co_return baslamadiYaniti(*hata);
    // The body is empty: the client's text was compared earlier but is not what gets passed on for
    // signing.
    const YerelYanit yanit =
        co_await ortam_.icCagri.cagir(u"/ortak-ic/uyap-giris-imza"_s, u"POST"_s, JSONDegeri::Nesne{}, false);
    const JSONDegeri govde = yanit.govde.value_or(nullptr);
    if (yanit.durum == 200 && bayrak(govde[u"ok"]) && govde[u"imzaliVeri"].metinDegeri() &&
        govde[u"txId"].metinDegeri())
        co_return YerelYanit::tamam(JSONDegeri::Nesne{
            {u"ok"_s, true}, {u"imzaliVeri"_s, govde[u"imzaliVeri"]}, {u"txId"_s, govde[u"txId"]}});
    // A status below 400 that lacks a needed field must not look like success: 200 without "txId"
    // becomes 502, while 403 stays 403.
    co_return YerelYanit::hata(yanit.durum >= 400 ? yanit.durum : 502,
                               doluMetin(govde[u"code"], u"SIGN_FAIL"_s),
                               doluMetin(govde[u"error"], u"İstasyonda giriş imzası alınamadı."_s));
}

} // namespace kovenar::imza
