#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "KovenarAlan/Tebligat/Uets.h"

namespace kovenar::arayuz {

// Asks before a notification is opened, which is legal service and cannot be taken back. Return always
// means no.
class AcmaSorusu : public SayfaPenceresi
{
    Q_OBJECT
public:
    AcmaSorusu(const UetsTebligati& tebligat, QWidget* ust);
};

} // namespace kovenar::arayuz
