#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"

namespace kovenar::arayuz {

class Guncelleyici;

// How the user's own check for updates goes. Closing it stops nothing.
class GuncellemeSayfasi : public SayfaPenceresi
{
    Q_OBJECT
public:
    GuncellemeSayfasi(Guncelleyici& guncelleyici, QWidget* ust);

private:
    void goster();
    Oge durum() const;

    Guncelleyici& guncelleyici_;
    Bolge* bolge_;
};

} // namespace kovenar::arayuz
