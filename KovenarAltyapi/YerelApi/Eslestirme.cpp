#include "KovenarAltyapi/YerelApi/Eslestirme.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QRegularExpression>

namespace kovenar::altyapi {

namespace {

constexpr std::chrono::seconds pencere(600);
constexpr std::size_t enCokIstek = 5;
constexpr std::size_t kilitleyenRet = 3;
constexpr int enUzunAd = 80;

void eskileriSil(std::vector<SaatPortu::An>& anlar, SaatPortu::An simdi)
{
    std::erase_if(anlar, [simdi](SaatPortu::An an) { return simdi - an >= pencere; });
}

YerelYanit cokDeneme()
{
    return YerelYanit::hata(
        429, u"ESLESME_COK_DENEME"_s,
        u"Çok fazla eşleştirme denemesi yapıldı. Lütfen 10 dakika sonra tekrar deneyin."_s);
}

YerelYanit kullanilamiyor(const QString& ileti)
{
    return YerelYanit::hata(503, u"ESLESME_KULLANILAMIYOR"_s, ileti);
}

} // namespace

Eslestirme::Eslestirme(EslesmeDeposu& depo, OnayPortu* onay, KokenKurallari kokenler, UygulamaKimligi kimlik,
                       SaatPortu& saat, qint64 zamanAsimi)
    : depo_(depo)
    , onay_(onay)
    , kokenler_(std::move(kokenler))
    , kimlik_(std::move(kimlik))
    , saat_(saat)
    , zamanAsimi_(zamanAsimi)
{}

Gorev<YerelYanit> Eslestirme::iste(EslesmeTuru tur, HTTPIstegi istek)
{
    if (auto ret = kokenDenetle(tur, istek))
        co_return *ret;
    const auto simdi = saat_.simdi();
    if (kilitBitis_ && simdi < *kilitBitis_)
        co_return cokDeneme();
    auto talep = talepCoz(tur, istek.govde);
    if (!talep)
        co_return YerelYanit::hata(
            400, u"ESLESME_GECERSIZ"_s,
            tur == EslesmeTuru::uygulama
                ? uR"(Eşleştirme isteği geçersiz. Gövdesi şöyle olmalı: {"kod": "altı rakam", "ad": "uygulamanın adı", "tur": "mcp"})"_s
                : u"Eşleştirme isteği geçersiz. Paneli yenileyip eşleştirmeyi yeniden başlatın."_s);
    if (!onay_)
        co_return kullanilamiyor(
            u"Araç şu an onay penceresi gösteremiyor. Aracı kapatıp yeniden açın ve tekrar deneyin."_s);
    if (bekleyenVar_)
        co_return YerelYanit::hata(
            409, u"ESLESME_SURUYOR"_s,
            u"Araçta zaten onay bekleyen bir eşleştirme var. Önce açık pencereyi yanıtlayın."_s);
    if (denemeSay(simdi))
        co_return cokDeneme();

    if (tur == EslesmeTuru::uygulama && !talep->ad)
        talep->ad = u"Uygulama"_s;
    bekleyenVar_ = true;
    OnaySonucu sonuc;
    {
        const auto bitince = qScopeGuard([this] { bekleyenVar_ = false; });
        sonuc = co_await onayBekle({tur, talep->kod, istek.baslik(u"origin"_s), talep->ad});
    }
    co_return sonucYaniti(sonuc, tur, talep->ad.value_or(u"Uygulama"_s));
}

std::optional<YerelYanit> Eslestirme::kokenDenetle(EslesmeTuru tur, const HTTPIstegi& istek) const
{
    const auto origin = istek.baslik(u"origin"_s);
    if (tur == EslesmeTuru::tarayici) {
        if (origin && kokenler_.corsKokenleri.contains(*origin))
            return std::nullopt;
        return YerelYanit::hata(403, u"YASAK"_s, u"İzin verilmeyen site."_s);
    }
    if (!origin && !istek.baslik(u"sec-fetch-site"_s))
        return std::nullopt;
    return YerelYanit::hata(
        403, u"YASAK"_s,
        u"Bu eşleştirme yalnız bu bilgisayardaki uygulamalar içindir; tarayıcıdan yapılamaz."_s);
}

std::optional<Eslestirme::Talep> Eslestirme::talepCoz(EslesmeTuru tur, const GovdeDurumu& govde)
{
    if (govde.tur != GovdeDurumu::Tur::veri)
        return std::nullopt;
    const auto cozulen = GovdeCozucu::coz(govde.bayt);
    const auto* deger = std::get_if<JSONDegeri>(&cozulen);
    if (!deger)
        return std::nullopt;
    static const QRegularExpression kodDeseni(u"\\A[0-9]{6}\\z"_s);
    const auto kod = (*deger)[u"kod"].metinDegeri();
    if (!kod || !kodDeseni.match(*kod).hasMatch())
        return std::nullopt;
    const auto& adDegeri = (*deger)[u"ad"];
    const auto ad = adDegeri.metinDegeri();
    if (!adDegeri.nullMu() && (!ad || gorunurUzunluk(*ad) > enUzunAd))
        return std::nullopt;
    if (tur == EslesmeTuru::uygulama && (*deger)[u"tur"].metinDegeri() != u"mcp"_s)
        return std::nullopt;
    const auto temiz = ad ? adTemizle(*ad) : QString();
    return Talep{*kod, temiz.isEmpty() ? std::nullopt : std::optional(temiz)};
}

QString Eslestirme::adTemizle(QString ad)
{
    static const QRegularExpression denetim(u"[\\x{0}-\\x{1F}\\x{7F}-\\x{9F}\\x{2028}\\x{2029}]+"_s);
    // Direction marks, too, would let the name change the question around it.
    static const QRegularExpression bicim(uR"(\p{Cf})"_s);
    return ad.remove(bicim).replace(denetim, u" "_s).simplified();
}

bool Eslestirme::denemeSay(SaatPortu::An simdi)
{
    eskileriSil(istekler_, simdi);
    if (istekler_.size() >= enCokIstek) {
        kilitBitis_ = simdi + pencere;
        return true;
    }
    istekler_.push_back(simdi);
    return false;
}

Gorev<Eslestirme::OnaySonucu> Eslestirme::onayBekle(EslesmeTalebi talep)
{
    try {
        const auto ilk =
            co_await ilkBiten(onay_->onayIste(std::move(talep)), saat_.uykudaDaBekle(zamanAsimi_));
        if ((co_await iptalBayragi()).kurulu())
            co_return OnaySonucu::istemciAyrildi;
        if (ilk.index() == 1)
            co_return OnaySonucu::zamanAsimi;
        co_return std::get<0>(ilk) ? OnaySonucu::onay : OnaySonucu::ret;
    } catch (const IptalEdildi&) {
        co_return OnaySonucu::istemciAyrildi;
    } catch (const std::exception&) {
        co_return OnaySonucu::hata;
    }
}

YerelYanit Eslestirme::sonucYaniti(OnaySonucu sonuc, EslesmeTuru tur, const QString& ad)
{
    switch (sonuc) {
    case OnaySonucu::onay:
        return tur == EslesmeTuru::uygulama ? uygulamaTamamla(ad) : tarayiciTamamla();
    case OnaySonucu::ret:
        retKaydet();
        return YerelYanit::hata(403, u"ESLESME_REDDEDILDI"_s, u"Eşleştirme araçta reddedildi."_s);
    case OnaySonucu::hata:
        return kullanilamiyor(
            u"Araç onay penceresini gösteremedi. Aracı kapatıp yeniden açın ve tekrar deneyin."_s);
    case OnaySonucu::zamanAsimi:
    case OnaySonucu::istemciAyrildi:
        break;
    }
    return YerelYanit::hata(408, u"ESLESME_ZAMAN_ASIMI"_s,
                            u"Eşleştirme araçta zamanında onaylanmadı. Panelden yeniden başlatın."_s);
}

void Eslestirme::retKaydet()
{
    const auto simdi = saat_.simdi();
    eskileriSil(retler_, simdi);
    retler_.push_back(simdi);
    if (retler_.size() >= kilitleyenRet)
        kilitBitis_ = simdi + pencere;
}

YerelYanit Eslestirme::uygulamaTamamla(const QString& ad)
{
    try {
        return YerelYanit::tamam(JSONDegeri::Nesne{
            {u"ok"_s, true},
            {u"anahtar"_s, depo_.mcpUret(ad)},
            {u"kapsam"_s, u"mcp"_s},
            {u"arac"_s, JSONDegeri::Nesne{{u"ad"_s, u"Kovenar"_s}, {u"surum"_s, kimlik_.surum}}}});
    } catch (const std::exception&) {
        return kullanilamiyor(
            u"Bu bilgisayarda şifreli saklama kullanılamıyor; uygulama bağlantısı kurulamadı."_s);
    }
}

YerelYanit Eslestirme::tarayiciTamamla()
{
    try {
        depo_.yapildiIsaretle();
    } catch (const std::exception&) {
        return kullanilamiyor(
            u"Eşleştirme kaydedilemedi (disk alanı / klasör izni). Sorunu giderip tekrar deneyin."_s);
    }
    return YerelYanit::tamam(JSONDegeri::Nesne{{u"ok"_s, true}, {u"anahtar"_s, depo_.tarayiciAnahtari()}});
}

} // namespace kovenar::altyapi
