#pragma once

#include "Kovenar/Sayfalar/Mevzuat/MevzuatModeli.h"

#include <QWidget>

class QListWidget;
class QListWidgetItem;

namespace kovenar::arayuz {

class Bolge;

// The laws in alphabetical order. The arrow keys move through them, Return opens one.
class KanunListesi : public QWidget
{
    Q_OBJECT
public:
    explicit KanunListesi(MevzuatModeli& model);

private:
    void goster();
    void doldur();
    void sec(const QListWidgetItem* satir);

    MevzuatModeli& model_;
    Bolge* ileti_;
    QListWidget* liste_;
    std::optional<Yukleme<QList<Kanun>>> gosterilen_;
    QString gosterilenSuzgec_;
};

} // namespace kovenar::arayuz
