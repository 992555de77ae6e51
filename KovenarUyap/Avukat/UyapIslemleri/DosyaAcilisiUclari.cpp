#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"

namespace kovenar::uyap {

namespace {

using namespace PortalIstegi;
using Nesne = UyapJSON::Nesne;
using Anahtarlar = std::initializer_list<QStringView>;

const QString tamamlanmayanlar = u"/icra-tamamlanmayan-dosyalar"_s;
const QString topluTakip = u"/icra-toplu-takip-ac"_s;
// The portal takes this text where a bank's data could stand.
const QString bos = u"null"_s;
constexpr int icraDosyasi = 35;

Gorev<UyapJSON> yaz(const UyapCagrisi& c, UyapFetchGirdisi girdi)
{
    girdi.yazma = true;
    girdi.isteyen(c.istek);
    return standartYanit(iste(c, std::move(girdi)));
}

Gorev<UyapJSON> formGonder(const UyapCagrisi& c, const QString& yol, Nesne alanlar, const QString& referer)
{
    UyapFetchGirdisi girdi(yol, u"POST"_s, {}, referer);
    girdi.multipart = std::move(alanlar);
    return yaz(c, std::move(girdi));
}

QString jsonMetni(const UyapJSON& govde, QStringView ad)
{
    const UyapJSON* uye = govde.uye(ad);
    return uye ? uye->jsonMetni() : u"[]"_s;
}

// --- Writes

Gorev<UyapJSON> tevzi(UyapCagrisi c)
{
    if (!onayVar(c))
        co_return onayGerekliYaniti();
    const auto* form = c.govde[u"tevziForm"].nesneDegeri();
    if (!form)
        co_return hataYaniti(u"tevziForm gerekli."_s);
    co_return co_await formGonder(c, c.avukat.tarif().yol(u"tevzi"_s), *form, topluTakip);
}

Gorev<UyapJSON> evrakGonder(UyapCagrisi c)
{
    if (!onayVar(c))
        co_return onayGerekliYaniti();
    if (!c.govde[u"dosyaId"].jsDogru())
        co_return hataYaniti(u"dosyaId gerekli."_s);
    Nesne alanlar{{u"dosyaId"_s, c.govde[u"dosyaId"]}, {u"items"_s, jsonMetni(c.govde, u"items")}};
    for (const UyapJSON& dosya : c.govde[u"dosyalar"].dizi())
        alanlar.ayarla(metin(dosya, u"field"), secilen(dosya, {u"name", u"mimeType", u"base64"}));
    co_return co_await formGonder(c, c.avukat.tarif().yol(u"davaAcilisEvrakGonder"_s), alanlar,
                                  tamamlanmayanlar);
}

Gorev<UyapJSON> odeme(UyapCagrisi c)
{
    if (c.govde[u"odemeOnay"].mantiksalDegeri() != true)
        co_return hataYaniti(u"ÖDEME gerçek harç düşürür — ayrı onay (odemeOnay:true) gerekli."_s)
            .birlestir({{u"odemeOnayGerekli"_s, true}});
    const UyapJSON& kisi = c.govde[u"kisiKurumId"];
    if (!c.govde[u"dosyaId"].jsDogru() || kisi.nullMu() || kisi == UyapJSON(QString()))
        co_return hataYaniti(u"dosyaId ve kisiKurumId gerekli."_s);
    const UyapJSON* tip = c.govde.uye(u"odemeTipi");
    const Nesne govde{{u"dosyaId"_s, c.govde[u"dosyaId"]},
                      {u"odemeTipi"_s, tip ? *tip : UyapJSON(u"7"_s)},
                      {u"kisiKurumId"_s, kisi},
                      {u"vakifbankHesapBilgileri"_s, bos},
                      {u"harcMasrafList"_s, QString()},
                      {u"harcMasrafTipi"_s, QString()},
                      {u"postaMasraflariList"_s, QString()}};
    co_return co_await yaz(c, tarifle(c.avukat, u"davaAcilisOdeme"_s, govde, tamamlanmayanlar));
}

Nesne talepAlanlari(const UyapJSON& govde)
{
    Nesne alanlar{{u"dosyaId"_s, govde[u"dosyaId"]},
                  {u"kisiKurumId"_s, metin(govde, u"kisiKurumId")},
                  {u"tutar"_s, metin(govde, u"tutar", u"0"_s)},
                  {u"talepGrupId"_s, metin(govde, u"talepGrupId")},
                  {u"talepBilgileri"_s, govde[u"talepBilgileri"]},
                  {u"items"_s, jsonMetni(govde, u"items")},
                  {u"file_1"_s, Nesne{{u"name"_s, u"talep_evraki.udf"_s},
                                      {u"mimeType"_s, u"application/octet-stream"_s},
                                      {u"base64"_s, govde[u"udfB64"]}}}};
    if (!govde[u"odemeTipi"].nullMu()) {
        alanlar.ayarla(u"odemeTipi"_s, govde[u"odemeTipi"].metinHali());
        for (const QString& ad :
             {u"vakifbankHesapBilgileri"_s, u"vakifbankOdemeIstekBilgileri"_s, u"smsSifre"_s})
            alanlar.ayarla(ad, bos);
    }
    return alanlar;
}

Gorev<UyapJSON> talepEvrakiGonder(UyapCagrisi c)
{
    if (!onayVar(c))
        co_return onayGerekliYaniti();
    if (!c.govde[u"dosyaId"].jsDogru() || !c.govde[u"udfB64"].jsDogru())
        co_return hataYaniti(u"dosyaId ve udfB64 gerekli."_s);
    const UyapJSON yanit = co_await formGonder(c, u"/avukatIcraTalepEvrakiGonder.ajx"_s,
                                               talepAlanlari(c.govde), u"/dosya-sorgulama"_s);
    co_return yanit.birlestir({{u"oturum"_s, c.oturum}});
}

// --- Who is who at the portal: its answers are wrapped in several ways

UyapJSON ilkDolu(const UyapJSON& json, Anahtarlar anahtarlar)
{
    const auto dolu = [](const UyapJSON& uye) { return uye.jsDogru() ? std::optional(uye) : std::nullopt; };
    return ilkOkunan(json, anahtarlar, dolu).value_or(nullptr);
}

UyapJSON icerik(const UyapJSON& json, Anahtarlar anahtarlar)
{
    if (json.diziDegeri())
        return json.dizi().value(0);
    const UyapJSON ic = ilkDolu(json, anahtarlar);
    return ic.nullMu() ? json : ic;
}

std::optional<UyapJSON> kimlik(const UyapJSON& json)
{
    return ilkOkunan(json, {u"kisiKurumID", u"kisiKurumId", u"kurumID", u"kurumId"}, nullDegilse);
}

// An empty text is no identifier.
std::optional<UyapJSON> dolu(std::optional<UyapJSON> deger)
{
    return deger == UyapJSON(QString()) ? std::nullopt : std::move(deger);
}

Gorev<UyapJSON> kisiKurumId(UyapCagrisi c)
{
    const bool kurum = c.govde[u"kurum"].jsDogru();
    const UyapJSON* no = c.govde.uye(u"tcVergi");
    const UyapJSON* sifat = c.govde.uye(u"tarafSifati");
    Nesne govde;
    if (no)
        govde.ayarla(kurum ? u"vergiNo"_s : u"tcKimlikNo"_s, *no);
    if (!kurum)
        govde.ayarla(u"tarafSifati"_s, sifat ? *sifat : UyapJSON(21));
    const auto yanit =
        co_await iste(c, tarifle(c.avukat, kurum ? u"kurumSorgula"_s : u"kisiSorgula"_s, govde, topluTakip));

    const UyapJSON ham = yanit.json.value_or(UyapJSON());
    auto id = kimlik(icerik(ham, {u"kurumDVO", u"kurumTumDVO", u"kisiTumDVO", u"data"}));
    id = dolu(id ? id : kimlik(ham));
    co_return Nesne::olanlar({{u"ok"_s, id.has_value()}, {u"kisiKurumId"_s, id}, {u"ham"_s, ham}});
}

Gorev<UyapJSON> kurumBilgi(UyapCagrisi c)
{
    const auto yanit =
        co_await iste(c, tarifle(c.avukat, u"kurumSorgula"_s, secilen(c.govde, {u"vergiNo"}), topluTakip));
    const UyapJSON ham = yanit.json.value_or(UyapJSON());
    const UyapJSON kurum = icerik(ham, {u"kurumDVO", u"kurumTumDVO", u"data"});
    const UyapJSON ad = ilkDolu(kurum, {u"kurumAdi", u"adi", u"unvan", u"kurumUnvani", u"kurumUnvan"});
    auto id = kimlik(kurum);
    if (const UyapJSON* yedek = ham.uye(u"kisiKurumID"); !id && yedek)
        id = *yedek;
    Nesne sonuc{{u"ok"_s, !ad.nullMu()}};
    if (id = dolu(id); id)
        sonuc.ayarla(u"kisiKurumId"_s, *id);
    if (!ad.nullMu())
        sonuc.ayarla(u"kurumAdi"_s, ad);
    co_return sonuc;
}

// --- Reads

Gorev<UyapJSON> tamamlanmayan(UyapCagrisi c)
{
    return standartYanit(
        iste(c, UyapFetchGirdisi(UcTarifi::tamamlanmayanDosyalar, u"POST"_s,
                                 UyapJSON(Nesne{{u"dosyaTurKod"_s, icraDosyasi}}), tamamlanmayanlar)));
}

Gorev<UyapJSON> harcHesap(UyapCagrisi c)
{
    return standartYanit(
        iste(c, tarifle(c.avukat, u"harcMasrafHesabi"_s,
                        secilen(c.govde, {u"dosyaId"}).birlestir({{u"dosyaTurKod"_s, icraDosyasi}}),
                        tamamlanmayanlar)));
}

} // namespace

UyapUclari::Tablo UyapUclari::dosyaAcilisi()
{
    constexpr auto post = "POST"_L1;
    return {{post, UyapIslemi::yazmaTevzi, tevzi},
            {post, UyapIslemi::yazmaTamamlanmayan, tamamlanmayan},
            {post, UyapIslemi::yazmaEvrakGonder, evrakGonder},
            {post, UyapIslemi::yazmaHarcHesap, harcHesap},
            {post, UyapIslemi::yazmaOdeme, odeme},
            {post, UyapIslemi::yazmaTalepEvrakiGonder, talepEvrakiGonder},
            {post, UyapIslemi::yazmaKisikurumId, kisiKurumId},
            {post, UyapIslemi::yazmaKurumBilgi, kurumBilgi}};
}

} // namespace kovenar::uyap
