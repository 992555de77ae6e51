#pragma once

#include "Kovenar/Kit/Duzen.h"

#include <QUrl>

#include <functional>

namespace kovenar::arayuz {

// Running text with links in it.
struct MetinParcasi
{
    QString metin;
    QUrl adres = {};
};

// A tick box whose words hold links to what is consented to.
class BaglantiliOnay : public QWidget
{
    Q_OBJECT
public:
    BaglantiliOnay(const QList<MetinParcasi>& metin, bool secili, std::function<void(bool)> degisti);
};

} // namespace kovenar::arayuz
