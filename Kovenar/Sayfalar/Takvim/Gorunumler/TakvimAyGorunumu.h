#pragma once

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"

namespace kovenar::arayuz {

// Six weeks of day cells. A double click on a cell begins an event on its day.
class TakvimAyGorunumu : public TakvimYuzeyi
{
    Q_OBJECT
public:
    explicit TakvimAyGorunumu(TakvimModeli& model);

    QRect hucre(qsizetype sira) const;

protected:
    QList<Hedef> yerlestir() override;
    void zeminCiz(QPainter& ressam, const QRect& alan) const override;
    void hedefCiz(QPainter& ressam, const Hedef& hedef) const override;
    int ilkHedef() const override;
    void mouseDoubleClickEvent(QMouseEvent* olay) override;

private:
    bool odaktakiAyda(const QString& gun) const;
};

} // namespace kovenar::arayuz
