#pragma once

#include <QWidget>

class QLabel;

namespace kovenar::arayuz {

class SecimSeridi;
class TakvimArama;
class TakvimModeli;

// The range's title, the search, the steps and the four views.
class TakvimUstCubugu : public QWidget
{
    Q_OBJECT
public:
    // The search's results lie over `katman`.
    TakvimUstCubugu(TakvimModeli& model, QWidget* katman);

private:
    void goster();
    void basligiAyarla();
    void resizeEvent(QResizeEvent*) override { basligiAyarla(); }

    TakvimModeli& model_;
    QLabel* baslik_;
    QWidget* bekleme_;
    TakvimArama* arama_;
    SecimSeridi* gorunumler_;
};

} // namespace kovenar::arayuz
