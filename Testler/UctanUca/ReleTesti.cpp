/*
 * Plays the server's end of the agent's relay line: sor() sends a numbered request frame and waits
 * for the answer with that number. One test checks the opening request and that signing and
 * writing are refused, over the relay and to a locally paired application alike. The other breaks
 * the line in several ways and expects a new one, then sends bad messages that must leave it
 * standing. The size of uretici.rele.acilislar tells the two outcomes apart. sor() needs a
 * connected line, so the tests wait for ReleDurumu::bagli first.
 */
#include "AjanTesti.h"

using namespace kovenar;
using deneme::dondur;

namespace {

class ReleTesti : public AjanTesti
{
protected:
    ReleTesti()
    {
        girisYapilmis();
        baslat();
    }
    // What comes back for a request frame.
    JSONDegeri sor(const QString& yol, const JSONDegeri& govde = {})
    {
        // A fresh number for each request, starting at "1", keeps an earlier answer from being
        // taken for this one.
        const auto id = QString::number(++sonId_);
        uretici.rele.gonder(
            JSONDegeri::Nesne{{u"t"_s, u"istek"_s}, {u"id"_s, id}, {u"yol"_s, yol}, {u"govde"_s, govde}});
        EXPECT_TRUE(olana([&] { return !uretici.rele.yanit(id).nullMu(); }));
        return uretici.rele.yanit(id);
    }

private:
    int sonId_ = 0;
};

} // namespace

TEST_F(ReleTesti, AssistantsReadButNeitherSignNorWrite)
{
    ASSERT_TRUE(releBekle(ReleDurumu::bagli));
    ASSERT_TRUE(olana([&] { return !uretici.rele.gelenler.isEmpty(); }));
    const auto& acilis = uretici.rele.acilislar.first();
    EXPECT_EQ(acilis.url().path(), u"/mcp/rele"_s);
    EXPECT_TRUE(acilis.rawHeader("authorization").startsWith("Bearer cihaz-belirteci-"));
    EXPECT_EQ(acilis.rawHeader("x-arac-marka"), "kovenar");
    EXPECT_EQ(acilis.rawHeader("x-arac-surum"), ajan->yapilandirma().kimlik.surum.toUtf8());
    EXPECT_EQ(uretici.rele.gelenler.first()[u"t"].metinDegeri(), u"merhaba"_s);

    const auto saglik = sor(u"/health"_s);
    EXPECT_EQ(saglik[u"durum"].tamsayiDegeri(), 200);
    EXPECT_EQ(saglik[u"govde"][u"hesap"][u"bagli"].mantiksalDegeri(), true);
    const auto uygulama = eslestir(EslesmeTuru::uygulama);
    EXPECT_EQ(kullanici.talepler.last().ad, u"Deneme"_s);
    EXPECT_FALSE(iste(u"/health"_s, std::nullopt, uygulama).govde[u"hesap"].nullMu());
    // The body carries a PIN, so the refusal has to come from who is asking and not from a missing
    // field.
    for (const auto& yol : {u"/esign/cades"_s, u"/uyap/yazma/evrak-gonder"_s, u"/uyap/fetch"_s}) {
        const JSONDegeri govde = JSONDegeri::Nesne{{u"pin"_s, u"1111"_s}};
        const auto ret = sor(yol, govde);
        EXPECT_EQ(ret[u"durum"].tamsayiDegeri(), 403) << qPrintable(yol);
        EXPECT_EQ(ret[u"govde"][u"code"].metinDegeri(), u"MCP_YAZMA_YASAK"_s);
        EXPECT_EQ(iste(yol, govde, uygulama).kod(), u"MCP_YAZMA_YASAK"_s);
    }
}

TEST_F(ReleTesti, RecoversFromWhateverTheServerDoes)
{
    const std::pair<const char*, std::function<void()>> arizalar[] = {
        {"the line breaks", [&] { uretici.hattiKes(); }},
        {"in the middle of a frame",
         [&] {
             // The header announces a text frame of 0x1000 = 4096 bytes, but 25 follow before the
             // line is cut. The length 4 is given because the header contains a zero byte.
             uretici.hattaYaz(QByteArray("\x81\x7e\x10\x00", 4) + R"({"t":"istek","id":"yarim")");
             dondur();
             uretici.hattiKes();
         }},
        {"no frame at all", [&] { uretici.hattaYaz(QByteArray(4'000, '\xff')); }},
        {"a frame of 2^62 bytes",
         [&] { uretici.hattaYaz(QByteArray::fromHex("817f4000000000000000") + "{"); }},
        {"the server is gone for a while",
         [&] {
             uretici.git();
             ASSERT_TRUE(releBekle(ReleDurumu::bekliyor));
             EXPECT_EQ(durum(Bilesen::rele).durum, BaglantiDurumu::kopuk);
             ASSERT_TRUE(uretici.don());
         }},
    };
    for (const auto& [ad, ariza] : arizalar) {
        SCOPED_TRACE(ad);
        ASSERT_TRUE(releBekle(ReleDurumu::bagli));
        // Counted before the fault, because the agent may still report bagli for the old line just
        // after it. A larger count proves that a new line was opened.
        const auto acilis = uretici.rele.acilislar.size();
        ariza();
        ASSERT_TRUE(olana([&] { return uretici.rele.acilislar.size() > acilis; }));
        ASSERT_TRUE(releBekle(ReleDurumu::bagli));
        EXPECT_EQ(sor(u"/health"_s)[u"durum"].tamsayiDegeri(), 200);
    }
    // Rubbish in good frames is passed over.
    const auto acilis = uretici.rele.acilislar.size();
    for (const auto& metin : {u"{"_s, u"[]"_s, u"{\"t\":5}"_s, u"{\"t\":\"istek\"}"_s,
                              u"{\"t\":\"istek\",\"id\":{}}"_s, QString(100'000, u'[')})
        uretici.rele.soket->sendTextMessage(metin);
    uretici.rele.soket->sendBinaryMessage("\x00\xff");
    // An answer with no further opening shows that the bad messages were dropped and the line was
    // kept.
    EXPECT_EQ(sor(u"/health"_s)[u"durum"].tamsayiDegeri(), 200);
    EXPECT_EQ(uretici.rele.acilislar.size(), acilis);
}
