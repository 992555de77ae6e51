#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"

namespace kovenar::uyap {

namespace {

using namespace PortalIstegi;
using Nesne = UyapJSON::Nesne;
using Dizi = UyapJSON::Dizi;

const QString dosyaTuru = u"application/octet-stream"_s;
// A large upload must not end as uncertain.
constexpr qint64 yuklemeSuresiMs = 240'000;
// A portal that doesn't answer would keep the lawyer from her signature for minutes.
constexpr qint64 sahipSorusuSuresiMs = 20'000;

UyapJSON ret(const QString& neden)
{
    return hataYaniti(neden).birlestir({{u"error"_s, neden}});
}

void yalnizKullanici(const YerelIstek& istek)
{
    if (istek.kapsam == YerelIstek::Kapsam::mcp)
        throw UyapHatalari::mcpYazmaYasak();
}

// --- Signing. Large documents are coded beside the main thread.

Gorev<UyapJSON> imzala(UyapCagrisi c)
{
    yalnizKullanici(c.istek);
    auto pin = c.pin();
    // Her card may be exchanged before the portal has told whose the session is.
    if (pin && c.avukat.sahibiBeklenir())
        pin = co_await c.avukat.kartaBagla(*pin);
    const QString metin = c.govde[u"icerikB64"].metinDegeri().value_or(QString());
    const auto icerik = co_await arkaPlanda([metin] { return base64Coz(metin); });
    if (!icerik || icerik->isEmpty())
        co_return ret(u"icerikB64 gerekli."_s);
    const Sahip sahip = co_await c.avukat.oturumSahibi(sahipSorusuSuresiMs);
    const QByteArray udf = co_await c.belgeImza.imzala(*icerik, pin, sahip, !c.istek.meslektasin());
    co_return co_await arkaPlanda([udf] {
        return UyapJSON(
            Nesne{{u"ok"_s, true}, {u"udfB64"_s, base64Yaz(udf)}, {u"imzaBoyutu"_s, udfImzaBoyutu(udf)}});
    });
}

// --- Filing

// What speaks against sending these files.
std::optional<QString> kusur(const UyapJSON& udf, const Dizi& ekler)
{
    const auto veri = base64Coz(udf.metinDegeri().value_or(QString()));
    if (!veri || udfImzaBoyutu(*veri) == 0)
        return u"Belge e-imzalı değil."_s;
    const bool okunur = std::all_of(ekler.begin(), ekler.end(), [](const UyapJSON& ek) {
        const auto metin = ek[u"base64"].metinDegeri();
        return metin && base64Coz(*metin);
    });
    return okunur ? std::nullopt : std::optional(u"Ek okunamadı."_s);
}

Nesne gonderimAlanlari(const UyapJSON& govde)
{
    Nesne alanlar;
    for (const QStringView ad : {u"dosyaId", u"birimId", u"birimAdi", u"dosyaNo", u"evrakTipi", u"dosyaTur",
                                 u"dosyaTurKod", u"turKodu"}) {
        if (const UyapJSON* uye = govde.uye(ad))
            alanlar.ayarla(ad.toString(), uye->metinHali());
    }
    alanlar.ayarla(
        u"file_1"_s,
        Nesne{{u"name"_s, govde[u"dosyaAdi"]}, {u"mimeType"_s, dosyaTuru}, {u"base64"_s, govde[u"udfB64"]}});
    int no = 2;
    for (const UyapJSON& ek : govde[u"ekler"].dizi()) {
        alanlar.ayarla(
            u"file_%1"_s.arg(no++),
            Nesne{{u"name"_s, ek[u"ad"]}, {u"mimeType"_s, ek[u"tur"]}, {u"base64"_s, ek[u"base64"]}});
    }
    return alanlar;
}

Gorev<UyapJSON> gonder(UyapCagrisi c)
{
    yalnizKullanici(c.istek);
    if (!onayVar(c))
        co_return onayGerekliYaniti();
    const UyapJSON udf = c.govde[u"udfB64"];
    if (!c.govde[u"dosyaId"].jsDogru() || !c.govde[u"turKodu"].jsDogru() || !udf.jsDogru())
        co_return ret(u"dosyaId, turKodu ve udfB64 gerekli."_s);
    const Dizi ekler = c.govde[u"ekler"].dizi();
    if (const auto neden = co_await arkaPlanda([udf, ekler] { return kusur(udf, ekler); }))
        co_return ret(*neden);

    UyapFetchGirdisi girdi(c.avukat.tarif().yol(u"evrakGonder"_s), u"POST"_s, {}, u"/dosya-sorgulama"_s,
                           true);
    girdi.multipart = gonderimAlanlari(c.govde);
    girdi.zamanAsimiMs = yuklemeSuresiMs;
    girdi.sonGecerlilik = c.govde[u"sonGecerlilik"].tamsayiDegeri().value_or(0);
    girdi.isteyen(c.istek);
    const UyapJSON yanit =
        (co_await iste(c, std::move(girdi))).yanitJSON().birlestir({{u"oturum"_s, c.oturum}});
    const UyapJSON& veri = yanit[u"data"];
    const bool yapildi = yazmaHukmu(YerelYanit::tamam(yanit)) == YazmaHukmu::yapildi;
    if (yapildi && veri[u"success"] == UyapJSON(true))
        co_return yanit;
    // Only the portal's own word that it has taken the document is one, and a bare "false" is no refusal.
    const bool sozsuz = yapildi || veri == UyapJSON(false);
    co_return yanit.birlestir(sozsuz ? Nesne{{u"ok"_s, false}, {u"belirsiz"_s, true}}
                                     : Nesne{{u"ok"_s, false}});
}

Gorev<UyapJSON> hazirlanmaz(UyapCagrisi)
{
    co_return sunulmuyor();
}

} // namespace

UyapUclari::Tablo UyapUclari::evrak()
{
    constexpr auto post = "POST"_L1;
    return {
        {post, UyapIslemi::evrakImzala, imzala},         {post, UyapIslemi::evrakGonder, gonder},
        {post, UyapIslemi::evrakHazirla, hazirlanmaz},   {post, UyapIslemi::takipTalebiOlustur, hazirlanmaz},
        {post, UyapIslemi::mtsTakipTalebi, hazirlanmaz}, {post, UyapIslemi::talepEvrakiOlustur, hazirlanmaz}};
}

} // namespace kovenar::uyap
