#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Arsiv/ArsivBaglantiIzleyici.h"
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"

namespace kovenar::hizmet {

class YerelArsivHizmeti;

// The lawyer portal with the archive in front of it: case lists, document lists and documents are stored as
// they pass, and answer when the portal cannot.
class ArsivliUyapPortu final : public UyapIstemciPortu
{
public:
    ArsivliUyapPortu(UyapIstemciPortu& ic, YerelArsivHizmeti& hizmet);

    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<BelgeliYanit> belgeIste(JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama) override { return ic_.saglikAlanlari(yoklama); }
    Akis<BilesenOlayi> durumAkisi() override { return izleyici_.akis(); }
    Gorev<void> oturumuKapat() override { return ic_.oturumuKapat(); }

private:
    // A panel may have its cases from the hearings, or list them in its own way.
    Gorev<YerelYanit> listele(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam);
    Gorev<YerelYanit> dosyaAra(JSONDegeri govde, IstekBaglami baglam);
    Gorev<YerelYanit> evraklar(JSONDegeri govde, IstekBaglami baglam);
    // Under its id of this session, which a stored list doesn't have.
    Gorev<YerelYanit> canliBelge(ArsivHaritasi::Belge belge, JSONDegeri govde, IstekBaglami baglam);
    Gorev<YerelYanit> onbellekDurumu(JSONDegeri govde, IstekBaglami baglam);

    UyapIstemciPortu& ic_;
    YerelArsivHizmeti& hizmet_;
    ArsivHaritasi& harita_;
    ArsivBaglantiIzleyici izleyici_;
};

} // namespace kovenar::hizmet
