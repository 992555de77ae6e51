#pragma once

#include "KovenarAlan/Esitleme.h"
#include "KovenarAlan/Tebligat.h"
#include "KovenarAltyapi/PanelBaglantisi.h"

namespace kovenar::altyapi {

// The notifications that the account's synchronisation saved.
class TebligatIstemcisi
{
public:
    explicit TebligatIstemcisi(const PanelBaglantisi& b)
        : b_(b)
    {}

    // At most 300.
    Gorev<TebligatListesi> kayitlilariListele(int adet) const;

private:
    PanelBaglantisi b_;
};

class EsitlemeIstemcisi
{
public:
    explicit EsitlemeIstemcisi(const PanelBaglantisi& b)
        : b_(b)
    {}

    Gorev<EsitlemeDurumu> durumAl() const;
    Gorev<void> ayarla(bool acik) const;
    // Answers when both jobs have run, after minutes perhaps.
    Gorev<EsitlemeSonucu> simdiEsitle() const;

private:
    PanelBaglantisi b_;
};

} // namespace kovenar::altyapi
