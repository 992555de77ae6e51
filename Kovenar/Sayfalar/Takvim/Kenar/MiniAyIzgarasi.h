#pragma once

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"

namespace kovenar::arayuz {

// The days of the small month. Here the arrows walk days and weeks.
class MiniAyIzgarasi : public TakvimYuzeyi
{
    Q_OBJECT
public:
    explicit MiniAyIzgarasi(TakvimModeli& model);

    // The key of the month's first day.
    const QString& ay() const { return ay_; }
    // Does an event begin on it, is it one of the few days that the page shows?
    bool isaretli(const QString& gun) const;
    bool vurgulu(const QString& gun) const;

protected:
    bool okundu(const QString& gun) const override;
    QList<Hedef> yerlestir() override;
    void zeminCiz(QPainter& ressam, const QRect& alan) const override;
    void hedefCiz(QPainter& ressam, const Hedef& hedef) const override;
    void etkinlestir(const Hedef& hedef) override;
    int ilkHedef() const override;
    void modelDegisti() override;
    void keyPressEvent(QKeyEvent* olay) override;

private:
    QString ay_;
};

} // namespace kovenar::arayuz
