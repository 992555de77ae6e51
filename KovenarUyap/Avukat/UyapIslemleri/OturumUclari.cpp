#include "KovenarTemel/Http/HTTPIletisi.h"
#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"

namespace kovenar::uyap {

namespace {

using namespace PortalIstegi;
using Nesne = UyapJSON::Nesne;

// --- The session

Gorev<UyapJSON> yakalananlar(UyapCagrisi c)
{
    co_return Nesne{{u"captured"_s, c.avukat.yakalanan()}};
}

Gorev<UyapJSON> baglan(UyapCagrisi c)
{
    c.avukat.otoBaglanSifirla();
    return c.avukat.baglan();
}

Gorev<UyapJSON> eimzaIleGiris(UyapCagrisi c)
{
    c.avukat.otoBaglanSifirla();
    const auto pin = c.pin();
    if (!pin)
        throw UyapHatasi(u"NO_PIN"_s, u"PIN gerekli."_s);
    co_await c.avukat.korumaliGiris(pin);
    co_return Nesne{{u"status"_s, hamDeger(UyapOturumDurumu::bagli)}};
}

Gorev<UyapJSON> mobilImzaIleGiris(UyapCagrisi c)
{
    c.avukat.otoBaglanSifirla();
    co_return sunulmuyor(u"Mobil imza ile giriş bu sürümde yok; UYAP penceresini açıp oradan girin."_s);
}

// --- The recipe

Gorev<UyapJSON> tarif(UyapCagrisi c)
{
    const UyapYaniti yanit = c.avukat.tarifYukle(c.govde, c.istek.kapsam);
    if (yanit.durum != 200)
        throw UyapHatasi(yanit.govde[u"code"].metinDegeri(), yanit.govde[u"error"].metinHali());
    co_return yanit.govde;
}

Gorev<UyapJSON> tarifDurum(UyapCagrisi c)
{
    co_return c.avukat.tarifDurumu();
}

// --- The response cache

const Nesne tamam{{u"ok"_s, true}};

Gorev<UyapJSON> onbellekDurum(UyapCagrisi c)
{
    co_return c.avukat.onbellek().ozet().birlestir(tamam);
}

Gorev<UyapJSON> onbellekOku(UyapCagrisi c)
{
    const auto kayit = c.avukat.onbellek().oku(metin(c.govde, u"birim", {}), metin(c.govde, u"dosyaNo", {}),
                                               metin(c.govde, u"tur", {}));
    co_return kayit ? onbellekYaniti(*kayit)
                    : Nesne{{u"ok"_s, true}, {u"data"_s, nullptr}, {u"onbellek"_s, false}};
}

Gorev<UyapJSON> onbellekTemizle(UyapCagrisi c)
{
    co_await c.avukat.onbellek().temizle();
    co_return tamam;
}

Gorev<UyapJSON> onbellekSenkron(UyapCagrisi c)
{
    co_await c.avukat.onbellek().kaydet();
    co_return tamam;
}

// --- The portal, as the caller words it

// A list that comes for the case that was selected last.
bool secileninListesiMi(const UcTarifi& tarif, const QString& yol)
{
    const QStringList listeler{u"taraflar"_s, u"borcluList"_s, u"evrakListeSayfa"_s, u"safahat"_s};
    return std::ranges::any_of(listeler, [&](const QString& anahtar) {
        return tarif.ep.contains(anahtar) && yalinYol(tarif.ep[anahtar]) == yalinYol(yol);
    });
}

Gorev<UyapJSON> gecir(UyapCagrisi c)
{
    const auto okumaYolu = std::bind_front(&UcTarifi::yalnizOkur, &c.avukat.tarif());
    UyapFetchGirdisi girdi(c.govde, c.istek, okumaYolu);
    const UyapJSON govde = girdi.body.value_or(UyapJSON());
    if (govde[u"dosyaId"].jsDogru() && secileninListesiMi(c.avukat.tarif(), girdi.path.value_or(QString()))) {
        // Somebody else's request may have come between the caller's selection and this.
        co_await sirayiTut(c);
        if (c.avukat.baskaDosyaSecili(govde[u"dosyaId"])) {
            c.govde = govde;
            co_return (co_await secipListele(std::move(c), std::move(girdi), true)).hamJSON();
        }
    }
    co_return (co_await iste(c, std::move(girdi))).hamJSON();
}

Gorev<UyapJSON> belge(UyapCagrisi c)
{
    return c.avukat.belge(c.govde[u"evrakId"].esnekMetin(), c.govde[u"dosyaId"].esnekMetin(),
                          c.govde[u"format"].metinDegeri(), c.istek.istemciAyrildi);
}

} // namespace

UyapUclari::Tablo UyapUclari::oturum()
{
    using C = UyapCagrisi;
    constexpr auto get = "GET"_L1;
    constexpr auto post = "POST"_L1;
    return {{get, UyapIslemi::oturum, [](C c) { return c.avukat.oturumDurumu(true); }},
            {get, UyapIslemi::yakalananlar, yakalananlar},
            {post, UyapIslemi::baglan, baglan},
            {post, UyapIslemi::eimzaIleGiris, eimzaIleGiris},
            {post, UyapIslemi::mobilImzaIleGiris, mobilImzaIleGiris},
            {post, UyapIslemi::baglantiyiKes, [](C c) { return c.avukat.kes(); }},
            {post, UyapIslemi::otoBaglan, [](C c) { return c.avukat.otoBaglan(); }},
            {post, UyapIslemi::tarif, tarif},
            {get, UyapIslemi::tarifDurum, tarifDurum},
            {get, UyapIslemi::onbellekDurum, onbellekDurum},
            {post, UyapIslemi::onbellekOku, onbellekOku},
            {post, UyapIslemi::onbellekTemizle, onbellekTemizle},
            {post, UyapIslemi::onbellekSenkron, onbellekSenkron},
            {post, UyapIslemi::fetch, gecir},
            {post, UyapIslemi::belge, belge}};
}

} // namespace kovenar::uyap
