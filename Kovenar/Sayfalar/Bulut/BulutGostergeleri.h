#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Sayfalar/Bulut/BulutIzleyici.h"

// Both are hidden while uploading is switched off.
namespace kovenar::arayuz {

// Says that the identity whose data a page shows has a copy in the cloud, and how fresh it is.
class BulutRozeti : public Bolge
{
    Q_OBJECT
public:
    BulutRozeti(const ArayuzOrtami& ortam, hizmet::ArsivTuru tur);

private:
    Gorev<void> kimligiIzle();
    void yenile();

    const hizmet::ArsivTuru tur_;
    std::optional<QString> klasor_;
    BulutIzleyici ozet_;
    GorevKapsami kapsam_;
};

// The synchronisation on the status page.
class BulutDurumSatiri : public Bolge
{
    Q_OBJECT
public:
    explicit BulutDurumSatiri(const ArayuzOrtami& ortam);

private:
    void yenile();
    Oge eylem();

    BulutIzleyici ozet_;
};

} // namespace kovenar::arayuz
