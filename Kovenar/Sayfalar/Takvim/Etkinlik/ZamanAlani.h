#pragma once

#include "Kovenar/Kit/Denetim/VakitAlani.h"
#include "KovenarAlan/Takvim/EtkinlikFormu.h"

#include <functional>

namespace kovenar::arayuz {

class EtkinlikModeli;

// A day or an hour of the form. While it is half typed, the form can't be saved.
class ZamanAlani : public VakitAlani
{
    Q_OBJECT
public:
    // How it reads its day key or "HH:mm" from the form, and writes one back.
    struct Bag
    {
        std::function<QString(const EtkinlikFormu&)> oku;
        std::function<void(EtkinlikFormu&, const QString&)> yaz;
    };

    ZamanAlani(EtkinlikModeli& model, Tur tur, const QString& ad, Bag bag);

protected:
    QString baslangic() const override;

private:
    EtkinlikModeli& model_;
};

// The word at the beginning of a row of the form.
QWidget* satirEtiketi(const QString& yazi);

} // namespace kovenar::arayuz
