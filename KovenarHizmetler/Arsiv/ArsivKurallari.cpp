/*
 * Turns a portal answer or an exception into a `Sonuc`, lets `karar` choose from it between the
 * live answer, the stored one and the failure, and derives the keys under which lists and
 * documents are kept. For documents the path runs from a list row to an `EvrakKimligi`, through
 * `stabilKimlik` to a digest in `belgeAnahtarlari`, which also marks keys that two documents
 * share. `kunye` and `kopyasiMi` then settle whether a stored copy belongs to a row. The functions
 * share no state. Text that enters a digest must keep its form and order, or copies stored under
 * the earlier key are no longer found.
 */
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarTemel/Gorev/Gorev.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarUyap/Yanit/UyapHataSinifi.h"

#include <QHash>
#include <QSet>

#include <algorithm>
#include <array>
#include <limits>

namespace kovenar::hizmet::ArsivKurallari {

namespace {

using Adlar = std::initializer_list<QStringView>;
using AvukatDosyaAyristirici::doluMetin;

bool birisi(const QString& kod, Adlar kodlar)
{
    return std::ranges::find(kodlar, QStringView(kod)) != kodlar.end();
}

bool sinirKodu(const QString& kod)
{
    // For these codes `karar` lets the stored answer carry a warning. `sinirNedeni` words the
    // first entries one by one and gives COK_OTURUM and TEMPO its general text.
    return birisi(kod, {u"KOTA", u"ROBOT", u"BAKIM", u"COK_OTURUM", u"TEMPO"});
}

bool oturumKodu(const QString& kod)
{
    return birisi(kod, {u"OTURUM_YOK", u"OTURUM", u"EXPIRED", u"NO_SESSION", u"VATANDAS_OTURUM_YOK",
                        u"VATANDAS_OTURUM_DUSTU", u"INTERNAL", u"ORTAK_ULASILAMADI", u"ORTAK_ISTEMCI",
                        u"UETS_OTURUM_YOK"});
}

bool oturumDurumu(int durum)
{
    return durum == 401 || durum == 409 || (durum >= 502 && durum <= 504);
}

std::optional<QString> degerMetni(const JSONDegeri& deger)
{
    return deger.mantiksalDegeri() ? deger.jsonMetni() : deger.esnekMetin();
}

QString metin(const JSONDegeri& deger)
{
    return degerMetni(deger).value_or(QString());
}

QString dogruysaMetin(const JSONDegeri& deger)
{
    return deger.jsDogru() ? metin(deger) : QString();
}

// Tries the names in the given order, so the order in the call is a ranking: `tur` goes before
// `tip`, and `aciklama` is the last resort.
std::optional<QString> ilkUyeMetni(const JSONDegeri& satir, Adlar adlar)
{
    const auto uye = ilkOkunan(satir, adlar, nullDegilse);
    return uye ? std::optional(metin(*uye)) : std::nullopt;
}

EvrakKimligi evrakKimligi(const JSONDegeri& satir)
{
    // The other spelling, `evrakID`, is read only when `evrakId` is absent, not when it is there
    // but empty. `kimlikSira` stays unset here because it takes the whole list to number rows.
    const JSONDegeri* id = satir.uye(u"evrakId");
    const QString onay = dogruysaMetin(satir[u"onaylandigiTarih"]);
    return {.tur = ilkUyeMetni(satir, {u"tur", u"tip", u"aciklama"}).value_or(u"Evrak"_s),
            .tarih = onay.isEmpty() ? dogruysaMetin(satir[u"sistemeGonderildigiTarih"]) : onay,
            .no = metin(satir[u"birimEvrakNo"]),
            .aciklama = dogruysaMetin(satir[u"aciklama"]),
            .gonderen = dogruysaMetin(satir[u"gonderenYerKisi"]),
            .kimlikSira = {},
            .evrakId = metin(id ? *id : satir[u"evrakID"])};
}

// The bar separates the parts in `stabilKimlik`, so one inside a part would shift the parts after
// it: " a|b " becomes "a/b".
QString duzgun(QString parca)
{
    return parca.replace(u'|', u'/').trimmed();
}

bool tarihsizVeNumarasiz(const EvrakKimligi& evrak)
{
    return evrak.tarih.trimmed().isEmpty() && evrak.no.trimmed().isEmpty();
}

// A description that only repeats the type tells nothing apart. That happens when `evrakKimligi`
// had to take the type from the description itself.
bool aciklamasiAyirir(const EvrakKimligi& evrak)
{
    const QString aciklama = duzgun(evrak.aciklama);
    return !aciklama.isEmpty() && aciklama != duzgun(evrak.tur);
}

} // namespace

// The first test that matches wins, so their order is part of the rule: a 503 with the code BAKIM
// is a limit, not a missing session.
Sonuc sonuc(int durum, const std::optional<JSONDegeri>& varsaGovde)
{
    const JSONDegeri govde = varsaGovde.value_or(JSONDegeri());
    const QString portalKodu = metinYaDaBos(govde[u"uyapHata"][u"kod"]);
    const QString kod = metinYaDaBos(govde[u"code"]);
    for (const QString& aday : {portalKodu, kod}) {
        if (sinirKodu(aday))
            return {Sonuc::Tur::sinir, aday};
    }
    // Has to stand before the session test: a 409 with OTURUM_DEGISTI would otherwise become
    // `oturumYok`, and `karar` could answer it from the archive.
    if (kod == "OTURUM_DEGISTI"_L1 || metinYaDaBos(govde[u"uyapHata"][u"uyapKodu"]) == uyap::eskiDosyaKodu)
        return {Sonuc::Tur::oturumDegisti};
    if (bayrak(govde[u"expired"]) || portalKodu == "OTURUM"_L1 || oturumKodu(kod) || oturumDurumu(durum))
        return {Sonuc::Tur::oturumYok};
    // A body without `ok` passes, since an empty optional differs from false. A 200 with `ok`
    // false ends as `diger`, which is not answered from the archive.
    const bool iyi = durum >= 200 && durum < 300 && govde[u"ok"].mantiksalDegeri() != false &&
                     !govde.uye(u"uyapHata") && !YanitBicimi::hata(govde[u"data"]);
    return {iyi ? Sonuc::Tur::basarili : Sonuc::Tur::diger};
}

Sonuc hataSonucu(const std::exception_ptr& hata)
{
    try {
        // `hata` must hold an exception: rethrowing an empty pointer is undefined.
        std::rethrow_exception(hata);
    } catch (const IptalEdildi&) {
        return {Sonuc::Tur::diger};
    } catch (const KovenarHatasi& bizim) {
        if (sinirKodu(bizim.kod))
            return {Sonuc::Tur::sinir, bizim.kod};
        if (bizim.kod == "OTURUM_DEGISTI"_L1)
            return {Sonuc::Tur::oturumDegisti};
        // A refused request would be refused again, so it stays a failure. Other errors, foreign
        // exceptions included, count as a missing session and leave the way to the archive open.
        const bool reddedildi =
            bizim.kod == HataKodlari::mcpYazmaYasak || bizim.httpDurum == 400 || bizim.httpDurum == 403;
        return {reddedildi ? Sonuc::Tur::diger : Sonuc::Tur::oturumYok};
    } catch (...) {
        return {Sonuc::Tur::oturumYok};
    }
}

Karar karar(const Sonuc& sonuc, bool arsivVar)
{
    if (sonuc.basarili())
        return {Karar::Tur::canli};
    if (!arsivVar || sonuc.tur == Sonuc::Tur::diger || sonuc.tur == Sonuc::Tur::oturumDegisti)
        return {Karar::Tur::hata};
    // Only a limit brings a warning; a missing session gives the stored answer without one.
    return {Karar::Tur::arsiv,
            sonuc.tur == Sonuc::Tur::sinir ? std::optional(uyari(sonuc.kod)) : std::nullopt};
}

QString sinirNedeni(const QString& kod)
{
    return kod == "KOTA"_L1    ? u"UYAP sorgu sınırına ulaşıldı"_s
           : kod == "ROBOT"_L1 ? u"UYAP doğrulama istedi"_s
           : kod == "BAKIM"_L1 ? u"UYAP bakımda"_s
                               : u"UYAP isteği şu an gönderilemedi"_s;
}

QString uyari(const QString& kod)
{
    return sinirNedeni(kod) + u"; bu bilgisayarda saklanan son veri gösteriliyor."_s;
}

// Checks the two check digits of an eleven-digit number. For 10000000146 the odd places sum to 2
// and the even ones to 0, so the tenth digit must be 14 % 10 = 4 and the last (2 + 0 + 4) % 10 =
// 6.
bool tcGecerli(QStringView metin)
{
    const Sahip no = sahipOku(metin.toString());
    if (!no || no->front() == u'0')
        return false;
    // Eleven places: the copy relies on `sahipOku` giving no longer text.
    std::array<int, 11> d{};
    std::ranges::transform(*no, d.begin(), [](QChar rakam) { return rakam.digitValue(); });
    const int tekler = d[0] + d[2] + d[4] + d[6] + d[8];
    const int ciftler = d[1] + d[3] + d[5] + d[7];
    // The added 10 lifts a negative remainder: sums of 1 and 36 give -29, then -9, then 1.
    return d[9] == ((tekler * 7 - ciftler) % 10 + 10) % 10 && d[10] == (tekler + ciftler + d[9]) % 10;
}

// Text shorter than five characters is hidden whole, as four open ones would show all or nearly
// all of it. Eleven characters become seven stars and the last four.
QString maske(const QString& metin)
{
    const qsizetype acik = metin.size() < 5 ? 0 : 4;
    return QString(metin.size() - acik, u'*') + metin.last(acik);
}

QString sha256Hex(const QString& metin)
{
    return onaltilikYaz(sha256(metin.toUtf8()));
}

QString dosyaAnahtari(const QString& birim, const QString& dosyaNo)
{
    return sha256Hex(birim + u'|' + dosyaNo).first(24);
}

QString belgeAnahtari(const QString& dosyaAnahtari, const QString& stabilKimlik)
{
    return sha256Hex(dosyaAnahtari + u'|' + stabilKimlik).first(32);
}

// The first page has no page part: "x|acik|tum", then "x|acik|tum|s2". `sonrakiSayfa` and
// `sonSayfaMi` cut the key at its bars, so neither `yargiTuru` nor `birim` may contain one.
QString listeAnahtari(const QString& yargiTuru, bool acik, const QString& birim, qint64 sayfa)
{
    QStringList parcalar{yargiTuru, acik ? u"acik"_s : u"kapali"_s, birim.isEmpty() ? u"tum"_s : birim};
    if (sayfa >= 2)
        parcalar << u's' + QString::number(sayfa);
    return parcalar.join(u'|');
}

QString sonrakiSayfa(const QString& listeAnahtari)
{
    // Without a page part the section is empty and reads as 0, which is raised to 1, so the next
    // page is "s2".
    const qint64 no = std::max<qint64>(listeAnahtari.section(u'|', 3).mid(1).toLongLong(), 1);
    return listeAnahtari.section(u'|', 0, 2) + u"|s"_s + QString::number(no + 1);
}

// An empty page ends the list at once; otherwise the page must be short and the rows up to it must
// reach the total. With `boy` 50 and a total of 120, pages of 50, 50 and 20 end at the third.
bool sonSayfaMi(const JSONDegeri& listeler, const QString& listeAnahtari, qint64 boy)
{
    const auto satirlar = [&](const QString& anahtar) { return listeler[anahtar][u"satirlar"]; };
    const auto son = AvukatDosyaAyristirici::sayfa(satirlar(listeAnahtari));
    qint64 okunan = son.satirSayisi;
    // Counts the pages before this one and stops at the first that is not stored. If the second of
    // those three is missing, 20 + 50 = 70 stays below 120 and the list counts as unfinished.
    for (QString a = listeAnahtari.section(u'|', 0, 2); a != listeAnahtari && listeler.uye(a);
         a = sonrakiSayfa(a))
        okunan += AvukatDosyaAyristirici::satirlar(satirlar(a)).size();
    return son.satirSayisi == 0 || (son.satirSayisi < boy && okunan >= son.toplam);
}

// A keyed digest, so the folder name cannot be worked out from `girdi` without `arsivAnahtari`.
QString klasorAdi(const QByteArray& arsivAnahtari, const QString& girdi)
{
    return u"k-"_s + onaltilikYaz(hmacSha256(arsivAnahtari, girdi.toUtf8())).first(16);
}

Dosya Dosya::dan(const AvukatDosyasi& dosya)
{
    return {dosya.birimId.isEmpty() ? dosya.birimAdi : dosya.birimId, dosya.birimAdi, dosya.dosyaNo};
}

QList<EvrakKimligi> evrakKimlikleri(const JSONDegeri& liste)
{
    QList<EvrakKimligi> evraklar;
    QHash<QString, int> sayaclar;
    constexpr int hepsi = std::numeric_limits<int>::max();
    for (const JSONDegeri& satir : AvukatDosyaAyristirici::tekilEvrakSatirlari(liste, hepsi)) {
        EvrakKimligi evrak = evrakKimligi(satir);
        // Dropped before the numbering, so a row without an id uses up no ordinal.
        if (evrak.evrakId.isEmpty())
            continue;
        // Rows alike in type and sender are numbered in list order, 1, 2 and so on, which is why
        // the ordinal may move when the list changes.
        if (evrak.tarih.isEmpty() && evrak.no.isEmpty() && !aciklamasiAyirir(evrak))
            evrak.kimlikSira = ++sayaclar[evrak.tur + u'|' + evrak.gonderen];
        evraklar << evrak;
    }
    return evraklar;
}

EvrakKimligi belgeMetasi(const JSONDegeri& satir)
{
    EvrakKimligi evrak;
    evrak.aciklama = metinYaDaBos(satir[u"ad"]);
    evrak.tur = metinYaDaBos(satir[u"tur"]);
    // The type then equals the description, so `aciklamasiAyirir` is false and a row without a
    // date rests on its live id.
    if (evrak.tur.isEmpty())
        evrak.tur = evrak.aciklama;
    evrak.tarih = metinYaDaBos(satir[u"tarih"]);
    evrak.evrakId = metinYaDaBos(satir[u"evrakId"]);
    return evrak;
}

QList<EvrakKimligi> listedekiEvraklar(ArsivTuru tur, const JSONDegeri& liste)
{
    if (tur == ArsivTuru::avukat)
        return evrakKimlikleri(liste);
    QList<EvrakKimligi> evraklar;
    for (const JSONDegeri& satir : liste.dizi())
        evraklar << belgeMetasi(satir);
    return evraklar;
}

// Five parts always stand, even when empty; a sixth joins only when date and number are both
// missing, as in "B|2024/5|T|||G#2" for the second such row from G.
QString stabilKimlik(const QString& birimAdi, const QString& dosyaNo, const EvrakKimligi& evrak)
{
    QStringList parcalar{duzgun(birimAdi), duzgun(dosyaNo), duzgun(evrak.tur), duzgun(evrak.tarih),
                         duzgun(evrak.no)};
    if (tarihsizVeNumarasiz(evrak)) {
        // From the most lasting to the least: description, sender with ordinal, and last the live
        // id, with which the key changes from session to session.
        const QString ek = aciklamasiAyirir(evrak) ? duzgun(evrak.aciklama)
                           : evrak.kimlikSira
                               ? duzgun(evrak.gonderen) + u'#' + QString::number(*evrak.kimlikSira)
                               : duzgun(evrak.evrakId);
        if (!ek.isEmpty())
            parcalar << ek;
    }
    return parcalar.join(u'|');
}

// Mirrors the last choice in `stabilKimlik`; the two conditions have to change together.
bool oynak(const EvrakKimligi& evrak)
{
    return tarihsizVeNumarasiz(evrak) && !aciklamasiAyirir(evrak) && !evrak.kimlikSira;
}

JSONDegeri::Nesne Belge::kunye() const
{
    if (kimlik.kimlikSira)
        return {{u"evrakId"_s, kimlik.evrakId}};
    // An empty result makes `kopyasiMi` accept whatever copy lies under the key, as the number is
    // already part of it.
    if (!kimlik.no.trimmed().isEmpty())
        return {};
    return {{u"gonderen"_s, kimlik.gonderen}, {u"aciklama"_s, kimlik.aciklama}};
}

QList<Belge> belgeAnahtarlari(const Dosya& dosya, const QList<EvrakKimligi>& evraklar)
{
    const QString dosyaninAnahtari = dosya.anahtar();
    QList<Belge> belgeler;
    QHash<QString, EvrakKimligi> oncekiler;
    QSet<QString> cakisanlar;
    for (const EvrakKimligi& evrak : evraklar) {
        const QString anahtar =
            belgeAnahtari(dosyaninAnahtari, stabilKimlik(dosya.birimAdi, dosya.dosyaNo, evrak));
        // The first row under a key is compared with itself and so raises no collision; a later
        // one is compared with the row last seen under that key.
        const EvrakKimligi onceki = oncekiler.value(anahtar, evrak);
        // The portal may show one numbered document under two ids.
        if (onceki.evrakId != evrak.evrakId && (evrak.no.isEmpty() || onceki.gonderen != evrak.gonderen))
            cakisanlar.insert(anahtar);
        oncekiler.insert(anahtar, evrak);
        belgeler.append({evrak, anahtar});
    }
    // A second pass, because a collision shows only at the later row and must mark the earlier one
    // too.
    for (Belge& belge : belgeler)
        belge.cakisiyor = cakisanlar.contains(belge.anahtar);
    return belgeler;
}

// A missing `evrakId` refuses the copy, since an ordinal alone may point at another row by now.
// Other missing members are let through.
bool kopyasiMi(const JSONDegeri& meta, const JSONDegeri::Nesne& kunye)
{
    for (const auto& [ad, deger] : kunye) {
        // Older copies tell neither sender nor description.
        const JSONDegeri* saklanan = meta.uye(ad);
        if (saklanan ? *saklanan != deger : ad == "evrakId"_L1)
            return false;
    }
    return true;
}

} // namespace kovenar::hizmet::ArsivKurallari
