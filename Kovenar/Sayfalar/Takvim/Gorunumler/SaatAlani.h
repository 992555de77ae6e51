#pragma once

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimGunSutunu.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"

namespace kovenar::arayuz {

// The 24 hours of the visible days. A drag over free time begins an event.
class SaatAlani : public TakvimYuzeyi
{
    Q_OBJECT
public:
    // Of the hour labels at the left.
    static constexpr int saatSutunu = 56;

    explicit SaatAlani(TakvimModeli& model);

    const QList<TakvimGunSutunu>& sutunlar() const { return sutunlar_; }

protected:
    QList<Hedef> yerlestir() override;
    void zeminCiz(QPainter& ressam, const QRect& alan) const override;
    void hedefCiz(QPainter& ressam, const Hedef& hedef) const override;
    void ustuneCiz(QPainter& ressam) const override;

    void mousePressEvent(QMouseEvent* olay) override;
    void mouseMoveEvent(QMouseEvent* olay) override;
    void mouseReleaseEvent(QMouseEvent* olay) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {}
    void keyPressEvent(QKeyEvent* olay) override;

private:
    const TakvimGunSutunu* sutun(const QString& gun) const;

    QList<TakvimGunSutunu> sutunlar_;
    QString suruklenenGun_;
    TakvimGunSutunu::Surukleme surukle_{};
};

} // namespace kovenar::arayuz
