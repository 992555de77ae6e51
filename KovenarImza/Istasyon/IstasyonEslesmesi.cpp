/*
 * Pairs another computer with the station by a short code shown there. eslesmeKoduUret() puts a
 * code, a salt and a key pair on offer, eslesmeBaslat() hands out the salt and the public key, and
 * eslesmeTamamla() checks the proof made with the code, stores the device and answers sealed with
 * the new channel key. The offer is a shared object behind eslesme_; a task that has waited
 * compares its own pointer with it to learn whether the offer still stands.
 */
#include "KovenarImza/Istasyon/IstasyonEslesmesi.h"

#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/Egri25519.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar::imza {

namespace {

constexpr qint64 kodOmruMs = 600'000;
constexpr int enCokDeneme = 5;
constexpr qsizetype enCokCihaz = 250;

KovenarHatasi kodunSuresiDoldu()
{
    return {u"ORTAK_KOD_YOK"_s, u"Eşleştirme kodunun süresi doldu. İstasyonda yeni kod üretin."_s, 409};
}

// Unreadable Base64 becomes empty bytes, which are then refused at the proof or the key instead of
// here.
QByteArray baytlar(const JSONDegeri& deger)
{
    return OrtakKripto::base64Coz(deger.metinDegeri()).value_or(QByteArray());
}

QByteArray kanalAnahtari(QByteArrayView ozel, QByteArrayView istemciSpki, QByteArrayView kodAnahtari)
{
    // The channel key needs both the key agreement and the key from the code. A failure of the
    // cryptography is reported as a bad envelope.
    try {
        return OrtakKripto::kanalAnahtari(
            OrtakKripto::ortakSir(ozel, OrtakKripto::acikAnahtarCoz(istemciSpki)), kodAnahtari);
    } catch (const KriptoHatasi&) {
        throw OrtakHatalari::zarf();
    }
}

JsonDeger istasyonTanimi(const OrtakIstasyonAyari& istasyon)
{
    return JsonDeger::Nesne{{u"istasyonId"_s, istasyon.id},
                            {u"istasyonAd"_s, istasyon.ad},
                            {u"tenantId"_s, JsonDeger::metinYaDaNull(istasyon.tenantId)},
                            {u"sahipId"_s, JsonDeger::metinYaDaNull(istasyon.sahipId)},
                            {u"sahipAd"_s, JsonDeger::metinYaDaNull(istasyon.sahipAd)},
                            {u"api"_s, istasyon.api},
                            {u"port"_s, istasyon.port}};
}

} // namespace

JSONDegeri IstasyonEslesmesi::eslesmeKoduUret()
{
    const auto istasyon = ortam_.acikIstasyon();
    if (!istasyon)
        throw OrtakHatalari::acilmamis();
    // A new object, not new values in the old one: pairings under way hold the old pointer and
    // notice the change by it.
    const auto yeni = std::make_shared<Eslesme>();
    yeni->ozel = ortam_.b.rastgele(32);
    yeni->acikSpki = OrtakKripto::spkiOlustur(x25519AcikAnahtar(yeni->ozel));
    yeni->kod = OrtakKripto::kodUret(ortam_.b.rastgele(OrtakKripto::kodUzunlugu));
    yeni->tuz = ortam_.b.rastgele(16);
    yeni->bitis = ortam_.simdi() + kodOmruMs;
    eslesme_ = yeni;
    return JSONDegeri::Nesne{{u"ok"_s, true},
                             {u"kod"_s, OrtakKripto::kodBicimle(yeni->kod)},
                             {u"bitis"_s, yeni->bitis},
                             {u"adresler"_s, ortam_.adresler(istasyon->port)}};
}

std::optional<qint64> IstasyonEslesmesi::bitis() const
{
    return eslesme_ && ortam_.simdi() < eslesme_->bitis ? std::optional(eslesme_->bitis) : std::nullopt;
}

JsonDeger IstasyonEslesmesi::eslesmeBaslat(const QString& istasyonId, const QString& uzak)
{
    // Asking while no code is on offer counts as a failed request of that address.
    if (!bitis()) {
        hatalar_.hataSay(uzak);
        throw KovenarHatasi(
            u"ORTAK_KOD_YOK"_s,
            u"İstasyonda etkin bir eşleştirme kodu yok. Kartın takılı olduğu bilgisayarda yeni "
            u"kod üretin."_s,
            409);
    }
    return JsonDeger::Nesne{{u"ok"_s, true},
                            {u"tuz"_s, base64Yaz(eslesme_->tuz)},
                            {u"acik"_s, base64Yaz(eslesme_->acikSpki)},
                            {u"id"_s, istasyonId}};
}

Gorev<JsonDeger> IstasyonEslesmesi::eslesmeTamamla(OrtakIleti ileti, QString uzak, OrtakKaynak kaynak)
{
    if (!bitis())
        throw kodunSuresiDoldu();
    // Keeps the offer alive across the waits, even if it is withdrawn meanwhile.
    const std::shared_ptr<Eslesme> eslesme = eslesme_;
    // The derivation runs to its end even if this caller leaves, as others may be waiting for the
    // same key; the cancellation is heeded right after.
    co_await iptalsiz(kodAnahtariTuret(eslesme));
    co_await iptalNoktasi();
    // The code may have been used, withdrawn or replaced during the wait. From here to geriCek()
    // nothing suspends, so two computers can't both get through with one code.
    if (eslesme != eslesme_)
        throw kodunSuresiDoldu();
    const auto istasyon = ortam_.acikIstasyon();
    if (!istasyon)
        throw OrtakHatalari::kapali();
    // Comes before the proof, so a full station doesn't use up an attempt.
    if (istasyon->cihazlar.size() >= enCokCihaz)
        throw KovenarHatasi(u"ORTAK_CIHAZ_SINIR"_s,
                            u"Bu istasyona en fazla %1 bilgisayar eşleştirilebilir."_s.arg(enCokCihaz), 409);

    const QByteArray spki = baytlar(ileti[u"acik"]);
    // Compared in constant time, so the duration doesn't tell how much of a proof was right.
    if (!sabitSureliEsit(baytlar(ileti[u"kanit"]),
                         OrtakKripto::istemciKaniti(eslesme->kodAnahtari, spki, eslesme->acikSpki)))
        throw hataliKod(uzak);
    const QByteArray anahtar = kanalAnahtari(eslesme->ozel, spki, eslesme->kodAnahtari);
    geriCek();

    const QString ad = OrtakMetin::temizle(ileti[u"cihazAd"].metinDegeri(), 60);
    const OrtakCihazKaydi cihaz{.id = ortam_.b.uuid(),
                                .ad = ad.isEmpty() ? u"Bilgisayar"_s : ad,
                                .anahtar = base64Yaz(anahtar),
                                .eklendi = isoZamanYaz(ortam_.simdi()),
                                .adres = uzak,
                                .kaynak = hamDeger(kaynak)};
    cihazEkle(cihaz);
    // Shows the other side that the station knows the code too.
    const QByteArray kanit = OrtakKripto::istasyonKaniti(eslesme->kodAnahtari, spki, eslesme->acikSpki);
    co_return JsonDeger::ham(
        OrtakKripto::muhurluGovde({{u"ok"_s, true}, {u"cihazId"_s, cihaz.id}, {u"kanit"_s, base64Yaz(kanit)}},
                                  anahtar, OrtakKripto::Ek::eslesme(cihaz.id),
                                  istasyonTanimi(*istasyon).veri(), ortam_.b.rastgele(aesGcmNonce)));
}

Gorev<void> IstasyonEslesmesi::kodAnahtariTuret(std::shared_ptr<Eslesme> eslesme)
{
    const KilitTutamaci kilit = co_await turetme_.al();
    // A task that waited for the lock finds the key already there, or the offer gone, and derives
    // nothing.
    if (eslesme == eslesme_ && eslesme->kodAnahtari.isEmpty())
        eslesme->kodAnahtari = co_await arkaPlanda(
            [kod = eslesme->kod, tuz = eslesme->tuz] { return OrtakKripto::kodAnahtari(kod, tuz); });
}

KovenarHatasi IstasyonEslesmesi::hataliKod(const QString& uzak)
{
    hatalar_.hataSay(uzak);
    // eslesme_ is still the offer that was tried, since the caller has just compared the two. The
    // fifth wrong proof takes deneme from 4 to 5 and withdraws the code, so even a right proof
    // after it is refused.
    if (++eslesme_->deneme >= enCokDeneme) {
        geriCek();
        ortam_.olayYaz(u"eslesme-kilit"_s, {{u"adres"_s, uzak}});
    }
    return {u"ORTAK_KOD_HATALI"_s, u"Eşleştirme kodu hatalı."_s, 403};
}

void IstasyonEslesmesi::cihazEkle(const OrtakCihazKaydi& cihaz)
{
    // Relies on the caller having found the station open with no wait in between. The entry goes
    // into memory first, as kaydet() is handed no data of its own.
    ortam_.kaynak.degistir([&](OrtakAyar& ayar) { ayar.istasyon->cihazlar.append(cihaz); });
    try {
        ortam_.kaynak.kaydet();
    } catch (const KovenarHatasi&) {
        // The other computer is told that it failed, and never gets its identifier.
        ortam_.kaynak.degistir([&](OrtakAyar& ayar) { ayar.istasyon->cihazlar.removeOne(cihaz); });
        throw;
    }
    ortam_.olayYaz(u"eslesti"_s,
                   {{u"cihazId"_s, cihaz.id}, {u"cihaz"_s, cihaz.ad}, {u"adres"_s, *cihaz.adres}});
}

} // namespace kovenar::imza
