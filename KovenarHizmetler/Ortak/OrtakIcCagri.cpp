/*
 * Resolves a client's path in the endpoint table and hands the call to the portal port or the
 * signing port, marked as internal. cagir runs it in a scope that ends when the ports are
 * exchanged, and rewords one answer on the way back. What fits neither port gets a 403, an unknown
 * path a 404.
 */
#include "KovenarHizmetler/Ortak/OrtakIcCagri.h"

#include "KovenarAltyapi/YerelApi/UcTablosu.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::hizmet {

namespace {

// The owner's PIN is hers to store; a colleague could only look for one to type.
void pinYokuAcikla(YerelYanit& yanit)
{
    if (yanit.govde && (*yanit.govde)[u"code"].metinDegeri() == "NO_PIN"_L1)
        yanit.govde->ayarla(u"error"_s,
                            u"İstasyonda kayıtlı PIN yok; işlem yapılmadı. Kart sahibi avukat, kartın takılı "
                            u"olduğu bilgisayarda e-İmza sayfasından PIN'ini kaydetmeli."_s);
}

} // namespace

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
    YerelYanit yanit = co_await kapsam_->yurut(calistir(hedef, yontem, std::move(govde), arkaPlan));
    pinYokuAcikla(yanit);
    co_return yanit;
}

Gorev<YerelYanit> OrtakIcCagri::calistir(QString hedef, QString yontem, JSONDegeri govde, bool arkaPlan)
{
    // The target "/x?a=b+c" gives the path "/x" and the query text "a=b c". Plus signs are
    // replaced before decoding, so an encoded "%2B" is not taken for a space. With ortakIc set,
    // iletilirMi refuses to hand the call on.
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
        // The routes that manage the sharing are signing operations too, so the type test alone
        // would let a client close the station. Their path prefix sends them on to the 403.
        if (const auto* islem = std::get_if<ImzaIslemi>(&uc->hedef);
            islem && imza_ && !baglam.yol.startsWith(u"/ortak/"))
            co_return co_await imza_->isle(*islem, std::move(govde), baglam);
        co_return yasak();
    } catch (const KovenarHatasi& hata) {
        co_return YerelYanit{hata.httpDurum, imza::JsonDeger(imza::ortakHataUyeleri(hata)).jsonDegeri()};
    }
}

} // namespace kovenar::hizmet
