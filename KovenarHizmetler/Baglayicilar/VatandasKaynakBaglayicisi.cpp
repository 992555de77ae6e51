/*
 * Gives the screens typed results from the citizen portal: each call sends one request, has the
 * answer checked by `yanitiOku` and parses what is left. `oku` sends GET and `gonder` POST, and
 * both meet in `sor`. Answers that should hold a list are tested for it before parsing, and what
 * `saklananVeri` reads from them goes along with the rows.
 */
#include "KovenarHizmetler/Baglayicilar/VatandasKaynakBaglayicisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::hizmet {

using Nesne = JSONDegeri::Nesne;

namespace {

// What has no list would read as an empty one.
JSONDegeri listeli(const JSONDegeri& yanit, QStringView liste)
{
    // An empty array passes, as a person may have no files. A missing key or a value of another
    // type throws.
    if (!yanit[liste].diziDegeri())
        throw yanitOkunamadi();
    return yanit;
}

VatandasDosyaListesi dosyaListesi(const JSONDegeri& yanit)
{
    auto liste = VatandasDosyaListesi::coz(listeli(yanit, u"dosyalar"));
    liste.saklanan = saklananVeri(yanit);
    return liste;
}

} // namespace

Gorev<VatandasOturumu> VatandasKaynakBaglayicisi::oturum()
{
    co_return VatandasOturumu::coz(co_await oku(VatandasIslemi::oturum));
}

Gorev<VatandasOturumu> VatandasKaynakBaglayicisi::baglan()
{
    co_return VatandasOturumu::coz(co_await gonder(VatandasIslemi::baglan));
}

Gorev<VatandasOturumu> VatandasKaynakBaglayicisi::cikis()
{
    co_return VatandasOturumu::coz(co_await gonder(VatandasIslemi::cikis));
}

Gorev<VatandasDosyaListesi> VatandasKaynakBaglayicisi::dosyalar()
{
    co_return dosyaListesi(co_await oku(VatandasIslemi::dosyalar));
}

// Parsed just like `dosyalar`; only the route and the method differ.
Gorev<VatandasDosyaListesi> VatandasKaynakBaglayicisi::yenile()
{
    co_return dosyaListesi(co_await gonder(VatandasIslemi::yenile));
}

Gorev<VatandasEvrakListesi> VatandasKaynakBaglayicisi::evraklar(QString dosyaId)
{
    const auto yanit = co_await gonder(VatandasIslemi::evraklar, Nesne{{u"dosyaId"_s, dosyaId}});
    // `listeli` returns the whole answer, so the array is taken out of it again.
    co_return {nesneDizisi<VatandasEvraki>(listeli(yanit, u"evraklar")[u"evraklar"]), saklananVeri(yanit)};
}

Gorev<VatandasBelgesi> VatandasKaynakBaglayicisi::evrak(QString dosyaId, QString evrakId, QString ad)
{
    const auto yanit =
        co_await gonder(VatandasIslemi::evrak, Nesne{{u"dosyaId"_s, dosyaId}, {u"evrakId"_s, evrakId}});
    // `ad` was not sent to the portal; it is only given to the parser. Both values are captured by
    // copy, so the background work leans on nothing in this coroutine. A failed parse comes back
    // as an empty optional and is thrown from here.
    const auto belge = co_await arkaPlanda([yanit, ad] { return VatandasBelgesi::coz(yanit, ad); });
    if (!belge)
        throw yanitOkunamadi();
    co_return *belge;
}

Gorev<JSONDegeri> VatandasKaynakBaglayicisi::oku(VatandasIslemi islem)
{
    return sor(u"GET"_s, islem, {});
}

Gorev<JSONDegeri> VatandasKaynakBaglayicisi::gonder(VatandasIslemi islem, Nesne govde)
{
    return sor(u"POST"_s, islem, std::move(govde));
}

// By value throughout, because `oku` and `gonder` return before this coroutine needs to be done
// with its arguments.
Gorev<JSONDegeri> VatandasKaynakBaglayicisi::sor(QString yontem, VatandasIslemi islem, Nesne govde)
{
    co_return yanitiOku(co_await port_.isle(islem, govde, kaynakBaglami(yontem, hamDeger(islem))));
}

} // namespace kovenar::hizmet
