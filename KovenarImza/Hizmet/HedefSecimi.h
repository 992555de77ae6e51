#pragma once

#include "KovenarImza/Hizmet/AdaletEImzaIstemcisi.h"
#include "KovenarImza/Kart/HedefIstegi.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::imza {

// Which card an operation is for, settled before a PIN is asked for.
class HedefSecimi
{
public:
    // Without a port nobody chooses.
    HedefSecimi(KartPortu& kart, const AdaletEImzaIstemcisi& adalet, QString uyapKoku, SaatPortu& saat,
                SertifikaSecimPortu* secimPortu)
        : kart_(kart)
        , adalet_(adalet)
        , uyapKoku_(std::move(uyapKoku))
        , saat_(saat)
        , secimPortu_(secimPortu)
    {}

    // Throws without a card, when it can only be another person's than wanted, and with several persons'
    // cards when nothing decides between them.
    Gorev<TakiliKart> sec(HedefIstegi istek);
    // The cards that are in: the driver's, with the signing application's where none of them tells its
    // holder, where the PIN opens none of them, or where the way is the application's. `acikOlmali`: throws
    // when that can't be reached, before anybody is asked for a PIN.
    Gorev<QList<TakiliKart>> takililar(HedefIstegi istek, bool acikOlmali = false);

private:
    Gorev<std::optional<QList<TakiliKart>>> uygulamadakiler(std::optional<qint64> sinir);
    Gorev<TakiliKart> sordur(QList<TakiliKart> kartlar);

    KartPortu& kart_;
    const AdaletEImzaIstemcisi& adalet_;
    const QString uyapKoku_;
    SaatPortu& saat_;
    SertifikaSecimPortu* const secimPortu_;
    // The application said nothing; it isn't asked again before this where the driver has a card.
    qint64 susuyor_ = 0;
};

} // namespace kovenar::imza
