/*
 * Requests from the real client classes are answered in memory. The client ag_ gets this object as
 * its HTTP port, so each request lands in gonder, which records it, takes an answer from yanitla
 * and then either goes on or waits in bekleyenler until released.
 */
#include "Deneme/Onizleme/OnizlemeHatti.h"

namespace kovenar::ornekler {

OnizlemeHatti::OnizlemeHatti()
    : ag_(*this, ayarlar_, altyapi::UygulamaKimligi::paket())
    , kaynak(ag_, kasa_)
    , baglanti(ag_, kasa_, saat_)
    , baglantilar(saat_)
{}

Gorev<GelenYanit> OnizlemeHatti::gonder(GidenIstek giden)
{
    istekler.emplaceBack(QString::fromLatin1(giden.yontem), giden.adres.sliced(kok.size()),
                         QMap<QString, QString>(), GovdeDurumu::veri(giden.govde.value_or(QByteArray())));
    // Settled before the wait, so changing kopuk while an answer is held does not alter it.
    const auto cevap = kopuk ? std::nullopt : std::optional(yanitla(istekler.constLast()));
    const Bekleyis<void> sira;
    if (beklet)
        bekleyenler << sira;
    else
        sira.coz();
    co_await sira;
    if (!cevap)
        throw TasimaHatasi(TasimaHatasi::Tur::baglanilamadi, false);
    co_return GelenYanit{
        cevap->durum, {{u"content-type"_s, u"application/json"_s}}, cevap->govde.veri(), giden.adres, {}};
}

deneme::Cevap OnizlemeHatti::yanitla(const HTTPIstegi& istek)
{
    const auto govde = JSONDegeri::ayristir(istek.govde.bayt).value_or(JSONDegeri());
    for (auto* bolum : std::initializer_list<deneme::SunucuBolumu*>{&ictihat_, &mevzuat_, &baglantilar}) {
        if (const auto cevap = bolum->isle(istek, govde))
            return *cevap;
    }
    // No section took the request.
    return {404};
}

} // namespace kovenar::ornekler
