#pragma once

#include "Kovenar/Kit/Tema/Renk.h"

#include <QPushButton>
#include <QToolButton>

#include <functional>

namespace kovenar::arayuz {

enum class DugmeTuru {
    duz,
    birincil, // filled: at most one in a card, bar or sheet
    tehlike,
    yalin,    // no border until the pointer is over it: toolbars
    baglanti, // looks like a link
};
enum class Boy { kucuk, olagan, buyuk };

struct DugmeBicimi
{
    DugmeTuru tur = DugmeTuru::duz;
    Boy boy = Boy::olagan;
    QString simge = {};
    bool etkin = true;
    bool mesgul = false;
};

class Dugme : public QPushButton
{
    Q_OBJECT
public:
    Dugme(const QString& yazi, const DugmeBicimi& bicim);

    // Busy: disabled, with the spinner in place of the text, at the same width.
    void mesgulAyarla(bool mesgul);
    void yaziAyarla(const QString& yazi);
    bool mesgul() const { return bekleme_; }

protected:
    bool focusNextPrevChild(bool sonraki) override;
    void changeEvent(QEvent* olay) override;
    void paintEvent(QPaintEvent* olay) override;
    void resizeEvent(QResizeEvent* olay) override;

private:
    QWidget* bekleme_ = nullptr;
    bool mesguldenOnceEtkin_ = true;
    bool odakBekler_ = false;
};

// The action may rebuild the part that holds the button.
Dugme* dugme(const QString& yazi, std::function<void()> eylem, const DugmeBicimi& bicim = {});

// The main button of a screen or sheet: filled, large, and pressed by Return.
Dugme* birincilDugme(const QString& yazi, std::function<void()> eylem, DugmeBicimi bicim = {});
// Does what cannot be taken back: a click or Space presses it, while Return goes to the sheet's main button.
Dugme* kasitliDugme(const QString& yazi, std::function<void()> eylem, DugmeBicimi bicim = {});
// Lets Return press the button, from wherever nothing else takes the key.
void returnIleBasilsin(QPushButton* dugme);

// A symbol alone; the name is its tooltip and what screen readers say.
QToolButton* simgeDugmesi(const QString& simgeAdi, const QString& ad, std::function<void()> eylem = {},
                          Renk renk = ikincilMetinRengi);

// A filter that is on or off.
QPushButton* suzgecDugmesi(const QString& yazi, bool secili, std::function<void(bool)> degisti = {});

} // namespace kovenar::arayuz
