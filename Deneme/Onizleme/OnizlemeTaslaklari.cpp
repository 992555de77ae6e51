/*
 * Holds sample drafts in a ledger and plays their filing through the steps a user would see,
 * without sending anything. Requests wait in `bekle`, which also raises the error set from
 * outside. Both ways of filing, an approved draft and a local document, run through `ilet`; the
 * draft's outcome is then written to the ledger, while the local one is noted in a list before it
 * starts. `mukerrerBul` searches that list for an earlier filing.
 */
#include "Deneme/Onizleme/OnizlemeTaslaklari.h"

#include "KovenarHizmetler/Gonderim/OnayGonderimi.h"

namespace kovenar::ornekler {

namespace {

const QString cevap =
    u"# ANKARA 3. ASLİYE HUKUK MAHKEMESİ'NE\n\n**DOSYA NO:** 2026/418 Esas\n**DAVALI:** Örnek İnşaat A.Ş.\n"
    u"**KONU:** Davaya cevaplarımızın sunulmasıdır.\n\n## AÇIKLAMALAR\n\n1. Davacının iddiaları yersizdir.\n"
    u"2. Sözleşmenin 7. maddesi uyarınca teslim süresi henüz dolmamıştır.\n\n## SONUÇ VE İSTEM\n\n"
    u"Açıklanan nedenlerle davanın reddini talep ederiz."_s;
const QString itiraz = u"# İSTANBUL 12. TÜKETİCİ MAHKEMESİ'NE\n\n"
                       u"Bilirkişi raporuna karşı itirazlarımız aşağıdadır.\n\n1. Hesaplama hatalıdır."_s;
// A PDF with a single empty page, just enough for an attachment that has real content.
const QByteArray ornekPdf =
    "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj 2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj "
    "3 0 obj<</Type/Page/MediaBox[0 0 595 842]/Parent 2 0 R>>endobj\ntrailer<</Root 1 0 R>>\n%%EOF";

// The first entry also serves as the fallback in `yerelGonder`, so the list must not become empty.
// The last one has a very long name, which shows how a screen copes with it.
const QList<SecilebilirTur> turler{{u"T1"_s, u"Cevap Dilekçesi"_s, u"Dilekçe"_s, false},
                                   {u"T2"_s, u"Beyan Dilekçesi"_s, u"Dilekçe"_s, false},
                                   {u"T3"_s, u"Islah Dilekçesi"_s, u"Dilekçe"_s, true},
                                   {u"T4"_s, u"Tanık Listesi"_s, u"Dilekçe"_s, false},
                                   {u"T5"_s,
                                    u"Karşı Tarafın İstinaf Başvurusuna Cevap ve Katılma Yoluyla İstinaf "
                                    u"Başvurusu Dilekçesi"_s,
                                    u"Dilekçe"_s, true}};

DogrulanmisDosya dogrulanmis(const TaslakDosyasi& dosya)
{
    // Only the court and the case number come from the request; the rest is the same for every
    // case.
    return {u"onizleme"_s, u"1001"_s, dosya.birim, dosya.dosyaNo, u"undefined"_s, u"Hukuk"_s, u"1"_s};
}

} // namespace

OnizlemeTaslaklari::OnizlemeTaslaklari(SaatPortu& saat)
    : defter(saat, sifre)
    , saat_(saat)
{
    using enum TaslakDurumu;
    const auto taslak = [&saat](int no, TaslakDurumu durum, const QString& baslik, const QString& tur,
                                const QString& birim, const QString& dosyaNo, qint64 saniyeOnce,
                                const QString& metin) {
        Taslak t;
        t.id = u"t%1"_s.arg(no);
        t.durum = durum;
        t.baslik = baslik;
        t.evrakTuru = tur;
        t.dosya = {birim, dosyaNo, u"hukuk"_s, {}};
        // The age is given in seconds, the clock in milliseconds: 86'400 puts the draft exactly
        // one day back, 8'640 two hours and 24 minutes.
        t.olusturma = saat.simdiMs() - saniyeOnce * 1000;
        t.metin = metin;
        return t;
    };
    // Drafts are added from the oldest, nine days, to the newest, and cover four states; two of
    // them are still waiting.
    defter.ekle(taslak(5, reddedildi, u"Islah dilekçesi"_s, u"Islah Dilekçesi"_s,
                       u"Bursa 2. Asliye Hukuk Mahkemesi"_s, u"2024/1550"_s, 777'600,
                       u"Islah dilekçemizdir."_s));
    defter.ekle(taslak(4, gonderildi, u"Süre tutum dilekçesi"_s, u"Beyan Dilekçesi"_s,
                       u"Ankara 1. Asliye Ticaret Mahkemesi"_s, u"2026/12"_s, 518'400,
                       u"Süre tutum dilekçemizdir."_s));
    defter.ekle(taslak(3, onaylandi, u"Tanık listesi"_s, u"Tanık Listesi"_s, u"İzmir 4. İş Mahkemesi"_s,
                       u"2026/77"_s, 172'800, u"# İZMİR 4. İŞ MAHKEMESİ'NE\n\nTanık listemiz ektedir."_s));
    defter.ekle(taslak(2, bekliyor, u"Bilirkişi raporuna itiraz"_s, u"Beyan Dilekçesi"_s,
                       u"İstanbul 12. Tüketici Mahkemesi"_s, u"2025/903"_s, 86'400, itiraz));
    // The only draft with an attachment.
    defter.ekle(taslak(1, bekliyor, u"Cevap dilekçesi"_s, u"Cevap Dilekçesi"_s,
                       u"Ankara 3. Asliye Hukuk Mahkemesi"_s, u"2026/418"_s, 8'640, cevap),
                {{u"Sozlesme.pdf"_s, u"application/pdf"_s, ornekPdf}});
}

Gorev<void> OnizlemeTaslaklari::bekle()
{
    // The error is looked up after the wait, so one that is set meanwhile still ends this request.
    // It stays in place and ends the following ones too, until it is cleared.
    co_await saat_.bekle(gecikmeMs);
    if (hata)
        std::rethrow_exception(hata);
}

Gorev<GonderimHedefi> OnizlemeTaslaklari::hedefBul(TaslakDosyasi dosya)
{
    // Noted before the wait, so the case that was asked for can be read even when the request
    // fails.
    aranan = dosya;
    co_await bekle();
    GonderimHedefi hedef{dogrulanmis(dosya), turler, imzalayan};
    hedef.dosya.kapali = dosyalarKapali;
    // Doubles the list from five to ten entries, so each code occurs twice.
    if (turlerIkiKez)
        hedef.turler += turler;
    co_return hedef;
}

Gorev<GonderimHedefi> OnizlemeTaslaklari::taslakHedefiBul(Taslak taslak)
{
    // Takes the same wait, error and switches as a free search, then narrows the types to one.
    GonderimHedefi hedef = co_await hedefBul(taslak.dosya);
    QList<hizmet::GonderimPortali::Tur> sunulanlar;
    for (const SecilebilirTur& tur : std::as_const(hedef.turler))
        sunulanlar.append({tur, true});
    // The braces replace the whole list with the single type picked for the draft's own type name.
    hedef.turler = {hizmet::OnayGonderimi::turSec(sunulanlar, taslak.evrakTuru, {})};
    co_return hedef;
}

Gorev<GonderimSonucu> OnizlemeTaslaklari::ilet(QString ad, TaslakDosyasi dosya, SecilebilirTur tur,
                                               bool taslakMi, AdimBildirimi adim)
{
    QStringList adimlar{u"Dosya UYAP'ta doğrulanıyor"_s, u"Evrak türü UYAP'ta doğrulanıyor"_s,
                        u"Belge e-imza ile imzalanıyor"_s};
    // A draft passes six steps, a local document four: only a draft has approved content to check
    // and a filing record to open.
    if (taslakMi)
        adimlar = QStringList{u"Onaylanan içerik doğrulanıyor"_s} << adimlar << u"Gönderim kaydı açılıyor"_s;
    adimlar << u"UYAP'a gönderiliyor"_s;
    for (const QString& metin : std::as_const(adimlar)) {
        // The step is announced before its wait, so the screen names what is under way. If the
        // wait throws, the last announced step is the one that failed.
        adim(metin);
        // `adimYolu` takes the place of `bekle` entirely, so with it neither the delay nor `hata`
        // applies here. Otherwise a draft takes 6 × 300 ms by default.
        co_await (adimYolu ? adimYolu() : bekle());
    }
    // Any other outcome is told as a lost connection and carries no order number.
    const bool gitti = sonuc == GonderimSonucu::Tur::gonderildi;
    co_return GonderimSonucu{sonuc,
                             gitti ? QStringList{isEmriNo} : QStringList(),
                             gitti ? u"Evrak başarıyla gönderildi."_s : u"Bağlantı yanıttan önce koptu."_s,
                             false,
                             dogrulanmis(dosya),
                             tur,
                             ad + u".udf"_s,
                             saat_.simdiMs(),
                             true};
}

Gorev<GonderimSonucu> OnizlemeTaslaklari::gonder(Taslak taslak, AdimBildirimi adim)
{
    // If a step throws, the method ends here and the ledger isn't touched.
    const GonderimSonucu iletilen = co_await ilet(
        taslak.baslik, taslak.dosya, {u"T1"_s, taslak.evrakTuru, u"Dilekçe"_s, false}, true, adim);
    GonderimSonucuGovdesi govde;
    // The hash stored at approval, or an empty text for a draft that has none.
    govde.icerikSha256 = taslak.onaySha256.value_or(QString());
    // For another outcome the body keeps its default result and has no order number.
    if (iletilen.sonuc == GonderimSonucu::Tur::gonderildi) {
        govde.sonuc = GonderimSonucuGovdesi::Sonuc::basarili;
        govde.isEmriNo = isEmriNo;
    }
    // The filing is opened in the ledger with the approved hash before its result is written.
    defter.baslat(taslak.id, govde.icerikSha256);
    defter.sonucYaz(taslak.id, govde);
    co_return iletilen;
}

Gorev<GonderimSonucu> OnizlemeTaslaklari::yerelGonder(QString ad, TaslakDosyasi dosya, QString turKodu,
                                                      AdimBildirimi adim)
{
    // Recorded before the first step, so `mukerrerBul` finds the filing even if a step throws. The
    // outcome is left at `belirsiz`. The id is the size before the insertion: 0, then 1, then 2.
    yerelGonderimler.prepend({QString::number(yerelGonderimler.size()),
                              saat_.simdiMs(),
                              dosya.birim,
                              dosya.dosyaNo,
                              turKodu,
                              ad,
                              YerelGonderimKaydi::Sonuc::belirsiz,
                              {}});
    // An unknown code is filed as the first type, while the record above keeps the code as given.
    const auto tur = std::ranges::find(turler, turKodu, &SecilebilirTur::turKodu);
    co_return co_await ilet(ad, dosya, tur == turler.end() ? turler.first() : *tur, false, adim);
}

Gorev<std::optional<YerelGonderimKaydi>> OnizlemeTaslaklari::mukerrerBul(QString dosyaNo, QString turKodu)
{
    // A local lookup: a tenth of the delay, 30 ms by default, and not through `bekle`, so `hata`
    // doesn't end it.
    co_await saat_.bekle(gecikmeMs / 10);
    // Filings are prepended, so the first match is the latest one.
    for (const YerelGonderimKaydi& kayit : std::as_const(yerelGonderimler)) {
        if (kayit.dosyaNo == dosyaNo && kayit.turKodu == turKodu)
            co_return kayit;
    }
    co_return std::nullopt;
}

} // namespace kovenar::ornekler
