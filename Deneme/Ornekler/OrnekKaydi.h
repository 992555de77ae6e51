#pragma once

#include "Kovenar/Kit/Tema.h"

#include <QSize>
#include <QWidget>

#include <functional>

namespace kovenar::ornekler {

using namespace kovenar::arayuz;

// A screen that the sample program can open. Each registers itself, in a file of its own:
//     const OrnekKaydi kayit{u"durum"_s, {1440, 900}, [] { return new DurumEkrani(ornekModel()); }};
struct Ornek
{
    QString ad;
    QSize boyut;
    std::function<QWidget*()> olustur;
    // Runs once the window is shown: opens a sheet, gives a control the focus.
    std::function<void(QWidget*)> gosterilince = {};
};

class OrnekKaydi
{
public:
    OrnekKaydi(QString ad, QSize boyut, std::function<QWidget*()> olustur,
               std::function<void(QWidget*)> gosterilince = {});
    static const QList<Ornek>& hepsi();
};

// The window with the sheets that stand over it.
QImage pencereResmi(QWidget* pencere);

} // namespace kovenar::ornekler
