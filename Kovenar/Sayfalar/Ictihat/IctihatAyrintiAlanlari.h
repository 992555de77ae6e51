#pragma once

#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class EtiketliAlan;

// Chamber, dates and numbers of the filter. `genis`: the pairs stand side by side.
class IctihatAyrintiAlanlari : public QWidget
{
    Q_OBJECT
public:
    IctihatAyrintiAlanlari(IctihatModeli& model, bool genis);

private:
    using Uye = QString IctihatFiltresi::*;

    EtiketliAlan* yaziAlani(const QString& baslik, const QString& yer, int sinir, Uye uye);
    QWidget* tarihAlani(const QString& baslik, Uye uye);

    IctihatModeli& model_;
};

// Empties the filter without searching; there only while the filter has something in it.
QWidget* suzgeciTemizleDugmesi(IctihatModeli& model);

} // namespace kovenar::arayuz
