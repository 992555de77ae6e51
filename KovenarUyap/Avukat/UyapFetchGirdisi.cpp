#include "KovenarUyap/Avukat/UyapFetchGirdisi.h"

#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarAlan/YerelApi/Islemler.h"

#include <cmath>
#include <limits>

namespace kovenar::uyap {

namespace {

// A number of any size, cut to what 64 bits hold.
qint64 tamsayi(const UyapJSON& deger)
{
    if (const auto tam = deger.tamsayiDegeri())
        return *tam;
    const double sayi = deger.sayiDegeri().value_or(0);
    if (std::isnan(sayi))
        return 0;
    if (std::abs(sayi) < 9e18)
        return qint64(sayi);
    return sayi > 0 ? std::numeric_limits<qint64>::max() : std::numeric_limits<qint64>::min();
}

CokParcaliAlan cokParcaliAlan(const QString& ad, const UyapJSON& deger)
{
    const auto base64 = deger[u"base64"].metinDegeri();
    if (!base64)
        return {ad, deger.metinHali(), {}, {}, {}};
    return {ad,
            {},
            base64,
            deger[u"name"].metinDegeri().value_or(ad),
            deger[u"mimeType"].metinDegeri().value_or(u"application/octet-stream"_s)};
}

UyapJSON::Nesne hatali(UyapJSON::Nesne yanit, const std::optional<UyapHataSinifi>& hata)
{
    if (hata)
        yanit.ayarla(u"uyapHata"_s, hata->json());
    return yanit;
}

} // namespace

UyapFetchGirdisi::UyapFetchGirdisi(std::optional<QString> yol, const QString& yontem,
                                   std::optional<UyapJSON> govde, std::optional<QString> refererYolu,
                                   bool yazmaIstegi)
    : path(std::move(yol))
    , method(yontem.toUpper())
    , body(std::move(govde))
    , referer(std::move(refererYolu))
    , yazma(yazmaIstegi)
    , okur(!yazmaIstegi)
{}

UyapFetchGirdisi::UyapFetchGirdisi(const UyapJSON& govde, const YerelIstek& istek,
                                   const UyapSiniflama::OkumaYolu& okumaYolu)
    : UyapFetchGirdisi(govde[u"path"].metinDegeri(), govde[u"method"].metinDegeri().value_or(u"GET"_s), {},
                       govde[u"referer"].metinDegeri(), govde[u"yazma"].mantiksalDegeri().value_or(false))
{
    if (const UyapJSON* icerik = govde.uye(u"body"))
        body = *icerik;
    if (const auto* alanlar = govde[u"multipart"].nesneDegeri())
        multipart = *alanlar;
    okur = !UyapSiniflama::degistirebilir(hamDeger(UyapIslemi::fetch), govde, okumaYolu);
    zamanAsimiMs = tamsayi(govde[u"zamanAsimiMs"]);
    sonGecerlilik = tamsayi(govde[u"sonGecerlilik"]);
    isteyen(istek);
}

UyapFetchGirdisi& UyapFetchGirdisi::isteyen(const YerelIstek& istek)
{
    kapsam = istek.kapsam;
    istemciAyrildi = istek.istemciAyrildi;
    return *this;
}

bool UyapFetchGirdisi::yazmaMi() const
{
    if (yazma || multipart || (method != "GET"_L1 && method != "POST"_L1))
        return true;
    return method == "POST"_L1 && UyapSiniflama::yazmaMi(path.value_or(QString()));
}

SayfaIstegi::Alanlar cokParcaliAlanlar(const UyapJSON::Nesne& alanlar)
{
    SayfaIstegi::Alanlar sonuc;
    for (const auto& [ad, deger] : alanlar)
        sonuc.push_back(cokParcaliAlan(ad, deger));
    return sonuc;
}

bool UyapHamYanit::basarili() const
{
    return json && !uyapHata && status >= 200 && status <= 299 && !YanitBicimi::hata(*json);
}

UyapJSON UyapHamYanit::hamJSON() const
{
    UyapJSON::Nesne yanit{{u"status"_s, status}, {u"json"_s, json.value_or(UyapJSON())}};
    if (text)
        yanit.ayarla(u"text"_s, *text);
    if (expired)
        yanit.ayarla(u"expired"_s, true);
    return hatali(yanit, uyapHata);
}

UyapJSON UyapHamYanit::yanitJSON() const
{
    if (json) {
        UyapJSON::Nesne yanit{{u"ok"_s, true}, {u"data"_s, *json}};
        if (status >= 400)
            yanit.ayarla(u"status"_s, status);
        return hatali(yanit, uyapHata);
    }
    return hatali({{u"ok"_s, false},
                   {u"expired"_s, expired},
                   {u"status"_s, status},
                   {u"raw"_s, UyapJSON::metinYaDaNull(text)}},
                  uyapHata);
}

} // namespace kovenar::uyap
