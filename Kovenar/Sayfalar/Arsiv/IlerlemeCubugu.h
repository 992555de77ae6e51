#pragma once

#include "Kovenar/Kit/Tema/Renk.h"

#include <QProgressBar>

namespace kovenar::arayuz {

// A thin bar; `ad` is what screen readers call it.
class IlerlemeCubugu : public QProgressBar
{
    Q_OBJECT
public:
    IlerlemeCubugu(const QString& ad, qint64 deger, qint64 toplam, Renk renk = markaRengi);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    Renk renk_;
};

} // namespace kovenar::arayuz
