/*
 * Finds the case that a draft means, reads which document types it accepts, has content signed and
 * files the document, all through the UYAP port. dosyaBul walks the candidate courts, birimdeAra
 * the pages of one court, and sayfadaAra keeps the matching rows of one page. The session found
 * beside those rows is stored in the case and sent along by turler and gonder, so the identifiers
 * stay tied to the session they came from. The searches throw when they can't give a certain
 * answer, whereas gonder turns its exceptions into a verdict.
 */
#include "KovenarHizmetler/Gonderim/GonderimPortali.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "KovenarAlan/Portal/MahkemeAdi.h"
#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapSorgusu.h"
#include "KovenarHizmetler/Gonderim/GonderimHatalari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QMap>

#include <algorithm>

namespace kovenar::hizmet {

namespace {

using Nesne = JSONDegeri::Nesne;
namespace kurallar = AvukatDosyaKurallari;

// The answer's body.
Gorev<JSONDegeri> canliOku(UyapIstemciPortu& uyap, UyapIslemi islem, JSONDegeri govde)
{
    // The query asks for a live answer only, since a filing must not rest on a stored one.
    IstekBaglami baglam = kaynakBaglami(u"POST"_s, hamDeger(islem));
    baglam.sorgu.insert(ArsivKurallari::yalnizCanli, u"1"_s);
    const YerelYanit yanit = co_await uyap.isle(islem, std::move(govde), baglam);
    co_await iptalNoktasi();
    JSONDegeri cevap = yanit.govde.value_or(JSONDegeri());
    // The request for a live answer is not relied on alone: an answer marked as stored is refused
    // just like a missing session.
    if (bayrak(cevap[u"onbellek"]) || metinYaDaBos(cevap[u"code"]) == "OTURUM_YOK"_L1)
        throw GonderimHatalari::oturum();
    // Only `data` is replaced by the checked value. The fields beside it stay, and sayfadaAra
    // reads the session and the owner from there.
    cevap.ayarla(u"data"_s, UyapSorgusu::veri(yanit, islem == UyapIslemi::dosyaAra
                                                         ? AvukatDosyaAyristirici::dosyaListesiMi
                                                         : AvukatDosyaAyristirici::listeMi));
    co_return cevap;
}

// Binds a request to the session from which its identifiers are.
JSONDegeri oturumla(JSONDegeri::Nesne govde, const DogrulanmisDosya& dosya)
{
    if (dosya.oturum)
        govde.ayarla(u"oturum"_s, *dosya.oturum);
    return govde;
}

std::optional<GonderimPortali::Dosya> uyanDosya(const JSONDegeri& satir, const TaslakDosyasi& aranan,
                                                bool acik)
{
    // The parser takes a list, so the row is wrapped in a list of one. Nothing comes back for a
    // row that it can't read, and the row is skipped.
    const auto okunan = AvukatDosyaAyristirici::dosyalar(JSONDegeri::Dizi(1, satir));
    if (okunan.isEmpty())
        return std::nullopt;
    const AvukatDosyasi& d = okunan.first();
    if (!dosyaNoUyar(aranan.dosyaNo, d.dosyaNo, d.tur) || !MahkemeAdi::ayniMi(d.birimAdi, aranan.birim))
        return std::nullopt;
    // A row without this field gets the literal word "undefined", which gonderimGovdesi later
    // sends on unchanged.
    const QString evrakTipi = satir[u"evrakTipi"].esnekMetin().value_or(u"undefined"_s);
    // The last field of the verified part says whether the case is closed. The separate `kimlik`
    // is what turler asks with, while the filing itself uses `dosyaId`.
    return GonderimPortali::Dosya{
        {d.id(), d.birimId, d.birimAdi, d.dosyaNo, evrakTipi, d.tur, d.turKod, !acik}, d.kimlik};
}

// A closed court is shown without its mark: "(Kapatılan) Ankara 7. …".
bool aynenYazilmis(const QString& birimAdi, const QString& yazilan)
{
    const QString ad = normalBicim(birimAdi), aranan = normalBicim(yazilan);
    return ad == aranan || (ad.startsWith(u'(') && ad.section(u')', 1).trimmed() == aranan);
}

// Of several, the one that was chosen, or whose court is written exactly as it was typed.
GonderimPortali::Dosya tekDosya(const QList<GonderimPortali::Dosya>& uyanlar, const TaslakDosyasi& aranan)
{
    // A case that the lawyer has already chosen wins at once, however many others match.
    for (const auto& d : uyanlar) {
        if (d.dogrulanmis.dosyaId == aranan.dosyaId)
            return d;
    }
    QList<GonderimPortali::Dosya> aynen = uyanlar;
    aynen.removeIf([&](const auto& d) { return !aynenYazilmis(d.dogrulanmis.birimAdi, aranan.birim); });
    // Needs at least one match, because first() is evaluated in any case. Of two matches with one
    // written exactly, that one is taken; a single match is taken even if its court is written
    // differently. Two matches with none or both exact are left to the lawyer.
    if (aynen.size() == 1 || uyanlar.size() == 1)
        return aynen.value(0, uyanlar.first());
    QList<DogrulanmisDosya> adaylar;
    for (const auto& d : uyanlar)
        adaylar.append(d.dogrulanmis);
    throw GonderimHatalari::cokluEslesme(adaylar);
}

JSONDegeri gonderimGovdesi(const GonderimPortali::Evrak& evrak, qint64 sonAn)
{
    const DogrulanmisDosya& d = evrak.dosya;
    // The case fields come from the verified case, not from what was typed in the draft. The
    // deadline travels in the body beside the approval.
    return oturumla({{u"onay"_s, true},
                     {u"sonGecerlilik"_s, sonAn},
                     {u"dosyaId"_s, d.dosyaId},
                     {u"birimId"_s, d.birimId},
                     {u"birimAdi"_s, d.birimAdi},
                     {u"dosyaNo"_s, d.dosyaNo},
                     {u"evrakTipi"_s, d.evrakTipi},
                     {u"dosyaTur"_s, d.dosyaTur},
                     {u"dosyaTurKod"_s, d.dosyaTurKod},
                     {u"turKodu"_s, evrak.tur.turKodu},
                     {u"dosyaAdi"_s, evrak.dosyaAdi},
                     {u"udfB64"_s, base64Yaz(evrak.udf)},
                     {u"ekler"_s, evrak.ekler}},
                    d);
}

} // namespace

// By the court's name; where that tells nothing, by the jurisdiction that was given.
QList<GonderimPortali::Birim> GonderimPortali::adayBirimler(const TaslakDosyasi& aranan)
{
    // Both lists are filled in one pass, and a match by name wins over the given jurisdiction.
    // Without a jurisdiction every unit of the three kinds is a candidate. Enforcement is not
    // among them, so asking for it leaves the second list empty, which dosyaBul relies on.
    QList<Birim> adiGecenler, turunkiler;
    for (const YargiTuru tur : {YargiTuru::hukuk, YargiTuru::ceza, YargiTuru::idari}) {
        for (const YargiBirimi& birim : YargiBirimTablosu::birimler(tur)) {
            if (MahkemeAdi::turundenMi(aranan.birim, birim.ad))
                adiGecenler.append({tur, birim.kod});
            if (!aranan.yargiTuru || trKucuk(*aranan.yargiTuru) == hamDeger(tur))
                turunkiler.append({tur, birim.kod});
        }
    }
    return adiGecenler.isEmpty() ? turunkiler : adiGecenler;
}

Gorev<GonderimPortali::Dosya> GonderimPortali::dosyaBul(TaslakDosyasi aranan)
{
    const QList<Birim> birimler = adayBirimler(aranan);
    const bool icra = trKucuk(aranan.yargiTuru.value_or(QString())) == hamDeger(YargiTuru::icra);
    // Refused before anything is sent to the portal. If enforcement was given but the name fits a
    // court of another kind, the search still goes on.
    if (MahkemeAdi::icraDairesiMi(aranan.birim) || (icra && birimler.isEmpty()))
        throw GonderimHatalari::icraDosyasi();
    // The first wait is zero and each later one has the full pause. It is declared outside both
    // loops so that the pause also holds between the last open search and the first closed one.
    qint64 ara = 0;
    for (const bool acik : {true, false}) {
        // Keyed by the case's identifier, so a case that turns up under several units counts once
        // and doesn't look ambiguous.
        QMap<QString, Dosya> uyanlar;
        for (const Birim& birim : birimler) {
            co_await saat_.bekle(std::exchange(ara, kurallar::birimArasiBeklemeMs));
            for (const Dosya& dosya : co_await birimdeAra(aranan, birim, acik))
                uyanlar.insert(dosya.dogrulanmis.dosyaId, dosya);
        }
        // Closed cases are searched only when no open one matched, so an open and a closed case
        // with the same number don't compete.
        if (!uyanlar.isEmpty())
            co_return tekDosya(uyanlar.values(), aranan);
    }
    throw GonderimHatalari::dosyaYok(aranan);
}

Gorev<QList<GonderimPortali::Dosya>> GonderimPortali::birimdeAra(TaslakDosyasi aranan, Birim birim, bool acik)
{
    QList<Dosya> uyanlar;
    // To the last page: a second match may stand there.
    const bool eksik = co_await kurallar::sayfalariGez(kurallar::azamiButunSayfa, [&](int sayfa) {
        // The matches of all pages gather in the one list, which outlives the calls because the
        // walk is awaited here.
        return sayfadaAra(aranan, acik,
                          UyapSorgusu::aramaGovdesi(birim.tur, birim.kod, acik, sayfa, kurallar::sayfaBoyutu),
                          uyanlar);
    });
    // A list cut short could hide a second match, so even a match already found is not used.
    if (eksik)
        throw GonderimHatalari::gonderilmedi(
            u"UYAP bu birimin dosya listesinin yalnız bir bölümünü gönderdi."_s);
    co_return uyanlar;
}

Gorev<std::optional<AvukatDosyaSayfasi>> GonderimPortali::sayfadaAra(TaslakDosyasi aranan, bool acik,
                                                                     JSONDegeri sorgu, QList<Dosya>& uyanlar)
{
    const JSONDegeri cevap = co_await canliOku(uyap_, UyapIslemi::dosyaAra, std::move(sorgu));
    const JSONDegeri& gelen = cevap[u"data"];
    for (const JSONDegeri& satir : AvukatDosyaAyristirici::satirlar(gelen)) {
        auto dosya = uyanDosya(satir, aranan, acik);
        if (!dosya)
            continue;
        // Session and owner stand once per answer, so they are copied into each match. Without the
        // session, oturumla would leave the later requests unbound.
        dosya->dogrulanmis.oturum = cevap[u"oturum"].metinDegeri();
        dosya->dogrulanmis.sahip = cevap[u"sahip"].metinDegeri();
        uyanlar.append(*dosya);
    }
    co_return AvukatDosyaAyristirici::sayfa(gelen);
}

Gorev<QList<GonderimPortali::Tur>> GonderimPortali::turler(Dosya dosya)
{
    const JSONDegeri cevap = co_await canliOku(uyap_, UyapIslemi::dosyaIslemTurleri,
                                               oturumla({{u"dosyaId"_s, dosya.kimlik}}, dosya.dogrulanmis));
    QList<Tur> sonuc;
    for (const JSONDegeri& satir : cevap[u"data"].dizi()) {
        const auto metin = [&satir](QStringView ad) {
            return duzMetin(satir[ad]).value_or(QString()).trimmed();
        };
        const auto harcli = satir[u"harcli"].mantiksalDegeri();
        // A fee that can't be read counts as charged, and the last field records that it was
        // unknown. Such a type is therefore never offered as free.
        const Tur tur{{metin(u"turKodu"), metin(u"aciklama"), metin(u"kategori"), harcli.value_or(true)},
                      harcli.has_value()};
        // One type may stand in several categories.
        const auto ayni = [&tur](Tur baska) {
            // The copy takes over the category before comparing, so only the other fields decide.
            // The same type under two categories is kept once, with the first category; if the fee
            // differs, both stay.
            baska.tur.kategori = tur.tur.kategori;
            return baska == tur;
        };
        if (!tur.tur.turKodu.isEmpty() && std::ranges::none_of(sonuc, ayni))
            sonuc.append(tur);
    }
    // Also reached when rows came but none of them had a type code.
    if (sonuc.isEmpty())
        throw GonderimHatalari::izinYok();
    co_return sonuc;
}

Gorev<YerelYanit> GonderimPortali::imzala(QString icerikB64, std::shared_ptr<const KartPini> pin)
{
    // The answer goes back without being judged, and exceptions pass through to the caller, unlike
    // in gonder.
    return UyapSorgusu::sor(uyap_, UyapIslemi::evrakImzala, Nesne{{u"icerikB64"_s, icerikB64}},
                            std::move(pin));
}

Gorev<GonderimHukmu> GonderimPortali::gonder(Evrak evrak, qint64 sonAn)
{
    try {
        // Encoding a large document takes time, so the body is built in the background, from a
        // copy of the document.
        const JSONDegeri govde =
            co_await arkaPlanda([evrak, sonAn] { return gonderimGovdesi(evrak, sonAn); });
        // Awaited inside the try, so a failure on the way also ends as a verdict. hatadan then
        // decides whether the document certainly stayed here or its fate is unclear.
        co_return GonderimHukmu::yanittan(co_await UyapSorgusu::sor(uyap_, UyapIslemi::evrakGonder, govde));
    } catch (const std::exception& hata) {
        co_return GonderimHukmu::hatadan(hata);
    }
}

} // namespace kovenar::hizmet
