/*
 * Holds the shared and default behaviour of the ports. The vault's text calls wrap its byte calls
 * in UTF-8, and a request for one document goes through the module's own isle. What a module need
 * not offer does nothing, answers with empty fields or, for opening UETS notices, fails with a 501
 * error.
 */
#include "KovenarAlan/Portlar.h"

#include "KovenarAlan/Tebligat/Uets.h"
#include "KovenarAlan/Tebligat/UetsParcaIcerigi.h"

namespace kovenar {

namespace {

KovenarHatasi uetsDesteklenmiyor()
{
    return {u"UETS_DESTEKLENMIYOR"_s, u"Bu UETS bağlantısı tebligat açmayı desteklemiyor."_s, 501};
}

} // namespace

std::optional<QString> KasaPortu::metinOku(const QString& hesap)
{
    // An empty stored text comes back as an empty string, so it stays distinct from nothing
    // stored.
    const auto veri = oku(hesap);
    if (!veri)
        return std::nullopt;
    return QString::fromUtf8(*veri);
}

void KasaPortu::metinYaz(const QString& metin, const QString& hesap)
{
    yaz(metin.toUtf8(), hesap);
}

KovenarHatasi hazirDegil()
{
    return {HataKodlari::hazirDegil, u"Bu özellik bu sürümde hazır değil."_s, 501};
}

Gorev<BelgeliYanit> UyapIstemciPortu::belgeIste(JSONDegeri govde, IstekBaglami baglam)
{
    // The YerelYanit from isle becomes a BelgeliYanit in the co_return. A port that can hand over
    // bytes overrides this.
    co_return co_await isle(UyapIslemi::belge, std::move(govde), std::move(baglam));
}

Gorev<BelgeliYanit> VatandasPortu::belgeIste(JSONDegeri govde, IstekBaglami baglam)
{
    co_return co_await isle(VatandasIslemi::evrak, std::move(govde), std::move(baglam));
}

Gorev<SaglikAlanlari> UyapIstemciPortu::saglikAlanlari(bool)
{
    co_return SaglikAlanlari{};
}

Gorev<void> UyapIstemciPortu::oturumuKapat()
{
    co_return;
}

Gorev<SaglikAlanlari> ImzaPortu::saglikAlanlari()
{
    co_return SaglikAlanlari{};
}

Gorev<void> ImzaPortu::kayitliPiniSil()
{
    co_return;
}

Gorev<void> UetsPortu::oturumuKapat()
{
    co_return;
}

Gorev<JSONDegeri> UetsPortu::tebligatDetayi(QString, bool)
{
    throw uetsDesteklenmiyor();
    // Never reached, but it makes the function a coroutine: without it the error would leave the
    // call itself and not the task's body. The same holds for the two below.
    co_return {};
}

Gorev<JSONDegeri> UetsPortu::tebligatDelilleri(QString)
{
    throw uetsDesteklenmiyor();
    co_return {};
}

Gorev<UetsParcaIcerigi> UetsPortu::tebligatParcasi(QString, UetsParcasi)
{
    throw uetsDesteklenmiyor();
    co_return {};
}

Gorev<void> VatandasPortu::oturumuKapat()
{
    co_return;
}

} // namespace kovenar
