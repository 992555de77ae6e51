#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Renk.h"

#include <optional>

namespace kovenar::arayuz {

// The rounded, bordered surface that things stand on; with an accent, tinted and bordered in it.
class KartYuzeyi : public QWidget
{
    Q_OBJECT
public:
    explicit KartYuzeyi(QLayout* icerik, std::optional<Renk> vurgu = {}, QMargins kenar = {18, 18, 18, 18});

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    std::optional<Renk> vurgu_;
};

inline KartYuzeyi* kartYuzeyi(QLayout* icerik, std::optional<Renk> vurgu = {})
{
    return new KartYuzeyi(icerik, vurgu);
}

// A small box inside a card: another fill, the radius of a control.
QWidget* icKutu(QLayout* icerik, Renk zemin = zeminRengi, QMargins kenar = {12, 9, 12, 9});

// A hairline.
QWidget* ayirici();
QWidget* dikAyirici();

// A card of rows with hairlines between them: settings, recent operations.
KartYuzeyi* satirKarti(const QList<Oge>& satirlar);

// A plain fill behind a part of the window.
QWidget* zemin(Renk renk, QLayout* icerik);

} // namespace kovenar::arayuz
