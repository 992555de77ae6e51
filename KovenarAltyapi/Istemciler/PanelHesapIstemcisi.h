#pragma once

#include "KovenarAlan/Hesap/HesapTuru.h"
#include "KovenarAlan/Hesap/PanelHesabi.h"
#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

namespace kovenar::altyapi {

// The account as its owner sees and changes it.
class PanelHesapIstemcisi
{
public:
    explicit PanelHesapIstemcisi(const PanelBaglantisi& b)
        : b_(b)
    {}

    Gorev<PanelHesapOzeti> hesapOzetiAl() const;
    Gorev<void> guncelle(QString ad) const;
    Gorev<HesapTercihleri> tercihleriAl() const;
    Gorev<void> tercihleriKaydet(bool epostaBildirim) const;
    Gorev<void> hesapTuruAyarla(HesapTuru tur) const;

    Gorev<QList<SosyalBaglanti>> sosyalBaglantilariAl() const;
    Gorev<void> sosyalBaglantiKaldir(QString saglayici) const;

    // Also ends the sessions on other devices.
    Gorev<void> sifreDegistir(QString eski, QString yeni) const;
    // Takes effect with the code that goes to the new address.
    Gorev<void> epostaDegistir(QString yeniEposta, QString sifre) const;
    Gorev<void> epostaDegisikliginiDogrula(QString kod) const;
    Gorev<void> dogrulamaGonder() const;
    Gorev<void> tumOturumlariKapat() const;
    Gorev<void> hesabiSil(QString sifre, QString onay) const;

private:
    Gorev<void> gonder(QString yol, JSONDegeri govde) const;

    PanelBaglantisi b_;
};

} // namespace kovenar::altyapi
