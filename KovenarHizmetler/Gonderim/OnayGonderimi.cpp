/*
 * Brings one document from approval to the court and records what came of it. A draft and a local
 * document are prepared separately: the case and type are looked up at the portal, compared with
 * what was approved, and the document is signed. Both paths then meet in kaydederekGonder, which
 * writes the local log, opens the server's record for a draft, sends, and closes both. yurut runs
 * all this inside kapsam_, so that a filing outlives its caller, and sonuclandir turns its end
 * into an answer. durdu_, kisiNo_ and kapsam_ are shared by the running filings and decide who
 * still hears of them.
 */
#include "KovenarHizmetler/Gonderim/OnayGonderimi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarHizmetler/Gonderim/GonderimHatalari.h"
#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"
#include "KovenarImza/Cades/Udf.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QUuid>

namespace kovenar::hizmet {

namespace {

using Kod = GonderimHatasi::Kod;

const QString gonderiliyor = u"UYAP'a gönderiliyor"_s;
// Longer than the portal waits for a write, shorter than quitting may take.
constexpr qint64 durdurmaSuresiMs = 25'000;
// A sign-out waits for it.
constexpr qint64 bildirmeSuresiMs = 5'000;
// What has not left by then never does: soon after, the lawyer may settle the draft and file it elsewhere.
constexpr qint64 gecerlilikMs = gonderimTakilmaMs / 2;

// The title becomes a file name, so separators and control characters turn into dashes: "a/b:c"
// gives "a-b-c.udf", and an empty title gives "Evrak.udf". The limit of 100 is applied before the
// extension, which therefore survives a long title.
QString udfAdi(QString baslik)
{
    for (QChar& c : baslik) {
        if (c == u'/' || c == u'\\' || c == u':' || c.category() == QChar::Other_Control)
            c = u'-';
    }
    return (baslik.isEmpty() ? u"Evrak"_s : ilkGorunur(baslik, 100).toString()) + u".udf"_s;
}

// Of the document that was shown, whatever else the draft's own XML holds.
QByteArray icerikXml(const QString& metin)
{
    const auto belge = TaslakBelgesi::oku(metin);
    if (!belge)
        throw GonderimHatalari::girdi();
    return uyap::UdfXmlYazici::yaz(*belge).toUtf8();
}

// Chargeable types stay in the list, although turSec refuses them: the caller gets to see all that
// the portal offers.
QList<SecilebilirTur> secilebilirler(const QList<GonderimPortali::Tur>& turler)
{
    QList<SecilebilirTur> sonuc;
    for (const auto& tur : turler)
        sonuc.append(tur.tur);
    return sonuc;
}

// The answer may come from another computer.
QByteArray imzaliBelge(const YerelYanit& yanit, const QByteArray& icerik)
{
    // A missing body reads as a null value, so it ends in the same signing error as a refusal,
    // with the route's own text where it gave one.
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    const auto base64 = govde[u"udfB64"].metinDegeri();
    if (!base64)
        throw GonderimHatasi(Kod::imza, duzMetin(govde[u"error"]).value_or(u"Belge imzalanamadı."_s),
                             metinYaDaBos(govde[u"code"]));
    const QByteArray udf = base64Coz(*base64).value_or(QByteArray());
    // Equal content is not enough, since a container that came back unsigned would pass too; hence
    // the second test. Base64 that cannot be read has become an empty array and is refused here as
    // well.
    if (imza::Udf::icerikXml(udf) != icerik || uyap::udfImzaBoyutu(udf) == 0)
        throw GonderimHatasi(Kod::imza, u"İmzalanan belge gönderilecek belgeyle aynı değil."_s);
    return udf;
}

Gorev<JSONDegeri> ekiIndir(std::shared_ptr<const TaslakGonderimSunucusu> sunucu, QString id, TaslakEki ek)
{
    const TaslakEkIcerigi icerik = co_await sunucu->ekAl(id, ek.sira);
    // The attachment must be the one that was approved, by size and then by digest. The size comes
    // first because it spares hashing a file of the wrong length.
    const bool onaylanan = co_await arkaPlanda([icerik, ek] {
        const auto veri = icerik.veri();
        return veri && veri->size() == ek.bayt && TaslakIcerikOzeti::sha256Hex(*veri) == ek.sha256;
    });
    if (!onaylanan)
        throw GonderimHatalari::ek(ek.ad);
    co_return JSONDegeri::Nesne{{u"ad"_s, ek.ad}, {u"tur"_s, ek.tur}, {u"base64"_s, icerik.icerikBase64}};
}

} // namespace

// The parameter is moved from first, so the other members are built from ortam_, which has to stay
// declared before them.
OnayGonderimi::OnayGonderimi(Ortam ortam)
    : ortam_(std::move(ortam))
    , portal_(ortam_.uyap, ortam_.saat)
    , gunluk_(ortam_.veriKlasoru)
{}

Gorev<GonderimSonucu> OnayGonderimi::gonder(Taslak taslak, GonderimOnayi onay, AdimBildirimi adim)
{
    // The draft and the approval are copied into the bound call, because the filing may run on
    // after the caller's own are gone.
    return yurut(std::bind_front(&OnayGonderimi::taslagiGonder, this, taslak, onay), std::move(adim));
}

Gorev<GonderimSonucu> OnayGonderimi::yerelBelgeGonder(QByteArray icerik, QString baslik, TaslakDosyasi dosya,
                                                      QString turKodu, GonderimOnayi onay, AdimBildirimi adim)
{
    return yurut(std::bind_front(&OnayGonderimi::belgeyiGonder, this, icerik, baslik, dosya, turKodu, onay),
                 std::move(adim));
}

Gorev<GonderimHedefi> OnayGonderimi::gonderimHedefiBul(TaslakDosyasi dosya)
{
    const auto bulunan = co_await portal_.dosyaBul(dosya);
    co_return GonderimHedefi{bulunan.dogrulanmis, secilebilirler(co_await portal_.turler(bulunan)),
                             ortam_.istasyonKarti()};
}

SecilebilirTur OnayGonderimi::turSec(const QList<GonderimPortali::Tur>& turler,
                                     const std::optional<QString>& ad, const std::optional<QString>& kod)
{
    QList<GonderimPortali::Tur> uyanlar = turler;
    uyanlar.removeIf([&](const GonderimPortali::Tur& aday) {
        // A filter that is not given lets every type pass; with both given, a type must meet both.
        // The checks that follow rely on this leaving exactly one.
        return (kod && aday.tur.turKodu != kod) || (ad && !aday.tur.adiMi(*ad));
    });
    const QString aranan = ad.value_or(kod.value_or(QString()));
    if (uyanlar.isEmpty())
        throw GonderimHatalari::turYok(aranan, secilebilirler(turler));
    if (uyanlar.size() > 1)
        throw GonderimHatalari::cokluTur(aranan);
    // This comes before the test of harcli, which means nothing while the fee is unknown: a type
    // with harcBelli false and harcli false must not pass as free of charge.
    if (!uyanlar.constFirst().harcBelli)
        throw GonderimHatalari::harcOkunamadi();
    if (uyanlar.constFirst().tur.harcli)
        throw GonderimHatalari::harcli(secilebilirler(turler));
    return uyanlar.constFirst().tur;
}

Gorev<GonderimHedefi> OnayGonderimi::taslakHedefiBul(Taslak taslak)
{
    const bool onayli = taslak.durum == TaslakDurumu::onaylandi || taslak.durum == TaslakDurumu::hata;
    // Without an approval there is no digest to name the server's record by, so a refusal of such
    // a draft goes to the caller alone.
    if (!onayli || !taslak.onaySha256)
        return hedefVeTuruBul(taslak);
    // The search is handed over without being awaited, so that its error arises inside the try of
    // reddiBildirerek.
    return reddiBildirerek({ortam_.sunucu.kisiyle(), taslak.id, taslak.onaySha256->toLower()},
                           hedefVeTuruBul(taslak));
}

Gorev<GonderimHedefi> OnayGonderimi::hedefVeTuruBul(Taslak taslak)
{
    const auto bulunan = co_await portal_.dosyaBul(taslak.dosya);
    const SecilebilirTur tur = turSec(co_await portal_.turler(bulunan), taslak.evrakTuru, {});
    co_return GonderimHedefi{bulunan.dogrulanmis, {tur}, ortam_.istasyonKarti()};
}

template <class T>
Gorev<T> OnayGonderimi::reddiBildirerek(SunucuKaydi kayit, Gorev<T> is)
{
    // A handler cannot contain co_await, so the error is kept here and reported after the catch.
    // The caller gets the original exception back, whether or not the server took the report.
    std::exception_ptr hata;
    std::optional<GonderimHatasi> red;
    try {
        co_return co_await std::move(is);
    } catch (const GonderimHatasi& h) {
        hata = std::current_exception();
        red = h;
    }
    // Only a fault of the draft itself is reported. The report runs in kapsam_ and without
    // cancellation, so that suruyor counts it and a caller who leaves does not cut it off.
    if (GonderimHatalari::taslaginKusuru(red->kod))
        co_await kapsam_.yurut(iptalsiz(reddiBildir(kayit, *red)));
    std::rethrow_exception(hata);
}

// The server takes an outcome only after the start.
Gorev<void> OnayGonderimi::reddiBildir(SunucuKaydi kayit, GonderimHatasi red)
{
    // bildir drops an error whose start lies too far back. With baslangic left at 0 the age would
    // be the whole clock reading, and the refusal would not be sent.
    kayit.baslangic = ortam_.saat.simdiMs();
    try {
        co_await sunucuKaydiAc(kayit, {});
    } catch (const std::exception&) {
        co_return;
    }
    co_await bildir(kayit, {}, GonderimHukmu::gitmedi(red));
}

// Nothing is filed here, so neither the log nor kapsam_ is involved, and a signing error keeps the
// code that gondermekIcinImzala would replace.
Gorev<QByteArray> OnayGonderimi::belgeImzala(QByteArray icerik)
{
    return imzala(std::move(icerik), u"Belgeyi e-imzanızla imzalamak için"_s);
}

Gorev<std::optional<YerelGonderimKaydi>> OnayGonderimi::mukerrerBul(QString birim, QString dosyaNo,
                                                                    QString turKodu)
{
    return iptalsiz(gunluk_.mukerrerBul(birim, dosyaNo, turKodu, ortam_.saat.simdiMs()));
}

Gorev<void> OnayGonderimi::belirsizKararVerildi(QString taslakId, BelirsizKarar karar)
{
    return iptalsiz(gunluk_.kararYaz(taslakId, karar));
}

Gorev<void> OnayGonderimi::bitsin()
{
    constexpr qint64 araMs = 50;
    // At most 100 waits of 50 ms. It cancels nothing itself; kisiAyrildi does that, and has to
    // come first for the wait to be short.
    for (qint64 gecen = 0; suruyor() && gecen < bildirmeSuresiMs; gecen += araMs)
        co_await ortam_.saat.bekle(araMs);
}

Gorev<void> OnayGonderimi::durdur()
{
    // Set before the cancellation, so that yurut takes no new filing and sonuclandir does not
    // announce the cancelled ones as unheard failures.
    durdu_ = true;
    kapsam_.iptalEt();
    if (suruyor())
        co_await sinirla(durdurma_, ortam_.saat, kapsam_.bitir(), durdurmaSuresiMs);
}

Gorev<GonderimSonucu> OnayGonderimi::yurut(Is is, AdimBildirimi adim)
{
    if (durdu_ || (co_await iptalBayragi()).kurulu())
        throw GonderimHatalari::iptal();
    // This coroutine holds the one strong reference. When the caller is gone it expires, which
    // silences the steps and tells sonuclandir that nobody waits any more.
    const auto dinleyen = std::make_shared<AdimBildirimi>(std::move(adim));
    const auto bekleyeneBildir = [zayif = std::weak_ptr(dinleyen)](QString metin) {
        if (const auto canli = zayif.lock(); canli && *canli)
            (*canli)(std::move(metin));
    };
    const Bekleyis<GonderimSonucu> yanit;
    const GorevTutamaci tutamac = kapsam_.baslat(sonuclandir(is(bekleyeneBildir), yanit, dinleyen));
    // A cancelled caller passes the cancellation on to the filing, which heeds it up to the moment
    // before portal_.gonder.
    co_return co_await yanit.iptalde([tutamac] { tutamac.iptalEt(); });
}

// Only the steps before the filing fail, so whatever comes here as an error has sent nothing.
Gorev<void> OnayGonderimi::sonuclandir(Gorev<GonderimSonucu> gonderim, Bekleyis<GonderimSonucu> yanit,
                                       std::weak_ptr<AdimBildirimi> bekleyen)
{
    const auto duyur = [&](const auto& hata) {
        yanit.hataVer(hata);
        if (bekleyen.expired() && !durdu_)
            ortam_.duyulmayan(hata);
    };
    try {
        const GonderimSonucu sonuc = co_await std::move(gonderim);
        yanit.coz(sonuc);
        // A waiting caller has the uncertain result as an ordinary answer. For one who has gone it
        // must still be told, and duyulmayan takes an exception, hence the error made from it.
        if (sonuc.sonuc == GonderimSonucu::Tur::belirsiz)
            duyur(KovenarHatasi(u"BELIRSIZ"_s, u"Gönderim sonucu belirsiz (%1)."_s.arg(sonuc.mesaj), 500));
    } catch (const GonderimHatasi& hata) {
        duyur(hata);
    } catch (const KovenarHatasi& hata) {
        duyur(hata);
    } catch (const IptalEdildi&) {
        duyur(GonderimHatalari::iptal());
    } catch (const std::exception& hata) {
        duyur(GonderimHatalari::gonderilmedi(QString::fromUtf8(hata.what())));
    }
}

Gorev<GonderimSonucu> OnayGonderimi::taslagiGonder(Taslak taslak, GonderimOnayi onay, AdimBildirimi adim)
{
    adim(u"Onaylanan içerik doğrulanıyor"_s);
    const SunucuKaydi kayit{ortam_.sunucu.kisiyle(), taslak.id,
                            co_await arkaPlanda([taslak] { return TaslakIcerikOzeti::ozet(taslak); })};
    // A draft without an approval compares as an empty text, which no digest equals, and so is
    // refused like one that was changed after approval.
    if (taslak.onaySha256.value_or(QString()).toLower() != kayit.ozet)
        throw GonderimHatalari::ozet();

    // Signing stays outside the reported part: a wrong PIN or a missing card is no fault of the
    // draft, and its author need not hear of it.
    Evrak evrak = co_await reddiBildirerek(kayit, taslakEvraki(kayit.sunucu, taslak, onay, adim));
    evrak.udf = co_await gondermekIcinImzala(evrak.udf, adim);
    // Taken before iptalsiz shields the rest, since kaydederekGonder must still see that the
    // caller cancelled while the records were being opened.
    const IptalBayragi iptal = co_await iptalBayragi();
    co_return co_await iptalsiz(kaydederekGonder(evrak, kayit, onay.mukerrer, adim, iptal));
}

// Still unsigned.
Gorev<OnayGonderimi::Evrak> OnayGonderimi::taslakEvraki(std::shared_ptr<const TaslakGonderimSunucusu> sunucu,
                                                        Taslak taslak, GonderimOnayi onay, AdimBildirimi adim)
{
    // The target is checked before the attachments are fetched, so a draft for the wrong case or
    // type costs no downloads.
    Evrak evrak = co_await hedefiDogrula(taslak.dosya, taslak.evrakTuru, onay, adim);
    evrak.dosyaAdi = udfAdi(taslak.baslik);
    for (const TaslakEki& ek : std::as_const(taslak.ekler)) {
        adim(u"Ek indiriliyor: "_s + ek.ad);
        evrak.ekler.append(co_await ekiIndir(sunucu, taslak.id, ek));
    }
    adim(u"Belge UYAP biçimine çevriliyor"_s);
    evrak.udf = co_await arkaPlanda([metin = taslak.metin] { return icerikXml(metin); });
    co_return evrak;
}

Gorev<GonderimSonucu> OnayGonderimi::belgeyiGonder(QByteArray icerik, QString baslik, TaslakDosyasi dosya,
                                                   QString turKodu, GonderimOnayi onay, AdimBildirimi adim)
{
    if (!icerik.contains("<template") || !icerik.isValidUtf8())
        throw GonderimHatalari::girdi();
    // The code passed in replaces the one in the approval. No name is given below, so this code
    // alone selects the type.
    onay.turKodu = turKodu;
    Evrak evrak = co_await hedefiDogrula(dosya, std::nullopt, onay, adim);
    evrak.dosyaAdi = udfAdi(baslik);
    evrak.udf = co_await gondermekIcinImzala(icerik, adim);
    const IptalBayragi iptal = co_await iptalBayragi();
    co_return co_await iptalsiz(kaydederekGonder(evrak, std::nullopt, onay.mukerrer, adim, iptal));
}

Gorev<OnayGonderimi::Evrak> OnayGonderimi::hedefiDogrula(TaslakDosyasi dosya, std::optional<QString> turAdi,
                                                         GonderimOnayi onay, AdimBildirimi adim)
{
    adim(u"Dosya UYAP'ta doğrulanıyor"_s);
    const auto bulunan = co_await portal_.dosyaBul(dosya);
    // The portal may now find another case than the one the lawyer agreed to; the approval holds
    // for that one only.
    if (!bulunan.dogrulanmis.ayniMi(onay.dosya))
        throw GonderimHatalari::baskaDosya(bulunan.dogrulanmis);
    if (baskasiMi(onay.dosya.sahip, bulunan.dogrulanmis.sahip))
        throw GonderimHatalari::baskaKisi();
    adim(u"Evrak türü UYAP'ta doğrulanıyor"_s);
    // For a draft the name comes from its text and the code from the approval. Both must meet in
    // one type, so a renamed or exchanged type stops the filing.
    const SecilebilirTur tur = turSec(co_await portal_.turler(bulunan), turAdi, onay.turKodu);
    // The name, the signed bytes and the attachments are left empty for the caller to fill.
    co_return Evrak{bulunan.dogrulanmis, tur, {}, {}, {}};
}

Gorev<QByteArray> OnayGonderimi::imzala(QByteArray icerik, QString gerekce)
{
    const QString base64 = co_await arkaPlanda([icerik] { return base64Yaz(icerik); });
    const YerelYanit yanit =
        co_await ortam_.pin.calistir(gerekce, std::bind_front(&GonderimPortali::imzala, &portal_, base64));
    // The answer is held against the very bytes that were sent for signing, so no caller receives
    // a container with other content.
    co_return co_await arkaPlanda([yanit, icerik] { return imzaliBelge(yanit, icerik); });
}

Gorev<QByteArray> OnayGonderimi::gondermekIcinImzala(QByteArray icerik, AdimBildirimi adim)
{
    adim(u"Belge e-imza ile imzalanıyor"_s);
    try {
        const QByteArray udf =
            co_await imzala(icerik, u"Evrakı e-imzanızla imzalayıp UYAP'a göndermek için"_s);
        // A cancellation that came while the PIN was asked for ends here, before the log has an
        // entry to settle.
        co_await iptalNoktasi();
        co_return udf;
    } catch (const GonderimHatasi& hata) {
        throw GonderimHatalari::gonderilmedi(hata.ileti, Kod::imza);
    }
}

Gorev<GonderimSonucu> OnayGonderimi::kaydederekGonder(Evrak evrak, std::optional<SunucuKaydi> taslak,
                                                      std::optional<QString> bilinenMukerrer,
                                                      AdimBildirimi adim, IptalBayragi iptal)
{
    // Uncertain until known better, so that a crash cannot hide the filing.
    YerelGonderimKaydi yerel{QUuid::createUuid().toString(QUuid::WithoutBraces),
                             ortam_.saat.simdiMs(),
                             evrak.dosya.birimAdi,
                             evrak.dosya.dosyaNo,
                             evrak.tur.turKodu,
                             evrak.dosyaAdi,
                             YerelGonderimKaydi::Sonuc::belirsiz,
                             {},
                             taslak ? std::optional(taslak->id) : std::nullopt};
    // Remembered before the first wait. If kisiAyrildi raises the number from 0 to 1 meanwhile,
    // the outcome is still recorded but gonderilen is not told.
    const int kisiNo = kisiNo_;
    // An empty answer is a duplicate that the lawyer has not accepted. A false one does not stop
    // the filing; for a local document it comes back as kayitYazildi being false.
    const auto acildi = co_await gunluk_.ekle(yerel, bilinenMukerrer);
    if (!acildi)
        throw GonderimHatalari::mukerrer();
    // Stands where the sending is skipped, so a cancelled filing is closed as not sent.
    GonderimHukmu hukum = GonderimHukmu::gitmedi(GonderimHatalari::iptal());
    std::exception_ptr sunucuReddi;
    const qint64 baslangic = ortam_.saat.simdiMs();
    if (taslak) {
        taslak->baslangic = baslangic;
        adim(u"Gönderim kaydı açılıyor"_s);
        // The error is kept back until the local entry is settled; thrown at once, it would leave
        // that entry uncertain though nothing was sent.
        try {
            co_await sunucuKaydiAc(*taslak, evrak.udf);
        } catch (...) {
            sunucuReddi = std::current_exception();
        }
    }
    // The last look at the cancellation. Once the portal is called, its outcome is awaited whoever
    // has left.
    if (!sunucuReddi && !iptal.kurulu()) {
        adim(gonderiliyor);
        // The deadline counts from the same instant as the server's record. As it is half of
        // gonderimTakilmaMs, the other half remains as a margin before the record counts as stuck.
        hukum = co_await portal_.gonder(evrak, baslangic + gecerlilikMs);
        yerel.sonuc = hukum.sonuc;
        yerel.isEmriNo = hukum.isEmriNo();
        if (kisiNo == kisiNo_)
            ortam_.gonderilen(yerel);
    }
    const bool gunlukte = co_await gunluk_.guncelle(yerel.kimlik, hukum.sonuc, hukum.isEmriNo());
    if (sunucuReddi)
        std::rethrow_exception(sunucuReddi);
    // For a draft this tells whether the server has the outcome, for a local document whether both
    // writes to the log succeeded.
    const bool yazildi = taslak ? co_await bildir(*taslak, evrak.udf, hukum) : *acildi && gunlukte;
    co_return sonuc(evrak, hukum, yazildi);
}

Gorev<void> OnayGonderimi::sunucuKaydiAc(SunucuKaydi kayit, QByteArray udf)
{
    std::optional<KovenarHatasi> okunamadi;
    try {
        co_await kayit.sunucu->gonderimBaslat(kayit.id, kayit.ozet);
    } catch (const KovenarHatasi& hata) {
        // Only then is the start certainly ours: otherwise another computer may be the one that sends.
        if (hata.kod != "PANEL_YANIT"_L1) {
            // Where it is unclear whether the start was taken, the filing stops with an error of
            // its own; a clear refusal goes on unchanged.
            if (belirsizMi(hata))
                throw GonderimHatalari::baslangicBilinmiyor();
            throw;
        }
        okunamadi = hata;
    }
    if (!okunamadi)
        co_return;
    // The record is open on the server but its answer could not be read. It is closed as not sent,
    // and the error then keeps the caller from sending.
    co_await bildir(kayit, udf, GonderimHukmu::gitmedi({Kod::gonderilmedi, okunamadi->ileti}));
    throw KovenarHatasi(*okunamadi);
}

Gorev<bool> OnayGonderimi::bildir(SunucuKaydi kayit, QByteArray udf, GonderimHukmu hukum)
{
    using Sonuc = GonderimSonucuGovdesi::Sonuc;
    const bool gitti = hukum.sonuc == YazmaHukmu::yapildi;
    // The lawyer may have settled it by now, and another computer may be sending.
    if (hukum.hata && ortam_.saat.simdiMs() - kayit.baslangic > gonderimTakilmaMs)
        co_return false;
    try {
        std::optional<QString> belgeOzeti;
        std::optional<qint64> belgeBoyu;
        // A draft refused before signing has no document, so digest and size are left out rather
        // than taken from an empty one.
        if (!udf.isEmpty()) {
            belgeOzeti = co_await arkaPlanda([udf] { return TaslakIcerikOzeti::sha256Hex(udf); });
            belgeBoyu = udf.size();
        }
        // An error means not sent; without one, anything but yapildi is uncertain. The age limit
        // above holds back errors alone, so a late success is still reported.
        const Sonuc gitmediyse = hukum.hata ? Sonuc::hata : Sonuc::belirsiz;
        co_await kayit.sunucu->gonderimSonucuBildir(
            kayit.id,
            {kayit.ozet, gitti ? Sonuc::basarili : gitmediyse, hukum.isEmriNo(), belgeOzeti, belgeBoyu,
             hukum.hamOzet, ortam_.surum, gitti ? std::nullopt : std::optional(hukum.mesaj)});
        co_return true;
    } catch (const std::exception&) {
        // A report that fails must not turn a finished filing into an error, so it becomes a plain
        // false.
        co_return false;
    }
}

GonderimSonucu OnayGonderimi::sonuc(const Evrak& evrak, const GonderimHukmu& hukum, bool kayitYazildi) const
{
    // The verdict's error leaves as an exception only here, after the log and the server have been
    // told.
    if (hukum.hata)
        throw GonderimHatasi(*hukum.hata);
    const bool gitti = hukum.sonuc == YazmaHukmu::yapildi;
    // The mismatch is flagged for a sent document whose answer names case numbers but not its own:
    // 2024/16 for a filing in 2024/15. An answer without any number raises no flag.
    return {.sonuc = gitti ? GonderimSonucu::Tur::gonderildi : GonderimSonucu::Tur::belirsiz,
            .isEmriNolari = hukum.isEmriNolari,
            .mesaj = hukum.mesaj,
            .dosyaUyusmazligi = gitti && !esasNolari(hukum.mesaj).isEmpty() &&
                                !esasNoGeciyor(hukum.mesaj, evrak.dosya.dosyaNo),
            .dosya = evrak.dosya,
            .tur = evrak.tur,
            .dosyaAdi = evrak.dosyaAdi,
            .zaman = ortam_.saat.simdiMs(),
            .kayitYazildi = kayitYazildi};
}

} // namespace kovenar::hizmet
