#pragma once

#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::imza {

// What a driver's return values mean to the user.
class Pkcs11Hatalari
{
public:
    static const QString kartYokMesaji;

    // "CKR_PIN_INCORRECT", or "0x00000054" for a value without a name here.
    static QString ckrAdi(unsigned long rv);
    // A failed call, for example "C_Login".
    static KovenarHatasi hata(unsigned long rv, const QString& islem);
    // A condition of the card layer's own.
    static KovenarHatasi hata(const QString& kod, const QString& varsayilan);
    static KovenarHatasi kartYok();
    // A driver is there, and doesn't start.
    static bool surucuAcilmadiMi(const QString& kod);
    // No driver has found a card that it knows.
    static bool kartTaninmadiMi(const QString& kod);
    // How much an error tells the user; the higher one is shown.
    static int oncelik(const QString& kod);
    // Keeps the one that tells more, the earlier one when both tell the same.
    static void dahaAnlamli(std::optional<KovenarHatasi>& eldeki, const KovenarHatasi& yeni);
};

} // namespace kovenar::imza
