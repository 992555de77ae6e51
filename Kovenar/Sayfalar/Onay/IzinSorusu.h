#pragma once

#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"

namespace kovenar::arayuz {

// Asks whether somebody else may do something. Only a deliberate press approves: Return refuses, wherever
// the focus is.
class IzinSorusu : public SoruPenceresi
{
    Q_OBJECT
public:
    IzinSorusu(const QString& baslik, QLayout* icerik);
};

} // namespace kovenar::arayuz
