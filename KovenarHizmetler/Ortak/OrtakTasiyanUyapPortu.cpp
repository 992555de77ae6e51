#include "KovenarHizmetler/Ortak/OrtakTasiyanUyapPortu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/HataYaniti.h"

namespace kovenar::hizmet {

namespace {

OrtakDurumAkisi::Gorunum istasyondakiUyap(const std::optional<JSONDegeri>& uzak)
{
    const JSONDegeri uyap = uzak.value_or(JSONDegeri())[u"uyap"];
    if (metinYaDaBos(uyap[u"status"]) != u"CONNECTED")
        return {};
    return {BaglantiDurumu::bagli, u"Ortak e-imza istasyonu"_s,
            uyap[u"kisi"].metinHali() + metinYaDaBos(uyap[u"tc"])};
}

} // namespace

OrtakTasiyanUyapPortu::OrtakTasiyanUyapPortu(UyapIstemciPortu& ic, OrtakImzaModulu& ortak, SaatPortu& saat)
    : ic_(ic)
    , ortak_(ortak)
    , akis_(ortak.istemci(), saat, Bilesen::uyapAvukat, istasyondakiUyap)
    // From here on no screen shows her own session, nor could she end it.
    , eslesme_(ortak.istemci().eslesme.dinle([this] {
        if (*ortak_.istemci().eslesme)
            kapsam_.baslat(ic_.oturumuKapat());
    }))
{}

Gorev<YerelYanit> OrtakTasiyanUyapPortu::isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    if (!ortak_.iletilirMi(baglam))
        co_return co_await ic_.isle(islem, std::move(govde), std::move(baglam));
    // The station takes every call for the user's own, so an assistant has to be stopped here.
    if (baglam.mcpKapsami() && UyapSiniflama::ucretliSorguMu(baglam.yol, govde)) {
        const auto ret = uyap::hataYaniti(uyap::UyapHatalari::mcpYazmaYasak());
        co_return YerelYanit{ret.durum, ret.govde};
    }
    // The recipe is fetched every few hours, and this computer needs its own as soon as it leaves.
    if (islem == UyapIslemi::tarif)
        co_await ic_.isle(islem, govde, baglam);
    co_return co_await ortak_.istemci().ilet(std::move(govde), std::move(baglam));
}

Gorev<SaglikAlanlari> OrtakTasiyanUyapPortu::saglikAlanlari(bool yoklama)
{
    SaglikAlanlari alanlar = co_await ic_.saglikAlanlari(yoklama);
    const auto uzak = co_await ortak_.istemci().uzakDurum();
    if (!uzak)
        co_return alanlar;
    const JSONDegeri durum = uzak->veri.value_or(JSONDegeri());
    const JSONDegeri& uyap = durum[u"uyap"];
    alanlar.ayarla(
        u"uyap"_s,
        JSONDegeri::Nesne{{u"status"_s, uyap[u"status"].metinDegeri().value_or(u"DISCONNECTED"_s)},
                          {u"playwright"_s, true},
                          {u"tarayici"_s, nullptr},
                          {u"probedAt"_s, durum[u"zaman"]},
                          {u"adres"_s, nullDegilse(uyap[u"adres"]).value_or(alanlar[u"uyap"][u"adres"])}});
    co_return alanlar;
}

} // namespace kovenar::hizmet
