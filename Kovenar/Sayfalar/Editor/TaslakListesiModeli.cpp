/*
 * Loads the signed-in user's drafts, polls for them and opens, deletes or updates single ones.
 * uygulamaDegisti() works out whose drafts may be shown and, when that changes, throws the old
 * list away and starts yukle(). The polling lives in yukleme_, where a new start takes the place
 * of the running one, while openings run in kapsam_.
 */
#include "Kovenar/Sayfalar/Editor/TaslakListesiModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"

#include <QPointer>

namespace kovenar::arayuz {

using Liste = Yukleme<QList<Taslak>>;

TaslakListesiModeli::TaslakListesiModeli(const ArayuzOrtami& ortam)
    : ortam_(ortam)
{
    connect(&ortam.model, &UygulamaModeli::degisti, this, &TaslakListesiModeli::uygulamaDegisti);
    uygulamaDegisti();
}

bool TaslakListesiModeli::silinebilirMi(const Taslak& taslak)
{
    using enum TaslakDurumu;
    return taslak.durum == bekliyor || taslak.durum == reddedildi || taslak.durum == arsiv;
}

void TaslakListesiModeli::uygulamaDegisti()
{
    const auto& hesap = *ortam_.model.hesap;
    const bool yetki =
        hesap && (hesap->ozellikler.contains(u"taslak"_s) || hesap->ozellikler.contains(u"uyap"_s));
    const auto yetkili = yetki ? std::optional(hesap->kullaniciId) : std::nullopt;
    // From user A to user B both the openings and the polling are cancelled; from nobody to A, a
    // draft that is already being opened goes on.
    if (const auto onceki = std::exchange(yetkili_, yetkili); onceki != yetkili) {
        if (onceki)
            kapsam_.iptalEt();
        yukleme_.iptal();
        taslaklar_ = {};
        if (yetki)
            taslaklariYukle();
        Q_EMIT degisti();
    }
    if (const auto id = *ortam_.model.istenenTaslak) {
        // Cleared before the opening starts, so that the next change of the application's model
        // does not open the same draft again.
        ortam_.model.istenenTaslak.ata(std::nullopt);
        kapsam_.baslat(ac(*id, false));
    }
}

// And keeps it current while the page is open: an assistant may be writing.
Gorev<void> TaslakListesiModeli::yukle(bool hatayiGoster)
{
    constexpr qint64 aralikMs = 4'000;
    // Only the first round may show its error. A later failure leaves the list as it is, and the
    // next try comes 4 seconds on.
    for (;; hatayiGoster = false) {
        try {
            const TaslakListesi liste = co_await ortam_.panelServisleri.taslaklariListele();
            // Not below the number of drafts received: a total of 0 with 3 drafts counts as 3.
            ata(toplam_, std::max<qint64>(liste.toplam, liste.taslaklar.size()));
            ata(taslaklar_, Liste::hazir(liste.taslaklar));
        } catch (const IptalEdildi&) {
            throw;
        } catch (const std::exception& hata) {
            if (hatayiGoster)
                ata(taslaklar_, Liste::hata(panelHataMetni(hata)));
        }
        co_await ortam_.saat.bekle(aralikMs);
    }
}

Gorev<void> TaslakListesiModeli::ac(QString id, bool hatayiGoster)
{
    try {
        const TaslakAyrintisi ayrinti = co_await ortam_.panelServisleri.taslakAyrintisi(id);
        co_await iptalNoktasi();
        // The window can outlive this model, hence the guarded pointer.
        BelgeEditoruPenceresi::taslakAc(ortam_, ayrinti.taslak, [liste = QPointer(this)](const Taslak& yeni) {
            if (liste)
                liste->taslakGuncellendi(yeni);
        });
    } catch (const IptalEdildi&) {
    } catch (const std::exception& hata) {
        if (!hatayiGoster)
            co_return;
        // The next list would take the reason away.
        yukleme_.iptal();
        ata(taslaklar_, Liste::hata(panelHataMetni(hata)));
    }
}

Gorev<std::optional<QString>> TaslakListesiModeli::taslagiSil(QString id)
{
    try {
        co_await ortam_.panelServisleri.taslakSil(id);
    } catch (const std::exception& hata) {
        co_return panelHataMetni(hata);
    }
    if (auto* liste = taslaklar_.deger();
        liste && liste->removeIf([&](const Taslak& t) { return t.id == id; })) {
        // Counted down only if the draft was in the loaded list; otherwise the next load brings
        // the new total.
        --toplam_;
        Q_EMIT degisti();
    }
    // A list that is on its way still has it.
    if (yetkili_)
        yukleme_.degistir(yukle(false));
    co_return std::nullopt;
}

void TaslakListesiModeli::taslakGuncellendi(const Taslak& taslak)
{
    auto* liste = taslaklar_.deger();
    if (!liste)
        return;
    // A draft that is not in the list is not added.
    if (const auto yer = std::ranges::find(*liste, taslak.id, &Taslak::id); yer != liste->end()) {
        *yer = taslak;
        Q_EMIT degisti();
    }
}

} // namespace kovenar::arayuz
