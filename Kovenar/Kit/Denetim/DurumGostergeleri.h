#pragma once

#include "Kovenar/Kit/Denetim/Bekleme.h"
#include "Kovenar/Kit/Tema/Renk.h"
#include "KovenarAlan/Bilesen.h"

#include <QWidget>

namespace kovenar::arayuz {

// The one mapping of a connection's state to its word and colours.
QString durumMetni(BaglantiDurumu durum);
Renk durumRengi(BaglantiDurumu durum);

// The tone for words in a colour that is made for dots and symbols.
Renk yaziTonu(Renk renk);

class DurumNoktasi : public CanliParca
{
    Q_OBJECT
public:
    DurumNoktasi(BaglantiDurumu durum, int boyut);
    void ayarla(BaglantiDurumu durum);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    BaglantiDurumu durum_;
};

inline DurumNoktasi* durumNoktasi(BaglantiDurumu durum, int boyut = 8)
{
    return new DurumNoktasi(durum, boyut);
}

// The dot with the state's word.
QWidget* durumRozeti(BaglantiDurumu durum);

// A small capsule with a word in capitals.
class HapEtiket : public QWidget
{
    Q_OBJECT
public:
    HapEtiket(const QString& metin, Renk renk);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    QString metin_;
    Renk renk_;
};

inline HapEtiket* hapEtiket(const QString& metin, Renk renk)
{
    return new HapEtiket(metin, renk);
}

// How many things wait: white on the brand colour.
QWidget* sayiRozeti(int sayi);

} // namespace kovenar::arayuz
