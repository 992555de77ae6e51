#pragma once

#include <QDeadlineTimer>
#include <QObject>
#include <QPointer>
#include <QRect>

class QKeyEvent;
class QMouseEvent;
class QWidget;

namespace kovenar::arayuz {

// Keys and clicks count where the user was looking when the hand began to move, in every window:
// - What is hidden gets no keys, nor does a window below a dialog.
// - A dialog that has just opened takes no press that was on its way. When it comes while the user types,
//   the text that follows without a pause still belongs below, and no field of the dialog has the focus.
//   Where nothing took the beginning of a text, the dialog gets no end of it: half a PIN is a wrong one.
// - The second half of a double click counts only where the first one went.
// - A key that is held down presses nothing twice.
// - In a dialog arrow keys choose within a group; from button to button only Tab goes.
class GirdiBekcisi : public QObject
{
    Q_OBJECT
public:
    explicit GirdiBekcisi(QObject* ust);

    // Where the user types; null when the last thing done in this program was another.
    static const QWidget* yazilanPencere();
    // For a page that takes single letters as commands: no text has begun with the one just pressed.
    static void harfKomuttu();

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    void acildi(QWidget* soru);
    bool yolda(const QWidget* parca) const;
    bool basiliKalan(const QKeyEvent& tus) const;
    void devamiTani(const QWidget* parca, quint64 an);
    bool tusGecer(const QWidget* parca, const QKeyEvent& tus);
    bool yaziGecer(const QWidget* parca);
    bool basisGecer(QWidget* parca, const QMouseEvent& basis);

    QPointer<QWidget> soru_; // the newest dialog
    QDeadlineTimer yolda_;
    bool yazarkenGeldi_ = false;
    bool alansizGeldi_ = false; // no field of it has the focus, and nobody has said so yet
    quint64 bosaYazilan_ = 0;   // until then, by the keyboard's clock, a text that nothing took may go on
    struct
    {
        int tus = 0;
        quint64 zaman = 0;
    } birakis_; // the last key that was let go
    struct
    {
        QPointer<QWidget> parca;
        QRect yer; // the whole of a button
        quint64 zaman = 0;
        bool gecer = true;
    } basis_;
};

} // namespace kovenar::arayuz
