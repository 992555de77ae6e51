#include "KovenarHizmetler/Kurulum/ArsivKurulumu.h"

#include "KovenarHizmetler/Arsivli/ArsivliUetsPortu.h"
#include "KovenarHizmetler/Arsivli/ArsivliUyapPortu.h"
#include "KovenarHizmetler/Arsivli/ArsivliVatandasPortu.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"

namespace kovenar::hizmet {

namespace {

using Kimlik = std::optional<ArsivKimligi>;

Kimlik numaradan(const std::optional<QString>& tc, ArsivTuru tur)
{
    return tc && ArsivKurallari::tcGecerli(*tc) ? Kimlik(ArsivKimligi::tc(*tc, {}, tur)) : std::nullopt;
}

Gorev<Kimlik> portaldakiAvukat(UyapIstemciPortu& port)
{
    constexpr auto islem = UyapIslemi::kullaniciBilgileri;
    try {
        const auto yanit =
            co_await port.isle(islem, JSONDegeri::Nesne{}, kaynakBaglami(u"GET"_s, hamDeger(islem)));
        if (const auto kisi = ArsivKurallari::kimlikBilgisi(yanit.govde.value_or(JSONDegeri())))
            co_return ArsivKimligi::tc(kisi->tc, kisi->ad, ArsivTuru::avukat);
    } catch (const KovenarHatasi&) {
        // The session may know.
    }
    co_return std::nullopt;
}

Gorev<Kimlik> vatandasKimligi(ArsivKurulumu::TcKaynagi kayitliKimlik)
{
    co_return numaradan(kayitliKimlik(), ArsivTuru::vatandas);
}

} // namespace

ArsivKurulumu::ArsivKurulumu(const QString& veriKlasoru, KasaPortu& kasa, SaatPortu& saat,
                             BildirimPortu* bildirim)
    : hizmet_(
          std::make_unique<YerelArsivHizmeti>(YerelArsivHizmeti::Ortam{veriKlasoru, kasa, saat, bildirim}))
{}

ArsivKurulumu::~ArsivKurulumu() = default;

UyapIstemciPortu& ArsivKurulumu::uyapiSar(UyapIstemciPortu& ic, TcKaynagi oturumSahibi, Istasyon istasyon)
{
    istasyon_ = std::move(istasyon);
    uyap_ = std::make_unique<ArsivliUyapPortu>(ic, *hizmet_);
    hizmet_->cozucu.kaynakKaydet(ArsivTuru::avukat,
                                 [this, &ic, oturumSahibi] { return avukatKimligi(ic, oturumSahibi); });
    hizmet_->indirici.portuAyarla(uyap_.get());
    return *uyap_;
}

UetsPortu& ArsivKurulumu::uetsiSar(UetsPortu& ic, TcKaynagi girisTc)
{
    uets_ = std::make_unique<ArsivliUetsPortu>(ic, *hizmet_, std::move(girisTc));
    return *uets_;
}

VatandasPortu& ArsivKurulumu::vatandasiSar(VatandasPortu& ic, TcKaynagi kayitliKimlik)
{
    vatandas_ = std::make_unique<ArsivliVatandasPortu>(ic, *hizmet_);
    hizmet_->cozucu.kaynakKaydet(ArsivTuru::vatandas,
                                 [kayitliKimlik] { return vatandasKimligi(kayitliKimlik); });
    return *vatandas_;
}

Gorev<Kimlik> ArsivKurulumu::avukatKimligi(UyapIstemciPortu& ic, TcKaynagi oturumSahibi)
{
    const qint64 oturum = hizmet_->cozucu.oturumNo(ArsivTuru::avukat);
    avukatTc_.reset();
    Kimlik kimlik;
    if (istasyon_.istemciMi && istasyon_.istemciMi()) {
        const bool acik = (co_await hizmet_->arsiv.etkinKlasor(ArsivTuru::avukat)).has_value();
        kimlik = co_await istasyon_.istemciKimligi(acik);
    } else {
        kimlik = co_await portaldakiAvukat(ic);
        if (!kimlik)
            kimlik = numaradan(oturumSahibi(), ArsivTuru::avukat);
    }
    if (kimlik && oturum == hizmet_->cozucu.oturumNo(ArsivTuru::avukat))
        avukatTc_ = kimlik->tcNumarasi();
    co_return kimlik;
}

void ArsivKurulumu::avukatiYenidenSor()
{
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
    hizmet_->indirici.bitir();
    co_await hizmet_->bulut.durdur();
    co_await hizmet_->arsiv.bekleyenleriYaz();
}

} // namespace kovenar::hizmet
