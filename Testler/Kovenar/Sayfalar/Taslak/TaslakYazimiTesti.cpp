/*
 * Checks how the text of a draft is read in two stages: bloklar cuts it into blocks line by line,
 * and satirIci cuts a text into parts that carry style and address. Neither needs a page or a
 * server, so the tests compare plain results.
 */
#include "Kovenar/Sayfalar/Taslak/TaslakYazimi.h"

#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace TaslakYazimi;

TEST(TaslakYazimiTesti, readsBlocksLineByLine)
{
    using enum Blok::Tur;
    EXPECT_TRUE(bloklar(u" \n\t\n"_s).isEmpty());
    // Near misses stay plain text: seven hashes, or one without a space after it, make no heading.
    // "- - -" is an item with the text "- -", whereas "___" is a rule.
    EXPECT_EQ(
        bloklar(
            u"bir\n  **iki**\n## Üç\n####### yedi\n#ek\n\n___\n- - -\n 12) madde\n1234. yıl\r\n--\n>söz"_s),
        (QList<Blok>{{paragraf, u"bir\n**iki**"_s},
                     {Blok::Tur::baslik, u"Üç"_s, 2},
                     {paragraf, u"####### yedi\n#ek"_s},
                     {ayrac},
                     {madde, u"- -"_s, 0, u"•"_s},
                     {madde, u"madde"_s, 0, u"12)"_s},
                     {paragraf, u"1234. yıl"_s},
                     {paragraf, u"--"_s},
                     {alinti, u"söz"_s}}));
}

TEST(TaslakYazimiTesti, stylesWhatIsClosedAndLinksOnlyToTheWebAndToMail)
{
    const auto oku = [](const QString& metin) {
        QString sonuc;
        for (const Parca& p : satirIci(metin)) {
            // Each flag serves as the length of a string, so it gives its letter once or not at
            // all.
            const QString bicim = QString(p.kalin, u'K') + QString(p.italik, u'I') + QString(p.cizili, u'Z') +
                                  QString(p.kod, u'C') + p.adres.toString();
            sonuc += bicim.isEmpty() ? p.metin : u"{%1|%2}"_s.arg(bicim, p.metin);
        }
        return sonuc;
    };
    for (const auto& [metin, beklenen] : std::initializer_list<std::pair<QString, QString>>{
             {u"**A:** b *c **d** e* ***f*** _g_"_s, u"{K|A:} b {I|c }{KI|d}{I| e} {KI|f} {I|g}"_s},
             {u"~~a~~ `*b*` \\*c\\*"_s, u"{Z|a} {C|*b*} *c*"_s},
             {u"[a *b*](https://x.example/y) <mailto:a@b.example>"_s,
              u"{https://x.example/y|a }{Ihttps://x.example/y|b} {mailto:a@b.example|mailto:a@b.example}"_s},
             {u"3 * 4 * 5, dosya_no_ek, **açık, <b>x</b>"_s, {}},
             {u"[a](file:///etc/passwd) [b](kovenar://cikis) [c](/bin/sh) <smb://x>"_s, {}},
             {u"*a "_s.repeated(3000), {}}})
        EXPECT_EQ(oku(metin), beklenen.isNull() ? metin : beklenen);
}

TEST(TaslakYazimiTesti, writesTheSizeOfAnAttachment)
{
    QStringList yazilar;
    for (const qint64 bayt : {1023, 1535, 1536, 1'048'575, 1'572'864})
        yazilar << ekBoyutuMetni(bayt);
    // The unit is chosen before rounding: 1,048,575 is one byte short of a megabyte, so it reads
    // 1024 KB.
    EXPECT_EQ(yazilar.join(u'|'), u"1023 B|1 KB|2 KB|1024 KB|1,5 MB"_s);
}
