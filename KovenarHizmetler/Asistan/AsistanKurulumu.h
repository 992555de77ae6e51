#pragma once

#include "KovenarAlan/Hesap/HesapKayitlari.h"
#include "KovenarHizmetler/Asistan/KomutCalistirici.h"

#include <variant>

namespace kovenar::hizmet {

// The assistants that can be connected to the account.
enum class Asistan { claude, chatgpt, claudeCode, cursor, vsCode, geminiCli };

// How one of them is connected.
namespace asistan_eylemi {
// The address is copied, the assistant's page opened, and the user told what to do there.
struct KopyalaVeAc
{
    QUrl sayfa;
    QString adimMetni;
    bool operator==(const KopyalaVeAc&) const = default;
};
struct DerinBaglanti
{
    QUrl adres;
    bool operator==(const DerinBaglanti&) const = default;
};
struct Komut
{
    QString program;
    QStringList argumanlar;
    // For a shell: what it would read as more than a word is quoted.
    QString metin() const;
    bool operator==(const Komut&) const = default;
};
} // namespace asistan_eylemi
using AsistanEylemi =
    std::variant<asistan_eylemi::KopyalaVeAc, asistan_eylemi::DerinBaglanti, asistan_eylemi::Komut>;

namespace AsistanKurulumu {

QString ad(Asistan asistan);
// The host of Claude's web application.
QString claudeKonagi();
// For the account's current address of the remote endpoint.
AsistanEylemi eylem(Asistan asistan, const QUrl& mcpAdresi);
bool bagliMi(Asistan asistan, const QList<McpIstemcisi>& istemciler);

// Runs the assistant's command; nothing when the tool is not on this computer. Throws KOMUT_YOK for an
// assistant without one.
Gorev<std::optional<KomutCiktisi>> calistir(KomutCalistiriciPortu& komutlar, Asistan asistan, QUrl mcpAdresi);

} // namespace AsistanKurulumu

} // namespace kovenar::hizmet

template <>
inline constexpr auto kovenar::enumAdlari<kovenar::hizmet::Asistan> =
    kovenar::adlar(u"claude", u"chatgpt", u"claudeCode", u"cursor", u"vsCode", u"geminiCli");
