#include "KovenarImza/Hizmet/ImzaYanitlari.h"

namespace kovenar::imza {

namespace {

template <class X>
std::optional<JSONDegeri> varsa(const std::optional<X>& kayit)
{
    return kayit ? std::optional(kayit->jsonDegeri()) : std::nullopt;
}

template <class X>
JSONDegeri liste(const QList<X>& kayitlar)
{
    JSONDegeri::Dizi dizi;
    for (const X& kayit : kayitlar)
        dizi.append(kayit.jsonDegeri());
    return dizi;
}

} // namespace

JSONDegeri DetectYaniti::jsonDegeri() const
{
    return JSONDegeri::Nesne{{u"ok"_s, ok}, {u"driver"_s, varsa(driver).value_or(nullptr)}};
}

JSONDegeri DiscoverYaniti::jsonDegeri() const
{
    return JSONDegeri::Nesne{
        {u"ok"_s, ok}, {u"drivers"_s, liste(drivers)}, {u"active"_s, varsa(active).value_or(nullptr)}};
}

JSONDegeri SertifikaListesiYaniti::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar({{u"ok"_s, ok},
                                       {u"driver"_s, varsa(driver)},
                                       {u"certs"_s, certs ? std::optional(liste(*certs)) : std::nullopt},
                                       {u"needLogin"_s, needLogin},
                                       {u"error"_s, error},
                                       {u"code"_s, code},
                                       {u"pinKoruma"_s, pinKoruma},
                                       {u"uyari"_s, uyari}});
}

SerbestImzaYaniti SerbestImzaYaniti::hata(const KovenarHatasi& hata)
{
    return {.error = hata.ileti, .code = hata.kod};
}

JSONDegeri SerbestImzaYaniti::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar({{u"ok"_s, ok},
                                       {u"signatureBase64"_s, signatureBase64},
                                       {u"certBase64"_s, certBase64},
                                       {u"certInfo"_s, varsa(certInfo)},
                                       {u"error"_s, error},
                                       {u"code"_s, code}});
}

CadesYaniti CadesYaniti::hata(const KovenarHatasi& hata)
{
    return {.error = hata.ileti, .code = hata.kod};
}

JSONDegeri CadesYaniti::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar({{u"ok"_s, ok},
                                       {u"cmsBase64"_s, cmsBase64},
                                       {u"size"_s, size},
                                       {u"error"_s, error},
                                       {u"code"_s, code}});
}

JSONDegeri PinDurumuYaniti::jsonDegeri() const
{
    return JSONDegeri::Nesne{{u"var"_s, varMi}, {u"dpapi"_s, dpapi}, {u"koruma"_s, koruma.jsonDegeri()}};
}

JSONDegeri KartDurumuYaniti::jsonDegeri() const
{
    return bayraklar.jsonDegeri().birlestir({{u"koruma"_s, koruma.jsonDegeri()}});
}

BasitYanit BasitYanit::hata(const KovenarHatasi& hata)
{
    return {false, hata.ileti, hata.kod, pinKorumaMi(hata)};
}

JSONDegeri BasitYanit::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar(
        {{u"ok"_s, ok}, {u"error"_s, error}, {u"code"_s, code}, {u"pinKoruma"_s, pinKoruma}});
}

JSONDegeri EsignSaglik::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar({{u"ready"_s, ready}, {u"driver"_s, varsa(driver)}});
}

std::optional<bool> pinKorumaMi(const KovenarHatasi& hata)
{
    return hata.ayrinti.value(u"pinKoruma"_s) == u"true" ? std::optional(true) : std::nullopt;
}

} // namespace kovenar::imza
