/*
 * Declares the selection question and the port that asks it; the port awaits the answer and turns
 * it into an index for cards or an `id` for certificates.
 */
#pragma once

#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"

namespace kovenar::arayuz {

class Secici;

// Which certificate, or which of several persons' cards, is to sign?
class SertifikaSorusu : public SoruPenceresi
{
    Q_OBJECT
public:
    explicit SertifikaSorusu(const QList<imza::SertifikaOgesi>& adaylar);
    explicit SertifikaSorusu(const QList<KartHedefi>& kartlar);
    // Row index in the order of the list given to the constructor; secilen() reads it after the
    // question was accepted.
    int secili() const;

private:
    SertifikaSorusu(const QString& soru, const QString& neden, const QString& etiket,
                    const QStringList& satirlar);

    Secici* secici_;
};

class SertifikaSecimPenceresi : public imza::SertifikaSecimPortu
{
public:
    Gorev<std::optional<qsizetype>> kartSec(QList<KartHedefi> kartlar) override;
    Gorev<std::optional<QString>> sec(QList<imza::SertifikaOgesi> adaylar) override;
};

} // namespace kovenar::arayuz
