#pragma once

#include "KovenarAlan/Kaynak/Mevzuat.h"

#include <QWidget>

#include <functional>

class QToolButton;

namespace kovenar::arayuz {

class MetinDugmesi;

// One article in a law's list: its heading, which opens it, its text, and a button that copies its citation.
class MaddeGorunumu : public QWidget
{
    Q_OBJECT
public:
    MaddeGorunumu(const KanunMaddesi& madde, const Kanun& kanun, std::function<void()> ac);

    // Without laying the text out.
    static int tahminiBoy(const KanunMaddesi& madde, int genislik);

protected:
    bool event(QEvent* olay) override;
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    void goster();

    MetinDugmesi* baslik_;
    QToolButton* kopyala_;
    bool uzerinde_ = false;
};

} // namespace kovenar::arayuz
