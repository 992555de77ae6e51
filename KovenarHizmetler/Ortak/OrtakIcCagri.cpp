#include "KovenarHizmetler/Ortak/OrtakIcCagri.h"

#include "KovenarAltyapi/YerelApi/UcTablosu.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::hizmet {

YerelYanit OrtakIcCagri::yasak()
{
    return YerelYanit::hata(403, u"YASAK"_s, u"İzin verilmeyen çağrı."_s);
}

void OrtakIcCagri::portlariAyarla(UyapIstemciPortu* uyap, ImzaPortu* imza)
{
    uyap_ = uyap;
    imza_ = imza;
    kapsam_.emplace();
}

Gorev<YerelYanit> OrtakIcCagri::cagir(QString hedef, QString yontem, JSONDegeri govde, bool arkaPlan)
{
    co_return co_await kapsam_->yurut(calistir(hedef, yontem, std::move(govde), arkaPlan));
}

Gorev<YerelYanit> OrtakIcCagri::calistir(QString hedef, QString yontem, JSONDegeri govde, bool arkaPlan)
{
    const IstekBaglami baglam{.yontem = yontem,
                              .yol = hedef.section(u'?', 0, 0),
                              .sorgu = sorguCoz(hedef.section(u'?', 1).replace(u'+', u' ')),
                              .kimlik = KimlikTuru::tarayici,
                              .arkaPlan = arkaPlan,
                              .ortakIc = true};
    const altyapi::Uc* uc = altyapi::UcTablosu::bul(baglam.yontem, baglam.yol);
    if (!uc)
        co_return YerelYanit{404, JSONDegeri::Nesne{{u"error"_s, u"Bilinmeyen uç."_s}}};
    if (govde.nullMu())
        govde = JSONDegeri::Nesne{};
    try {
        if (const auto* islem = std::get_if<UyapIslemi>(&uc->hedef); islem && uyap_)
            co_return co_await uyap_->isle(*islem, std::move(govde), baglam);
        if (const auto* islem = std::get_if<ImzaIslemi>(&uc->hedef);
            islem && imza_ && !baglam.yol.startsWith(u"/ortak/"))
            co_return co_await imza_->isle(*islem, std::move(govde), baglam);
        co_return yasak();
    } catch (const IptalEdildi&) {
        throw;
    } catch (const KovenarHatasi& hata) {
        co_return YerelYanit{hata.httpDurum, imza::JsonDeger(imza::ortakHataUyeleri(hata)).jsonDegeri()};
    } catch (const std::exception&) {
        co_return YerelYanit::hata(500, u"INTERNAL"_s, u"Beklenmeyen bir hata oluştu."_s);
    }
}

} // namespace kovenar::hizmet
