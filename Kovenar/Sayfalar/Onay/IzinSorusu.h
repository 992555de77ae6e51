#pragma once

#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"

namespace kovenar::arayuz {

// Asks whether something may be done that nobody began here just now. Only a deliberate press approves:
// Return refuses, wherever the focus is.
class IzinSorusu : public SoruPenceresi
{
    Q_OBJECT
public:
    // `dugmeler`: the approval, the refusal.
    IzinSorusu(const QString& baslik, QLayout* icerik,
               const QStringList& dugmeler = EslesmeTalebi::dugmeler());
};

} // namespace kovenar::arayuz
