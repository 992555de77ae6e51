#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Pencere/YuzenKart.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QDialog>
#include <QPointer>

namespace kovenar::arayuz {

// A sheet: a card over its window, which it dims and blocks. Open it with SayfaTutucu. Over a window that is
// not in use it opens without taking the keyboard, and gets it with its window.
class SayfaPenceresi : public QDialog
{
    Q_OBJECT
public:
    SayfaPenceresi(QWidget* ust, int genislik);

    // Opens the sheet and waits until it is closed: true after accept(). Also ends when the window goes.
    Gorev<bool> sor();
    void open() override;
    void setVisible(bool gorunur) override;

protected:
    void icerikAyarla(QLayout* icerik);
    void paintEvent(QPaintEvent* olay) override;
    void showEvent(QShowEvent* olay) override;
    bool event(QEvent* olay) override;
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    void boyuAl();
    void odagiVer();

    const YuzenKart kart_;
    QPointer<QWidget> pencere_;
    QPointer<QWidget> karartma_;
    // The field that it was opened for, while it has not had the keyboard.
    QPointer<QWidget> ilkOdak_;
    QWidget* govde_;
};

// Holds a sheet for the task that awaits it: when the task ends in any way, the sheet goes.
//     SayfaTutucu<PinSayfasi> sayfa(new PinSayfasi(ust, istek));
//     if (co_await sayfa->sor())
//         …
template <class S>
class SayfaTutucu
{
public:
    explicit SayfaTutucu(S* sayfa)
        : sayfa_(sayfa)
    {}
    SayfaTutucu(const SayfaTutucu&) = delete;
    SayfaTutucu& operator=(const SayfaTutucu&) = delete;
    ~SayfaTutucu()
    {
        if (!sayfa_)
            return;
        sayfa_->hide();
        // The task may end inside a slot of the sheet.
        sayfa_->deleteLater();
    }
    S* operator->() const { return sayfa_; }
    // Gone with its window?
    explicit operator bool() const { return sayfa_; }

private:
    QPointer<S> sayfa_;
};

// Asks before what cannot simply be taken back; true only for the button `dugme`. Look again afterwards
// at what was asked about: it may have changed.
Gorev<bool> onayAl(QWidget* ust, QString soru, QString dugme);

} // namespace kovenar::arayuz
