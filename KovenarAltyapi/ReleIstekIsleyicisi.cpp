#include "KovenarAltyapi/ReleIstekIsleyicisi.h"

#include "KovenarAlan/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/GovdeKurallari.h"
#include "KovenarAltyapi/KapsamKurallari.h"
#include "KovenarTemel/GorevAraclari.h"
#include "KovenarTemel/GorunurMetin.h"

namespace kovenar::altyapi {

namespace {

constexpr int enUzunYol = 2'048;
const JSONDegeri::Nesne gonderilmedi{{u"gonderilmedi"_s, true}};

std::optional<YerelYanit> ortakKabul(const ReleCagrilari& cagrilar, const QString& id)
{
    if (cagrilar.suruyorMu(id))
        return YerelYanit::hata(409, u"RELE_TEKRAR"_s, u"Bu istek kimliği zaten işleniyor."_s);
    return std::nullopt;
}

std::optional<YerelYanit> govdeKabul(const JSONDegeri& cerceve)
{
    const auto& govde = cerceve[u"govde"];
    if (!govde.nullMu() && !govde.nesneDegeri())
        return YerelYanit::hata(400, u"RELE_GECERSIZ"_s, u"Geçersiz istek gövdesi."_s);
    return std::nullopt;
}

GidenCerceve sinirliYanit(const QString& id, YerelYanit yanit, qint64 sinir, const YerelYanit& buyuk)
{
    GidenCerceve cerceve = cerceve::Yanit{id, yanit.durum, std::move(yanit.govde)};
    if (cerceveYaz(cerceve).size() > sinir)
        return cerceve::Yanit{id, buyuk.durum, buyuk.govde};
    return cerceve;
}

} // namespace

GorevTutamaci ReleCagrilari::baslat(const QString& id, Gorev<YerelYanit> cagri, Bekleyis<YerelYanit> yanit)
{
    const auto no = ++sonNo_;
    aktif_[id] = {no, {}};
    const auto tutamac = kapsam_.baslat(yurut(id, no, std::move(cagri), std::move(yanit)));
    if (const auto is = aktif_.find(id); is != aktif_.end() && is->second.no == no)
        is->second.tutamac = tutamac;
    return tutamac;
}

Gorev<void> ReleCagrilari::yurut(QString id, quint64 no, Gorev<YerelYanit> cagri, Bekleyis<YerelYanit> yanit)
{
    std::exception_ptr hata;
    std::optional<YerelYanit> sonuc;
    try {
        sonuc = co_await std::move(cagri);
    } catch (...) {
        hata = std::current_exception();
    }
    if (const auto is = aktif_.find(id); is != aktif_.end() && is->second.no == no)
        aktif_.erase(is);
    if (hata)
        yanit.hataVer(hata);
    else
        yanit.coz(std::move(*sonuc));
}

void ReleCagrilari::tumunuIptalEt()
{
    for (const auto& [id, is] : std::exchange(aktif_, {}))
        is.tutamac.iptalEt();
}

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

std::optional<YerelYanit> ReleIstekIsleyicisi::kabulEt(const QString& id, const JSONDegeri& cerceve) const
{
    if (auto ret = ortakKabul(cagrilar_, id))
        return ret;
    const auto yol = cerceve[u"yol"].metinDegeri();
    if (!yol || !yol->startsWith(u'/') || gorunurUzunluk(*yol) > enUzunYol)
        return YerelYanit::hata(400, u"RELE_GECERSIZ"_s, u"Geçersiz istek."_s);
    if (auto ret = govdeKabul(cerceve))
        return ret;
    const auto yalin = yalinYol(*yol);
    if (yalin != "/health"_L1 && KapsamKurallari::mcpEngeli(yalin))
        return KapsamKurallari::mcpYazmaYasak(*yol);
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
        auto ilk = co_await ilkBiten(gorev_ic::yanitiBekle(bekleyis), saat_.uykudaDaBekle(zamanAsimi_));
        if (ilk.index() == 0)
            co_return std::get<0>(std::move(ilk));
    } catch (const IptalEdildi&) {
    } catch (const KovenarHatasi& hata) {
        yerelHata =
            YerelYanit::hata(502, u"RELE_YEREL_HATA"_s, u"Bilgisayardaki Kovenar isteği işleyemedi."_s,
                             {{u"ayrinti"_s, hata.kod}});
    } catch (const std::exception&) {
        yerelHata =
            YerelYanit::hata(502, u"RELE_YEREL_HATA"_s, u"Bilgisayardaki Kovenar isteği işleyemedi."_s);
    }
    if (yerelHata)
        co_return *yerelHata;
    // The answer leaves now; the call keeps its place until it has really ended.
    tutamac.iptalEt();
    co_return YerelYanit::hata(
        504, u"RELE_ZAMAN_ASIMI"_s,
        u"Bilgisayardaki Kovenar 90 saniyede yanıt vermedi. UYAP yoğun olabilir; biraz sonra tekrar deneyin."_s);
}

Gorev<std::optional<GidenCerceve>> ReleOrtakIsleyicisi::isle(JSONDegeri cerceve)
{
    static const auto buyuk =
        YerelYanit::hata(413, u"ORTAK_BUYUK"_s, u"Yanıt 20 MB bulut sınırını aşıyor."_s);
    const auto id = cerceveKimligi(cerceve);
    if (!id)
        co_return std::nullopt;
    auto yanit = kabulEt(*id, cerceve);
    if (!yanit && !isleyici_)
        yanit = YerelYanit::hata(503, u"ORTAK_KAPALI"_s, u"Ortak e-imza istasyonu kapalı."_s);
    if (!yanit) {
        const Bekleyis<YerelYanit> bekleyis;
        const auto tutamac = cagrilar_.baslat(
            *id, isleyici_(*cerceve[u"yol"].metinDegeri(), nullDegilse(cerceve[u"govde"])), bekleyis);
        yanit = co_await bekleyis.iptalde([tutamac] { tutamac.iptalEt(); });
    }
    co_return sinirliYanit(*id, std::move(*yanit), ReleSabitleri::ortakYanitSiniri, buyuk);
}

std::optional<YerelYanit> ReleOrtakIsleyicisi::kabulEt(const QString& id, const JSONDegeri& cerceve) const
{
    static const QStringList tasinanYollar{u"/ortak/merhaba"_s, u"/ortak/eslestir-basla"_s,
                                           u"/ortak/eslestir"_s, u"/ortak/istek"_s};
    if (auto ret = ortakKabul(cagrilar_, id))
        return ret;
    if (!tasinanYollar.contains(cerceve[u"yol"].metinDegeri().value_or(QString())))
        return YerelYanit::hata(400, u"ORTAK_YOL"_s, u"Bu yol bulut üzerinden taşınmaz."_s);
    return govdeKabul(cerceve);
}

} // namespace kovenar::altyapi
