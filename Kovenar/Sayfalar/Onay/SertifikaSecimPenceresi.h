#pragma once

#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"

namespace kovenar::arayuz {

class Secici;

// Which of the card's certificates is to sign?
class SertifikaSorusu : public SoruPenceresi
{
    Q_OBJECT
public:
    explicit SertifikaSorusu(const QList<imza::SertifikaOgesi>& adaylar);
    int secili() const;

private:
    Secici* secici_;
};

class SertifikaSecimPenceresi : public imza::SertifikaSecimPortu
{
public:
    Gorev<std::optional<QString>> sec(QList<imza::SertifikaOgesi> adaylar) override;
};

} // namespace kovenar::arayuz
