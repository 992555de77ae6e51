#pragma once

#include "Kovenar/Sayfalar/Onay/IzinSorusu.h"

namespace kovenar::arayuz {

// May somebody outside the office sign with the card in this computer?
class UzaktanImzaSorusu : public IzinSorusu
{
    Q_OBJECT
public:
    UzaktanImzaSorusu(const QString& isteyen, const QString& islem);
};

// The station keeps the time: cancelling the task takes the window away.
Gorev<bool> uzaktanImzaOnayiIste(QString isteyen, QString islem);

} // namespace kovenar::arayuz
