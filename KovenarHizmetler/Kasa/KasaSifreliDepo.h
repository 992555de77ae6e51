#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"

namespace kovenar::hizmet {

// Files sealed with AES-GCM under one key for the whole computer, which the secret vault keeps.
class KasaSifreliDepo : public UyapDepoPortu
{
public:
    KasaSifreliDepo(const QString& klasor, KasaPortu& kasa)
        : dosyalar_(klasor)
        , kasa_(kasa)
    {}

    const QString& klasor() const { return dosyalar_.klasor(); }

    DepoOkuma oku(const QString& ad) const override;
    bool yaz(const QString& ad, const QByteArray& veri) override;
    bool sil(const QString& ad) override { return dosyalar_.sil(ad); }

    // Only when the vault says that there is none a new key may be made: another one would leave every
    // sealed file unreadable. Throws when the vault cannot answer.
    std::optional<QByteArray> anahtar(bool olustur) const;

private:
    DosyaDeposu dosyalar_;
    KasaPortu& kasa_;
};

} // namespace kovenar::hizmet
