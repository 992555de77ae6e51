#pragma once

#include <QPointer>
#include <QWidget>

#include <functional>

namespace kovenar::arayuz {

class Bolge;

// A card that floats below a button. It lies in the button's window, so that a sheet can open over it: a
// popup window would close.
class AcilirKart : public QWidget
{
    Q_OBJECT
public:
    // `kapat` is called for Escape and for a click beside the card.
    AcilirKart(QWidget* dugme, QLayout* icerik, std::function<void()> kapat);

    ~AcilirKart() override;

    void goster(QLayout* icerik);
    // Hides and deletes it, also from one of its own buttons.
    void kaldir();

protected:
    bool event(QEvent* olay) override;
    bool eventFilter(QObject* nesne, QEvent* olay) override;
    void keyPressEvent(QKeyEvent* olay) override;

private:
    void yerles();

    QWidget* dugme_;
    const std::function<void()> kapat_;
    QPointer<QWidget> yuzey_; // with the shadow, where clicks go to what lies below
    Bolge* bolge_;
};

} // namespace kovenar::arayuz
