/*
 * Answers the screens' questions about a lawyer's cases by sending each through the portal's port
 * with UyapSorgusu and parsing what comes back. The units alone need no request, as they come from
 * a table. Lists keep the mark of a stored copy, so that a screen can tell old rows from fresh
 * ones.
 */
#include "KovenarHizmetler/Baglayicilar/AvukatDosyaKaynakBaglayicisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapSorgusu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar::hizmet {

using Nesne = JSONDegeri::Nesne;

namespace {

// By its number too: a row may be older than the session, whose ids are its own.
Nesne dosyadan(const AvukatDosyasi& dosya, const Nesne& uyeler)
{
    const auto adlanan = ArsivKurallari::Dosya::dan(dosya);
    return JSONDegeri(uyeler)
        .birlestir({{u"birimId"_s, adlanan.birimId},
                    {u"birimAdi"_s, adlanan.birimAdi},
                    {u"dosyaNo"_s, adlanan.dosyaNo}})
        .nesne();
}

} // namespace

Gorev<QList<YargiBirimi>> AvukatDosyaKaynakBaglayicisi::birimler(YargiTuru tur)
{
    co_return YargiBirimTablosu::birimler(tur);
}

Gorev<AvukatDosyaSayfasi> AvukatDosyaKaynakBaglayicisi::dosyaAra(YargiTuru tur, QString birimKodu, bool acik,
                                                                 int sayfa, int sayfaBoyutu)
{
    const YerelYanit yanit = co_await UyapSorgusu::sor(
        port_, UyapIslemi::dosyaAra, UyapSorgusu::aramaGovdesi(tur, birimKodu, acik, sayfa, sayfaBoyutu));
    auto sonuc = AvukatDosyaAyristirici::sayfa(UyapSorgusu::veri(yanit));
    // The parser gets only what veri took out of the answer; the mark of a stored copy is read
    // from the whole body.
    sonuc.saklanan = saklananVeri(*yanit.govde);
    co_return sonuc;
}

Gorev<AvukatEvrakListesi> AvukatDosyaKaynakBaglayicisi::evraklar(AvukatDosyasi dosya)
{
    // Only page 1 is asked for, and azamiEvrak goes to the parser with its rows.
    const YerelYanit yanit = co_await UyapSorgusu::sor(
        port_, UyapIslemi::dosyaEvraklar, dosyadan(dosya, {{u"dosyaId"_s, dosya.kimlik}, {u"sayfa"_s, 1}}));
    const JSONDegeri satirlar = UyapSorgusu::veri(yanit, AvukatDosyaAyristirici::evrakListesiMi);
    co_return {AvukatDosyaAyristirici::ayristir(satirlar, AvukatDosyaKurallari::azamiEvrak),
               saklananVeri(*yanit.govde)};
}

Gorev<AvukatEvrakIcerigi> AvukatDosyaKaynakBaglayicisi::evrakIndir(AvukatEvraki evrak, AvukatDosyasi dosya)
{
    const JSONDegeri govde = UyapSorgusu::govde(co_await UyapSorgusu::sor(
        port_, UyapIslemi::belge,
        dosyadan(dosya,
                 {{u"evrakId"_s, evrak.evrakId}, {u"dosyaId"_s, dosya.id()}, {u"format"_s, u"udf"_s}})));
    // A missing text and one that can't be decoded end in the same error, so the caller never gets
    // an empty document in place of a failed one.
    const auto base64 = govde[u"base64"].metinDegeri();
    if (!base64)
        throw yanitOkunamadi();
    // Decoding a large document would hold up the calling thread. The lambda takes its own copy of
    // the text, so it doesn't depend on govde.
    const auto veri = co_await arkaPlanda([metin = *base64] { return base64Coz(metin); });
    if (!veri)
        throw yanitOkunamadi();
    // Without a readable content type the document counts as plain bytes.
    co_return AvukatEvrakIcerigi{
        evrak.dosyaAdi(), duzMetin(govde[u"contentType"]).value_or(u"application/octet-stream"_s), *veri};
}

} // namespace kovenar::hizmet
