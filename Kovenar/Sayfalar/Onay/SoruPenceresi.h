#pragma once

#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"

namespace kovenar::arayuz {

// A question in a window of its own: it floats above the other windows, and the program goes on meanwhile.
// Only one is on the screen; the next one follows its answer.
class SoruPenceresi : public SayfaPenceresi
{
    Q_OBJECT
public:
    SoruPenceresi(const QString& baslik, int genislik, Gelis gelis);
    ~SoruPenceresi() override;

    void open() override;
    void setVisible(bool gorunur) override;

protected:
    // There is no title bar to move it by.
    void mousePressEvent(QMouseEvent* olay) override;

private:
    void siradanCik();

    const Gelis gelis_;
};

} // namespace kovenar::arayuz
