#pragma once

#include "Kovenar/Kit/Parca/Kart.h"

#include <QPushButton>

#include <functional>

namespace kovenar::arayuz {

// A row with any content that is chosen as a whole, by mouse or keyboard. Lists of more than about fifty
// rows are item views instead.
class SecilirSatir : public QPushButton
{
    Q_OBJECT
public:
    enum class Tur {
        liste, // stands by itself in a pane
        kart,  // part of a card of rows
    };

    // `ad`: what screen readers say for the row.
    SecilirSatir(Tur tur, const QString& ad, QLayout* icerik, bool secili = false);

    void seciliAyarla(bool secili);
    bool secili() const { return secili_; }
    // The card's round corners that this row covers.
    void koseAyarla(bool ust, bool alt);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    Tur tur_;
    bool secili_;
    bool ustKose_ = false;
    bool altKose_ = false;
};

SecilirSatir* secilirSatir(const QString& ad, QLayout* icerik, bool secili, std::function<void()> secildi,
                           SecilirSatir::Tur tur = SecilirSatir::Tur::liste);

// A card of such rows with hairlines between them.
KartYuzeyi* secimKarti(const QList<SecilirSatir*>& satirlar);

} // namespace kovenar::arayuz
