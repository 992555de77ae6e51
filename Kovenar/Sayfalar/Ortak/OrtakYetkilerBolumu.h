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

    // Reads both lists anew, unless something is being read or sent.
    void yenile();

private:
    OrtakYetkiModeli& model_;
    Abonelik bekleyen_;
};

} // namespace kovenar::arayuz
