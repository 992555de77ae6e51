#pragma once

#include "Kovenar/Kit/Tema/Renk.h"
#include "Kovenar/Kit/Tema/Yazi.h"

#include <QPushButton>

#include <functional>

namespace kovenar::arayuz {

// A button that is nothing but its text, which wraps: a citation, an article's heading.
class MetinDugmesi : public QPushButton
{
    Q_OBJECT
public:
    MetinDugmesi(const QString& metin, Yazi yazi, Renk renk, std::function<void()> eylem);

    void renkAyarla(Renk renk);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int genislik) const override;

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    QString metin_;
    Renk renk_;
};

} // namespace kovenar::arayuz
