#pragma once

#include "KovenarAlan/Takvim/OrnekGunleri.h"

#include <QWidget>

class QHelpEvent;

namespace kovenar::arayuz {

class TakvimModeli;

// A painted part of the calendar. Thousands of occurrences are too many for a widget each, so what can be
// pressed is a list of targets, which the pointer, the keyboard and screen readers all go by.
// Up and Down walk the targets, Return and Space press one, Left and Right turn the calendar's page.
class TakvimYuzeyi : public QWidget
{
    Q_OBJECT
public:
    struct Hedef
    {
        enum class Tur { gun, fazla, cip, blok, satir, baslik };

        Tur tur;
        QRect yer;
        QString gun;
        TakvimOrnegi o = {};
        int sayi = 0;

        bool ornekMi() const { return tur == Tur::cip || tur == Tur::blok || tur == Tur::satir; }
    };

    explicit TakvimYuzeyi(TakvimModeli& model);

    const QList<Hedef>& hedefler() const { return hedefler_; }
    // The target that has the keyboard, or -1.
    int secili() const { return secili_; }
    void sec(int sira);
    void bas(int sira);
    // The topmost one, or -1.
    virtual int hedefBul(QPoint yer) const;
    virtual QString hedefAdi(const Hedef& hedef) const;

    QVariant inputMethodQuery(Qt::InputMethodQuery sorgu) const override;

protected:
    // The targets for the present size, in the order in which they are read and painted.
    virtual QList<Hedef> yerlestir() = 0;
    virtual void zeminCiz(QPainter&, const QRect&) const {}
    virtual void hedefCiz(QPainter& ressam, const Hedef& hedef) const = 0;
    virtual void ustuneCiz(QPainter&) const {}
    // Opens the occurrence, or enters the day.
    virtual void etkinlestir(const Hedef& hedef);
    // Where the keyboard begins: the first target in sight.
    virtual int ilkHedef() const;
    // A day that has not been read is not free.
    virtual bool okundu(const QString& gun) const;
    // Lays out anew when the model's days have changed.
    virtual void modelDegisti();

    void yenidenYerlestir();
    // The model's, as they were laid out.
    const QList<TakvimGunu>& gunler() const { return gunler_; }
    QString renk(const TakvimOrnegi& o) const;
    // The day's first target, or -1.
    int gununSirasi(const QString& gun) const;

    bool event(QEvent* olay) override;
    void paintEvent(QPaintEvent* olay) override;
    void resizeEvent(QResizeEvent* olay) override;
    void mousePressEvent(QMouseEvent* olay) override;
    void mouseReleaseEvent(QMouseEvent* olay) override;
    void mouseMoveEvent(QMouseEvent* olay) override;
    void keyPressEvent(QKeyEvent* olay) override;
    void focusInEvent(QFocusEvent* olay) override;

    TakvimModeli& model_;

Q_SIGNALS:
    void yerlesti();

private:
    void yuru(int adim);
    void ipucuGoster(const QHelpEvent& olay);

    QList<TakvimGunu> gunler_;
    QStringList okunanGunler_;
    QList<Hedef> hedefler_;
    int secili_ = -1;
    // Not its place in the list: a load may end between press and release.
    std::optional<Hedef> basili_;
};

} // namespace kovenar::arayuz
