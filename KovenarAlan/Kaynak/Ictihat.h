/*
 * Holds the data of the court decision search, from the request and its filter to the answer, a
 * full decision, similar decisions and past queries. Types that are sent have a govde that writes
 * JSON; types that are received have a static coz that reads it. An optional member keeps "not
 * sent" apart from an empty text, while a plain one falls back to empty or to a default. All the
 * structs compare member by member, so a new member takes part in equality by itself.
 */
#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Metin/EnumAdlari.h"

namespace kovenar {

// How the server matches a query.
enum class AramaKipi { hibrit, anlamsal, kelime };
// The order in which results are asked for, sent under its name from enumAdlari.
enum class IctihatSiralamasi { alaka, yeni, eski };

// Names are matched to enumerators by position, so both lists must be changed together and in the
// same order.
template <>
inline constexpr auto enumAdlari<AramaKipi> = adlar(u"hibrit", u"anlamsal", u"kelime");
template <>
inline constexpr auto enumAdlari<IctihatSiralamasi> = adlar(u"alaka", u"yeni", u"eski");

// The title shown to the user, as opposed to the name in enumAdlari that goes into the request.
QString baslik(AramaKipi kip);
QString baslik(IctihatSiralamasi siralama);

// A court that a search can be narrowed to.
struct Merci
{
    QString anahtar;
    QString ad;
    QString grup;
    bool daireli = false;

    // Group key and title, in the order of the filter column.
    static const QList<std::pair<QString, QString>>& gruplar();
    static std::optional<Merci> coz(const JSONDegeri& deger);
    bool operator==(const Merci&) const = default;
};

// An empty member means no narrowing by it.
struct IctihatFiltresi
{
    QStringList merciler;
    QString daire;
    QString tarihBas; // "yyyy-MM-dd", empty: open
    QString tarihSon;
    QString esasNo;
    QString kararNo;

    JSONDegeri govde() const; // only what is in use
    // Derived from govde, so a filter added there is counted without a change here.
    int etkinSayisi() const;
    // The message to show when the range starts after it ends, otherwise nothing.
    std::optional<QString> tarihHatasi() const;
    bool operator==(const IctihatFiltresi&) const = default;
};

struct IctihatAramaIstegi
{
    QString sorgu;
    AramaKipi kip = AramaKipi::hibrit;
    IctihatSiralamasi siralama = IctihatSiralamasi::alaka;
    // Counted from 1, as in the answer, where ozetMetni shows it unchanged.
    int sayfa = 1;
    int boyut = 20;
    IctihatFiltresi filtre;

    JSONDegeri govde() const;
    bool bosMu() const; // nothing to search for
    bool operator==(const IctihatAramaIstegi&) const = default;
};

struct IctihatSonucu
{
    QString id;
    QString kunye;
    std::optional<QString> merci;
    std::optional<QString> daire;
    std::optional<JSONDegeri> tarih; // as the server sent it
    std::optional<QString> sonuc;
    QString ozet; // hits between <m> and </m>
    // A fraction, where 1 is shown as "%100".
    std::optional<double> skor;

    static std::optional<IctihatSonucu> coz(const JSONDegeri& deger);
    QString altSatir() const;
    std::optional<QString> skorMetni() const;
    bool operator==(const IctihatSonucu&) const = default;
};

struct IctihatYaniti
{
    QList<IctihatSonucu> sonuclar;
    qint64 toplam = 0;
    // While false, ozetMetni marks the total as approximate.
    bool toplamKesin = false;
    qint64 sayfa = 1;
    // Divisor of sayfaSayisi; coz keeps it at 1 or more, and a value built by hand must do the
    // same.
    qint64 boyut = 20;
    // Kept as text rather than as AramaKipi, so a name unknown to the enum survives reading.
    QString kip;
    std::optional<QString> uyari;
    std::optional<QString> kaynak;

    static IctihatYaniti coz(const JSONDegeri& deger);
    // From 0 to 50, however large the total is.
    int sayfaSayisi() const;
    QString ozetMetni() const;
    QString bosSonucIpucu() const;
    bool operator==(const IctihatYaniti&) const = default;
};

// A decision with its text.
struct Karar
{
    QString id;
    QString kunye;
    std::optional<QString> merci;
    std::optional<QString> daire;
    std::optional<JSONDegeri> tarih;
    std::optional<QString> sonuc;
    QString metin;
    std::optional<QString> esasNo;
    std::optional<QString> kararNo;
    bool kisaltildi = false;

    static std::optional<Karar> coz(const JSONDegeri& deger);
    QString altSatir() const;
    bool operator==(const Karar&) const = default;
};

struct BenzerKarar
{
    QString id;
    QString kunye;

    static std::optional<BenzerKarar> coz(const JSONDegeri& deger);
    bool operator==(const BenzerKarar&) const = default;
};

struct AramaGecmisiKaydi
{
    QString tur;
    QString sorgu;

    static std::optional<AramaGecmisiKaydi> coz(const JSONDegeri& deger);
    // The six newest queries of a kind, each once.
    static QStringList sonSorgular(const QList<AramaGecmisiKaydi>& gecmis, QStringView tur);
    bool operator==(const AramaGecmisiKaydi&) const = default;
};

namespace IctihatMetinleri {

QString aramaIpucu();
QString tarihNotu();
QString sorguYertutucu();
const QStringList& ornekSorgular();
QString daireOrnegi(bool daireli);

} // namespace IctihatMetinleri

} // namespace kovenar
