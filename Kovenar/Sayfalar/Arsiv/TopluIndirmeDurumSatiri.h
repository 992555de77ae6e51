#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::hizmet {
struct IndirmeOzeti;
class TopluIndirici;
} // namespace kovenar::hizmet

namespace kovenar::arayuz {

struct ArayuzOrtami;

// Null without an archive.
hizmet::TopluIndirici* indirici(const ArayuzOrtami& ortam);
// "Duraklat" or "Devam"; null for a finished download.
QWidget* duraklatDevamDugmesi(hizmet::TopluIndirici& indirici, const hizmet::IndirmeOzeti& ozet);

// The bulk download on the status page; hidden while there is none.
class TopluIndirmeDurumSatiri : public Bolge
{
    Q_OBJECT
public:
    explicit TopluIndirmeDurumSatiri(const ArayuzOrtami& ortam);

private:
    Gorev<void> izle(hizmet::TopluIndirici& indirici);

    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
