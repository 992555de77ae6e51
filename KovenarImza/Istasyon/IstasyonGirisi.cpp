/*
 * Takes a raw request to the station and makes an answer of its outcome. isle() applies the
 * address rules and turns errors into answers, yonlendir() picks the route, and muhurluIstek()
 * opens a sealed request, lets the dispatcher run it and seals the result. Failed attempts go to
 * the shared counter, which onDenetim() consults for later requests. Large sealed bodies are
 * opened and large answers sealed on a worker, so they don't hold up the other requests.
 */
#include "KovenarImza/Istasyon/IstasyonGirisi.h"

#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Kripto/AesGcm.h"

namespace kovenar::imza {

namespace {

// Up to here handing a body to another thread costs more than reading it.
constexpr qsizetype kucukGovde = 32 * 1024;

OrtakAgYaniti iletisizRet(int durum, const QString& kod)
{
    return {durum, JsonDeger::Nesne{{u"ok"_s, false}, {u"code"_s, kod}}};
}

} // namespace

std::optional<OrtakAgYaniti> IstasyonGirisi::onDenetim(const QString& uzak) const
{
    if (!OzelAg::ozelMi(uzak))
        return OrtakAgYaniti::hata({u"ORTAK_DIS_AG"_s, u"Yalnız büro içi ağdan erişilebilir."_s, 403});
    if (hatalar_.cokHataliMi(uzak))
        return OrtakAgYaniti::hata(
            {u"ORTAK_HIZ"_s, u"Çok fazla hatalı istek. Bir dakika sonra tekrar deneyin."_s, 429});
    return std::nullopt;
}

Gorev<OrtakAgYaniti> IstasyonGirisi::isle(Gelen gelen)
{
    // The address rules hold for the local network; a request by the other road goes straight to
    // its route.
    if (const auto ret = gelen.kaynak == OrtakKaynak::lan ? onDenetim(gelen.uzak) : std::nullopt)
        co_return *ret;
    try {
        co_return co_await yonlendir(std::move(gelen));
    } catch (const KovenarHatasi& hata) {
        co_return OrtakAgYaniti::hata(hata);
    } catch (const IptalEdildi&) {
        // A cancellation isn't an error to answer; the awaiting task has to see it.
        throw;
    } catch (const std::exception&) {
        co_return OrtakAgYaniti::hata(OrtakHatalari::beklenmedik());
    }
}

// Large bodies one at a time, also when their senders leave: strangers must not fill the workers or the
// memory.
template <class F>
Gorev<std::invoke_result_t<F>> IstasyonGirisi::oku(qsizetype boy, F okuyucu)
{
    if (boy <= kucukGovde)
        co_return okuyucu();
    const KilitTutamaci kilit = co_await buyukOkuma_.al();
    co_return co_await iptalsiz(arkaPlanda(std::move(okuyucu)));
}

Gorev<OrtakAgYaniti> IstasyonGirisi::yonlendir(Gelen gelen)
{
    const auto istasyon = ortam_.acikIstasyon();
    if (!istasyon)
        throw OrtakHatalari::kapali();
    if (gelen.yontem == "GET"_L1 && gelen.yol == OrtakYollar::merhaba)
        co_return OrtakAgYaniti{200, merhaba(*istasyon)};
    if (gelen.yontem != "POST"_L1)
        co_return iletisizRet(405, u"ORTAK_YONTEM"_s);
    if (gelen.yol == OrtakYollar::eslestirBasla)
        co_return OrtakAgYaniti{200, eslesme_.eslesmeBaslat(istasyon->id, gelen.uzak)};
    if (gelen.yol == OrtakYollar::eslestir) {
        // The size is checked before parsing, because pairing messages are read right here and not
        // on a worker.
        if (gelen.govde.size() > kucukGovde)
            throw OrtakHatalari::buyuk();
        co_return OrtakAgYaniti{200, co_await eslesme_.eslesmeTamamla(OrtakIleti::govdeCoz(gelen.govde),
                                                                      gelen.uzak, gelen.kaynak)};
    }
    if (gelen.yol == OrtakYollar::istek)
        co_return OrtakAgYaniti{200, co_await muhurluIstek(std::move(gelen), *istasyon)};
    // An unknown path counts against the sender; a wrong method above doesn't.
    hatalar_.hataSay(gelen.uzak);
    co_return iletisizRet(404, u"ORTAK_YOL"_s);
}

JsonDeger IstasyonGirisi::merhaba(const OrtakIstasyonAyari& istasyon) const
{
    return JsonDeger::Nesne{{u"ok"_s, true},
                            {u"urun"_s, u"tarsimvel-ortak-imza"_s},
                            {u"v"_s, 1},
                            {u"id"_s, istasyon.id},
                            {u"ad"_s, istasyon.ad},
                            {u"surum"_s, ortam_.b.surum},
                            {u"zaman"_s, ortam_.simdi()},
                            {u"eslesmeAcik"_s, eslesme_.bitis().has_value()}};
}

Gorev<JsonDeger> IstasyonGirisi::muhurluIstek(Gelen gelen, OrtakIstasyonAyari istasyon)
{
    using Acilan = std::variant<MuhurluIstek, KovenarHatasi>;
    // Taken before the body is moved into the lambda, since the order in which arguments are
    // evaluated isn't fixed.
    const qsizetype boy = gelen.govde.size();
    // This may run on a worker, so an error in opening comes back as a value and is counted
    // afterwards on this side.
    const Acilan acilan = co_await oku(boy, [govde = std::move(gelen.govde), istasyon]() mutable -> Acilan {
        const OrtakIleti ileti = OrtakIleti::govdeCoz(std::move(govde));
        try {
            return MuhurluIstek::ac(ileti, istasyon);
        } catch (const KovenarHatasi& hata) {
            return hata;
        }
    });
    if (const auto* hata = std::get_if<KovenarHatasi>(&acilan)) {
        hatalar_.hataSay(gelen.uzak);
        throw *hata;
    }
    const auto& istek = std::get<MuhurluIstek>(acilan);
    OrtakIcYanit yanit = co_await dagitici_.istegiYurut(istek, gelen.kaynak, gelen.gelis);
    // Has to be settled before the answer is moved into the lambda. An answer without JSON counts
    // as small.
    const bool kucuk = !yanit.json || yanit.json->size() <= kucukGovde;
    // The request is copied and the nonce drawn here, so sealing needs nothing of this object
    // while it runs on a worker.
    auto muhurle = [istek, giden = std::move(yanit), nonce = ortam_.b.rastgele(aesGcmNonce)] {
        return istek.yanitla(giden, nonce);
    };
    if (kucuk)
        co_return muhurle();
    co_return co_await arkaPlanda(std::move(muhurle));
}

} // namespace kovenar::imza
