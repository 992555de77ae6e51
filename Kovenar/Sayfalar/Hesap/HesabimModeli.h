#pragma once

#include "Kovenar/Kit/Parca/Yukleme.h"
#include "Kovenar/Model/DurumluModel.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

struct HesabimDurumu
{
    Yukleme<PanelHesapOzeti> ozet;
    std::optional<bool> epostaBildirim;  // absent until it has been read
    std::optional<QString> tercihHatasi; // of its last reading or saving
    Yukleme<QList<SosyalBaglanti>> sosyal;

    bool operator==(const HesabimDurumu&) const = default;
};

// What the sections of the account page share.
class HesabimModeli : public DurumluModel<HesabimDurumu>
{
public:
    explicit HesabimModeli(PanelServisleri& panelServisleri)
        : servisler(panelServisleri)
    {}

    PanelServisleri& servisler;

    // Empty until the summary is there.
    PanelHesapOzeti::Kullanici kullanici() const;

    // Starts all three loads.
    void yukle();
    // None of these fails; what is shown stays while they run.
    Gorev<void> ozetiYukle();
    Gorev<void> sosyalHesaplariYukle();
    // Shows the new value at once, and the server's again when it could not be saved.
    void epostaBildiriminiKaydet(bool acik);

private:
    Gorev<void> ozetiOku();
    Gorev<void> tercihleriOku();
    Gorev<void> sosyalHesaplariOku();
    Gorev<void> tercihiIlet(bool acik);

    std::optional<bool> kayitliTercih_;
    // Every save runs to its end, but only the last one's failure is still of interest.
    int sonKayit_ = 0;
    GorevKutusu ozet_, tercihler_, sosyal_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
