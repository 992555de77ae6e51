#pragma once

#include "KovenarAlan/Ortak/OrtakUyap.h"

#include <QTableWidget>

namespace kovenar::arayuz {

// The station's audit rows, as high as all of them: the page scrolls. Chosen rows can be copied.
class KayitTablosu : public QTableWidget
{
    Q_OBJECT
public:
    explicit KayitTablosu(const QList<OrtakKayit>& kayitlar);

protected:
    void keyPressEvent(QKeyEvent* olay) override;
    void currentChanged(const QModelIndex& yeni, const QModelIndex& eski) override;
};

} // namespace kovenar::arayuz
