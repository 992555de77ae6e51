/*
 * Puts the archive between the program and its three portals: each wrapper takes the inner port,
 * keeps an archiving one over the shared hizmet_ and returns that. The lawyer and citizen wrappers
 * also tell the resolver how to find out whose archive it is. Returned references stay valid as
 * long as this object lives and the same portal is not wrapped again.
 */
#include "KovenarHizmetler/Kurulum/ArsivKurulumu.h"

#include "KovenarHizmetler/Arsivli/ArsivliUetsPortu.h"
#include "KovenarHizmetler/Arsivli/ArsivliUyapPortu.h"
#include "KovenarHizmetler/Arsivli/ArsivliVatandasPortu.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"

namespace kovenar::hizmet {

namespace {

using Kimlik = std::optional<ArsivKimligi>;

Gorev<Kimlik> vatandasKimligi(std::optional<QString> tc)
{
    co_return ArsivKimligi::sahibin(tc, {}, ArsivTuru::vatandas);
}

} // namespace

ArsivKurulumu::ArsivKurulumu(const QString& veriKlasoru, KasaPortu& kasa, SaatPortu& saat,
                             BildirimPortu* bildirim)
    : hizmet_(
          std::make_unique<YerelArsivHizmeti>(YerelArsivHizmeti::Ortam{veriKlasoru, kasa, saat, bildirim}))
{}

ArsivKurulumu::~ArsivKurulumu() = default;

UyapIstemciPortu& ArsivKurulumu::uyapiSar(UyapIstemciPortu& ic, std::function<PortalOturumBilgisi()> oturum,
                                          Istasyon istasyon)
{
    uyapOturumu_ = std::move(oturum);
    istasyon_ = std::move(istasyon);
    uyap_ = std::make_unique<ArsivliUyapPortu>(ic, *hizmet_);
    // Bound to `this`, so the object must stay at its address while the resolver can ask. The
    // session and station are stored first, because avukatKimligi reads them.
    hizmet_->cozucu.kaynakKaydet(ArsivTuru::avukat, std::bind_front(&ArsivKurulumu::avukatKimligi, this));
    hizmet_->indirici.portuAyarla(uyap_.get());
    return *uyap_;
}

UetsPortu& ArsivKurulumu::uetsiSar(UetsPortu& ic, std::function<PortalOturumBilgisi()> oturum)
{
    // Copied here before the next line moves it away.
    hizmet_->uetsOturumu = oturum;
    uets_ = std::make_unique<ArsivliUetsPortu>(ic, *hizmet_, std::move(oturum));
    return *uets_;
}

VatandasPortu& ArsivKurulumu::vatandasiSar(VatandasPortu& ic,
                                           std::function<std::optional<QString>()> kayitliKimlik)
{
    vatandas_ = std::make_unique<ArsivliVatandasPortu>(ic, *hizmet_);
    hizmet_->cozucu.kaynakKaydet(ArsivTuru::vatandas,
                                 [kayitliKimlik] { return vatandasKimligi(kayitliKimlik()); });
    return *vatandas_;
}

Gorev<Kimlik> ArsivKurulumu::avukatKimligi()
{
    const PortalOturumBilgisi oturum = uyapOturumu_();
    // An unset istemciMi counts as no client, and the identity then comes from this computer's own
    // session.
    if (!istasyon_.istemciMi || !istasyon_.istemciMi())
        co_return ArsivKimligi::sahibin(oturum.sahip, oturum.ad, ArsivTuru::avukat);
    const bool acik = (co_await hizmet_->arsiv.etkinKlasor(ArsivTuru::avukat)).has_value();
    co_return co_await istasyon_.istemciKimligi(acik);
}

void ArsivKurulumu::avukatiYenidenSor()
{
    // Without this check the pair of calls below would mark a lawyer as connected who is not.
    if (!hizmet_->cozucu.bagliMi(ArsivTuru::avukat))
        return;
    hizmet_->cozucu.bagliIsaretle(ArsivTuru::avukat, false);
    hizmet_->cozucu.bagliIsaretle(ArsivTuru::avukat, true);
}

void ArsivKurulumu::avukatiGizle()
{
    hizmet_->cozucu.kimligiBirak(ArsivTuru::avukat);
}

Gorev<void> ArsivKurulumu::durdur()
{
    // First, because it stops the worker and hands the plan to the archive once more; the
    // archive's pending writes come last.
    hizmet_->indirici.bitir();
    co_await hizmet_->bulut.durdur();
    co_await hizmet_->arsiv.bekleyenleriYaz();
}

} // namespace kovenar::hizmet
