#pragma once

#include <QWidget>

class QLineEdit;
class QTextEdit;

namespace kovenar::arayuz {

// Finds in the body while the user types, whatever the letter case, and goes round at the end.
class BulmaCubugu : public QWidget
{
    Q_OBJECT
public:
    // `sayfa` gets the keyboard back when the bar closes.
    BulmaCubugu(QTextEdit& alan, QWidget* sayfa);

    void ac();
    void sonraki() { bul(Yon::ileri); }
    void onceki() { bul(Yon::geri); }

protected:
    void keyPressEvent(QKeyEvent* olay) override;

private:
    enum class Yon { burada, ileri, geri };
    void bul(Yon yon);
    void kapat();

    QTextEdit& alan_;
    QWidget* sayfa_;
    QLineEdit* aranan_;
    QWidget* bulunamadi_;
};

} // namespace kovenar::arayuz
