#pragma once

#include "KovenarAlan/Portal/VatandasKaynakPortu.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::hizmet {

// The citizen portal for the screens, by the same road as the web panel's requests.
class VatandasKaynakBaglayicisi final : public VatandasKaynakPortu
{
public:
    // The port must outlive it.
    explicit VatandasKaynakBaglayicisi(VatandasPortu& port)
        : port_(port)
    {}

    Gorev<VatandasOturumu> oturum() override;
    Gorev<VatandasOturumu> baglan() override;
    Gorev<VatandasOturumu> cikis() override;
    Gorev<VatandasDosyaListesi> dosyalar() override;
    Gorev<VatandasDosyaListesi> yenile() override;
    Gorev<VatandasEvrakListesi> evraklar(QString dosyaId) override;
    Gorev<VatandasBelgesi> evrak(QString dosyaId, QString evrakId, QString ad) override;

private:
    Gorev<JSONDegeri> oku(VatandasIslemi islem);
    Gorev<JSONDegeri> gonder(VatandasIslemi islem, JSONDegeri::Nesne govde = {});
    Gorev<JSONDegeri> sor(QString yontem, VatandasIslemi islem, JSONDegeri::Nesne govde);

    VatandasPortu& port_;
};

} // namespace kovenar::hizmet
