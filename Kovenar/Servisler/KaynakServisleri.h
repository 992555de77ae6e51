#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QUrl>

#include <memory>

namespace kovenar {
class AvukatDosyaKaynakPortu;
class AyarlarPortu;
class BaglantiPortu;
class IstasyonHazirligiPortu;
class KaynakPortu;
class OrtakImzaKaynakPortu;
class UyapDepoPortu;
class VatandasKaynakPortu;
} // namespace kovenar

namespace kovenar::hizmet {
class YerelArsivHizmeti;
}

namespace kovenar::arayuz {

// Where the screens get what is no panel data and no state of the agent. Asked anew for every action.
class KaynakServisleri
{
public:
    virtual ~KaynakServisleri() = default;

    virtual KaynakPortu& kaynak() const = 0; // decisions and legislation
    virtual BaglantiPortu& baglanti() const = 0;
    virtual VatandasKaynakPortu& vatandas() const = 0;
    virtual AvukatDosyaKaynakPortu& avukatDosya() const = 0;
    virtual OrtakImzaKaynakPortu& ortakImza() const = 0;
    virtual IstasyonHazirligiPortu* istasyonHazirligi() const { return nullptr; }
    virtual AyarlarPortu& ayarlar() const = 0;
    virtual hizmet::YerelArsivHizmeti* arsiv() const = 0; // null without an archive

    virtual QUrl mcpAdresi() const = 0; // the account's own, once it is known
    virtual QUrl webAdresi() const = 0;
    virtual QString cihazAdi() const = 0;
    // Sealed files in this folder, for any thread.
    virtual std::unique_ptr<UyapDepoPortu> sifreliDepo(const QString& klasor) const = 0;
};

} // namespace kovenar::arayuz
