#pragma once

#include "Kovenar/Kit/Tema/Etiket.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::arayuz {

// "Yeniden deneme: 2 dk 5 sn sonra", counting down to a time in milliseconds and staying at zero.
class GeriSayim : public Etiket
{
    Q_OBJECT
public:
    GeriSayim(SaatPortu& saat, qint64 bitis, const QString& onEk);

private:
    Gorev<void> say(SaatPortu& saat, qint64 bitis, QString onEk);

    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
