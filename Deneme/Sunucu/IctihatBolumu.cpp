/*
 * Builds a fixed list of made-up decisions once, on first use, and answers listing, search and
 * reading from it. Each decision comes from a topic and a running number, so its court, date,
 * numbers and outcome are the same in every run. A search scores each text with MetinArama,
 * filters, sorts, and then cuts out one page. The list is shared by all instances; only the search
 * history belongs to each one.
 */
#include "Deneme/Sunucu/IctihatBolumu.h"

#include "Deneme/Sunucu/MetinArama.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;
using Dizi = JSONDegeri::Dizi;

// kunyede is the court's name as a citation prints it. It is filled for the first two courts
// alone, because kayitYap picks no others; the rest appear just among the search options.
struct Mahkeme
{
    QString anahtar, ad, grup, kunyede;
    bool daireli;
};

const std::array mahkemeler{
    Mahkeme{u"yargitay"_s, u"Yargıtay"_s, u"yuksek"_s, u"Yargıtay"_s, true},
    Mahkeme{u"bam"_s, u"Bölge adliye mahkemeleri"_s, u"istinaf"_s, u"Örnekkent BAM"_s, true},
    Mahkeme{u"danistay"_s, u"Danıştay"_s, u"yuksek"_s, {}, true},
    Mahkeme{u"aym"_s, u"Anayasa Mahkemesi"_s, u"yuksek"_s, {}, false},
    Mahkeme{u"yerel"_s, u"Yerel mahkemeler"_s, u"ilk"_s, {}, false}};

// A topic yields adet decisions, which take its three reasonings in turn.
struct Konu
{
    int daire;
    int adet;
    QString dava;
    std::array<QString, 3> gerekceler;
};

// The counts add up to 54 decisions, and kayitlar adds the long one as the 55th. The last topic is
// also the source of that long text.
const std::array konular{
    Konu{
        3,
        26,
        u"kiracının temerrüdü nedeniyle tahliye"_s,
        {u"Kira bedelini ödemeyerek temerrüde düşen kiracının ihtarnamedeki otuz günlük sürede de borcunu "
         u"ödemediği anlaşıldığından tahliyesine karar verilmesi gerekir."_s,
         u"Ödeme süresi tanınmadan açılan tahliye davasının reddi yerindedir; temerrüt için yazılı bildirim aranır."_s,
         u"Kiracı, banka kayıtlarıyla ödemeyi süresinde yaptığını kanıtlamıştır; tahliye koşulları oluşmamıştır."_s}},
    Konu{9,
         8,
         u"feshin geçersizliği ile işe iade"_s,
         {u"İşveren geçerli fesih nedenini yazılı bildirimde açıkça göstermemiştir."_s,
          u"İşe iade davasında feshin son çare olması ilkesi gözetilmelidir."_s,
          u"İşçinin savunması alınmadan yapılan fesih geçerli sayılamaz."_s}},
    Konu{9,
         7,
         u"kıdem tazminatı ve fazla çalışma ücreti"_s,
         {u"Kıdem tazminatı alacağında zamanaşımı fesih tarihinde işlemeye başlar."_s,
          u"Fazla çalışmanın ispatı işçiye düşer; imzalı bordroların aksi yazılı delille gösterilmelidir."_s,
          u"Islaha karşı ileri sürülen zamanaşımı savunması değerlendirilmelidir."_s}},
    Konu{4,
         7,
         u"trafik kazası sonucu maddi ve manevi tazminat"_s,
         {u"Manevi tazminat, tarafların kusuru ve olayın ağırlığı gözetilerek belirlenir."_s,
          u"Kusur raporları arasındaki çelişki giderilmeden hüküm kurulamaz."_s,
          u"Sigortacı, poliçe sınırını aşan zarardan sorumlu tutulamaz."_s}},
    Konu{11,
         6,
         u"bono dolayısıyla menfi tespit"_s,
         {u"İmza inkârı karşısında imzanın borçluya ait olduğunu alacaklı kanıtlamalıdır."_s,
          u"Bononun teminat için verildiği savı yazılı delille ispatlanmamıştır."_s,
          u"İmza incelemesi, düzenleme tarihine yakın belgelerle yapılmalıdır."_s}}};

// konu and mahkeme point into the constant arrays above, so copying a record is fine and two
// records on one topic hold the same pointer.
struct Kayit
{
    QString id;
    const Konu* konu;
    const Mahkeme* mahkeme;
    QDate tarih;
    QString esasNo, kararNo, sonuc, metin;

    QString daire() const { return u"%1. Hukuk Dairesi"_s.arg(konu->daire); }
    Nesne kunye() const
    {
        return {{u"id"_s, id},
                {u"kunye"_s, u"%1 %2. HD, %3 E., %4 K."_s.arg(mahkeme->kunyede, QString::number(konu->daire),
                                                              esasNo, kararNo)},
                {u"merci"_s, mahkeme->ad},
                {u"daire"_s, daire()},
                {u"tarih"_s, tarih.toString(Qt::ISODate)},
                {u"sonuc"_s, sonuc}};
    }
};

// Everything varies with sira. For 6 the date is 222 days before 14 March 2024, 5 August 2023; 6 %
// 3 is 0, so the outcome is a reversal with the first reasoning; 6 % 4 is 2, so the second court
// is taken; the numbers are 2022/90178 and 2023/90542.
Kayit kayitYap(const Konu& konu, int sira)
{
    // A higher number means an older decision, so the list runs from newest to oldest.
    const QDate tarih = QDate(2024, 3, 14).addDays(-37 * sira);
    const bool bozma = sira % 3 == 0;
    const QStringList paragraflar{
        u"Deneme kararıdır; numaraları, tarafları ve gerekçesi uydurmadır."_s,
        konu.gerekceler[std::size_t(sira) % konu.gerekceler.size()],
        u"Dava, %1 istemine ilişkindir. İlk derece mahkemesi tarafların delillerini toplamış, bilirkişi "
        u"raporunu "
        u"almış ve ilâmda yazılı nedenlerle hüküm kurmuştur. Hüküm, davacı vekilince süresi içinde kanun "
        u"yoluna "
        u"götürülmüştür."_s.arg(konu.dava),
        u"SONUÇ: Açıklanan nedenlerle hükmün %1, %2 tarihinde oy birliğiyle karar verildi."_s.arg(
            bozma ? u"BOZULMASINA"_s : u"ONANMASINA"_s, tarih.toString(u"dd.MM.yyyy"))};
    return {u"k%1"_s.arg(sira),
            &konu,
            &mahkemeler[sira % 4 == 2 ? 1 : 0],
            tarih,
            u"%1/%2"_s.arg(tarih.year() - 1).arg(90'100 + 13 * sira),
            u"%1/%2"_s.arg(tarih.year()).arg(90'500 + 7 * sira),
            bozma ? u"Bozma"_s : u"Onama"_s,
            paragraflar.join(u"\n\n"_s)};
}

const QList<Kayit>& kayitlar()
{
    // Searches keep pointers to these records, so the list must not change once it is built.
    static const QList<Kayit> hepsi = [] {
        QList<Kayit> liste;
        for (const Konu& konu : konular) {
            // The number is the size of the whole list, not i, which keeps ids unique across
            // topics: the first topic has k0 to k25 and the second starts at k26.
            for (int i = 0; i < konu.adet; ++i)
                liste << kayitYap(konu, int(liste.size()));
        }
        Kayit uzun = kayitYap(konular.back(), int(liste.size()));
        uzun.id = IctihatBolumu::uzunKarar;
        // The text is copied before the loop; appending uzun.metin to itself would double it each
        // time. Numbered copies follow until it reaches 600,000 characters, so it ends slightly
        // above that.
        const QString govde = uzun.metin.simplified();
        for (int bent = 1; uzun.metin.size() < 200 * 3000; ++bent)
            uzun.metin += u"\n\n%1. %2"_s.arg(bent).arg(govde);
        return liste << uzun;
    }();
    return hepsi;
}

// A field left out of the filter lets the record pass, since every text starts with the empty text
// and no date sorts before it. Only the end date needs its own test for empty, as no date would be
// at or below it. ISO dates sort as text in date order. The chamber matches by its beginning, so
// "3" finds "3. Hukuk Dairesi", and "1" finds "11. Hukuk Dairesi".
bool suzgecGecer(const Kayit& kayit, const JSONDegeri& filtre)
{
    const auto deger = [&](QStringView ad) { return metinYaDaBos(filtre[ad]); };
    const QStringList merciler = metinDizisi(filtre[u"merciler"]);
    const QString gun = kayit.tarih.toString(Qt::ISODate);
    return (merciler.isEmpty() || merciler.contains(kayit.mahkeme->anahtar)) &&
           trKucuk(kayit.daire()).startsWith(trKucuk(deger(u"daire"))) && gun >= deger(u"tarihBas") &&
           (deger(u"tarihSon").isEmpty() || gun <= deger(u"tarihSon")) &&
           kayit.esasNo.startsWith(deger(u"esasNo")) && kayit.kararNo.startsWith(deger(u"kararNo"));
}

// Serves both the full decision and its similar ones, so an unknown id gives 404 in either case.
Cevap karar(const QString& id, bool benzerleri)
{
    const auto kayit = std::ranges::find(kayitlar(), id, &Kayit::id);
    if (kayit == kayitlar().end())
        return {404};
    if (!benzerleri) {
        return {200, JSONDegeri(kayit->kunye())
                         .birlestir({{u"metin"_s, kayit->metin},
                                     {u"esasNo"_s, kayit->esasNo},
                                     {u"kararNo"_s, kayit->kararNo}})};
    }
    // Similar means the same topic, compared by pointer. The first four in list order are taken,
    // without the decision itself: k0 gets k1 to k4.
    Dizi benzerler;
    for (const Kayit& diger : kayitlar()) {
        if (diger.konu == kayit->konu && diger.id != id && benzerler.size() < 4)
            benzerler << diger.kunye();
    }
    return {200, Nesne{{u"sonuclar"_s, benzerler}}};
}

} // namespace

std::optional<Cevap> IctihatBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    const QString yol = istek.yol();
    Dizi liste;
    if (yol == u"/arama/secenekler") {
        for (const Mahkeme& m : mahkemeler)
            liste << Nesne{
                {u"anahtar"_s, m.anahtar}, {u"ad"_s, m.ad}, {u"grup"_s, m.grup}, {u"daireli"_s, m.daireli}};
        return Cevap{200, Nesne{{u"merciler"_s, liste}}};
    }
    if (yol == u"/arama/gecmis") {
        for (const QString& sorgu : gecmis_)
            liste << Nesne{{u"tur"_s, u"ictihat"_s}, {u"sorgu"_s, sorgu}};
        return Cevap{200, Nesne{{u"gecmis"_s, liste}}};
    }
    if (yol == u"/arama/ictihat")
        return ara(govde);
    // Field 2 is the id in both forms: "/karar/k7" and "/karar/k7/benzer" give "k7", and the
    // ending decides which answer is made.
    if (yol.startsWith(u"/karar/"))
        return karar(yol.section(u'/', 2, 2), yol.endsWith(u"/benzer"));
    return std::nullopt;
}

Cevap IctihatBolumu::ara(const JSONDegeri& govde)
{
    const QString sorgu = metinYaDaBos(govde[u"sorgu"]);
    const QString kip = metinYaDaBos(govde[u"kip"]);
    const QString siralama = metinYaDaBos(govde[u"siralama"]);
    const MetinArama arama(sorgu);
    // The newest query comes first in the history.
    gecmis_.prepend(sorgu);

    QList<std::pair<double, const Kayit*>> bulunanlar;
    for (const Kayit& kayit : kayitlar()) {
        const double uyum = arama.uyum(kayit.metin);
        // In the "kelime" mode every word of the query must be found; otherwise half is enough.
        // With two of three words found the share is 0.67, which passes only outside that mode.
        if (uyum >= (kip == u"kelime" ? 1 : 0.5) && suzgecGecer(kayit, govde[u"filtre"]))
            bulunanlar.append({uyum * (0.92 - 0.004 * double(bulunanlar.size())), &kayit});
    }
    // Any other value of siralama sorts by score, highest first. The stable sort leaves ties in
    // list order.
    std::stable_sort(bulunanlar.begin(), bulunanlar.end(), [&](const auto& a, const auto& b) {
        return siralama == u"yeni"   ? a.second->tarih > b.second->tarih
               : siralama == u"eski" ? a.second->tarih < b.second->tarih
                                     : a.first > b.first;
    });

    // Missing values mean page 1 with 20 results, and both are held between 1 and 50, so the
    // offset below cannot be negative. Page 2 of 20 skips the first 20 hits; a page past the end
    // is empty.
    const qint64 sayfa = std::clamp<qint64>(govde[u"sayfa"].tamsayiDegeri().value_or(1), 1, 50);
    const qint64 boyut = std::clamp<qint64>(govde[u"boyut"].tamsayiDegeri().value_or(20), 1, 50);
    Dizi sonuclar;
    for (const auto& [skor, kayit] : bulunanlar.mid((sayfa - 1) * boyut, boyut)) {
        Nesne sonuc = kayit->kunye();
        sonuc.ayarla(u"ozet"_s, arama.ozet(kayit->metin));
        // An exact word search or an empty query has no meaningful ranking, so the score is left
        // out.
        if (kip != u"kelime" && !sorgu.isEmpty())
            sonuc.ayarla(u"skor"_s, skor);
        sonuclar << sonuc;
    }
    // toplam counts all hits before paging, so a client can work out how many pages there are.
    return {200, Nesne{{u"sonuclar"_s, sonuclar},
                       {u"toplam"_s, bulunanlar.size()},
                       {u"toplamKesin"_s, kip == u"kelime"},
                       {u"sayfa"_s, sayfa},
                       {u"boyut"_s, boyut},
                       {u"kip"_s, kip}}};
}

} // namespace kovenar::deneme
