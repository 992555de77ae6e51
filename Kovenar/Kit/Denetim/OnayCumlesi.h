#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"

#include <QUrl>

#include <functional>

class QCheckBox;

namespace kovenar::arayuz {

// Running text with links in it.
struct MetinParcasi
{
    QString metin;
    QUrl adres = {};
};

// A tick box for what the user consents to: a whole sentence, which wraps and may hold links.
class OnayCumlesi : public QWidget
{
    Q_OBJECT
public:
    OnayCumlesi(const QList<MetinParcasi>& cumle, bool secili, std::function<void(bool)> degisti);

    bool secili() const;

private:
    QCheckBox* kutucuk_;
};

} // namespace kovenar::arayuz
