#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"

namespace kovenar::arayuz {

// The sheet of onayAl, for a question that is declined with other words than "Vazgeç".
class OnaySayfasi : public SayfaPenceresi
{
public:
    OnaySayfasi(QWidget* ust, const QString& soru, const QString& evet, const QString& hayir);
};

} // namespace kovenar::arayuz
