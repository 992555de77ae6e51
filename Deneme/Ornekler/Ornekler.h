#pragma once

#include "Kovenar/Kit/Tema/Tema.h"

#include <QSize>
#include <QWidget>

#include <functional>

namespace kovenar::ornekler {

using namespace kovenar::arayuz;

// A screen that the sample program can open.
struct Ornek
{
    QString ad;
    QSize boyut;
    std::function<QWidget*()> olustur;
    // Runs once the window is shown: opens a sheet, gives a control the focus.
    std::function<void(QWidget*)> gosterilince = {};
    // False for the kit's own sheets, which no window of the product holds.
    bool daralir = true;
};

// Each stands in the file of its name.
QList<Ornek> arsivOrnekleri();
QList<Ornek> asistanOnayiOrnekleri();
QList<Ornek> ayarlarOrnekleri();
QList<Ornek> bulutOrnekleri();
QList<Ornek> dosyalarimOrnekleri();
QList<Ornek> durumOrnekleri();
QList<Ornek> editorOrnekleri();
QList<Ornek> girisOrnekleri();
QList<Ornek> hesapOrnekleri();
QList<Ornek> kartOrnekleri();
QList<Ornek> kaynakOrnekleri();
QList<Ornek> ortakOrnekleri();
QList<Ornek> pencereOrnekleri();
QList<Ornek> sayfaOrnekleri();
QList<Ornek> soruOrnekleri();
QList<Ornek> takvimOrnekleri();
QList<Ornek> taslakOrnekleri();
QList<Ornek> tebligatOrnekleri();
QList<Ornek> uyapOrnekleri();
Ornek parcalarOrnegi();
Ornek renkVeYaziOrnegi();
Ornek simgelerOrnegi();

// All of the above, by name.
QList<Ornek> butunOrnekler();

} // namespace kovenar::ornekler
