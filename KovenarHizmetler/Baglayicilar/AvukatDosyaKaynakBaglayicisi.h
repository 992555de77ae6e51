#pragma once

#include "KovenarAlan/Portal/AvukatDosyaKaynakPortu.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::hizmet {

// The lawyer's case files for the screens, by the same road as the web panel's requests.
class AvukatDosyaKaynakBaglayicisi final : public AvukatDosyaKaynakPortu
{
public:
    // The port must outlive it.
    explicit AvukatDosyaKaynakBaglayicisi(UyapIstemciPortu& port)
        : port_(port)
    {}

    Gorev<QList<YargiBirimi>> birimler(YargiTuru tur) override;
    Gorev<AvukatDosyaSayfasi> dosyaAra(YargiTuru tur, QString birimKodu, bool acik, int sayfa,
                                       int sayfaBoyutu) override;
    Gorev<AvukatEvrakListesi> evraklar(AvukatDosyasi dosya) override;
    Gorev<AvukatEvrakIcerigi> evrakIndir(AvukatEvraki evrak, AvukatDosyasi dosya) override;

private:
    UyapIstemciPortu& port_;
};

} // namespace kovenar::hizmet
