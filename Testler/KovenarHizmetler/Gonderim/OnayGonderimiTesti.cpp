/*
 * Runs OnayGonderimi against a fake portal, a draft server kept in memory, a clock moved by hand
 * and a temporary folder, and checks what it sends, records and reports. Dunya joins these for one
 * case. A test changes the canned answers or the draft, files, and then looks at the requests that
 * Uyap kept, at the draft on the server and at the log as a fresh reader finds it. To act in the
 * middle of a filing, a test names a route in bekletilen, waits until its request has arrived,
 * does its work and lets the request go through devam.
 */
#include "KovenarHizmetler/Gonderim/OnayGonderimi.h"

#include "Deneme/Sunucu/TaslaklarBolumu.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarHizmetler/Gonderim/GonderimHatalari.h"
#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"
#include "KovenarImza/Cades/Udf.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

using namespace kovenar;
using namespace kovenar::hizmet;
using deneme::bekle;
using deneme::dondur;
using deneme::hatasi;
using Kod = GonderimHatasi::Kod;
using Kayit = YerelGonderimKaydi;

namespace {

// The identifier is 2^53 + 1, which a double cannot hold, so a service that read it as one would
// send a neighbouring number. Tests make other cases from this text by replacing "412", "993", "7.
// " or "Ankara", each of which stands in it once.
const QByteArray satir =
    R"({"dosyaId":9007199254740993,"dosyaNo":"2025/412","birimAdi":"Ankara 7. Asliye Hukuk Mahkemesi",
        "birimId":"10","dosyaTur":"Hukuk","dosyaTurKod":1})";
// Tests write and read this file in the service's folder directly, so the name must be the one
// that the log itself uses.
const QString kayitDosyasi = u"yerel-gonderimler.json"_s;

// Wraps data in the envelope of a successful answer. The text is joined in as it is, so json must
// be valid JSON by itself.
YerelYanit veri(const QByteArray& json)
{
    return YerelYanit::tamam(JSONDegeri::oku(R"({"ok":true,"data":)" + json + "}"));
}

// The portal's routes, answering as the test says.
struct Uyap final : UyapIstemciPortu
{
    // The request is noted first, then held, and the answer is worked out last. A test can
    // therefore wait for the request to arrive and still change the answer before it lets it go.
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override
    {
        istekler[islem].append(govde);
        if (islem == bekletilen)
            co_await devam;
        if (islem == UyapIslemi::evrakGonder)
            co_return gonderim();
        // Signs the content that came, unless the test has set imzalanan to have something else
        // come back.
        if (islem == UyapIslemi::evrakImzala) {
            const QByteArray icerik = imzalanan.value_or(*base64Coz(govde[u"icerikB64"].metinHali()));
            co_return YerelYanit::tamam(
                JSONDegeri::Nesne{{u"udfB64"_s, base64Yaz(imza::Udf::paketle(icerik, "imza"))}});
        }
        // Whatever is neither a signature nor a filing is a lookup, and lookups must ask for a
        // live answer; this holds for every test that gets here.
        EXPECT_EQ(baglam.sorgu.value(u"_yalnizCanli"_s), u"1"_s);
        if (islem == UyapIslemi::dosyaIslemTurleri)
            co_return veri(turler);
        // A case search. A truthy dosyaDurumKod asks for the closed cases; without it the open
        // ones are given.
        co_return govde[u"dosyaDurumKod"].jsDogru() ? veri(kapalilar) : aciklar;
    }
    qsizetype kacKez(UyapIslemi islem) const { return istekler.value(islem).size(); }

    // The session and the owner stand beside the data, not in it. The service has to take "a-1"
    // from here and send it with the later requests.
    YerelYanit aciklar =
        YerelYanit::tamam(veri("[[" + satir + "],1]")
                              .govde->birlestir({{u"oturum"_s, u"a-1"_s}, {u"sahip"_s, u"11111111110"_s}}));
    QByteArray kapalilar = "[]";
    // The two spaces and the capitals are deliberate: the draft's type has to match in spite of
    // them.
    QByteArray turler = R"([{"turKodu":101,"aciklama":"BEYAN  DİLEKÇESİ","harcli":false}])";
    std::optional<QByteArray> imzalanan;
    // One number and one string, so that both forms have to be read: the server's record shows "7,
    // 8" and dinle gives "7 8".
    std::function<YerelYanit()> gonderim = [] { return veri(R"({"success":true,"isEmriNo":[7,"8"]})"); };
    // Requests of this route wait on devam; the others are answered at once.
    std::optional<UyapIslemi> bekletilen;
    Bekleyis<void> devam;
    QMap<UyapIslemi, QList<JSONDegeri>> istekler;
};

// The pauses between units take no time.
struct Saat final : deneme::ElleSaat
{
    // Only a wait of exactly 800 ms is cut to nothing. Any other goes to the hand-moved clock as
    // it is.
    Gorev<void> bekle(qint64 ms) override { return ElleSaat::bekle(ms == 800 ? 0 : ms); }
};

// The order of the members matters: hizmet is built from the clock, the portal, the server and the
// folder's path, so it comes after them and is destroyed before them.
struct Dunya
{
    Gorev<GonderimSonucu> gonder()
    {
        return hizmet.gonder(taslak, onay, [this](const QString& adim) { adimlar << adim; });
    }
    // Files a document that has no draft, for the same case and type 101 as the draft's, so that
    // the two ways of filing count as duplicates of each other. The slash and the colon in the
    // name are there to be replaced.
    Gorev<GonderimSonucu> yerelGonder(const QByteArray& icerik = "<template/>")
    {
        return hizmet.yerelBelgeGonder(icerik, u"a/b:c"_s, taslak.dosya, u"101"_s, onay, {});
    }
    // As after the warning that the screens give.
    void sonuncusuBiliniyor()
    {
        // Only the filing found now is marked as known. Another one recorded later is refused
        // again, and where the log holds none the approval stays as it was.
        if (const auto onceki = diskteki())
            onay.mukerrer = onceki->kimlik;
    }
    Taslak sunucudaki() const { return sunucu.ayrinti(taslak.id).taslak; }
    // As the next run finds it.
    std::optional<Kayit> diskteki() const
    {
        // A log object of its own sees only what is on disk, not what hizmet remembers. The court
        // is asked for in small letters and with a double space, so each use also checks that
        // spelling does not hide a record.
        YerelGonderimGunlugu gunluk(klasor.path());
        return bekle(gunluk.mukerrerBul(u"ankara 7.  asliye hukuk mahkemesi"_s, u"2025/412"_s, u"101"_s,
                                        saat.simdiMs()));
    }
    static Taslak onayli()
    {
        Taslak t = deneme::TaslaklarBolumu::beyanDilekcesi();
        t.durum = TaslakDurumu::onaylandi;
        return t;
    }

    QTemporaryDir klasor;
    Saat saat;
    Uyap uyap;
    deneme::TaslakDefteri sunucu{saat, {}};
    // What ekle returns carries the hash of the approved content. A test that changes d.taslak
    // without adding it again therefore leaves a hash that no longer fits.
    Taslak taslak = sunucu.ekle(onayli(), {{u"Ek.pdf"_s, u"application/pdf"_s, "%PDF"}});
    // Its identifier is that of an earlier session.
    GonderimOnayi onay{{u"1"_s, u"10"_s, u"Ankara 7. Asliye Hukuk Mahkemesi"_s, u"2025/412"_s, u"undefined"_s,
                        u"Hukuk"_s, u"1"_s}};
    QStringList adimlar;
    // Errors of filings whose caller had gone, which would otherwise reach nobody.
    QStringList duyulmayanlar;
    QList<Kayit> gonderilenler;
    OnayGonderimi hizmet{{sunucu,
                          uyap,
                          {nullptr, nullptr},
                          saat,
                          klasor.path(),
                          u"1.2"_s,
                          [this](const std::exception& h) { duyulmayanlar << QString::fromUtf8(h.what()); },
                          [] { return std::nullopt; },
                          [this](const Kayit& kayit) { gonderilenler << kayit; }}};
};

// Turns the outcome into text, so that a filing can run in a scope while the test goes on. A
// refusal gives its message, any other exception passes through. The string must stay alive until
// the task has ended.
Gorev<void> dinle(Gorev<GonderimSonucu> gonderim, QString* sonuc)
{
    try {
        *sonuc = (co_await std::move(gonderim)).isEmriNolari.join(u' ');
    } catch (const GonderimHatasi& hata) {
        *sonuc = hata.ileti;
    }
}

} // namespace

// The whole way of a draft that passes every check, and then a second attempt with the same draft.
TEST(OnayGonderimiTesti, filesAnApprovedDraftOnceAndReportsIt)
{
    Dunya d;
    // The same type in two categories.
    d.uyap.turler = R"([{"turKodu":101,"aciklama":"BEYAN  DİLEKÇESİ","kategori":"Sık","harcli":false},)" +
                    d.uyap.turler.mid(1);
    // Both rows carry the code 101 and so count as one type. Where the same name comes with 101
    // and 102, the next test expects a refusal.
    const GonderimSonucu sonuc = bekle(d.gonder());
    EXPECT_EQ(sonuc.sonuc, GonderimSonucu::Tur::gonderildi);
    EXPECT_TRUE(sonuc.kayitYazildi);
    // The order is part of the check: the content is verified before the portal is asked anything,
    // and the record is opened before the document leaves.
    EXPECT_EQ(
        d.adimlar.join(u'|'),
        u"Onaylanan içerik doğrulanıyor|Dosya UYAP'ta doğrulanıyor|Evrak türü UYAP'ta doğrulanıyor|Ek "
        u"indiriliyor: Ek.pdf|Belge UYAP biçimine çevriliyor|Belge e-imza ile imzalanıyor|Gönderim kaydı "
        u"açılıyor|UYAP'a gönderiliyor"_s);
    // In another session the identifier is another case's.
    EXPECT_EQ(d.uyap.istekler[UyapIslemi::dosyaIslemTurleri][0],
              JSONDegeri::oku(R"({"dosyaId":9007199254740993,"oturum":"a-1"})"));
    const JSONDegeri giden = d.uyap.istekler[UyapIslemi::evrakGonder][0];
    // The portal may act on the request for 300,000 ms, that is five minutes. The clock stands
    // still here, so the sum is exact.
    EXPECT_EQ(giden[u"sonGecerlilik"], JSONDegeri(d.saat.simdiMs() + 300'000));
    // The signed package and the deadline are set to 0 on both sides, so that all other fields can
    // be compared exactly. The case identifier goes out as text here, though the types were asked
    // for with a number.
    EXPECT_EQ(giden.birlestir({{u"udfB64"_s, 0}, {u"sonGecerlilik"_s, 0}}), JSONDegeri::oku(R"({
        "onay":true,"oturum":"a-1","sonGecerlilik":0,"dosyaId":"9007199254740993","birimId":"10","birimAdi":"Ankara 7. Asliye Hukuk Mahkemesi",
        "dosyaNo":"2025/412","evrakTipi":"undefined","dosyaTur":"Hukuk","dosyaTurKod":"1","turKodu":"101",
        "dosyaAdi":"Cevaba karşı beyanlar.udf","udfB64":0,
        "ekler":[{"ad":"Ek.pdf","tur":"application/pdf","base64":"JVBERg=="}]})"));
    EXPECT_EQ(d.sunucudaki().isEmriNo, u"7, 8"_s);

    // Knowing of the earlier filing lifts only the duplicate check. The draft itself has been
    // filed, and that still stops it before a second request.
    d.sonuncusuBiliniyor();
    EXPECT_EQ(hatasi(d.gonder()).kod, u"ZATEN_GONDERILDI"_s);
    EXPECT_EQ(d.uyap.kacKez(UyapIslemi::evrakGonder), 1);
}

TEST(OnayGonderimiTesti, filesNothingThatFailsACheck)
{
    // Each entry spoils one thing in a world that would otherwise file, and names the code that
    // the refusal must carry.
    const QList<std::pair<Kod, std::function<void(Dunya&)>>> durumlar{
        {Kod::ozet, [](Dunya& d) { d.taslak.metin += u'.'; }},
        {Kod::ozet, [](Dunya& d) { d.taslak.onaySha256.reset(); }},
        {Kod::dosyaYok,
         [](Dunya& d) { d.uyap.aciklar = veri('[' + QByteArray(satir).replace("412", "4120") + ']'); }},
        {Kod::dosyaYok,
         [](Dunya& d) { d.uyap.aciklar = veri('[' + QByteArray(satir).replace("7. ", "17. ") + ']'); }},
        {Kod::cokluEslesme,
         [](Dunya& d) {
             // The second row differs only in its identifier, so court and number fit two cases.
             d.uyap.aciklar = veri('[' + satir + ',' + QByteArray(satir).replace("993", "5") + ']');
         }},
        {Kod::cokluEslesme,
         [](Dunya& d) {
             // A court marked as closed down still counts as the same court, so this is a second
             // match and not a stranger.
             const QByteArray kapatilan =
                 QByteArray(satir).replace("993", "5").replace("Ankara", "(Kapatılan) Ankara");
             d.uyap.aciklar = veri('[' + satir + ',' + kapatilan + ']');
         }},
        {Kod::baskaDosya, [](Dunya& d) { d.onay.dosya.dosyaTur = u"Değişik İş Dosyası"_s; }},
        {Kod::baskaDosya,
         [](Dunya& d) {
             d.uyap.aciklar = veri("[]");
             // The case is found, but only among the closed ones, while the approval was given for
             // an open case.
             d.uyap.kapalilar = '[' + satir + ']';
         }},
        {Kod::baskaDosya, [](Dunya& d) { d.onay.dosya.sahip = u"22222222220"_s; }},
        {Kod::oturum, [](Dunya& d) { d.uyap.aciklar.govde->ayarla(u"onbellek"_s, true); }},
        {Kod::oturum,
         [](Dunya& d) { d.uyap.aciklar = YerelYanit::hata(409, u"OTURUM_YOK"_s, u"Önce /uyap/connect."_s); }},
        {Kod::izinYok, [](Dunya& d) { d.uyap.turler = "[]"; }},
        {Kod::turYok, [](Dunya& d) { d.uyap.turler.replace("BEYAN", "CEVAP"); }},
        {Kod::turYok,
         [](Dunya& d) { d.uyap.turler.replace("[{", R"([{"turKodu":102,"aciklama":"Beyan Dilekçesi"},{)"); }},
        {Kod::turYok, [](Dunya& d) { d.onay.turKodu = u"102"_s; }},
        {Kod::harcli, [](Dunya& d) { d.uyap.turler.replace("false", "true"); }},
        {Kod::harcOkunamadi, [](Dunya& d) { d.uyap.turler.replace("false", "0"); }},
        {Kod::ek,
         [](Dunya& d) {
             // The result is not kept: d.taslak still describes the attachment that was approved,
             // while the server now hands out other bytes.
             d.sunucu.ekle(d.taslak, {{u"Ek.pdf"_s, {}, "%PDX"}});
         }},
        {Kod::girdi,
         [](Dunya& d) {
             d.taslak.metin = u"<template><yarim>"_s;
             // Adding the draft again renews its hash. Without this the filing would stop at
             // Kod::ozet and never get to the broken template.
             d.taslak = d.sunucu.ekle(d.taslak);
         }},
        {Kod::imza, [](Dunya& d) { d.uyap.imzalanan = "<template>başka</template>"; }},
        {Kod::mukerrer, [](Dunya& d) { bekle(d.yerelGonder()); }},
    };
    for (const auto& [kod, boz] : durumlar) {
        SCOPED_TRACE(int(kod));
        Dunya d;
        boz(d);
        // The duplicate case files once while it is being set up. Clearing the list leaves only
        // the requests of the attempt that is tested.
        d.uyap.istekler.clear();
        const auto hata = hatasi<GonderimHatasi>(d.gonder());
        EXPECT_EQ(hata.kod, kod);
        // The first letter is left out so that the words match at the start of a sentence as well
        // as within one.
        EXPECT_TRUE(hata.ileti.contains(u"içbir şey gönderilmedi"_s));
        // Signing comes after the other checks, so one signature is expected only where the signed
        // content or the duplicate is at fault, and none elsewhere.
        EXPECT_EQ(d.uyap.kacKez(UyapIslemi::evrakImzala), kod == Kod::imza || kod == Kod::mukerrer);
        EXPECT_EQ(d.uyap.kacKez(UyapIslemi::evrakGonder), 0);
        // Whoever wrote the draft hears what is wrong with it.
        const bool taslaktan = GonderimHatalari::taslaginKusuru(kod);
        // A fault of the draft itself moves it to hata with the message. Any other refusal leaves
        // it approved, so that it can be filed later without a new approval.
        EXPECT_EQ(d.sunucudaki().durum, taslaktan ? TaslakDurumu::hata : TaslakDurumu::onaylandi);
        EXPECT_EQ(d.sunucudaki().aciklama, taslaktan ? std::optional(hata.ileti) : std::nullopt);
    }
    // The byte 0xFF does not occur in UTF-8, so this text cannot be read as a template.
    EXPECT_EQ(hatasi<GonderimHatasi>(Dunya().yerelGonder("<template>\xff")).kod, Kod::girdi);
}

TEST(OnayGonderimiTesti, namesTheTypesThatTheCaseOffersBeforeTheApprovalAndAfterIt)
{
    Dunya d;
    d.uyap.turler = R"([{"turKodu":1,"aciklama":"Cevap","harcli":false},
                        {"turKodu":2,"aciklama":"Islah","harcli":true},
                        {"turKodu":3,"aciklama":"Tanık Listesi","harcli":false}])";
    // One type that the case does not offer, and one that it offers only for a fee.
    for (const auto& [tur, kod] : {std::pair(u"Beyan"_s, Kod::turYok), {u"ISLAH"_s, Kod::harcli}}) {
        for (const TaslakDurumu durum : {TaslakDurumu::bekliyor, TaslakDurumu::onaylandi}) {
            d.taslak.evrakTuru = tur;
            d.taslak.durum = durum;
            // The state is part of what is stored, so the draft is put back for each round; this
            // also clears the hata that an earlier round left.
            d.taslak = d.sunucu.ekle(d.taslak);
            const auto hata = hatasi<GonderimHatasi>(d.hizmet.taslakHedefiBul(d.taslak));
            EXPECT_EQ(hata.kod, kod);
            // The advice names only what can be filed here. Islah is offered by the case but needs
            // a fee, so it is missing.
            EXPECT_TRUE(hata.ileti.endsWith(u"Bu dosyaya gönderilebilenler: Cevap, Tanık Listesi."_s));
            // A draft that still waits for approval is only told of the problem; an approved one
            // is also marked as failed on the server.
            EXPECT_EQ(d.sunucudaki().durum == TaslakDurumu::hata, durum == TaslakDurumu::onaylandi);
        }
    }
    // Small letters still find "Cevap", and of the three types on offer only the fitting one is
    // returned.
    d.taslak.evrakTuru = u"cevap"_s;
    const auto turler = bekle(d.hizmet.taslakHedefiBul(d.taslak)).turler;
    EXPECT_EQ(turler.size(), 1);
    EXPECT_EQ(turler.value(0).turKodu, u"1"_s);
}

TEST(OnayGonderimiTesti, tellsOfEveryFilingThatReachedThePortalWhileItsPersonIsThere)
{
    // An answer that tells of neither success nor failure proves nothing, so "{}" counts as
    // uncertain.
    const QList<std::pair<QByteArray, YazmaHukmu>> yanitlar{
        {R"({"success":true,"isEmriNo":7})", YazmaHukmu::yapildi},
        {R"({"success":false,"message":"Olmaz."})", YazmaHukmu::reddedildi},
        {"{}", YazmaHukmu::belirsiz},
    };
    Dunya d;
    for (const auto& [json, sonuc] : yanitlar) {
        // An earlier round may have left a record, which would stop this filing as a duplicate.
        d.sonuncusuBiliniyor();
        d.uyap.gonderim = [json] { return veri(json); };
        try {
            bekle(d.yerelGonder());
        } catch (const GonderimHatasi&) {
        }
        // A refusal by the portal throws, yet its record must have been handed over all the same.
        ASSERT_FALSE(d.gonderilenler.isEmpty());
        EXPECT_EQ(d.gonderilenler.last().sonuc, sonuc);
        EXPECT_EQ(d.gonderilenler.last().dosyaNo, u"2025/412"_s);
    }
    EXPECT_EQ(d.gonderilenler[0].isEmriNo, u"7"_s);

    d.sonuncusuBiliniyor();
    d.uyap.bekletilen = UyapIslemi::evrakGonder;
    QString sonuc;
    GorevKapsami ekran;
    ekran.baslat(dinle(d.yerelGonder(), &sonuc));
    // Three requests came from the rounds above; the fourth is the one now held.
    ASSERT_TRUE(dondur([&] { return d.uyap.kacKez(UyapIslemi::evrakGonder) == 4; }));
    // She leaves while the request is at the portal. The filing runs to its end, but its record is
    // no longer handed to the screen.
    d.hizmet.kisiAyrildi();
    d.uyap.devam.coz();
    ASSERT_TRUE(dondur([&] { return !d.hizmet.suruyor(); }));
    EXPECT_EQ(d.gonderilenler.size(), 3) << "the next person reads them";
}

TEST(OnayGonderimiTesti, anUncertainOutcomeSaysOnceThatItIsOne)
{
    Dunya d;
    // The reason stands in "neden" and again, with a warning of its own, in "error". The message
    // must carry the bare reason, so that the warning does not appear twice.
    d.uyap.gonderim = [] {
        return YerelYanit{500, JSONDegeri::oku(R"({"ok":false,"code":"BELIRSIZ","neden":"Yanıt alınamadı",
            "error":"Yanıt alınamadı — BELİRSİZ. Tekrar göndermeden önce UYAP'ta kontrol edin."})")};
    };
    EXPECT_EQ(bekle(d.yerelGonder()).mesaj, u"Yanıt alınamadı"_s);
}

// The signed document must read just as the screen showed it, also where the draft holds more than
// is shown.
TEST(OnayGonderimiTesti, signsTheDocumentThatWasShownAndNothingElseOfTheDraft)
{
    // The text has 42 characters. The body takes 0 to 7, a field of 8 and then 16 to 29, and the
    // field shows its value REDDİNİ in place of the KABULÜNÜ that lies beneath. The last 12
    // characters, from 30 on, are reached only by the first of two headers and must not be signed.
    const QString xml =
        uR"(<template><content><![CDATA[Davanın KABULÜNÜ talep ederiz.Gizli cümle.]]></content>
        <data><istem>REDDİNİ</istem></data><elements>
        <header><paragraph><content startOffset="30" length="12"/></paragraph></header>
        <header><paragraph><content startOffset="0" length="7"/></paragraph></header>
        <paragraph><content startOffset="0" length="8"/><field fieldName="istem" startOffset="8" length="8"/>
        <content startOffset="16" length="14"/></paragraph></elements></template>)"_s;
    // The plain drafts hold what a screen and a signed file could treat differently: marks for
    // struck text and a link, characters beyond 16 bits, a paragraph separator, and a control that
    // reverses the direction of reading.
    for (const QString& metin : {xml, u"Davanın ~~kabulünü~~ [REDDİNİ](https://a.example) talep ederiz."_s,
                                 u"𝟏𝟎 gün değil, 🔟 gün\u2029𐍈"_s, u"\u202E50.000\u202C TL"_s}) {
        Dunya d;
        d.taslak.metin = metin;
        d.taslak = d.sunucu.ekle(d.taslak);
        bekle(d.gonder());
        const QByteArray imzalanan =
            *base64Coz(d.uyap.istekler[UyapIslemi::evrakImzala][0][u"icerikB64"].metinHali());
        // The document handed over for signing is read back and compared with the text that was on
        // the screen.
        EXPECT_EQ(uyap::UdfBelgeOkuyucu::oku(imzalanan), TaslakBelgesi::gosterilen(metin));
        // In the second draft the struck word and the link must not simply vanish, since that
        // would leave the same sentence with another history; only the template gives exactly this
        // one.
        EXPECT_EQ(imzalanan.contains("Davanın REDDİNİ talep ederiz."), metin == xml);
        for (const char* gorunmeyen : {"KABULÜNÜ", "Gizli", "\u202E"})
            EXPECT_FALSE(imzalanan.contains(gorunmeyen)) << gorunmeyen;
    }
}

TEST(OnayGonderimiTesti, findsTheCaseOfTheKindThatWasTyped)
{
    Dunya d;
    // A closed case of another kind shares court and number with the open one, so only the kind
    // typed after the number can tell them apart.
    d.uyap.kapalilar =
        '[' + QByteArray(satir).replace("2025/412", "2025/412 D.İş").replace("\"Hukuk\"", "\"Değişik İş\"") +
        ']';
    const auto bul = [&](const QString& no) {
        return bekle(d.hizmet.gonderimHedefiBul({d.taslak.dosya.birim, no, {}, {}})).dosya.tanim();
    };
    // The typed "Değişik İş" has to meet the portal's "D.İş", and the search has to go on to the
    // closed cases although 2025/412 is open.
    EXPECT_EQ(bul(u"2025/412 Değişik İş"_s),
              u"Ankara 7. Asliye Hukuk Mahkemesi · 2025/412 D.İş · Değişik İş · KAPALI dosya"_s);
    // No kind, or "E.", means the ordinary case.
    for (const QString& no : {u"2025/412"_s, u"2025/412 E."_s})
        EXPECT_EQ(bul(no), u"Ankara 7. Asliye Hukuk Mahkemesi · 2025/412 · Hukuk"_s);
}

TEST(OnayGonderimiTesti, aLivingCourtCanBeChosenBesideItsClosedNamesake)
{
    Dunya d;
    const QByteArray kapatilan =
        QByteArray(satir).replace("993", "5").replace("Ankara", "(Kapatılan) Ankara");
    d.uyap.aciklar = veri('[' + satir + ',' + kapatilan + ']');
    // The error brings the candidates along, so that the screen can let the lawyer choose.
    const auto adaylar = hatasi<CokluDosyaHatasi>(d.hizmet.gonderimHedefiBul(d.taslak.dosya)).dosyalar;
    ASSERT_EQ(adaylar.size(), 2);
    for (const DogrulanmisDosya& aday : adaylar) {
        // With the identifier of a candidate the same search must end at exactly that case, the
        // closed-down court's included.
        d.taslak.dosya.dosyaId = aday.dosyaId;
        EXPECT_EQ(bekle(d.hizmet.gonderimHedefiBul(d.taslak.dosya)).dosya, aday);
    }
    // Now court, number and kind are all the same. An empty list says that there is nothing to
    // choose by.
    d.uyap.aciklar = veri('[' + satir + ',' + QByteArray(satir).replace("993", "5") + ']');
    // The loop left the last candidate's identifier here, which could decide the search by itself.
    d.taslak.dosya.dosyaId.reset();
    EXPECT_TRUE(hatasi<CokluDosyaHatasi>(d.hizmet.gonderimHedefiBul(d.taslak.dosya)).dosyalar.isEmpty())
        << "nothing tells these apart";
}

TEST(OnayGonderimiTesti, refusesTheLikeOfAFilingOfWhichTheLawyerWasNotWarned)
{
    // The first filing comes once from a draft and once from a local document; the duplicate check
    // must see both.
    for (const bool taslakOnce : {true, false}) {
        Dunya d;
        d.uyap.bekletilen = UyapIslemi::evrakGonder;
        QString ilki;
        GorevKapsami ekran;
        ekran.baslat(dinle(taslakOnce ? d.gonder() : d.yerelGonder(), &ilki));
        ASSERT_TRUE(dondur([&] { return d.uyap.kacKez(UyapIslemi::evrakGonder) == 1; }));
        // The first has no answer yet, but its record was opened before it left and already blocks
        // the second.
        EXPECT_EQ(hatasi<GonderimHatasi>(d.yerelGonder()).kod, Kod::mukerrer);
        d.sonuncusuBiliniyor();
        d.uyap.devam.coz();
        ASSERT_TRUE(dondur([&] { return ekran.bos(); }));
        d.uyap.bekletilen.reset();
        // Allowed, because the approval now names the first filing as the one she knows of.
        EXPECT_EQ(bekle(d.yerelGonder()).sonuc, GonderimSonucu::Tur::gonderildi);
        // The filing just made has a record of its own, and the approval still names the older
        // one.
        EXPECT_EQ(hatasi<GonderimHatasi>(d.yerelGonder()).kod, Kod::mukerrer) << "only the one that she knew";
    }
}

TEST(OnayGonderimiTesti, looksAmongTheClosedCasesLast)
{
    Dunya d;
    d.uyap.aciklar = veri("[]");
    d.uyap.kapalilar = '[' + satir + ']';
    // The code comes as text, and nothing is said about a fee. Silence has to count as a fee.
    d.uyap.turler = R"([{"turKodu":"1","aciklama":"A"}])";
    // The capitals, the spaces round the slash and the leading zero all have to be overlooked for
    // this to meet 2025/412.
    const GonderimHedefi hedef =
        bekle(d.hizmet.gonderimHedefiBul({u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ"_s, u"2025 / 0412"_s, {}, {}}));
    EXPECT_EQ(hedef.dosya.dosyaNo, u"2025/412"_s);
    EXPECT_TRUE(hedef.turler.value(0).harcli);
    // One search among the open cases, then one among the closed.
    EXPECT_EQ(d.uyap.kacKez(UyapIslemi::dosyaAra), 2);

    // An open case of this number may stand on a page that never came.
    d.uyap.istekler.clear();
    // The 2 promises a second page, but the fake gives the first page again. The search must stop
    // without falling back on the closed list, although the case is in it.
    d.uyap.aciklar = veri(R"([[{"dosyaId":1,"dosyaNo":"2020/1"}],2])");
    EXPECT_EQ(hatasi<GonderimHatasi>(d.hizmet.gonderimHedefiBul(d.taslak.dosya)).kod, Kod::gonderilmedi);
    EXPECT_EQ(d.uyap.kacKez(UyapIslemi::dosyaAra), 2) << "no third time for a page that comes again";
}

// Sets each kind of answer against the state that the draft must end in. A filing wrongly called
// unsent could be sent twice, so hata needs proof.
TEST(OnayGonderimiTesti, tellsNotSentOnlyWhereTheAnswerProvesIt)
{
    using enum TaslakDurumu;
    // Builds an answer from a bare status and body, without the envelope that veri adds.
    const auto ham = [](int durum, const char* json) {
        return [=] { return YerelYanit{durum, JSONDegeri::oku(json)}; };
    };
    const auto atar = [](auto hata) { return [hata]() -> YerelYanit { throw hata; }; };
    // Success or refusal is believed only where nothing speaks against it. A body with
    // "success":false means hata under status 200, but under 502 it is uncertain, as it is beside
    // a uyapHata. Success together with an errorCode is uncertain too.
    const QList<std::pair<TaslakDurumu, std::function<YerelYanit()>>> durumlar{
        {gonderildi, ham(200, R"({"ok":true,"data":{"success":true}})")},
        {hata, ham(409, R"({"ok":false,"code":"OTURUM_YOK","gonderilmedi":true})")},
        {hata, ham(404, "{}")},
        {hata, ham(200, R"({"ok":false,"expired":true,"status":401})")},
        {hata, ham(200, R"({"ok":true,"status":413,"data":{"a":1}})")},
        {hata, ham(200, R"({"ok":true,"data":{"success":false,"message":"Olmaz."}})")},
        {hata, ham(200, R"({"ok":true,"data":{"errorCode":"X"}})")},
        {hata, atar(KovenarHatasi(u"X"_s, {}, 503, {{u"gonderilmedi"_s, u"true"_s}}))},
        {belirsiz, ham(500, R"({"ok":false,"code":"BELIRSIZ","belirsiz":true})")},
        {belirsiz, ham(200, R"({"ok":true,"data":{}})")},
        {belirsiz, ham(502, R"({"ok":true,"data":{"success":false,"message":"Bad gateway"}})")},
        {belirsiz, ham(200, R"({"ok":true,"data":{"success":true,"errorCode":"X"}})")},
        {belirsiz, ham(200, R"({"ok":true,"data":{"success":false},"uyapHata":{"kod":"BAKIM"}})")},
        {belirsiz, atar(KovenarHatasi(u"ZAMAN_ASIMI"_s, {}, 504))},
        {belirsiz, atar(IptalEdildi())},
    };
    int sira = 0;
    for (const auto& [beklenen, yanit] : durumlar) {
        // Several entries share the same expected state, so the position is what tells a failure
        // apart.
        SCOPED_TRACE(sira++);
        Dunya d;
        d.uyap.gonderim = yanit;
        for (const bool yerel : {false, true}) {
            // The draft's filing may have left a record, which would stop the local one.
            d.sonuncusuBiliniyor();
            try {
                const auto sonuc = bekle(yerel ? d.yerelGonder() : d.gonder()).sonuc;
                // A proven failure arrives as an exception, so a result can only mean sent or
                // uncertain.
                EXPECT_EQ(sonuc == GonderimSonucu::Tur::gonderildi ? gonderildi : belirsiz, beklenen);
            } catch (const GonderimHatasi&) {
                // Here hata is the enumerator brought in by the using above; the exception has no
                // name.
                EXPECT_EQ(hata, beklenen);
            }
        }
        EXPECT_EQ(d.uyap.kacKez(UyapIslemi::evrakGonder), 2);
        EXPECT_EQ(d.sunucudaki().durum, beklenen);
        // What was proved unsent leaves no record, so it may be filed again without a warning.
        // Sent and uncertain filings stay on disk.
        EXPECT_EQ(d.diskteki().has_value(), beklenen != hata);
    }
}

TEST(OnayGonderimiTesti, noticesAnAnswerAboutAnotherCase)
{
    // 2025/4120 begins with 2025/412, so numbers have to be compared whole. A message that names
    // the right case among others, or none at all, is no mismatch.
    for (const auto& [mesaj, uyusmaz] :
         {std::pair("2025/4120", true), {"2024/1 ve 2025/412", false}, {"", false}}) {
        Dunya d;
        const auto yanit = veri(R"({"success":true,"message":")" + QByteArray(mesaj) + "\"}");
        d.uyap.gonderim = [&] { return yanit; };
        EXPECT_EQ(bekle(d.yerelGonder()).dosyaUyusmazligi, uyusmaz) << mesaj;
    }
}

// Four runs: the caller goes away or cancels, while the document is being signed or while it is at
// the portal.
TEST(OnayGonderimiTesti, goesOnWithoutItsCallerAndIsCancelledOnlyBeforeItLeaves)
{
    for (const UyapIslemi nerede : {UyapIslemi::evrakImzala, UyapIslemi::evrakGonder}) {
        for (const bool iptal : {false, true}) {
            Dunya d;
            d.uyap.bekletilen = nerede;
            QString sonuc;
            auto ekran = std::make_unique<GorevKapsami>();
            ekran->baslat(dinle(d.gonder(), &sonuc));
            ASSERT_TRUE(dondur([&] { return d.uyap.kacKez(nerede) == 1; }));
            const qsizetype duyulan = d.adimlar.size();
            // The refusal gives the abandoned filing an error to report. It can still be set here,
            // because the fake works out its answer only after the wait.
            if (!iptal)
                d.uyap.gonderim = [] { return veri(R"({"success":false,"message":"Olmaz."})"); };
            // Cancelling asks the filing to stop and leaves the scope to be waited for. Destroying
            // the scope only takes the listener away.
            iptal ? ekran->iptalEt() : ekran.reset();
            d.uyap.devam.coz();
            ASSERT_TRUE(dondur([&] { return !d.hizmet.suruyor() && (!ekran || ekran->bos()); }));

            // Only a cancel during signing stops it. Once the request is at the portal the cancel
            // comes too late and the outcome is recorded as usual.
            const bool durdu = iptal && nerede == UyapIslemi::evrakImzala;
            const auto giden = iptal ? TaslakDurumu::gonderildi : TaslakDurumu::hata;
            EXPECT_EQ(d.sunucudaki().durum, durdu ? TaslakDurumu::onaylandi : giden);
            // No step may be told after the caller has gone or cancelled, since the screen that
            // took them may no longer exist.
            EXPECT_EQ(d.adimlar.size(), duyulan);
            // With nobody left to catch it, the error has to arrive here. A cancelled caller is
            // still there and gets the outcome itself.
            EXPECT_EQ(d.duyulmayanlar.join(u'|'),
                      iptal ? QString() : u"UYAP evrakı kabul etmedi: Olmaz. Evrak gönderilmedi."_s);
            if (iptal)
                EXPECT_EQ(sonuc, durdu ? u"Gönderim iptal edildi. Hiçbir şey gönderilmedi."_s : u"7 8"_s);
        }
    }
}

// The server of one person, which knows her for as long as she began with it.
struct KisininSunucusu final : TaslakGonderimSunucusu
{
    explicit KisininSunucusu(const TaslakGonderimSunucusu& i)
        : ic(i)
    {}
    std::shared_ptr<const TaslakGonderimSunucusu> kisiyle() const override
    {
        // The pointer owns nothing: it only points at ic, which must therefore outlive every
        // filing that holds it.
        return {std::shared_ptr<void>(), &ic};
    }
    // This and the two calls below fail as they would once the account has changed, so a filing
    // succeeds only if it works through what kisiyle gave it.
    Gorev<TaslakEkIcerigi> ekAl(QString, qint64) const override { throw KovenarHatasi(u"HESAP"_s, {}, 401); }
    Gorev<Taslak> gonderimBaslat(QString, QString) const override
    {
        throw KovenarHatasi(u"HESAP"_s, {}, 401);
    }
    Gorev<Taslak> gonderimSonucuBildir(QString, GonderimSonucuGovdesi) const override
    {
        throw KovenarHatasi(u"HESAP"_s, {}, 401);
    }
    const TaslakGonderimSunucusu& ic;
};

TEST(OnayGonderimiTesti, whatWaitsTooLongIsNotReportedOverAnotherFiling)
{
    Dunya d;
    d.uyap.bekletilen = UyapIslemi::evrakGonder;
    // This answer proves that nothing was sent, which would normally mark the draft as hata.
    d.uyap.gonderim = [] {
        return YerelYanit::hata(504, u"GONDERILMEDI_SURE"_s, {}, {{u"gonderilmedi"_s, true}});
    };
    QString sonuc;
    GorevKapsami ekran;
    ekran.baslat(dinle(d.gonder(), &sonuc));
    ASSERT_TRUE(dondur([&] { return d.uyap.kacKez(UyapIslemi::evrakGonder) == 1; }));
    // Another computer files it, after the lawyer has settled it there.
    d.saat.ilerlet(600'001);
    const QString ozet = *d.taslak.onaySha256;
    d.sunucu.kararYaz(d.taslak.id, {}, BelirsizKarar::gitmedi, ozet, {});
    // The draft is under way again under the same hash, but this start belongs to someone else.
    d.sunucu.baslat(d.taslak.id, ozet);
    d.uyap.devam.coz();
    ASSERT_TRUE(dondur([&] { return ekran.bos(); }));
    EXPECT_TRUE(sonuc.endsWith(u"Hiçbir şey gönderilmedi."_s));
    // The late failure is told to its own caller and not to the server, where it would have
    // overwritten the filing now running.
    EXPECT_EQ(d.sunucudaki().durum, TaslakDurumu::gonderiliyor);
}

// What happens on the way to the server and back.
struct YoldakiSunucu final : TaslakGonderimSunucusu
{
    explicit YoldakiSunucu(const TaslakGonderimSunucusu& i)
        : ic(i)
    {}
    Gorev<TaslakEkIcerigi> ekAl(QString id, qint64 sira) const override { return ic.ekAl(id, sira); }
    Gorev<Taslak> gonderimBaslat(QString id, QString ozet) const override
    {
        const Taslak baslayan = co_await ic.gonderimBaslat(id, ozet);
        // The server has already recorded the start, but the caller has not heard of it. Throwing
        // here stands for an answer lost on the way back.
        baslayinca();
        co_return baslayan;
    }
    Gorev<Taslak> gonderimSonucuBildir(QString id, GonderimSonucuGovdesi sonuc) const override
    {
        // Runs before the report is passed on, so throwing here means that the server never learns
        // the outcome.
        bildirilince();
        co_return co_await ic.gonderimSonucuBildir(id, sonuc);
    }
    const TaslakGonderimSunucusu& ic;
    std::function<void()> baslayinca = [] {};
    std::function<void()> bildirilince = [] {};
};

TEST(OnayGonderimiTesti, whatHappensBesideTheServersRecordIsTold)
{
    Dunya d;
    YoldakiSunucu sunucu(d.sunucu);
    // A service of its own, because the one in Dunya speaks to the server directly.
    OnayGonderimi hizmet({sunucu, d.uyap, {nullptr, nullptr}, d.saat, d.klasor.path(), {}});
    const auto yanitsiz = [] { throw belirsizSay({u"AG"_s, u"Yanıt yok."_s, 502}); };
    sunucu.baslayinca = yanitsiz;
    // It is unknown whether the start was recorded, so the message tells her when she can try
    // again.
    EXPECT_TRUE(
        hatasi<GonderimHatasi>(hizmet.gonder(d.taslak, d.onay, {})).ileti.contains(u"on dakika sonra"_s));

    // The draft of the step before was left as started, so each step needs a newly approved one.
    const auto yeniden = [&] { d.taslak = d.sunucu.ekle(Dunya::onayli()); };
    yeniden();
    GorevKapsami ekran;
    QString sonuc;
    // The cancel falls exactly between the recorded start and the sending. The service then has to
    // take the start back by reporting a failure, or the draft would look as if it were still
    // being filed.
    sunucu.baslayinca = [&] { ekran.iptalEt(); };
    ekran.baslat(dinle(hizmet.gonder(d.taslak, d.onay, {}), &sonuc));
    ASSERT_TRUE(dondur([&] { return ekran.bos() && !hizmet.suruyor(); }));
    EXPECT_EQ(sonuc, u"Gönderim iptal edildi. Hiçbir şey gönderilmedi."_s);
    EXPECT_EQ(d.sunucudaki().durum, TaslakDurumu::hata);
    EXPECT_EQ(d.uyap.kacKez(UyapIslemi::evrakGonder), 0);

    yeniden();
    // Taken before the start, because the deadline must count from here: a minute passes on the
    // way, yet it stays at an + 300,000 and does not become an + 360,000.
    const qint64 an = d.saat.simdiMs();
    sunucu.baslayinca = [&] { d.saat.ilerlet(60'000); };
    sunucu.bildirilince = yanitsiz;
    // The report was lost, but the filing did take place, so this is a result with a flag and not
    // an error.
    EXPECT_FALSE(bekle(hizmet.gonder(d.taslak, d.onay, {})).kayitYazildi);
    EXPECT_EQ(d.uyap.istekler[UyapIslemi::evrakGonder][0][u"sonGecerlilik"], JSONDegeri(an + 300'000))
        << "counted from when another computer may think it stuck";
}

TEST(OnayGonderimiTesti, whatHasLeftWhenItsPersonSignsOutIsReportedAsHers)
{
    for (const auto& [nerede, durum] : {std::pair(UyapIslemi::evrakImzala, TaslakDurumu::onaylandi),
                                        {UyapIslemi::evrakGonder, TaslakDurumu::gonderildi}}) {
        Dunya d;
        // Direct calls to this server fail, so the outcome can reach the draft only through the
        // object taken for her at the start.
        const KisininSunucusu simdiki(d.sunucu);
        OnayGonderimi hizmet({simdiki, d.uyap, {nullptr, nullptr}, d.saat, d.klasor.path(), {}});
        d.uyap.bekletilen = nerede;
        QString sonuc;
        GorevKapsami ekran;
        ekran.baslat(dinle(hizmet.gonder(d.taslak, d.onay, {}), &sonuc));
        ASSERT_TRUE(dondur([&, yer = nerede] { return d.uyap.kacKez(yer) == 1; }));
        // During signing this stops the filing and leaves the draft approved; at the portal it
        // lets the filing finish.
        hizmet.kisiAyrildi();
        d.uyap.devam.coz();
        ASSERT_TRUE(dondur([&] { return ekran.bos() && !hizmet.suruyor(); }));
        EXPECT_EQ(d.sunucudaki().durum, durum);
        EXPECT_EQ(sonuc == u"7 8"_s, nerede == UyapIslemi::evrakGonder) << qPrintable(sonuc);
    }
}

TEST(OnayGonderimiTesti, recordsAFilingBeforeItLeavesAndKeepsAnUnreadableLog)
{
    Dunya d;
    DosyaDeposu depo(d.klasor.path());
    // Text that cannot be parsed, as a broken log would hold.
    depo.yaz(kayitDosyasi, "[{");
    EXPECT_FALSE(d.diskteki());
    d.uyap.bekletilen = UyapIslemi::evrakGonder;
    QString sonuc;
    GorevKapsami ekran;
    ekran.baslat(dinle(d.yerelGonder(), &sonuc));
    ASSERT_TRUE(dondur([&] { return d.uyap.kacKez(UyapIslemi::evrakGonder) == 1; }));
    // The answer is still out and the record says uncertain. If the program ended now, the next
    // run would warn of it.
    EXPECT_EQ(d.diskteki().value().sonuc, Kayit::Sonuc::belirsiz);
    // The unreadable log is moved aside and not overwritten, so what it held is not lost.
    EXPECT_EQ(depo.oku(kayitDosyasi + u".bozuk"_s).veri, "[{");

    d.uyap.devam.coz();
    // Waits for the filing under way, so its final outcome is on disk afterwards.
    bekle(d.hizmet.durdur());
    EXPECT_EQ(d.diskteki().value().isEmriNo, u"7, 8"_s);
    // Case number, court and document name must not stand in the log in plain text.
    for (const char* ad : {"2025/412", "Asliye", "a-b-c"})
        EXPECT_FALSE(depo.oku(kayitDosyasi).veri.contains(ad)) << ad;
    // 2025/41 is only the beginning of the recorded number and must not match.
    EXPECT_FALSE(bekle(d.hizmet.mukerrerBul(d.taslak.dosya.birim, u"2025/41"_s, u"101"_s)));
    // After durdur nothing more is accepted; the code is the one for not sent, although a
    // duplicate is on record as well.
    EXPECT_EQ(hatasi<GonderimHatasi>(d.yerelGonder()).kod, Kod::gonderilmedi);
    // One millisecond short of a day the record still counts; at 86,400,000 it has expired.
    d.saat.ilerlet(86'399'999);
    EXPECT_TRUE(d.diskteki());
    d.saat.ilerlet(1);
    EXPECT_FALSE(d.diskteki());
}

TEST(OnayGonderimiTesti, warnsOfAnUncertainFilingUntilSheHasSettledIt)
{
    constexpr qint64 gun = 86'400'000;
    for (const bool kararla : {false, true}) {
        Dunya d;
        // The usual answer is kept for the second round, where the repeated filing has to succeed.
        const auto olagan = std::exchange(
            d.uyap.gonderim, []() -> YerelYanit { throw KovenarHatasi(u"ZAMAN_ASIMI"_s, {}, 504); });
        bekle(d.gonder());
        EXPECT_FALSE(d.diskteki().value().eski);
        // A successful filing is forgotten after a day, but an uncertain one still warns after
        // thirty and is then marked as old.
        d.saat.ilerlet(30 * gun);
        EXPECT_TRUE(d.diskteki().value().eski);
        if (kararla) {
            bekle(d.hizmet.belirsizKararVerildi(d.taslak.id, BelirsizKarar::gitmedi));
        } else {
            d.uyap.gonderim = olagan;
            d.sonuncusuBiliniyor();
            bekle(d.yerelGonder());
            // The new filing took the place of the uncertain one and expires after a day like any
            // success.
            d.saat.ilerlet(gun);
        }
        EXPECT_FALSE(d.diskteki()) << kararla;
    }
}

TEST(OnayGonderimiTesti, remembersAFilingThatTheDiskDidNotTake)
{
    Dunya d;
    const auto ara = [&] {
        return bekle(d.hizmet.mukerrerBul(d.taslak.dosya.birim, u"2025/412"_s, u"101"_s));
    };
    EXPECT_FALSE(ara());
    // A folder with something in it now stands where the log file belongs, so the file cannot be
    // written.
    QDir(d.klasor.path()).mkpath(kayitDosyasi + u"/engel"_s);
    const GonderimSonucu sonuc = bekle(d.yerelGonder());
    EXPECT_FALSE(sonuc.kayitYazildi);
    EXPECT_EQ(sonuc.dosyaAdi, u"a-b-c.udf"_s);
    // The disk holds nothing, so this answer comes from the memory of the running service.
    EXPECT_TRUE(ara());
}

TEST(OnayGonderimiTesti, aLogThatNamesItsCasesStillGuardsThemAndLosesTheNames)
{
    Dunya d;
    DosyaDeposu depo(d.klasor.path());
    // A record with court, number and document name in plain text.
    depo.yaz(kayitDosyasi, jsonYap(QList{Kayit{u"k"_s, d.saat.simdiMs(), d.taslak.dosya.birim, u"2025/412"_s,
                                               u"101"_s, u"Beyan.udf"_s}})
                               .veri());
    // The lookup finds the record by its names and writes the log again without them, which the
    // lines below check.
    EXPECT_TRUE(d.diskteki());
    for (const char* ad : {"2025/412", "Asliye", "Beyan"})
        EXPECT_FALSE(depo.oku(kayitDosyasi).veri.contains(ad)) << ad;
    // The second lookup works on the rewritten file and shows that the guard did not go with the
    // names.
    EXPECT_TRUE(d.diskteki());
}
