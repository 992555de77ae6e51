/*
 * Adapts the vault's encrypted store to the settings port by binding each read and write to one
 * fixed file name.
 */
#pragma once

#include "KovenarHizmetler/Kasa/KasaSifreliDepo.h"
#include "KovenarImza/Kanal/OrtakAyarDeposu.h"

namespace kovenar::hizmet {

// The shared signature's settings, with their channel keys, in a sealed file.
class KasaOrtakAyarDeposu final : public imza::OrtakAyarDeposu
{
public:
    KasaOrtakAyarDeposu(const QString& klasor, KasaPortu& kasa)
        : depo_(klasor, kasa)
    {}

    bool kullanilabilir() const override
    {
        // A key that cannot be had is an answer here, not an error: KovenarHatasi becomes false,
        // other exceptions pass through.
        try {
            depo_.anahtar(false);
            return true;
        } catch (const KovenarHatasi&) {
            return false;
        }
    }
    DepoOkuma oku() const override { return depo_.oku(dosya); }
    bool yaz(const QByteArray& veri) override { return depo_.yaz(dosya, veri); }

private:
    inline static const QString dosya = u"ortak-imza.enc"_s;

    KasaSifreliDepo depo_;
};

} // namespace kovenar::hizmet
