#pragma once

#include "Kovenar/Kit/SayfaPenceresi.h"

namespace kovenar::arayuz {

// A question in a window of its own: it floats above the other windows, and the program goes on meanwhile.
class SoruPenceresi : public SayfaPenceresi
{
    Q_OBJECT
public:
    SoruPenceresi(const QString& baslik, int genislik);

protected:
    void showEvent(QShowEvent* olay) override;
    // There is no title bar to move it by.
    void mousePressEvent(QMouseEvent* olay) override;
};

} // namespace kovenar::arayuz
