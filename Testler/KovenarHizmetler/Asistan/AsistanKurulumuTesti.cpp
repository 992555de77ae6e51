/*
 * Checks how an assistant program is linked to the service address: by a link that carries the
 * settings, or by a command run through a port. A fake port stands in for the shell when the
 * choice of command is tested, while the real process runner is tried with small scripts and so
 * needs a Unix system. Connected assistants are told by the names of their clients.
 */
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarHizmetler/Asistan/AsistanKurulumu.h"

#include "Deneme/Dongu.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>
#include <QUrlQuery>

using namespace kovenar;
using namespace kovenar::hizmet;
using deneme::bekle;

namespace {

const QUrl adres(u"https://api.ornek.example/mcp"_s);

// Knows a single tool, claude, and repeats the program and its last argument as output. A test can
// thus see that the found path is run and that the address comes last.
class SahteKomutlar : public KomutCalistiriciPortu
{
public:
    Gorev<std::optional<QString>> bul(QString arac) override
    {
        co_return arac == "claude"_L1 ? std::optional(u"/bin/claude"_s) : std::nullopt;
    }
    Gorev<KomutCiktisi> calistir(QString program, QStringList argumanlar) override
    {
        co_return KomutCiktisi{1, program + u' ' + argumanlar.last()};
    }
};

} // namespace

TEST(AsistanKurulumu, LinksCarryTheAddress)
{
    const auto cursor =
        std::get<asistan_eylemi::DerinBaglanti>(AsistanKurulumu::eylem(Asistan::cursor, adres));
    const QUrlQuery sorgu(cursor.adres);
    EXPECT_EQ(sorgu.queryItemValue(u"name"_s), u"Kovenar"_s);
    // The value must be fully decoded first, or percent signs from the link would end up in the
    // base64.
    EXPECT_EQ(QByteArray::fromBase64(sorgu.queryItemValue(u"config"_s, QUrl::FullyDecoded).toLatin1()),
              R"({"url":"https://api.ornek.example/mcp"})");
    const auto vscode =
        std::get<asistan_eylemi::DerinBaglanti>(AsistanKurulumu::eylem(Asistan::vsCode, adres));
    EXPECT_EQ(
        vscode.adres.toString(QUrl::FullyEncoded),
        u"vscode:mcp/install?%7B%22name%22%3A%22kovenar%22%2C%22type%22%3A%22http%22%2C%22url%22%3A%22https"
        u"%3A%2F%2Fapi.ornek.example%2Fmcp%22%7D"_s);
}

TEST(AsistanKurulumu, RunsCommandsOnlyForToolsThatHaveOne)
{
    SahteKomutlar komutlar;
    // A command that ends with 1 is still a result. A tool that is not installed gives an empty
    // one, and an assistant that has no command at all throws.
    EXPECT_EQ(bekle(AsistanKurulumu::calistir(komutlar, Asistan::claudeCode, adres)),
              (KomutCiktisi{1, u"/bin/claude https://api.ornek.example/mcp"_s}));
    EXPECT_FALSE(bekle(AsistanKurulumu::calistir(komutlar, Asistan::geminiCli, adres)));
    EXPECT_THROW(bekle(AsistanKurulumu::calistir(komutlar, Asistan::cursor, adres)), KovenarHatasi);
}

TEST(AsistanKurulumu, KnowsConnectedAssistantsByTheirClients)
{
    const QList<McpIstemcisi> istemciler{{u"Claude Code"_s, {}}, {u"OpenAI"_s, {}}};
    // A client named "Claude Code" counts neither for claude nor for claudeCode, while "OpenAI"
    // stands for chatgpt.
    EXPECT_FALSE(AsistanKurulumu::bagliMi(Asistan::claude, istemciler));
    EXPECT_FALSE(AsistanKurulumu::bagliMi(Asistan::claudeCode, istemciler));
    EXPECT_TRUE(AsistanKurulumu::bagliMi(Asistan::chatgpt, istemciler));
}

TEST(SurecKomutCalistirici, GivesStatusAndBothOutputs)
{
    SurecKomutCalistirici komutlar;
    // An exit status of 3 is returned and not thrown; a program that cannot be started throws.
    EXPECT_EQ(bekle(komutlar.calistir(u"/bin/sh"_s, {u"-c"_s, u"echo a; echo b >&2; exit 3"_s})),
              (KomutCiktisi{3, u"a\nb\n"_s}));
    EXPECT_THROW(bekle(komutlar.calistir(u"/yok/boyle"_s, {})), KovenarHatasi);
    EXPECT_EQ(bekle(komutlar.bul(u"env"_s)), u"/usr/bin/env"_s);
    EXPECT_FALSE(bekle(komutlar.bul(u"boyle-bir-arac-yok"_s)));
}

TEST(SurecKomutCalistirici, AScriptFindsTheInterpreterThatLiesBesideIt)
{
    const QTemporaryDir klasor;
    // The first script asks env for yorumlayici, which lies in this temporary folder and not on
    // the usual path. It runs just when the runner adds the program's own folder to the search
    // path.
    for (const auto& [ad, betik] : {std::pair(u"arac"_s, "#!/usr/bin/env yorumlayici\n"),
                                    std::pair(u"yorumlayici"_s, "#!/bin/sh\necho yorumlandi\n")}) {
        // Closed at the end of each round, so both scripts are fully written before one is run.
        QFile dosya(klasor.filePath(ad));
        ASSERT_TRUE(dosya.open(QIODevice::WriteOnly));
        dosya.write(betik);
        dosya.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }
    SurecKomutCalistirici komutlar;
    EXPECT_EQ(bekle(komutlar.calistir(klasor.filePath(u"arac"_s), {})), (KomutCiktisi{0, u"yorumlandi\n"_s}));
}
