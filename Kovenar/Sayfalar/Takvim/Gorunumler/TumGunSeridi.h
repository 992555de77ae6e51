#pragma once

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"

namespace kovenar::arayuz {

// The days' headers above the hours, and below them what lasts all day. A double click on a day's cell
// begins an all-day event.
class TumGunSeridi : public TakvimYuzeyi
{
    Q_OBJECT
public:
    explicit TumGunSeridi(TakvimModeli& model);

    // The columns end where those of the hours do.
    void enAyarla(int en);
    int gerekenBoy() const { return boy_; }

protected:
    QList<Hedef> yerlestir() override;
    void zeminCiz(QPainter& ressam, const QRect& alan) const override;
    void hedefCiz(QPainter& ressam, const Hedef& hedef) const override;
    void mouseDoubleClickEvent(QMouseEvent* olay) override;

private:
    QList<QRect> hucreler_;
    int en_ = 0;
    int boy_ = 0;
};

} // namespace kovenar::arayuz
