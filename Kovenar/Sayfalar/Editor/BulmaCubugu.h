#pragma once

#include <QWidget>

class QLineEdit;
class QTextEdit;

namespace kovenar::arayuz {

class Etiket;

// Finds in the body while the user types, whatever the letter case, goes round at the end, and replaces where
// the text can be edited.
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
    void degistir();
    void hepsiniDegistir();
    void kapat();

    QTextEdit& alan_;
    QWidget* sayfa_;
    QLineEdit* aranan_;
    QLineEdit* yerine_;
    Etiket* haber_;
    QWidget* degistirme_;
};

} // namespace kovenar::arayuz
