#pragma once

#include <QObject>

namespace kovenar::arayuz {

// Shows every control's tooltip as the text that it is, and wrapped. Screen readers read the same text: it
// must hold no markup of ours.
class Ipuclari : public QObject
{
    Q_OBJECT
public:
    explicit Ipuclari(QObject* ust);

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;
};

} // namespace kovenar::arayuz
