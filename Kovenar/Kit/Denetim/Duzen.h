#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>
#include <QWidget>

#include <any>
#include <memory>

class QBoxLayout;
class QLayout;

namespace kovenar::arayuz {

// Something that a row or column can hold. Null is skipped, so that a condition stands where the thing
// stands:
//     yatay(14, {pay(dikey(6, {etiketMetni(u"Oturum"_s), metin(aciklama)})),
//                mesgul ? bekleme() : baglanDugmesi})
class Oge
{
public:
    Oge(std::nullptr_t) {}
    Oge(QWidget* parca)
        : parca_(parca)
    {}
    Oge(QLayout* duzen)
        : duzen_(duzen)
    {}

    bool bos() const { return !parca_ && !duzen_ && bosluk_ < 0; }

private:
    friend Oge esnek(int enAz);
    friend Oge bosluk(int boy);
    friend Oge daralan(int boy);
    friend Oge pay(Oge oge, int oran);
    friend Oge hizala(Oge oge, Qt::Alignment hiza);
    friend void ekle(QBoxLayout* duzen, const Oge& oge);

    QWidget* parca_ = nullptr;
    QLayout* duzen_ = nullptr;
    int bosluk_ = -1;
    QSizePolicy::Policy boslukta_ = QSizePolicy::Fixed;
    int oran_ = 0;
    Qt::Alignment hiza_;
};

// The room that is left, at least so much.
Oge esnek(int enAz = 0);
// A fixed gap beside the regular spacing.
Oge bosluk(int boy);
// One that is given up before anything scrolls.
Oge daralan(int boy);
// Takes the room that is left.
Oge pay(Oge oge, int oran = 1);
Oge hizala(Oge oge, Qt::Alignment hiza);
// At the top of its row; in the middle of its column.
inline Oge ustte(Oge oge)
{
    return hizala(oge, Qt::AlignTop);
}
inline Oge ortada(Oge oge)
{
    return hizala(oge, Qt::AlignHCenter);
}

// A column: things stand at the left; what can grow is as wide as the column.
QBoxLayout* dikey(int aralik, const QList<Oge>& ogeler);
// A row: things stand in the middle of its height, packed at the left unless one of them can grow.
QBoxLayout* yatay(int aralik, const QList<Oge>& ogeler);
void ekle(QBoxLayout* duzen, const Oge& oge);

// Room around a layout, for the kit's own parts.
QBoxLayout* kenarli(QMargins kenar, QBoxLayout* duzen);
// A plain widget around a layout.
QWidget* kutu(QLayout* duzen);
// Makes a control as wide as its column.
void genisle(QWidget* parca);
template <class P>
P* genis(P* parca)
{
    genisle(parca);
    return parca;
}
// At most so wide, at the left.
Oge enCok(int genislik, Oge oge);

// Scrolls the areas around it until it can be seen, once the layouts have settled.
void gorunurYap(QWidget* parca);

// Shows what is built anew at each change, in the old content's place in the tab order and with its selected
// text. The keyboard focus goes to the control that has the old one's accessible name or text, and waits for
// it while there is none. Fields that the user fills in and scrolling areas stand outside.
class Bolge : public QWidget
{
    Q_OBJECT
public:
    using QWidget::QWidget;
    explicit Bolge(QLayout* duzen) { goster(duzen); }

    void goster(QLayout* duzen);
    // Builds only when the values differ from the last ones; they are all that the content shows or acts on:
    //     bolge->goster(std::tuple(durum, mesgul), [&] { return dikey(…); });
    template <class D, class F>
    void goster(D degerler, F kur)
    {
        if (const auto* onceki = std::any_cast<D>(&degerler_); onceki && *onceki == degerler)
            return;
        goster(kur());
        degerler_ = std::move(degerler);
    }

private:
    // A control among those of its name: rows have buttons that are all called the same.
    struct Odak
    {
        QString ad;
        qsizetype sira = 0;
        qsizetype adet = 0;
    };

    void degistir();
    void odagiTasi(const QWidget* eski);
    void sekmeSirasinaKoy();

    QWidget* icerik_ = nullptr;
    Odak odak_;
    std::any degerler_;
    std::unique_ptr<QWidget> bekleyen_;
};

} // namespace kovenar::arayuz
