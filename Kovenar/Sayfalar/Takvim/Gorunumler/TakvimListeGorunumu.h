#pragma once

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"

namespace kovenar::arayuz {

// The occurrences of 31 days under their days' headers. It is as high as its rows and stands in a scroll
// area, at whose top the current header stays.
class TakvimListeGorunumu : public TakvimYuzeyi
{
    Q_OBJECT
public:
    explicit TakvimListeGorunumu(TakvimModeli& model);

    int hedefBul(QPoint yer) const override;
    QString hedefAdi(const Hedef& hedef) const override;

protected:
    QList<Hedef> yerlestir() override;
    void hedefCiz(QPainter& ressam, const Hedef& hedef) const override;
    void ustuneCiz(QPainter& ressam) const override;
    void moveEvent(QMoveEvent* olay) override;

private:
    // The header of the day at the top, which the next one pushes out.
    std::optional<Hedef> sabitBaslik() const;
};

} // namespace kovenar::arayuz
