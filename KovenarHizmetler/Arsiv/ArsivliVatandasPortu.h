/*
 * Lets callers that know only `VatandasPortu` work with the archive: `isle` is the way in, and the
 * private coroutines share one map from portal ids to archive keys. The wrapped port and the
 * service are held by reference and must outlive this object.
 */
#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Arsiv/ArsivBaglantiIzleyici.h"
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"

namespace kovenar::hizmet {

class ArsivliCagri;
class YerelArsivHizmeti;

// The citizen portal with the archive in front of it.
class ArsivliVatandasPortu final : public VatandasPortu
{
public:
    ArsivliVatandasPortu(VatandasPortu& ic, YerelArsivHizmeti& hizmet);

    Gorev<YerelYanit> isle(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Akis<BilesenOlayi> durumAkisi() override { return izleyici_.akis(); }
    Gorev<void> oturumuKapat() override { return ic_.oturumuKapat(); }

private:
    Gorev<YerelYanit> dosyalar(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam);
    Gorev<YerelYanit> evraklar(JSONDegeri govde, IstekBaglami baglam);
    Gorev<YerelYanit> evrak(JSONDegeri govde, IstekBaglami baglam);

    void evraklariKaydet(const QString& dosyaId, const ArsivHaritasi::Dosya& dosya,
                         const JSONDegeri& satirlar);
    // The ids are taken by value because the coroutine may wait; `cagri` is only referred to and
    // has to live until it ends.
    Gorev<std::optional<ArsivHaritasi::Dosya>> dosyaBul(const ArsivliCagri& cagri, QString dosyaId);
    Gorev<std::optional<ArsivHaritasi::Belge>> belgeBul(const ArsivliCagri& cagri, QString dosyaId,
                                                        QString evrakId);

    VatandasPortu& ic_;
    YerelArsivHizmeti& hizmet_;
    ArsivHaritasi& harita_;
    // Stands last because its callbacks use `ic_` and `hizmet_`, which must be set first.
    ArsivBaglantiIzleyici izleyici_;
};

} // namespace kovenar::hizmet
