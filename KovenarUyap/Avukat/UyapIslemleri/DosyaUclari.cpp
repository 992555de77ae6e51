#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"

namespace kovenar::uyap {

namespace {

using namespace PortalIstegi;
using Nesne = UyapJSON::Nesne;

Gorev<UyapJSON> kullaniciBilgileri(UyapCagrisi c)
{
    const auto yanit = co_await iste(
        c, UyapFetchGirdisi(UcTarifi::kisiselBilgiler, u"POST"_s, UyapJSON(Nesne()), u"/uyap-bilgilerim"_s));
    if (!yanit.json || yanit.status >= 400 || YanitBicimi::hata(*yanit.json))
        co_return Nesne{{u"ok"_s, false}, {u"expired"_s, yanit.expired}, {u"status"_s, yanit.status}};
    co_return Nesne{{u"ok"_s, true}, {u"data"_s, *yanit.json}};
}

Gorev<UyapJSON> secipOku(const UyapCagrisi& c, const QString& anahtar)
{
    return standartYanit(secipListele(c, tarifle(c.avukat, anahtar, secilen(c.govde, {u"dosyaId"}))));
}

Gorev<UyapJSON> yargiBirimleri(UyapCagrisi c)
{
    return standartYanit(iste(
        c, tarifle(c.avukat, u"yargiBirimleri"_s, Nesne{{u"yargiTuru"_s, metin(c.govde, u"yargiTuru")}})));
}

Gorev<UyapJSON> dosyaAra(UyapCagrisi c)
{
    const auto degeri = [&](QStringView ad, int yoksa) {
        const UyapJSON* uye = c.govde.uye(ad);
        return uye ? *uye : UyapJSON(yoksa);
    };
    const bool icra = metin(c.govde, u"yargiTuru") == "2"_L1;
    Nesne govde{{u"dosyaDurumKod"_s, degeri(u"dosyaDurumKod", 0)},
                {u"pageSize"_s, degeri(u"pageSize", 500)},
                {u"pageNumber"_s, degeri(u"pageNumber", 1)},
                {u"birimTuru3"_s, icra ? u"2"_s : u"1"_s}};
    if (const UyapJSON* birim = c.govde.uye(u"birim"))
        govde.ayarla(u"birimTuru2"_s, *birim);
    // The identifiers in the answer are this log-in's, which only the lawyer's own callers write in.
    const Nesne oturum{{u"oturum"_s, c.avukat.oturumImi()},
                       {u"sahip"_s, UyapJSON::metinYaDaNull(c.avukat.oturum().sahip)}};
    const auto yanit = co_await iste(c, tarifle(c.avukat, u"dosyaAra"_s, govde));
    for (const AvukatDosyasi& dosya : AvukatDosyaAyristirici::dosyalar(yanit.json.value_or(UyapJSON())))
        c.avukat.onbellek().dosyayiTani(dosya);
    co_return yanit.yanitJSON().birlestir(c.istek.kapsam == YerelIstek::Kapsam::mcp ? Nesne() : oturum);
}

// The portal gives a file's documents only after the requests that its own page makes first.
Gorev<UyapJSON> evraklar(UyapCagrisi c)
{
    const QString liste = u"evrakListeSayfa"_s;
    const auto yol = [&c](const QString& anahtar) { return c.avukat.tarif().ep.value(anahtar); };
    const QString listeYolu = yol(liste);
    if (listeYolu.isEmpty())
        co_return Nesne{{u"ok"_s, false},
                        {u"code"_s, u"UC_YOK"_s},
                        {u"error"_s, u"Evrak listesi ucu bu sürümün tarifinde yok."_s}};

    const qint64 istenen = c.govde[u"sayfa"].tamsayiDegeri().value_or(1);
    const UyapJSON dosya = secilen(c.govde, {u"dosyaId"});
    const UyapJSON sayfa =
        dosya.birlestir({{u"pageNumber"_s, istenen >= 1 && istenen <= 500 ? istenen : qint64(1)}});
    dosyaGerekli(c);
    co_await sirayiTut(c);
    co_await isindir(c, yol(u"islemTurleri"_s), dosya);
    co_return co_await standartYanit(
        secipListele(std::move(c), UyapFetchGirdisi(listeYolu, u"POST"_s, sayfa), true));
}

const QString safahatTuru = u"safahat"_s;

// Where the portal has the same case, also under its names: the caller may write them in other ways.
std::optional<UyapJSON> saklananSafahat(const UyapCagrisi& c)
{
    const UyapOnbellegi& onbellek = c.avukat.onbellek();
    const QString birim = metin(c.govde, u"birim", {}), dosyaNo = metin(c.govde, u"dosyaNo", {});
    if (birim.isEmpty() || dosyaNo.isEmpty() || c.govde[u"zorla"].jsDogru())
        return std::nullopt;
    QList adlar{std::pair(birim, dosyaNo)};
    if (const auto d = onbellek.taninan(metin(c.govde, u"dosyaId", {})); d && !baskaDosyaMi(c.govde, *d))
        adlar << std::pair(d->birimId, d->dosyaNo) << std::pair(d->birimAdi, d->dosyaNo);
    for (const auto& [yer, no] : std::as_const(adlar)) {
        if (const auto kayit = onbellek.oku(yer, no, safahatTuru))
            return onbellekYaniti(*kayit);
    }
    return std::nullopt;
}

Gorev<UyapJSON> safahat(UyapCagrisi c)
{
    const auto yanit =
        co_await secipListele(c, tarifle(c.avukat, safahatTuru, secilen(c.govde, {u"dosyaId"})));
    UyapOnbellegi& onbellek = c.avukat.onbellek();
    if (const auto d = onbellek.taninan(metin(c.govde, u"dosyaId", {})); d && yanit.basarili()) {
        const bool adiyla = d->birimId.isEmpty() || metin(c.govde, u"birim") == d->birimAdi;
        onbellek.yaz(adiyla ? d->birimAdi : d->birimId, d->dosyaNo, safahatTuru, *yanit.json);
    }
    co_return yanit.yanitJSON().birlestir({{u"onbellek"_s, false}, {u"ts"_s, c.saat.simdiMs()}});
}

// The local body itself goes to the portal.
Gorev<UyapJSON> aynen(const UyapCagrisi& c, const QString& anahtar)
{
    return standartYanit(iste(c, tarifle(c.avukat, anahtar, c.govde)));
}

} // namespace

UyapUclari::Tablo UyapUclari::dosya()
{
    using C = UyapCagrisi;
    constexpr auto get = "GET"_L1;
    constexpr auto post = "POST"_L1;
    return {
        {get, UyapIslemi::kullaniciBilgileri, kullaniciBilgileri},
        {post, UyapIslemi::dosyaAyrinti, [](C c) { return oku(c, u"dosyaAyrinti"_s, {u"dosyaId"}); }},
        {post, UyapIslemi::dosyaTaraflar, [](C c) { return secipOku(c, u"taraflar"_s); }},
        {post, UyapIslemi::dosyaBorclular, [](C c) { return secipOku(c, u"borcluList"_s); }},
        {post, UyapIslemi::dosyaTahsilat, [](C c) { return oku(c, u"tahsilatReddiyat"_s, {u"dosyaId"}); }},
        {post, UyapIslemi::dosyaIslemTurleri, [](C c) { return oku(c, u"islemTurleri"_s, {u"dosyaId"}); }},
        {post, UyapIslemi::evrakTurler, [](C c) { return oku(c, u"islemTurleri"_s, {u"dosyaId"}); }},
        {post, UyapIslemi::dosyaHarcMasraf,
         [](C c) {
             return oku(c, u"harcMasrafHesabi"_s, {u"dosyaId", u"dosyaTurKod"});
         }},
        {post, UyapIslemi::dosyaBirimler, yargiBirimleri},
        {post, UyapIslemi::dosyaAra, dosyaAra},
        {post, UyapIslemi::dosyaDurusmalar,
         [](C c) {
             return oku(c, u"durusmaSorgula"_s, {u"baslangicTarihi", u"bitisTarihi"},
                        u"/durusma-sorgulama"_s);
         }},
        {post, UyapIslemi::dosyaEvraklar, evraklar},
        {post, UyapIslemi::dosyaSafahat, safahat, saklananSafahat},
        {post, UyapIslemi::kisiSorgula, [](C c) { return aynen(c, u"kisiSorgula"_s); }},
        {post, UyapIslemi::kurumSorgula, [](C c) { return aynen(c, u"kurumSorgula"_s); }},
        {get, UyapIslemi::icraIller, [](C c) { return getir(c, u"iller"_s); }},
    };
}

} // namespace kovenar::uyap
