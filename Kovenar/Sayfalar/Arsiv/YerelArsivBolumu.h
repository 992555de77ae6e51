#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::hizmet {
class YerelArsiv;
}

namespace kovenar::arayuz {

// The settings of the archive on this computer: what is kept, whose data it holds, and deleting it.
class YerelArsivBolumu : public Bolge
{
    Q_OBJECT
public:
    YerelArsivBolumu(const ArayuzOrtami& ortam, hizmet::YerelArsiv& arsiv);

private:
    void yenile();
    Oge saklamaSatiri(const QString& yazi, hizmet::ArsivVerisi veri);
    Oge kimlikSatiri(const hizmet::ArsivKimlikBilgisi& kimlik);
    Oge konumSatiri();

    Gorev<void> izle();
    Gorev<void> saklamaAyarla(hizmet::ArsivVerisi veri, bool acik);
    Gorev<void> kimlikSil(hizmet::ArsivKimlikBilgisi kimlik);
    Gorev<void> tumunuSil();

    const ArayuzOrtami ortam_;
    hizmet::YerelArsiv& arsiv_;
    bool kullanilabilir_ = true;
    // None until they have been read.
    std::optional<QList<hizmet::ArsivKimlikBilgisi>> kimlikler_;
    GorevKapsami kapsam_;
};

// Null without an archive.
QWidget* yerelArsivBolumu(const ArayuzOrtami& ortam);

} // namespace kovenar::arayuz
