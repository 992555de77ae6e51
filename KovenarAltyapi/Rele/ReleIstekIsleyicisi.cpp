/*
 * Answers one relay frame with one frame. isle reads the identifier, lets kabulEt refuse the
 * request before anything runs, and otherwise has zamanliCagir race the local call against the
 * time limit. Refusals, local errors and timeouts are ordinary YerelYanit values, so they go back
 * the same way as a real answer, through sinirliYanit. The shared state is cagrilar_: kabulEt asks
 * it about running calls, and zamanliCagir enters new ones there.
 */
#include "KovenarAltyapi/Rele/ReleIstekIsleyicisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Kurallar/GovdeKurallari.h"
#include "KovenarAltyapi/Kurallar/KapsamKurallari.h"
#include "KovenarAltyapi/Rele/ReleSabitleri.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::altyapi {

namespace {

constexpr int enUzunYol = 2'048;
// Sent with the busy answer, where the local call was never started.
const JSONDegeri::Nesne gonderilmedi{{u"gonderilmedi"_s, true}};

} // namespace

ReleIstekIsleyicisi::ReleIstekIsleyicisi(SaatPortu& saat, qint64 zamanAsimi, YerelCagri yerelCagri)
    : saat_(saat)
    , zamanAsimi_(zamanAsimi)
    , yerelCagri_(std::move(yerelCagri))
{}

const YerelYanit& ReleIstekIsleyicisi::yanitBuyuk()
{
    static const auto yanit = YerelYanit::hata(
        413, u"RELE_YANIT_BUYUK"_s,
        u"Yanıt tünel sınırını (8 MB) aşıyor. Evrak çok büyük; bilgisayardaki panelden açın."_s);
    return yanit;
}

Gorev<std::optional<GidenCerceve>> ReleIstekIsleyicisi::isle(JSONDegeri cerceve)
{
    const auto id = cerceveKimligi(cerceve);
    if (!id)
        co_return std::nullopt;
    auto yanit = kabulEt(*id, cerceve);
    if (!yanit)
        yanit = co_await zamanliCagir(*id, cerceve);
    co_return sinirliYanit(*id, std::move(*yanit), ReleSabitleri::yanitSiniri, yanitBuyuk());
}

// An empty result means the request may run. zamanliCagir relies on the path check here and reads
// the path without testing it again.
std::optional<YerelYanit> ReleIstekIsleyicisi::kabulEt(const QString& id, const JSONDegeri& cerceve) const
{
    if (auto ret = cagrilar_.tekrarRetti(id))
        return ret;
    const auto yol = cerceve[u"yol"].metinDegeri();
    if (!yol || !yol->startsWith(u'/') || gorunurUzunluk(*yol) > enUzunYol)
        return YerelYanit::hata(400, u"RELE_GECERSIZ"_s, u"Geçersiz istek."_s);
    if (auto ret = govdeRetti(cerceve))
        return ret;
    const auto yalin = yalinYol(*yol);
    if (yalin != "/health"_L1 && KapsamKurallari::mcpEngeli(yalin))
        return KapsamKurallari::mcpYazmaYasak(*yol);
    // The limit is tested last, so a malformed or forbidden request gets its own error even when
    // both places are taken. With one call running a second is let in; with two, the next gets
    // 429.
    if (cagrilar_.sayi() >= ReleSabitleri::esZamanliIstek)
        return YerelYanit::hata(
            429, u"RELE_MESGUL"_s,
            u"Bilgisayardaki Kovenar aynı anda en çok 2 istek işler. Biraz sonra tekrar deneyin."_s,
            gonderilmedi);
    return std::nullopt;
}

Gorev<YerelYanit> ReleIstekIsleyicisi::zamanliCagir(QString id, JSONDegeri cerceve)
{
    const Bekleyis<YerelYanit> bekleyis;
    const bool arkaPlan = cerceve[u"arkaPlan"].mantiksalDegeri().value_or(false);
    const auto tutamac = cagrilar_.baslat(
        id, yerelCagri_(*cerceve[u"yol"].metinDegeri(), nullDegilse(cerceve[u"govde"]), arkaPlan), bekleyis);
    std::optional<YerelYanit> yerelHata;
    try {
        // Index 0 is the answer. With any other index the timer came first, and control falls
        // through to the timeout at the end.
        auto ilk = co_await ilkBiten(yanitiBekle(bekleyis), saat_.uykudaDaBekle(zamanAsimi_));
        if (ilk.index() == 0)
            co_return std::get<0>(std::move(ilk));
    } catch (const IptalEdildi&) {
    } catch (const KovenarHatasi& hata) {
        // A KovenarHatasi passes its code on under "ayrinti"; other exceptions give the same 502
        // without it.
        yerelHata =
            YerelYanit::hata(502, u"RELE_YEREL_HATA"_s, u"Bilgisayardaki Kovenar isteği işleyemedi."_s,
                             {{u"ayrinti"_s, hata.kod}});
    } catch (const std::exception&) {
        yerelHata =
            YerelYanit::hata(502, u"RELE_YEREL_HATA"_s, u"Bilgisayardaki Kovenar isteği işleyemedi."_s);
    }
    // A cancelled call leaves yerelHata empty, so it ends like a timeout: tutamac is cancelled and
    // 504 returned.
    if (yerelHata)
        co_return *yerelHata;
    // The answer leaves now; the call keeps its place until it has really ended.
    tutamac.iptalEt();
    co_return YerelYanit::hata(
        504, u"RELE_ZAMAN_ASIMI"_s,
        u"Bilgisayardaki Kovenar 90 saniyede yanıt vermedi. UYAP yoğun olabilir; biraz sonra tekrar deneyin."_s);
}

} // namespace kovenar::altyapi
