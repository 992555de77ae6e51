#pragma once

#include "Kovenar/Kit/Parca/OkunanMetin.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

class HizliBakis;

// The text of one page, for screen readers. It is read when the keyboard comes to it, and lies over the
// picture until it leaves.
class SayfaMetni : public OkunanMetin
{
    Q_OBJECT
public:
    SayfaMetni(HizliBakis* bakis, QWidget* ust);

protected:
    void focusInEvent(QFocusEvent* olay) override;
    void focusOutEvent(QFocusEvent* olay) override;
    void keyPressEvent(QKeyEvent* olay) override;

private:
    Gorev<void> oku(int sayfa);

    HizliBakis* const bakis_;
    int sayfa_ = -1;
    GorevKutusu gorev_;
};

} // namespace kovenar::arayuz
