#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/UygulamaModeli.h"

#include <QAbstractButton>

namespace kovenar::arayuz {

// A row of the tray panel that does something.
class MenuDugmesi : public QAbstractButton
{
    Q_OBJECT
public:
    MenuDugmesi(const QString& baslik, const QString& simge, const QString& kisayol = {});

    QSize sizeHint() const override { return {288, 32}; }

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    QString simge_, kisayol_;
};

// The panel below the tray icon: every component's state, and the way to the window.
class MenuCubuguIcerigi : public QWidget
{
    Q_OBJECT
public:
    explicit MenuCubuguIcerigi(UygulamaModeli& model);

Q_SIGNALS:
    void cikisIstendi();

protected:
    void keyPressEvent(QKeyEvent* olay) override;
    void showEvent(QShowEvent* olay) override;

private:
    // What the panel shows; an unchanged one keeps its rows under the pointer.
    struct Gorunum
    {
        QList<std::pair<Bilesen, BaglantiDurumu>> bilesenler;
        bool uyapMesgul = false;
        bool operator==(const Gorunum&) const = default;
    };

    void goster();
    QLayout* bilesenSatirlari() const;
    QLayout* dugmeler();

    UygulamaModeli& model_;
    std::optional<Gorunum> gorunum_;
    Bolge* bolge_;
};

} // namespace kovenar::arayuz
