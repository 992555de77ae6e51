/*
 * Checks how typed text is told apart as an article reference or plain search words, and how laws
 * and articles are filtered by such text. Both tests are tables of inputs and expected results
 * without shared state. Matching follows Turkish letter rules, so dotted and dotless i are
 * different letters.
 */
#include "KovenarAlan/Kaynak/MevzuatKurallari.h"

#include "KovenarAlan/Kaynak/MaddeIfadesi.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(MaddeIfadesi, TellsAReferenceFromWordsToSearchFor)
{
    // The expected text is law and article joined by a bar, and empty where the input is no
    // reference. Filler such as "sayılı kanun madde" drops out and letter case stays. "6098m49"
    // splits at the m, but "609849" has nothing to split at. A suffix needs its slash, so "TBK 12
    // a" is refused.
    const QList<std::pair<QString, QString>> durumlar{{u"TBK 49"_s, u"TBK|49"_s},
                                                      {u" HMK m.107 "_s, u"HMK|107"_s},
                                                      {u"İİK 68/a"_s, u"İİK|68/a"_s},
                                                      {u"İİK\u00a068 /\u00a0A"_s, u"İİK|68/A"_s},
                                                      {u"tbk md. 49"_s, u"tbk|49"_s},
                                                      {u"TBK49"_s, u"TBK|49"_s},
                                                      {u"123 sayılı kanun madde 12"_s, u"123|12"_s},
                                                      {u"6098 49"_s, u"6098|49"_s},
                                                      {u"6098m49"_s, u"6098|49"_s},
                                                      {u"madde 49"_s, u"madde|49"_s},
                                                      {u"6098"_s, {}},
                                                      {u"609849"_s, {}},
                                                      {u"TBK 49 ve 50"_s, {}},
                                                      {u"haksız fiil"_s, {}},
                                                      {u"m.107"_s, {}},
                                                      {u"TBK 12 a"_s, {}}};
    for (const auto& [metin, beklenen] : durumlar) {
        const auto ifade = MaddeIfadesi::coz(metin);
        EXPECT_EQ(ifade ? ifade->kanun + u'|' + ifade->madde : QString(), beklenen) << qPrintable(metin);
    }
}

TEST(MevzuatKurallari, FiltersLawsAndArticlesInTurkish)
{
    const QList<Kanun> kanunlar{{u"6098"_s, u"Türk Borçlar Kanunu"_s, u"TBK"_s},
                                {u"2004"_s, u"İcra ve İflas Kanunu"_s, u"İİK"_s},
                                {u"2872"_s, u"Çevre Kanunu"_s, {}}};
    // A blank query keeps every law, yet not in the order given: Çevre, İcra, Türk. "iik" finds
    // İİK, but "IIK" folds to dotless letters and finds nothing.
    const QList<std::pair<QString, QString>> kanunDurumlari{
        {u" \t"_s, u"2872 2004 6098 "_s}, {u"iik"_s, u"2004 "_s}, {u"IIK"_s, {}}, {u"0"_s, u"2004 6098 "_s}};
    for (const auto& [sorgu, beklenen] : kanunDurumlari) {
        QString kalan;
        for (const Kanun& kanun : MevzuatKurallari::kanunlariSuz(kanunlar, sorgu))
            kalan += kanun.no + u' ';
        EXPECT_EQ(kalan, beklenen) << qPrintable(sorgu);
    }

    const QList<KanunMaddesi> maddeler{{u"a"_s, u"15"_s, u"İSPAT"_s, u"…"_s},
                                       {u"b"_s, u"5"_s, {}, u"…"_s},
                                       {u"c"_s, u"6"_s, {}, u"5 gün"_s},
                                       {u"d"_s, u"153/A"_s, {}, u"…"_s},
                                       {u"e"_s, u"Geçici 3"_s, {}, u"…"_s}};
    // A number must match the whole article number, so 5 finds neither 15 nor 153/A. Article 6 is
    // found through its text, "5 gün".
    EXPECT_EQ(MevzuatKurallari::maddeleriSuz(maddeler, u"5"_s), maddeler.mid(1, 2));
    EXPECT_EQ(MevzuatKurallari::maddeleriSuz(maddeler, u"153/A"_s), maddeler.mid(3, 1));
    EXPECT_EQ(MevzuatKurallari::maddeleriSuz(maddeler, u"Geçici 3"_s), maddeler.mid(4));
    // The query is trimmed first, and the capital İ of the title folds to i.
    EXPECT_EQ(MevzuatKurallari::maddeleriSuz(maddeler, u" ispat"_s), maddeler.first(1));
}
