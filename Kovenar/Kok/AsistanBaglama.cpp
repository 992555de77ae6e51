/*
 * Carries out the action that Kurulum::eylem picks for an assistant and turns its end into a
 * result for the interface. Pages and links are first checked with acaniVar and then go to the
 * desktop's opener, while a command races against the clock. A KovenarHatasi from the command
 * runner becomes a result or a guess, so the caller needn't catch it.
 */
#include "Kovenar/Kok/AsistanBaglama.h"

#include "Kovenar/Kit/Parca/Kutular.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QDesktopServices>

namespace kovenar::arayuz {

namespace {

namespace Kurulum = hizmet::AsistanKurulumu;
using namespace hizmet::asistan_eylemi;

// A tool that never ends would keep every assistant's button disabled.
constexpr qint64 komutSuresiMs = 120'000;
// When this time is over, acaniVar takes the opener's word.
constexpr qint64 soruSuresiMs = 5'000;

// The desktop's opener reports success also for a link that no program takes. Where it cannot be asked, its
// word has to do.
Gorev<bool> acaniVar(hizmet::KomutCalistiriciPortu& komutlar, SaatPortu& saat, QString sema)
{
    try {
        const auto biten = co_await ilkBiten(
            komutlar.calistir(u"xdg-mime"_s, {u"query"_s, u"default"_s, u"x-scheme-handler/"_s + sema}),
            saat.bekle(soruSuresiMs));
        const auto* yanit = std::get_if<0>(&biten);
        // Only a clear no counts: exit code 0 and no desktop file in the output. "editor.desktop"
        // gives true and an empty output false, while a timeout or another exit code leaves the
        // question open and gives true.
        co_return !yanit || yanit->cikisKodu != 0 || yanit->cikti.contains(".desktop"_L1);
    } catch (const KovenarHatasi&) {
        co_return true;
    }
}

Gorev<AsistanEylemSonucu> komutCalistir(hizmet::KomutCalistiriciPortu& komutlar, SaatPortu& saat,
                                        AsistanTuru tur, QUrl adres, QString metin)
{
    try {
        const auto biten =
            co_await ilkBiten(Kurulum::calistir(komutlar, tur, adres), saat.bekle(komutSuresiMs));
        // Index 1 means that the clock came first.
        if (biten.index() == 1)
            co_return KomutCalisti{metin, u"Komut iki dakikada bitmedi ve durduruldu."_s, false};
        // An empty result stands for a tool that isn't there and gets its own outcome. A tool that
        // ran but failed still passes its output on, with false for success.
        const auto& sonuc = std::get<0>(biten);
        if (!sonuc)
            co_return KomutBulunamadi{metin};
        co_return KomutCalisti{metin, sonuc->cikti, sonuc->cikisKodu == 0};
    } catch (const KovenarHatasi& hata) {
        co_return KomutCalisti{metin, hata.ileti, false};
    }
}

} // namespace

Gorev<AsistanEylemSonucu> asistaniBagla(hizmet::KomutCalistiriciPortu& komutlar, SaatPortu& saat,
                                        AsistanTuru tur, QUrl mcpAdresi)
{
    const QString adres = mcpAdresi.toString(QUrl::FullyEncoded);
    const auto eylem = Kurulum::eylem(tur, mcpAdresi);
    if (const auto* sayfa = std::get_if<KopyalaVeAc>(&eylem)) {
        // Copied before the page is tried, so the address is on the clipboard even when no browser
        // opens.
        panoyaYaz(adres);
        const bool acilir = co_await acaniVar(komutlar, saat, sayfa->sayfa.scheme());
        if (acilir && QDesktopServices::openUrl(sayfa->sayfa))
            co_return KopyalandiVeAcildi{sayfa->adimMetni};
        co_return BaglantiAcilamadi{
            u"Tarayıcı açılamadı. Bu sayfayı kendiniz açıp bağlantı adresini ekleyin:"_s,
            sayfa->sayfa.toString()};
    }
    if (const auto* baglanti = std::get_if<DerinBaglanti>(&eylem)) {
        const bool acilir = co_await acaniVar(komutlar, saat, baglanti->adres.scheme());
        // openUrl is only called when a program seems to take the scheme; otherwise its success
        // would mean nothing.
        if (acilir && QDesktopServices::openUrl(baglanti->adres))
            co_return DerinBaglantiAcildi{};
        co_return BaglantiAcilamadi{
            Kurulum::ad(tur) + u" açılamadı; bu bilgisayarda kurulu olmayabilir. Bu adresi MCP ayarlarına "
                               u"kendiniz ekleyebilirsiniz:"_s,
            adres};
    }
    // Komut is what remains after the two branches. A further kind of action needs its own branch
    // above, as std::get throws for it.
    co_return co_await komutCalistir(komutlar, saat, tur, mcpAdresi, std::get<Komut>(eylem).metin());
}

} // namespace kovenar::arayuz
