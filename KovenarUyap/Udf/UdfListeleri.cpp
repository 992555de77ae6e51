/*
 * Gives each list paragraph of a document its visible number or bullet. The counters live per list
 * and level in listeler_, and each call for a numbered paragraph moves them on, so the paragraphs
 * must come in reading order and once each. The look of a number comes from the paragraph's type
 * names, matched loosely by the words in them, or else from its depth below the lowest level the
 * list has used so far.
 */
#include "KovenarUyap/Udf/UdfListeleri.h"

#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"
#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarUyap/Udf/UdfBicemler.h"

#include <algorithm>
#include <array>
#include <initializer_list>
#include <utility>

namespace kovenar::uyap {

namespace {

constexpr qint64 enDerinDuzey = 100;
// Larger starting values are ignored. This also bounds the text of harfler, which grows with the
// number.
constexpr qint64 enBuyukBaslangic = 1'000'000;

enum class Tur { ondalik, kucukHarf, buyukHarf, kucukRoma, buyukRoma };

struct Bicim
{
    Tur tur;
    QLatin1StringView kalip; // "{}" stands for the number
};

bool gecer(const QString& metin, std::initializer_list<QLatin1StringView> adaylar)
{
    return std::any_of(adaylar.begin(), adaylar.end(),
                       [&](QLatin1StringView a) { return metin.contains(a); });
}

// Bracket words are tested before dash words, and a dot is what remains. A bracket without a word
// for left or both closes only: "1)" rather than "(1)".
QLatin1StringView kalipSec(const QString& u)
{
    if (gecer(u, {"PARANTHESIS"_L1, "PARANTHESE"_L1, "PARENTHESIS"_L1, "PARANTEZ"_L1, "BRACKET"_L1}))
        return gecer(u, {"LEFT"_L1, "BOTH"_L1, "CIFT"_L1, "DOUBLE"_L1}) ? "({})"_L1 : "{})"_L1;
    return gecer(u, {"TRE"_L1, "DASH"_L1, "TIRE"_L1}) ? "{}-"_L1 : "{}."_L1;
}

std::optional<Bicim> numaraBicimi(QStringView numaraTuru)
{
    const QString u = numaraTuru.toString().toUpper();
    if (u == "NUMBER_TYPE_NUMBER_DOT"_L1)
        return Bicim{Tur::ondalik, "{}."_L1};
    if (u == "NUMBER_TYPE_NUMBER_TRE"_L1)
        return Bicim{Tur::ondalik, "{}-"_L1};
    // The order of the tests below matters, since a name may begin with NUMBER_TYPE whatever it
    // stands for. NUMBER_TYPE_ROMAN_BIG_DOT must be caught as Roman and gives "I."; the test for
    // NUMBER comes last.
    const bool buyuk = gecer(u, {"UPPER"_L1, "BIG"_L1, "BUYUK"_L1, "CAPITAL"_L1});
    if (u.contains("ROMA"_L1))
        return Bicim{buyuk ? Tur::buyukRoma : Tur::kucukRoma, kalipSec(u)};
    if (gecer(u, {"LETTER"_L1, "ALPHA"_L1, "HARF"_L1, "CHAR"_L1}))
        return Bicim{buyuk ? Tur::buyukHarf : Tur::kucukHarf, kalipSec(u)};
    if (u.contains("NUMBER"_L1))
        return Bicim{Tur::ondalik, kalipSec(u)};
    return {};
}

// After the 29 letters they are doubled, then tripled: 29 is "z", 30 is "aa", 31 is "bb". Numbers
// below 1 count as 1.
QString harfler(qint64 sayi)
{
    static const QString abece = u"abcçdefgğhıijklmnoöprsştuüvyz"_s;
    const qint64 k = std::max<qint64>(sayi, 1) - 1;
    return QString(k / abece.size() + 1, abece[k % abece.size()]);
}

QString numaraMetni(qint64 sayi, Tur tur)
{
    switch (tur) {
    case Tur::kucukHarf:
        return harfler(sayi);
    case Tur::buyukHarf:
        return trBuyuk(harfler(sayi));
    case Tur::kucukRoma:
        return romaRakami(sayi);
    case Tur::buyukRoma:
        return romaRakami(sayi).toUpper();
    case Tur::ondalik:
        break;
    }
    return QString::number(sayi);
}

// From depth 0 on: "1.", "a.", "i.", "(1)", "(a)", "(i)"; deeper ones keep the last. The depth is
// never negative, because numaraOneki lowers taban to the level first.
Bicim derinlikBicimi(qint64 derinlik)
{
    static constexpr std::array<Bicim, 6> bicimler = {{{Tur::ondalik, "{}."_L1},
                                                       {Tur::kucukHarf, "{}."_L1},
                                                       {Tur::kucukRoma, "{}."_L1},
                                                       {Tur::ondalik, "({})"_L1},
                                                       {Tur::kucukHarf, "({})"_L1},
                                                       {Tur::kucukRoma, "({})"_L1}}};
    return bicimler[size_t(std::min<qint64>(derinlik, bicimler.size() - 1))];
}

Bicim bicimSec(const UdfOznitelikler& paragraf, qint64 duzey, qint64 derinlik)
{
    const QStringView tur = oznitelikDegeri(paragraf, u"NumberType");
    if (const auto bicim = numaraBicimi(tur))
        return *bicim;
    const QStringView duzeyTuru =
        oznitelikDegeri(paragraf, QString("SecListTypeLevel"_L1 + QString::number(duzey)));
    if (const auto bicim = numaraBicimi(duzeyTuru))
        return *bicim;
    // The depth decides only when neither attribute is there. A type that is present but not
    // understood gives "1.".
    return tur.isNull() && duzeyTuru.isNull() ? derinlikBicimi(derinlik) : Bicim{Tur::ondalik, "{}."_L1};
}

QString maddeImi(QStringView tur)
{
    const QString u = tur.toString().toUpper();
    if (gecer(u, {"SQUARE"_L1, "KARE"_L1}))
        return u"▪ "_s;
    return gecer(u, {"DASH"_L1, "TIRE"_L1, "LINE"_L1}) ? u"– "_s : u"• "_s;
}

} // namespace

QString romaRakami(qint64 sayi)
{
    if (sayi < 1 || sayi > 3999)
        return QString::number(sayi);
    using Basamak = std::pair<int, QLatin1StringView>;
    // The pairs such as 900 and 4 stand in the table, so taking the largest value that fits is
    // enough: 1994 gives m, cm, xc, iv.
    static constexpr std::array<Basamak, 13> basamaklar = {{{1000, "m"_L1},
                                                            {900, "cm"_L1},
                                                            {500, "d"_L1},
                                                            {400, "cd"_L1},
                                                            {100, "c"_L1},
                                                            {90, "xc"_L1},
                                                            {50, "l"_L1},
                                                            {40, "xl"_L1},
                                                            {10, "x"_L1},
                                                            {9, "ix"_L1},
                                                            {5, "v"_L1},
                                                            {4, "iv"_L1},
                                                            {1, "i"_L1}}};
    QString metin;
    for (const auto& [deger, rakam] : basamaklar)
        for (; sayi >= deger; sayi -= deger)
            metin += rakam;
    return metin;
}

// A paragraph marked as both counts as numbered. Bullets leave the counters alone, so a numbered
// list goes on behind them.
std::optional<QString> UdfListeleri::onek(const UdfOznitelikler& paragraf)
{
    if (oznitelikDegeri(paragraf, u"Numbered") == "true"_L1)
        return numaraOneki(paragraf);
    if (oznitelikDegeri(paragraf, u"Bulleted") == "true"_L1)
        return maddeImi(oznitelikDegeri(paragraf, u"BulletType"));
    return {};
}

QString UdfListeleri::numaraOneki(const UdfOznitelikler& paragraf)
{
    const QStringView kimlik = oznitelikDegeri(paragraf, u"ListId");
    qint64 duzey = katiTamsayi(oznitelikDegeri(paragraf, u"ListLevel")).value_or(0);
    if (duzey < 0 || duzey > enDerinDuzey)
        duzey = 0;

    // Paragraphs without a ListId share one list, the same as those with the id "0".
    const QString anahtar = kimlik.isNull() ? u"0"_s : kimlik.toString();
    const auto bulunan = listeler_.find(anahtar);
    // A new list takes its first level as the lowest, so one that begins at level 2 still looks
    // like depth 0.
    Liste& liste = bulunan != listeler_.end() ? *bulunan : *listeler_.insert(anahtar, {{}, duzey});
    liste.taban = std::min(duzey, liste.taban);
    // Forgets the deeper levels, so that they start over: levels 0, 1, 1, 0, 1 give "1.", "a.",
    // "b.", "2.", "a." by depth.
    liste.sayaclar.erase(liste.sayaclar.upperBound(duzey), liste.sayaclar.end());

    qint64& sayac = liste.sayaclar[duzey];
    // The value given is the one before this paragraph's number: 4 makes it 5. Without a usable
    // value the count goes on, from 0 on a new level.
    const auto verilen = katiTamsayi(kenarBosluksuz(oznitelikDegeri(paragraf, u"NumberSetted")));
    if (verilen && *verilen <= enBuyukBaslangic)
        sayac = *verilen;
    ++sayac;

    const Bicim bicim = bicimSec(paragraf, duzey, duzey - liste.taban);
    return QString(bicim.kalip).replace("{}"_L1, numaraMetni(sayac, bicim.tur)) + u' ';
}

} // namespace kovenar::uyap
