#pragma once

#include "KovenarAlan/Takvim/Takvim.h"
#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

namespace kovenar::altyapi {

// Calendars, events and the calendar feed. Instants are milliseconds since 1970.
class TakvimIstemcisi
{
public:
    explicit TakvimIstemcisi(const PanelBaglantisi& b)
        : b_(b)
    {}

    Gorev<TakvimListesi> takvimleriListele() const;
    Gorev<Takvim> takvimOlustur(QString ad, QString renk) const;
    Gorev<Takvim> takvimGuncelle(QString id, TakvimDegisikligi degisiklik) const;
    Gorev<void> takvimSil(QString id) const;

    Gorev<TakvimOrnekleri> etkinlikleriListele(qint64 bas, qint64 son, bool tatil) const;
    Gorev<TakvimAramaSonucu> ara(QString metin) const;
    Gorev<TakvimEtkinligi> etkinlikAl(QString id) const;
    Gorev<TakvimEtkinligi> etkinlikOlustur(EtkinlikGirdisi girdi) const;
    // `kapsam` and `ornek` tell how far a change inside a series reaches, and from which occurrence.
    Gorev<void> etkinlikGuncelle(QString id, EtkinlikGirdisi girdi, std::optional<EtkinlikKapsami> kapsam,
                                 std::optional<QString> ornek) const;
    Gorev<void> etkinlikSil(QString id, std::optional<EtkinlikKapsami> kapsam,
                            std::optional<QString> ornek) const;

    Gorev<TakvimAboneligi> abonelikAl() const;
    Gorev<TakvimAboneligi> abonelikOlustur() const;
    Gorev<void> abonelikSil() const;

private:
    PanelBaglantisi b_;
};

} // namespace kovenar::altyapi
