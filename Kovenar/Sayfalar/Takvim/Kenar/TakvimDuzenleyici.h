#pragma once

#include "KovenarAlan/Takvim/Takvim.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QWidget>

class QAbstractButton;
class QLineEdit;

namespace kovenar::arayuz {

class Dugme;
class SatirIletisi;
class TakvimModeli;

// The box in which a calendar gets its name and colour, or is deleted. Hidden until it is opened.
class TakvimDuzenleyici : public QWidget
{
    Q_OBJECT
public:
    explicit TakvimDuzenleyici(TakvimModeli& model);

    // The number of calendars chooses its first colour.
    void yeniTakvim(qsizetype takvimSayisi);
    void duzenle(const Takvim& takvim);

Q_SIGNALS:
    // It closes with the keyboard inside.
    void odagiBirakti();

private:
    QLayout* paletSatiri();
    void ac(std::optional<QString> id, const QString& ad, const QString& renk);
    void kapat();
    bool kaydedilir() const;
    void kaydet();
    Gorev<void> yeniyiKaydet();
    void silmeyiSor();
    Gorev<void> yurut(Gorev<void> islem);
    void goster();

    TakvimModeli& model_;
    std::optional<QString> id_;
    QString renk_;
    QString hata_;
    bool mesgul_ = false;
    bool silOnay_ = false;
    // The new calendar may be there, although the answer was lost.
    bool eklenmisOlabilir_ = false;
    // Counts openings and closings: the end of a request concerns only the box that sent it.
    int acilisNo_ = 0;

    QLineEdit* ad_;
    QList<QAbstractButton*> renkler_;
    SatirIletisi* hataSatiri_;
    QWidget* uyari_;
    Dugme *kaydet_, *vazgec_, *sil_, *evetSil_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
