/*
 * Puts the archive in front of another UetsPortu, which it holds by reference and stands in for.
 * Closing the session and fetching evidence go straight to that inner port, and status events come
 * through izleyici_. The inbox, the notification detail and the parts have their own methods,
 * which can draw on hizmet_ and on the log-in that oturum_ returns when it is called.
 */
#pragma once

#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Arsiv/ArsivBaglantiIzleyici.h"

namespace kovenar::hizmet {

class YerelArsivHizmeti;

// UETS with the lawyer's archive in front of it: the inbox, opened notifications and their parts.
class ArsivliUetsPortu final : public UetsPortu
{
public:
    // `oturum`: the present log-in.
    ArsivliUetsPortu(UetsPortu& ic, YerelArsivHizmeti& hizmet, std::function<PortalOturumBilgisi()> oturum);

    Gorev<YerelYanit> isle(UetsIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Akis<BilesenOlayi> durumAkisi() override { return izleyici_.akis(); }
    Gorev<void> oturumuKapat() override { return ic_.oturumuKapat(); }
    Gorev<JSONDegeri> tebligatDetayi(QString id, bool onay) override;
    Gorev<JSONDegeri> tebligatDelilleri(QString id) override { return ic_.tebligatDelilleri(std::move(id)); }
    Gorev<UetsParcaIcerigi> tebligatParcasi(QString id, UetsParcasi parca) override;

private:
    Gorev<YerelYanit> gelenKutusu(JSONDegeri govde, IstekBaglami baglam);
    void girisKimligiBildir();
    void oturumSurmeli(qint64 no) const;

    // Neither this port nor hizmet_ is owned, so both must outlive the object.
    UetsPortu& ic_;
    YerelArsivHizmeti& hizmet_;
    std::function<PortalOturumBilgisi()> oturum_;
    ArsivBaglantiIzleyici izleyici_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
