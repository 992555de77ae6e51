#pragma once

#include "Kovenar/Kit/Parca/HesapBolumu.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Ortak/OrtakYetkiModeli.h"

namespace kovenar::arayuz {

// The grants as a section of the account page.
class OrtakYetkilerBolumu : public HesapBolumu
{
    Q_OBJECT
public:
    explicit OrtakYetkilerBolumu(const ArayuzOrtami& ortam);

private:
    OrtakYetkiModeli& model_;
};

} // namespace kovenar::arayuz
