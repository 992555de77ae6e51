/*
 * Turns an assistant and the endpoint's address into one way of connecting: a page to open with
 * the address copied, a deep link, or a command line. eylem alone makes that choice; calistir asks
 * it again and runs the result only when it is a command, so what is shown and what is run come
 * from the same place. The address is encoded once in eylem and reaches the link builders as
 * finished text. Nothing is stored here, and whether an assistant is connected is judged from the
 * client names passed in.
 */
#include "KovenarHizmetler/Asistan/AsistanKurulumu.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::hizmet {

namespace {

// Other makers' addresses, in one place.
const QString claudeSayfasi = u"https://claude.ai/settings/connectors"_s;
const QString chatgptSayfasi = u"https://chatgpt.com/#settings/Connectors"_s;
const QString cursorKurulumu = u"cursor://anysphere.cursor-deeplink/mcp/install"_s;

QUrl cursorBaglantisi(const QString& adres)
{
    // Base64 is plain ASCII, so the fromLatin1 below loses nothing.
    const auto ayar = JSONDegeri(JSONDegeri::Nesne{{u"url"_s, adres}}).veri().toBase64();
    return QUrl(cursorKurulumu + u'?' +
                sorguYaz({{u"name"_s, u"Kovenar"_s}, {u"config"_s, QString::fromLatin1(ayar)}}));
}

QUrl vscodeBaglantisi(const QString& adres)
{
    const JSONDegeri ayar(
        JSONDegeri::Nesne{{u"name"_s, u"kovenar"_s}, {u"type"_s, u"http"_s}, {u"url"_s, adres}});
    // The JSON itself is the query, with no key before it. It is encoded first because StrictMode
    // doesn't repair stray characters.
    return QUrl(u"vscode:mcp/install?"_s + yuzdeKodla(ayar.jsonMetni()), QUrl::StrictMode);
}

} // namespace

QString asistan_eylemi::Komut::metin() const
{
    // \A and \z bind the whole argument; $ would let a trailing line break through. An empty
    // argument doesn't match either and becomes ''. A quote inside closes the quoting, is escaped
    // and opens it again: it's becomes 'it'\''s'. The program's name is not quoted.
    static const QRegularExpression yalin(uR"(\A[A-Za-z0-9_@%+=:,./-]+\z)"_s);
    QString satir = program;
    for (QString arguman : argumanlar)
        satir +=
            u' ' + (arguman.contains(yalin) ? arguman : u"'%1'"_s.arg(arguman.replace(u'\'', uR"('\'')"_s)));
    return satir;
}

QString AsistanKurulumu::claudeKonagi()
{
    return QUrl(claudeSayfasi).host();
}

QString AsistanKurulumu::ad(Asistan asistan)
{
    // Indexed by the enum's value, so the order must be that of Asistan.
    static const std::array adlar{u"Claude"_s, u"ChatGPT"_s, u"Claude Code"_s,
                                  u"Cursor"_s, u"VS Code"_s, u"Gemini CLI"_s};
    return adlar[std::size_t(asistan)];
}

AsistanEylemi AsistanKurulumu::eylem(Asistan asistan, const QUrl& mcpAdresi)
{
    using namespace asistan_eylemi;
    const auto adres = mcpAdresi.toString(QUrl::FullyEncoded);
    switch (asistan) {
    case Asistan::claude:
        return KopyalaVeAc{
            QUrl(claudeSayfasi),
            u"Adres panoya kopyalandı. Açılan sayfada “Bağlayıcı ekle”yi seçip adresi yapıştırın."_s};
    case Asistan::chatgpt:
        return KopyalaVeAc{
            QUrl(chatgptSayfasi),
            u"Adres panoya kopyalandı. Açılan ayarlarda yeni bağlayıcı oluşturup adresi yapıştırın."_s};
    case Asistan::claudeCode:
        return Komut{
            u"claude"_s,
            {u"mcp"_s, u"add"_s, u"--transport"_s, u"http"_s, u"--scope"_s, u"user"_s, u"kovenar"_s, adres}};
    case Asistan::cursor:
        return DerinBaglanti{cursorBaglantisi(adres)};
    case Asistan::vsCode:
        return DerinBaglanti{vscodeBaglantisi(adres)};
    case Asistan::geminiCli:
        break;
    }
    // Gemini CLI leaves the switch to arrive here, which gives every path a return value.
    return Komut{u"gemini"_s, {u"mcp"_s, u"add"_s, u"--transport"_s, u"http"_s, u"kovenar"_s, adres}};
}

bool AsistanKurulumu::bagliMi(Asistan asistan, const QList<McpIstemcisi>& istemciler)
{
    return std::ranges::any_of(istemciler, [asistan](const McpIstemcisi& istemci) {
        const auto ad = istemci.ad.toLower();
        // Claude Code's name contains "claude" too and must not count as the web application. For
        // assistants other than Claude and ChatGPT the answer is false whatever the list holds.
        if (asistan == Asistan::claude)
            return ad.contains("claude"_L1) && !ad.contains("code"_L1);
        return asistan == Asistan::chatgpt && (ad.contains("chatgpt"_L1) || ad.contains("openai"_L1));
    });
}

Gorev<std::optional<KomutCiktisi>> AsistanKurulumu::calistir(KomutCalistiriciPortu& komutlar, Asistan asistan,
                                                             QUrl mcpAdresi)
{
    const auto secilen = eylem(asistan, mcpAdresi);
    // Points into secilen, which therefore has to live until the last await below.
    const auto* komut = std::get_if<asistan_eylemi::Komut>(&secilen);
    if (!komut)
        throw KovenarHatasi(u"KOMUT_YOK"_s, u"%1 için komut yok."_s.arg(ad(asistan)), 400);
    const auto program = co_await komutlar.bul(komut->program);
    if (!program)
        co_return std::nullopt;
    co_return co_await komutlar.calistir(*program, komut->argumanlar);
}

} // namespace kovenar::hizmet
