#pragma once

#include "KovenarAlan/Takvim/Takvim.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QPointer>
#include <QWidget>

class QLabel;
class QLineEdit;

namespace kovenar::arayuz {

class AramaSonuclari;
class SatirIletisi;
class TakvimModeli;

// A glass that opens into a field, with what was found in a box below it.
class TakvimArama : public QWidget
{
    Q_OBJECT
public:
    // The box lies over `katman`. It is no pop-up window, which would take the keyboard from the field.
    TakvimArama(TakvimModeli& model, QWidget* katman);

    bool acikMi() const;

Q_SIGNALS:
    void acikligiDegisti();

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    void ac();
    void kapat();
    Gorev<void> ara(QString sorgu);
    void sonucGoster(QList<TakvimEtkinligi> sonuc, const QString& hata);
    void sonucuGizle();
    void kutuyuYerlestir();
    void odakDegisti();
    bool tusuIsle(const QObject* nesne, int tus);
    bool icinde(const QWidget* parca) const;

    TakvimModeli& model_;
    QWidget* dugme_;
    QLineEdit* alan_;
    AramaSonuclari* sonuclar_;
    QWidget* liste_;
    QLabel* sonucYok_;
    SatirIletisi* hata_;
    QPointer<QWidget> kutu_;
    GorevKutusu arama_;
};

} // namespace kovenar::arayuz
