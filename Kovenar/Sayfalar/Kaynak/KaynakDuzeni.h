#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/UygulamaModeli.h"

class QSplitter;

namespace kovenar::arayuz {

// The frame of a research page: a bar with its search, a narrow column at the left, and the rest.
QLayout* kaynakSayfasi(const QList<Oge>& cubuk, QWidget* sutun, QWidget* sag);

// Gives a new page's field the keyboard, unless the keyboard is on its way through the sidebar.
void acilincaOdaklan(QWidget* alan);

// Runs `yenile` when the account connects: what a page could not load before may be there now.
void hesapBaglaninca(UygulamaModeli& model, QObject* sayfa, std::function<void()> yenile);

// Stands above results that a failed search has left on the screen.
QWidget* eskiSonucNotu();

struct Bolme
{
    QWidget* parca;
    int enAz;
    int istenen;
};
// Two panes with a hairline between them that can be dragged.
QSplitter* bolunmus(const Bolme& sol, const Bolme& sag);

} // namespace kovenar::arayuz
