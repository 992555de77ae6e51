#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Denetim/Secimler.h"
#include "Kovenar/Kit/Tema/Etiket.h"

#include <QScrollArea>

namespace kovenar::arayuz {

// The heading of a page: label, title, description, and at the right what acts on the whole page. Without
// `aciklamaSabit` the description ends after three lines.
QWidget* sayfaBasligi(const QString& etiket, const QString& baslik, const QString& aciklama = {},
                      bool aciklamaSabit = true, Oge sag = nullptr);

// Scrolls its content up and down; the content is as wide as the view.
class KaydirmaAlani : public QScrollArea
{
    Q_OBJECT
public:
    explicit KaydirmaAlani(QWidget* icerik);

protected:
    void resizeEvent(QResizeEvent* olay) override;
};

// The scrolling body of a page: a column of at most `enGenis` at the left.
KaydirmaAlani* ekranGovdesi(int enGenis, const QList<Oge>& icerik);

// The header of a page that fills the window below it, with the page's tabs when there are several.
QWidget* ikinciBaslik(const QString& etiket, const QString& baslik, const QString& ipucu,
                      SecimSeridi* sekmeler = nullptr, Oge sag = nullptr);

// A section of a page: heading, explanation and, at the right, an action.
QWidget* bolumBasligi(const QString& baslik, const QString& aciklama = {}, Oge eylem = nullptr);

// A card with a symbol tile, heading, explanation and content.
QWidget* bolumKarti(const QString& simge, const QString& baslik, const QString& aciklama, QLayout* icerik);
// The tile alone.
QWidget* simgeKutusu(const QString& simge, int boyut = 26, Renk renk = markaRengi);

// A label and its value; `iyi` adds a dot that tells whether the value is as it should be.
QWidget* bilgiSatiri(const QString& etiket, Oge deger, std::optional<bool> iyi = {});
QWidget* bilgiSatiri(const QString& etiket, const QString& deger, std::optional<bool> iyi = {});
QWidget* iyiNokta(bool iyi);

} // namespace kovenar::arayuz
