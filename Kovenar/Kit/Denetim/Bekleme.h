#pragma once

#include <QWidget>

class QTimer;

namespace kovenar::arayuz {

// Repaints while it is shown. The picture depends on the clock alone, so that a part that is built anew
// goes on where the old one was.
class CanliParca : public QWidget
{
    Q_OBJECT
public:
    explicit CanliParca(int araMs);

protected:
    void canliAyarla(bool canli);
    // Place in a cycle of so many milliseconds, from 0 to 1.
    static double evre(int sureMs);

    void showEvent(QShowEvent* olay) override;
    void hideEvent(QHideEvent* olay) override;

private:
    QTimer* sayac_;
    bool canli_ = true;
};

class BeklemeHalkasi : public CanliParca
{
    Q_OBJECT
public:
    explicit BeklemeHalkasi(int boyut);

protected:
    void paintEvent(QPaintEvent* olay) override;
};

// The spinner.
inline BeklemeHalkasi* bekleme(int boyut = 16)
{
    return new BeklemeHalkasi(boyut);
}

// Three stepping dots with the text of what is waited for.
QWidget* beklemeGostergesi(const QString& metin);

// The time that is left, as a ring with "1:36" in it; red for the last 20 seconds.
class GeriSayimHalkasi : public QWidget
{
    Q_OBJECT
public:
    GeriSayimHalkasi();
    void ayarla(int kalanSaniye, int toplamSaniye);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    int kalan_ = 0;
    int toplam_ = 1;
};

} // namespace kovenar::arayuz
