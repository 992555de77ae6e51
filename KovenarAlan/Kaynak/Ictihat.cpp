/*
 * Builds the body of a court decision search, reads the server's answers into typed values and
 * words the lines shown for them. A request's body nests the body of its filter, and that same
 * filter body decides how many filters count as active and whether there is anything to search
 * for. On the way back, each coz needs one identifying field and gives nothing without it, except
 * IctihatYaniti::coz, which fills gaps with defaults. Building a body does not check the date
 * range, so tarihHatasi has to be asked before sending.
 */
#include "KovenarAlan/Kaynak/Ictihat.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Metin/SayiMetni.h"

#include <cmath>

namespace kovenar {

namespace {

// Upper limit of sayfaSayisi: 5000 results at 20 a page give 50 pages, not 250.
constexpr int enCokSayfa = 50;

// The parts that are there, with a middle dot between them.
QString noktali(std::initializer_list<std::optional<QString>> parcalar)
{
    QStringList olanlar;
    for (const auto& parca : parcalar) {
        // A missing part is skipped together with its dot; a part that is present but empty still
        // gets one.
        if (parca)
            olanlar.append(*parca);
    }
    return olanlar.join(u" · "_s);
}

// A missing date stays missing, so that noktali leaves it out instead of joining an empty text.
std::optional<QString> gun(const std::optional<JSONDegeri>& tarih)
{
    return tarih ? std::optional(kisaTarihMetni(*tarih)) : std::nullopt;
}

// The label appears only with its number: "E. " and "2023/15" give "E. 2023/15", and no number
// gives nothing.
std::optional<QString> etiketli(const QString& etiket, const std::optional<QString>& no)
{
    return no ? std::optional(etiket + *no) : std::nullopt;
}

} // namespace

QString baslik(AramaKipi kip)
{
    switch (kip) {
    case AramaKipi::hibrit:
        return u"Akıllı (anlam + kelime)"_s;
    case AramaKipi::anlamsal:
        return u"Yalnız anlam"_s;
    case AramaKipi::kelime:
        return u"Yalnız kelime"_s;
    }
    // With no default case, the compiler can warn about an enumerator without a title. Reaching
    // this point is undefined behaviour, so a value cast from outside the enum must not be passed
    // in.
    Q_UNREACHABLE();
}

QString baslik(IctihatSiralamasi siralama)
{
    switch (siralama) {
    case IctihatSiralamasi::alaka:
        return u"En alakalı"_s;
    case IctihatSiralamasi::yeni:
        return u"En yeni"_s;
    case IctihatSiralamasi::eski:
        return u"En eski"_s;
    }
    Q_UNREACHABLE();
}

const QList<std::pair<QString, QString>>& Merci::gruplar()
{
    // Built on the first call and kept for the rest of the program, so the returned reference
    // stays valid.
    static const QList<std::pair<QString, QString>> gruplar{{u"yuksek"_s, u"Yüksek mahkemeler"_s},
                                                            {u"istinaf"_s, u"İstinaf"_s},
                                                            {u"ilk"_s, u"İlk derece"_s},
                                                            {u"kurul"_s, u"Kurullar"_s}};
    return gruplar;
}

std::optional<Merci> Merci::coz(const JSONDegeri& deger)
{
    const auto anahtar = duzMetin(deger[u"anahtar"]);
    if (!anahtar)
        return std::nullopt;
    // A court without a name is shown by its key.
    return Merci{
        .anahtar = *anahtar,
        .ad = deger[u"ad"].metinDegeri().value_or(*anahtar),
        .grup = metinYaDaBos(deger[u"grup"]),
        .daireli = bayrak(deger[u"daireli"]),
    };
}

// An unused filter leaves no key behind, and etkinSayisi depends on that. Texts are trimmed before
// the test, so a field of blanks counts as unused.
JSONDegeri IctihatFiltresi::govde() const
{
    JSONDegeri::Nesne nesne;
    const auto ekle = [&](const QString& anahtar, const QString& deger) {
        if (!deger.isEmpty())
            nesne.ayarla(anahtar, deger);
    };
    // An empty list is left out rather than sent, since ekle only looks after texts.
    if (!merciler.isEmpty())
        nesne.ayarla(u"merciler"_s, JSONDegeri::Dizi(merciler.begin(), merciler.end()));
    ekle(u"daire"_s, daire.trimmed());
    ekle(u"tarihBas"_s, tarihBas);
    ekle(u"tarihSon"_s, tarihSon);
    ekle(u"esasNo"_s, esasNo.trimmed());
    ekle(u"kararNo"_s, kararNo.trimmed());
    return nesne;
}

// Counts the keys of the body, not the values: three courts and a daire make 2, and a range with
// both dates also makes 2.
int IctihatFiltresi::etkinSayisi() const
{
    return int(govde().nesne().size());
}

std::optional<QString> IctihatFiltresi::tarihHatasi() const
{
    // Dates written as yyyy-MM-dd sort as text just as they do in time, so "2024-01-31" comes
    // after "2023-12-01" without parsing. Equal dates pass, and so does a range with an open end.
    if (tarihBas.isEmpty() || tarihSon.isEmpty() || tarihSon >= tarihBas)
        return std::nullopt;
    return u"Başlangıç tarihi bitiş tarihinden sonra olamaz."_s;
}

// Unlike the filter's own body, this one has the same six keys every time; with no filter in use,
// "filtre" is an empty object.
JSONDegeri IctihatAramaIstegi::govde() const
{
    return JSONDegeri::Nesne{
        {u"sorgu"_s, sorgu.trimmed()}, {u"kip"_s, hamDeger(kip)}, {u"siralama"_s, hamDeger(siralama)},
        {u"sayfa"_s, sayfa},           {u"boyut"_s, boyut},       {u"filtre"_s, filtre.govde()},
    };
}

// A filter alone is enough for a search. Mode, order and page do not count, as they narrow nothing
// by themselves.
bool IctihatAramaIstegi::bosMu() const
{
    return sorgu.trimmed().isEmpty() && filtre.etkinSayisi() == 0;
}

std::optional<IctihatSonucu> IctihatSonucu::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    // The date stays raw JSON here and is only formatted by gun, when a line is made.
    return IctihatSonucu{
        .id = *id,
        .kunye = metinYaDaBos(deger[u"kunye"]),
        .merci = duzMetin(deger[u"merci"]),
        .daire = duzMetin(deger[u"daire"]),
        .tarih = nullDegilse(deger[u"tarih"]),
        .sonuc = duzMetin(deger[u"sonuc"]),
        .ozet = metinYaDaBos(deger[u"ozet"]),
        .skor = deger[u"skor"].sayiDegeri(),
    };
}

QString IctihatSonucu::altSatir() const
{
    // A daire equal to kunye would say the same thing twice, so merci takes its place, as it does
    // when daire is missing. If merci is missing too, the line starts with the date.
    return noktali({daire && *daire != kunye ? daire : merci, gun(tarih), sonuc});
}

std::optional<QString> IctihatSonucu::skorMetni() const
{
    if (!skor)
        return std::nullopt;
    // The score is taken as a fraction: 0.876 becomes 87.6, is rounded to 88 and shown as "%88",
    // with the sign in front as Turkish writes it.
    return u"%"_s + QString::number(std::round(*skor * 100), 'f', 0);
}

IctihatYaniti IctihatYaniti::coz(const JSONDegeri& deger)
{
    // The size is raised to at least 1 because sayfaSayisi divides by it; a 0 from the server
    // would otherwise reach that division.
    return {
        .sonuclar = nesneDizisi<IctihatSonucu>(deger[u"sonuclar"]),
        .toplam = deger[u"toplam"].tamsayiDegeri().value_or(0),
        .toplamKesin = bayrak(deger[u"toplamKesin"]),
        .sayfa = deger[u"sayfa"].tamsayiDegeri().value_or(1),
        .boyut = std::max<qint64>(1, deger[u"boyut"].tamsayiDegeri().value_or(20)),
        .kip = deger[u"kip"].metinDegeri().value_or(u"hibrit"_s),
        .uyari = duzMetin(deger[u"uyari"]),
        .kaynak = duzMetin(deger[u"kaynak"]),
    };
}

int IctihatYaniti::sayfaSayisi() const
{
    // The division is done in double so that a partly filled last page counts: 45 results at 20 a
    // page are 2.25, hence 3 pages. Clamping before the cast keeps a huge total from overflowing
    // int. No results give 0 pages.
    return int(std::clamp(std::ceil(double(toplam) / double(boyut)), 0., double(enCokSayfa)));
}

QString IctihatYaniti::ozetMetni() const
{
    if (toplam == 0)
        return u"Sonuç bulunamadı."_s;
    // An inexact total of 45 on page 2 at 20 a page reads "Yaklaşık 45 karar · sayfa 2/3".
    return u"%1%2 karar · sayfa %3/%4"_s.arg(toplamKesin ? QString() : u"Yaklaşık "_s, sayiMetni(toplam),
                                             QString::number(sayfa),
                                             QString::number(std::max(1, sayfaSayisi())));
}

QString IctihatYaniti::bosSonucIpucu() const
{
    // For this source the hint leaves out the advice to switch the mode. An answer that names no
    // source compares unequal and gets the longer hint.
    if (kaynak == "canli"_L1)
        return u"Daha genel ifadeler deneyin ya da süzgeçleri gevşetin."_s;
    return u"Daha genel ifadeler deneyin, süzgeçleri gevşetin veya “Yalnız anlam” kipine geçin."_s;
}

std::optional<Karar> Karar::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return Karar{
        .id = *id,
        .kunye = metinYaDaBos(deger[u"kunye"]),
        .merci = duzMetin(deger[u"merci"]),
        .daire = duzMetin(deger[u"daire"]),
        .tarih = nullDegilse(deger[u"tarih"]),
        .sonuc = duzMetin(deger[u"sonuc"]),
        .metin = metinYaDaBos(deger[u"metin"]),
        .esasNo = duzMetin(deger[u"esasNo"]),
        .kararNo = duzMetin(deger[u"kararNo"]),
        .kisaltildi = bayrak(deger[u"kisaltildi"]),
    };
}

QString Karar::altSatir() const
{
    // Here daire is not compared with kunye, unlike in IctihatSonucu::altSatir; merci only steps
    // in when daire is missing.
    return noktali(
        {daire ? daire : merci, gun(tarih), etiketli(u"E. "_s, esasNo), etiketli(u"K. "_s, kararNo)});
}

std::optional<BenzerKarar> BenzerKarar::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return BenzerKarar{*id, metinYaDaBos(deger[u"kunye"])};
}

std::optional<AramaGecmisiKaydi> AramaGecmisiKaydi::coz(const JSONDegeri& deger)
{
    const auto sorgu = duzMetin(deger[u"sorgu"]);
    if (!sorgu)
        return std::nullopt;
    // A record without a kind is kept with an empty one; only a missing query drops it.
    return AramaGecmisiKaydi{metinYaDaBos(deger[u"tur"]), *sorgu};
}

// The first occurrence of a query is the one kept, so gecmis must come newest first for the result
// to be the newest. Kinds are compared exactly.
QStringList AramaGecmisiKaydi::sonSorgular(const QList<AramaGecmisiKaydi>& gecmis, QStringView tur)
{
    QStringList sorgular;
    for (const AramaGecmisiKaydi& kayit : gecmis) {
        if (kayit.tur == tur && !sorgular.contains(kayit.sorgu))
            sorgular.append(kayit.sorgu);
    }
    // The cut comes after duplicates are gone, so a repeated query does not use up one of the six
    // places. A shorter list is returned whole.
    return sorgular.mid(0, 6);
}

namespace IctihatMetinleri {

QString aramaIpucu()
{
    return u"Sorunuzu cümleyle yazın; kelimesi geçmese de konusu aynı kararlar bulunur. Esas/karar numarası "
           u"veya daireyle de arayabilirsiniz."_s;
}

QString tarihNotu()
{
    return u"Tarih bilgisi her kararda bulunmayabilir; tarih süzgeci tarihi bilinmeyen kararları dışarıda "
           u"bırakır."_s;
}

QString sorguYertutucu()
{
    return u"Konuyu cümleyle yazın: ör. kiracının temerrüdü nedeniyle tahliye"_s;
}

const QStringList& ornekSorgular()
{
    static const QStringList sorgular{u"kiracının temerrüdü nedeniyle tahliye"_s,
                                      u"işe iade davasında geçerli fesih"_s, u"kıdem tazminatı zamanaşımı"_s,
                                      u"trafik kazası manevi tazminat"_s, u"menfi tespit bono imza inkârı"_s};
    return sorgular;
}

QString daireOrnegi(bool daireli)
{
    return daireli ? u"ör. 9. Hukuk, HGK, 4. Ceza"_s : u"ör. 3. Hukuk Dairesi"_s;
}

} // namespace IctihatMetinleri

} // namespace kovenar
