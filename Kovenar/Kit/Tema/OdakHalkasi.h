#pragma once

#include <QFocusFrame>
#include <QObject>
#include <QPointer>

class QKeyEvent;

namespace kovenar::arayuz {

// The ring around the focused control, shown only when the focus came by keyboard.
class OdakHalkasi : public QObject
{
    Q_OBJECT
public:
    explicit OdakHalkasi(QObject* ust);

    // Did the focus come to its place by keyboard?
    static bool klavyeyle();

    // Corner radius of the control, where it isn't the usual 6.
    static void yaricapVer(QWidget* parca, int yaricap);
    static int yaricap(const QWidget* parca);
    // Packed rows draw the ring inside their edge.
    static void iceriAl(QWidget* parca);
    static bool iceride(const QWidget* parca);
    // For a painted view, which marks the place within it.
    static void kendiCizsin(QWidget* parca);

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    static bool returnBasar(QObject* nesne, const QKeyEvent* tus);
    void goster(QWidget* parca);

    QPointer<QFocusFrame> cerceve_;
};

} // namespace kovenar::arayuz
