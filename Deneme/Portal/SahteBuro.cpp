/*
 * Makes up the case files of a law office by arithmetic on a running number, so that two calls
 * give the same records. A table of jurisdictions sets how many cases each gets, 80 in all, and a
 * helper adds the documents to a case once it is in the list. The values follow from the number n
 * of the case across all jurisdictions, except the unit, which follows its place within its own.
 */
#include "Deneme/Portal/SahteBuro.h"

#include "KovenarAlan/Portal/YargiTuru.h"

namespace kovenar::deneme::SahtePortalVerileri {

namespace {

using enum Evrak::Bicim;

struct Kol
{
    YargiTuru tur;
    QString dosyaTuru;
    int turKod;
    int adet;
    int birimSayisi;
};

const QStringList sehirler{u"İstanbul"_s, u"İzmir"_s,     u"Bursa"_s, u"Eskişehir"_s,
                           u"Konya"_s,    u"Çanakkale"_s, u"Muğla"_s};
const QStringList kisiler{u"Selin Örnek"_s, u"Kemal Deneme"_s, u"Misal Gıda Ltd."_s, u"Nur Taslak"_s,
                          u"Varsayım Sigorta A.Ş."_s};

// Kinds repeat after five documents, and dates move on by nine days each. The id leaves two digits
// for sira: document 3 of case 600006 is 60000603, so a case must stay below 100 documents to keep
// ids unique.
Evrak evrak(const Dosya& dosya, int sira, QDate acilis)
{
    static const QList<std::tuple<QString, Evrak::Bicim, QString>> turler{
        {u"Dilekçe"_s, udf,
         u"Müvekkilimizin talebinin, ekte sunduğumuz belgeler ışığında kabulünü dileriz."_s},
        {u"Tebligat Mazbatası"_s, tiff,
         u"Tebliğ evrakı, gösterilen adreste muhatabın kendisine teslim edilmiştir."_s},
        {u"Bilirkişi Raporu"_s, pdf,
         u"Dosya kapsamındaki belgeler incelenmiş, hesaplama takdiri mahkemeye ait olmak üzere yapılmıştır."_s},
        {u"Duruşma Zaptı"_s, udf,
         u"Taraf vekilleri geldi. Müzekkere cevabının beklenmesine karar verildi."_s},
        {u"Müzekkere Cevabı"_s, pdf, u"İlgi yazınızla istenen kayıtlar çıkarılarak ekte gönderilmiştir."_s}};
    const auto& [tur, bicim, metin] = turler[sira % turler.size()];
    return {dosya.id * 100 + sira,
            QString::number(sira + 1),
            tur,
            acilis.addDays(9 * sira),
            dosya.birimAdi,
            metin,
            bicim};
}

} // namespace

QList<Dosya> buroDosyalari()
{
    QList<Dosya> dosyalar;
    for (const Kol& kol : {Kol{YargiTuru::hukuk, u"Hukuk Dava Dosyası"_s, 1, 62, 6},
                           Kol{YargiTuru::icra, u"İcra Dosyası"_s, 35, 9, 1},
                           Kol{YargiTuru::ceza, u"Ceza Dava Dosyası"_s, 2, 5, 2},
                           Kol{YargiTuru::idari, u"İdari Dava Dosyası"_s, 6, 4, 2}}) {
        for (int i = 0; i < kol.adet; ++i) {
            const int n = int(dosyalar.size());
            // The table must hold at least birimSayisi units for this jurisdiction.
            const YargiBirimi birim = YargiBirimTablosu::birimler(kol.tur)[i % kol.birimSayisi];
            // The day stays within 1 to 27, so the date is valid in any month.
            const QDate acilis(2023 + n % 3, 1 + n % 4, 1 + n % 27);
            const QString onek = n == 12 ? u"(Kapatılan) "_s : QString();
            // The reference holds until the next emplaceBack, so the documents are added in this
            // same round. For n = 20 the case number is 2025/881, from 2740 % 1900 = 840 plus 41.
            // As 137 and 1900 share no factor, these numbers do not repeat among the cases. The
            // two parties differ because their indexes are two apart modulo five.
            Dosya& dosya = dosyalar.emplaceBack(
                Dosya{600'000 + n,
                      u"%1/%2"_s.arg(acilis.year()).arg(41 + n * 137 % 1900),
                      birim.kod,
                      u"%1%2 %3. %4"_s.arg(onek, sehirler[n % sehirler.size()]).arg(1 + n % 9).arg(birim.ad),
                      QString::number(1'050'000 + n),
                      kol.dosyaTuru,
                      kol.turKod,
                      n % 8 == 7,
                      {kisiler[n % 5] + u"|Davacı"_s, kisiler[(n + 2) % 5] + u"|Davalı"_s},
                      {}});
            // Fewer in all than a bulk download may fetch in an hour.
            for (int sira = 0; sira < (n == 6 ? 28 : n < 14 ? 3 + n % 2 : 2); ++sira)
                dosya.evraklar.append(evrak(dosya, sira, acilis));
        }
    }
    return dosyalar;
}

} // namespace kovenar::deneme::SahtePortalVerileri
