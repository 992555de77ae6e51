/*
 * Builds the local archive with its key, stores and downloader, and reads lists, documents and
 * notifications from it. Most reads go through etkinOku, which finds the active identity's folder
 * and repeats the read if the session changed meanwhile. Methods that do further waiting compare
 * the session number once more before they use the result, so that one person's data is not shown
 * to the next. The resolver's listener ties the rest together by clearing the id maps when an
 * identity changes.
 */
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "KovenarAlan/Tebligat/TebligatKutusu.h"
#include "KovenarHizmetler/Kasa/KasaSifreliDepo.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarTemel/Kripto/Rastgele.h"

#include <QRandomGenerator>

namespace kovenar::hizmet {

namespace {

// Only a vault that says that it has none gets a new one: another key would hide every folder.
std::optional<QByteArray> arsivAnahtari(KasaPortu& kasa)
{
    // A new key is returned only after the vault has taken it. If reading or writing throws, the
    // result is none, so nothing gets encrypted with a key that would be lost.
    try {
        if (auto kayitli = kasa.oku(KasaHesabi::yerelArsivAnahtari))
            return kayitli;
        const QByteArray yeni = rastgeleBaytlar(32);
        kasa.yaz(yeni, KasaHesabi::yerelArsivAnahtari);
        return yeni;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

// The factory keeps a reference to the vault, which must outlive every store made through it.
ArsivDiski::DepoFabrikasi sifreliDepolar(KasaPortu& kasa)
{
    return [&kasa](const QString& klasor) { return std::make_unique<KasaSifreliDepo>(klasor, kasa); };
}

qint64 rastgeleEk()
{
    // The bound is exclusive, so the result lies between 0 and 1000.
    return QRandomGenerator::global()->bounded(1001);
}

// Gives 0 when there are no lists or none has a readable ts.
qint64 enYeniListe(const JSONDegeri& listeler)
{
    qint64 zaman = 0;
    for (const auto& [anahtar, liste] : listeler.nesne())
        zaman = std::max(zaman, liste[u"ts"].tamsayiDegeri().value_or(0));
    return zaman;
}

// Lists of two sessions have one case under two ids; two cases with one number in one list stay two.
AvukatDosyaListesi listelerdekiDosyalar(const JSONDegeri& listeler, const QString& onek,
                                        const std::optional<QSet<QString>>& birimler)
{
    AvukatDosyaListesi dosyalar;
    QSet<QString> idler;
    QHash<QString, int> alinan;
    for (const auto& [anahtar, liste] : listeler.nesne()) {
        if (!anahtar.startsWith(onek))
            continue;
        const QString birim = anahtar.section(u'|', 2, 2);
        // Noted before the filter, so the result also names stored units that were not asked for.
        dosyalar.saklananBirimler << birim;
        if (birimler && !birimler->contains(birim))
            continue;
        // A page whose successor is not stored and which is not the last one leaves a gap, and one
        // such gap marks the whole result as incomplete.
        dosyalar.eksik = dosyalar.eksik ||
                         (!listeler.uye(ArsivKurallari::sonrakiSayfa(anahtar)) &&
                          !ArsivKurallari::sonSayfaMi(listeler, anahtar, AvukatDosyaKurallari::sayfaBoyutu));
        // Counts within this list, while alinan counts what the result already holds. If the first
        // list has a number twice, both cases are taken; if the next has it three times, the first
        // two are skipped as the same cases and only the third is added, provided its id is new.
        QHash<QString, int> listede;
        const qsizetype oncekiler = dosyalar.size();
        for (const AvukatDosyasi& dosya : AvukatDosyaAyristirici::dosyalar(liste[u"satirlar"])) {
            // Without a case number only the id can tell cases apart.
            const QString ayirtEdici =
                dosya.dosyaNo.isEmpty() ? dosya.id() : ArsivKurallari::Dosya::dan(dosya).ayirtEdici();
            if (++listede[ayirtEdici] <= alinan[ayirtEdici] || idler.contains(dosya.id()))
                continue;
            ++alinan[ayirtEdici];
            idler.insert(dosya.id());
            dosyalar << dosya;
        }
        // The oldest part tells for the whole.
        const qint64 zaman = liste[u"ts"].tamsayiDegeri().value_or(0);
        // A list that added no case has no say. Of contributing lists with ts 300 and 100, the
        // result carries 100.
        if (dosyalar.size() > oncekiler && (!dosyalar.saklanan || zaman < dosyalar.saklanan->zaman))
            dosyalar.saklanan = {{}, zaman};
    }
    return dosyalar;
}

} // namespace

YerelArsivHizmeti::YerelArsivHizmeti(const Ortam& o)
    : saat(o.saat)
    , arsiv(
          o.veriKlasoru + u"/YerelArsiv"_s, o.saat, [&kasa = o.kasa] { return arsivAnahtari(kasa); },
          o.depoFabrikasi ? o.depoFabrikasi : sifreliDepolar(o.kasa))
    , indirici({arsiv, harita, o.saat, o.rastgele ? o.rastgele : rastgeleEk}, cozucu, o.bildirim)
{
    // Ids in a map belong to one identity and session, so they are dropped on a change. Only the
    // lawyer's side has a downloader to notify.
    cozucu.dinleyiciEkle([this](ArsivTuru tur) {
        if (tur == ArsivTuru::vatandas)
            return vatandasHaritasi.temizle();
        harita.temizle();
        indirici.kimlikDegisti();
    });
    // The downloader hears of a deletion through this hook, with the folder concerned.
    arsiv.dosyalarSilinirken([this](const auto& klasor) { indirici.dosyalarSiliniyor(klasor); });
}

// Reads one entry of the active identity. If the session number is 4 before the read and 5 after
// it, the value is thrown away and the loop starts again with the new identity. No identity gives
// an empty Kayit; a missing entry gives the identity with a null value.
Gorev<YerelArsivHizmeti::Kayit> YerelArsivHizmeti::etkinOku(ArsivTuru tur, QString ad)
{
    while (const auto kimlik = co_await cozucu.etkinKimlik(tur)) {
        const qint64 oturum = cozucu.oturumNo(tur);
        const auto deger = co_await arsiv.oku(kimlik->klasor, ad);
        if (oturum == cozucu.oturumNo(tur))
            co_return Kayit{*kimlik, deger.value_or(JSONDegeri())};
    }
    co_return Kayit{};
}

Gorev<std::optional<YerelArsivHizmeti::ListeBilgisi>> YerelArsivHizmeti::dosyaListesiBilgisi(ArsivTuru tur)
{
    const Kayit kayit = co_await etkinOku(tur, ArsivAdi::dosyaListesi(tur));
    if (kayit.deger.nesne().isEmpty())
        co_return std::nullopt;
    co_return ListeBilgisi{kayit.kimlik, enYeniListe(kayit.deger)};
}

Gorev<AvukatDosyaListesi> YerelArsivHizmeti::arsivDosyalari(YargiTuru tur, bool acik,
                                                            std::optional<QSet<QString>> birimler)
{
    // Takes the first two fields of a key and puts the separator back, so that the prefix matches
    // whole fields and leaves the unit open.
    const QString onek =
        ArsivKurallari::listeAnahtari(yargiTuruKodu(tur), acik, {}).section(u'|', 0, 1) + u'|';
    for (;;) {
        const Kayit kayit = co_await etkinOku(ArsivTuru::avukat, ArsivAdi::dosyalar);
        const qint64 oturum = cozucu.oturumNo(ArsivTuru::avukat);
        // The lists are parsed in the background from captured copies, and the session may change
        // during that time. In that case the loop reads everything again.
        auto dosyalar = co_await arkaPlanda([listeler = kayit.deger, onek, birimler] {
            return listelerdekiDosyalar(listeler, onek, birimler);
        });
        if (oturum == cozucu.oturumNo(ArsivTuru::avukat)) {
            // Done only after the session check, because otherwise ids of the previous identity
            // would return to a map that was just cleared.
            harita.dosyalariKaydet(dosyalar, false);
            // The date is that of the oldest list that gave a case. If lists are stored but none
            // gave one, the newest list's date is used; with nothing stored, saklanan stays unset.
            if (!kayit.deger.nesne().isEmpty())
                dosyalar.saklanan = {kayit.kimlik.tcMaske,
                                     dosyalar.saklanan ? dosyalar.saklanan->zaman : enYeniListe(kayit.deger)};
            co_return dosyalar;
        }
    }
}

Gorev<std::optional<AvukatEvrakListesi>> YerelArsivHizmeti::arsivEvraklari(AvukatDosyasi istenen)
{
    constexpr auto avukat = ArsivTuru::avukat;
    // Taken before the read because istenen belongs to this session. etkinOku may quietly move on
    // to a new identity, and the comparison below then rejects its result.
    const qint64 oturum = cozucu.oturumNo(avukat);
    const auto dosya = ArsivKurallari::Dosya::dan(istenen);
    // With two indistinguishable cases the stored list could belong to either, so none is
    // returned.
    if (harita.esiVar(dosya))
        co_return std::nullopt;
    const Kayit kayit = co_await etkinOku(avukat, ArsivAdi::evrakListesi(avukat, dosya.anahtar()));
    if (kayit.deger.nullMu() || oturum != cozucu.oturumNo(avukat))
        co_return std::nullopt;
    co_return AvukatEvrakListesi(
        AvukatDosyaAyristirici::ayristir(kayit.deger[u"satirlar"], AvukatDosyaKurallari::azamiEvrak),
        SaklananVeri{kayit.kimlik.tcMaske, kayit.deger[u"ts"].tamsayiDegeri().value_or(0)});
}

Gorev<std::optional<AvukatEvrakIcerigi>> YerelArsivHizmeti::arsivBelgesi(AvukatDosyasi istenen,
                                                                         AvukatEvraki evrak)
{
    constexpr auto avukat = ArsivTuru::avukat;
    const qint64 oturum = cozucu.oturumNo(avukat);
    const auto dosya = ArsivKurallari::Dosya::dan(istenen);
    const Kayit kayit = co_await etkinOku(avukat, ArsivAdi::evrakListesi(avukat, dosya.anahtar()));
    // The document keys are derived again from the whole stored list, since a clash shows only
    // when all its documents are seen together.
    const auto belgeler =
        ArsivKurallari::belgeAnahtarlari(dosya, ArsivKurallari::evrakKimlikleri(kayit.deger[u"satirlar"]));
    const auto belge =
        std::ranges::find(belgeler, evrak.evrakId, [](const auto& b) { return b.kimlik.evrakId; });
    // An unknown id, a clashing key or a case with a twin gives none, as the copy found might be
    // of another document.
    if (belge == belgeler.end() || belge->cakisiyor || harita.esiVar(dosya))
        co_return std::nullopt;
    const auto kopya =
        co_await arsiv.belgeOku(kayit.kimlik.klasor, ArsivAdi::belge(avukat, belge->anahtar), belge->kunye());
    if (!kopya || oturum != cozucu.oturumNo(avukat))
        co_return std::nullopt;
    co_return AvukatEvrakIcerigi{evrak.dosyaAdi(), metinYaDaBos(kopya->meta[u"tur"]), kopya->veri};
}

Gorev<std::optional<YerelArsivHizmeti::TebligatListesi>> YerelArsivHizmeti::tebligatListesi()
{
    const Kayit kayit = co_await etkinOku(ArsivTuru::avukat, ArsivAdi::tebligatlar);
    if (kayit.deger[u"liste"].dizi().isEmpty())
        co_return std::nullopt;
    auto tebligatlar = UetsKutusu::satirlar(kayit.deger).tebligatlar;
    for (UetsTebligati& t : tebligatlar) {
        // The stored row may date from before the notification was opened, so the opening is
        // carried over from the saved detail.
        if (const JSONDegeri* acilan = kayit.deger[u"detaylar"][t.id].uye(u"detay"))
            TebligatKutusu::acilmayiIsle(t, UetsKutusu::ayrintiCoz(*acilan, t.id).tebligat);
    }
    co_return TebligatListesi{kayit.kimlik, kayit.deger[u"ts"].tamsayiDegeri().value_or(0), tebligatlar};
}

// Collects the barcodes stored in the folders of all identities but the active one. Without an
// active identity the set is empty, as there is no telling which folders are the others'.
Gorev<QSet<QString>> YerelArsivHizmeti::baskalarininTebligatlari()
{
    QSet<QString> barkodlar;
    const auto kimlik = co_await cozucu.etkinKimlik(ArsivTuru::avukat);
    if (!kimlik)
        co_return barkodlar;
    for (const QString& klasor : co_await arsiv.klasorler()) {
        if (klasor == kimlik->klasor)
            continue;
        const auto kayit = co_await arsiv.oku(klasor, ArsivAdi::tebligatlar);
        for (const UetsTebligati& t : UetsKutusu::satirlar(kayit.value_or(JSONDegeri())).tebligatlar)
            barkodlar.insert(TebligatKutusu::barkodAnahtari(t.barkod));
    }
    // An empty key would match each notification that has no barcode and make it look like someone
    // else's.
    barkodlar.remove(QString());
    co_return barkodlar;
}

Gorev<bool> YerelArsivHizmeti::uetsKonukMu()
{
    constexpr auto tur = ArsivTuru::avukat;
    const auto kimlik = ArsivKimligi::sahibin(uetsOturumu().sahip, {}, tur);
    // Only a definite false makes the log-in a guest; if no identity can be formed from the owner,
    // the answer is false.
    co_return (kimlik && co_await arsiv.sahibininMi(tur, *kimlik) == false);
}

// None unless a detail was stored for this id; the list row alone is not enough.
Gorev<std::optional<UetsTebligatDetayi>> YerelArsivHizmeti::tebligatDetayi(QString id)
{
    const Kayit kayit = co_await etkinOku(ArsivTuru::avukat, ArsivAdi::tebligatlar);
    const JSONDegeri* detay = kayit.deger[u"detaylar"][id].uye(u"detay");
    co_return detay ? std::optional(UetsKutusu::ayrintiCoz(*detay, id)) : std::nullopt;
}

} // namespace kovenar::hizmet
