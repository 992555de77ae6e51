/*
 * Wraps another VatandasPortu and takes its place for callers. Requests enter through isle, which
 * has separate paths for case lists, document lists and documents, or through belgeIste directly.
 * Status events pass through the connection watcher, while closing the session goes straight to
 * the inner port.
 */
#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Arsiv/ArsivBaglantiIzleyici.h"
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"

namespace kovenar::hizmet {

class YerelArsivHizmeti;

// The citizen portal with the archive in front of it.
class ArsivliVatandasPortu final : public VatandasPortu
{
public:
    ArsivliVatandasPortu(VatandasPortu& ic, YerelArsivHizmeti& hizmet);

    Gorev<YerelYanit> isle(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<BelgeliYanit> belgeIste(JSONDegeri govde, IstekBaglami baglam) override;
    Akis<BilesenOlayi> durumAkisi() override { return izleyici_.akis(); }
    Gorev<void> oturumuKapat() override { return ic_.oturumuKapat(); }

private:
    Gorev<YerelYanit> dosyalar(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam);
    Gorev<YerelYanit> evraklar(JSONDegeri govde, IstekBaglami baglam);

    // This port, hizmet_ and harita_ are borrowed and must outlive the object.
    VatandasPortu& ic_;
    YerelArsivHizmeti& hizmet_;
    ArsivHaritasi& harita_;
    ArsivBaglantiIzleyici izleyici_;
};

} // namespace kovenar::hizmet
