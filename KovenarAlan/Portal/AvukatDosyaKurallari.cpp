/*
 * Fetches, merges and searches the lawyer's case files through the portal port. One unit's pages
 * are followed by sayfalariGez(), kept in the cache by dosyalariGetir(), and joined over many
 * units by tumBirimlerdenGetir(), on which simdikiDosya() builds to find a file again. TekilListe
 * does the merging at each level and carries along whether the result is incomplete or comes from
 * storage. The cache's donem() must be read before a wait and compared after it, or lists from two
 * sessions could mix.
 */
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"

#include "KovenarAlan/Kaynak/AramaMetni.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portal/MahkemeAdi.h"

namespace kovenar::AvukatDosyaKurallari {

namespace {

// Case files in the order in which they come, each once.
class TekilListe
{
public:
    void ekle(const QList<AvukatDosyasi>& dosyalar)
    {
        for (const AvukatDosyasi& dosya : dosyalar) {
            const QString id = dosya.id();
            if (gorulen_.contains(id))
                continue;
            gorulen_.insert(id);
            liste_.append(dosya);
        }
    }
    void ekle(const AvukatDosyaListesi& liste)
    {
        // One incomplete part makes the whole incomplete.
        liste_.eksik = liste_.eksik || liste.eksik;
        kaynakEkle(liste.saklanan);
        // The cast selects the overload for plain lists; without it the function would call itself
        // forever.
        ekle(static_cast<const QList<AvukatDosyasi>&>(liste));
    }
    // The oldest part tells for the whole.
    void kaynakEkle(const std::optional<SaklananVeri>& saklanan)
    {
        if (saklanan && (!liste_.saklanan || saklanan->zaman < liste_.saklanan->zaman))
            liste_.saklanan = saklanan;
    }
    AvukatDosyaListesi al() { return std::move(liste_); }

private:
    AvukatDosyaListesi liste_;
    QSet<QString> gorulen_;
};

// The cache is emptied when the portal's session ends: what was asked for before may be another lawyer's.
void ayniOturumMu(const AvukatDosyaOnbellegi* onbellek, quint64 donem)
{
    if (onbellek && onbellek->donem() != donem)
        throw KovenarHatasi(u"OTURUM"_s, u"UYAP oturumu sona ermiş. Lütfen yeniden bağlanın."_s, 401);
}

// Tells whether a failure ends the whole scan or only costs one unit. Cancellation must end it,
// and unknown exceptions count as a failure of that unit.
bool durdururMu(const std::exception_ptr& hata)
{
    try {
        std::rethrow_exception(hata);
    } catch (const KovenarHatasi& kovenarHatasi) {
        // The office station refuses one unit as it does the next.
        return durduranKodlar.contains(kovenarHatasi.kod) || kovenarHatasi.kod.startsWith("ORTAK_"_L1);
    } catch (const IptalEdildi&) {
        return true;
    } catch (...) {
        return false;
    }
}

class SayfaTakibi
{
public:
    // Whether there is a page behind this one.
    bool dahaVar(const AvukatDosyaSayfasi& sayfa);
    // Whether the portal has more than it gave so far.
    bool eksik() const { return eksik_; }

private:
    QSet<QString> gorulen_;
    qint64 okunan_ = 0;
    qint64 toplam_ = 0;
    bool kaydi_ = false;
    // Until a page has been judged, nothing shows that the list is whole.
    bool eksik_ = true;
};

bool SayfaTakibi::dahaVar(const AvukatDosyaSayfasi& sayfa)
{
    // A page without a total inherits the last known one. If the total changes after rows were
    // read, entries may have moved between pages and been missed, so kaydi_ marks the result
    // incomplete for good.
    const qint64 toplam = sayfa.toplam > 0 ? sayfa.toplam : toplam_;
    kaydi_ = kaydi_ || (okunan_ > 0 && toplam != toplam_);
    toplam_ = toplam;
    const qsizetype onceki = gorulen_.size();
    for (const AvukatDosyasi& dosya : sayfa.dosyalar)
        gorulen_.insert(dosya.id());
    // A page that brings only known files means that the portal repeats itself; asking further
    // would gain nothing.
    const bool tekrar = !sayfa.dosyalar.isEmpty() && gorulen_.size() == onceki;
    if (tekrar || sayfa.satirSayisi == 0) {
        // After a repeat, the list is whole only if the rows read equal the total. An empty page
        // ends a list that had rows, but as the first page it contradicts a total above zero.
        eksik_ = kaydi_ || (tekrar ? okunan_ != toplam_ : okunan_ == 0 && toplam_ > 0);
        return false;
    }
    okunan_ += sayfa.satirSayisi;
    // With a page size of 50 and a total of 120, the counts 50 and 100 lead on; the third page has
    // 20 rows and reaches 120, so it is the last. A full page leads on even when the total is
    // reached or unknown.
    const bool dahaVar = sayfa.satirSayisi >= sayfaBoyutu || okunan_ < toplam_;
    eksik_ = kaydi_ || dahaVar;
    return dahaVar;
}

// Holds the list by reference, so the caller must keep it alive until the task is done. The
// request is taken by value and lives in the coroutine.
Gorev<std::optional<AvukatDosyaSayfasi>> sayfaEkle(TekilListe& dosyalar, Gorev<AvukatDosyaSayfasi> istek)
{
    auto sayfa = co_await std::move(istek);
    dosyalar.ekle(sayfa.dosyalar);
    dosyalar.kaynakEkle(sayfa.saklanan);
    co_return sayfa;
}

} // namespace

QList<AvukatDosyasi> dosyaAra(const QList<AvukatDosyasi>& dosyalar, const QString& sorgu)
{
    return ara(dosyalar, sorgu, [](const AvukatDosyasi& d) {
        return QStringList{d.birimAdi, d.dosyaNo, d.tur, d.durum};
    });
}

QList<AvukatEvraki> evrakAra(const QList<AvukatEvraki>& evraklar, const QString& sorgu)
{
    return ara(evraklar, sorgu, [](const AvukatEvraki& evrak) {
        return QStringList{evrak.tur, evrak.birimEvrakNo, evrak.gonderen, evrak.tarih.value_or(QString())} +
               evrak.ekler;
    });
}

// Returns whether files may be missing. Reaching the limit leaves the verdict of the last page,
// which is true if more was expected; a missing page also ends the walk with the verdict so far.
Gorev<bool> sayfalariGez(int azami, SayfaGetir getir)
{
    SayfaTakibi takip;
    for (int no = 1; no <= azami; ++no) {
        const auto sayfa = co_await getir(no);
        if (!sayfa || !takip.dahaVar(*sayfa))
            break;
    }
    co_return takip.eksik();
}

Gorev<AvukatDosyaListesi> sayfalariGetir(AvukatDosyaKaynakPortu& port, YargiTuru tur, QString birimKodu,
                                         bool acik)
{
    TekilListe dosyalar;
    const bool eksik = co_await sayfalariGez(azamiSayfa, [&](int sayfa) {
        return sayfaEkle(dosyalar, port.dosyaAra(tur, birimKodu, acik, sayfa, sayfaBoyutu));
    });
    AvukatDosyaListesi liste = dosyalar.al();
    liste.eksik = eksik;
    co_return liste;
}

Gorev<AvukatDosyaListesi> dosyalariGetir(AvukatDosyaKaynakPortu& port, YargiTuru tur, QString birimKodu,
                                         bool acik, AvukatDosyaOnbellegi* onbellek)
{
    if (!onbellek)
        co_return co_await sayfalariGetir(port, tur, birimKodu, acik);
    if (const auto hazir = onbellek->bul(tur, birimKodu, acik))
        co_return *hazir;
    // Read before the request, so that a session ending during the wait is noticed and its list is
    // not stored for the next one.
    const quint64 donem = onbellek->donem();
    const auto dosyalar = co_await sayfalariGetir(port, tur, birimKodu, acik);
    ayniOturumMu(onbellek, donem);
    // Lists from storage stay out of the cache, so the next call asks the portal again.
    if (!dosyalar.saklanan)
        onbellek->kaydet(dosyalar, tur, birimKodu, acik);
    co_return dosyalar;
}

Gorev<AvukatDosyaListesi> tumBirimlerdenGetir(AvukatDosyaKaynakPortu& port, Tarama tarama,
                                              AvukatDosyaOnbellegi* onbellek, SaatPortu& saat)
{
    TekilListe dosyalar;
    std::exception_ptr ilkHata;
    bool basarili = false;
    const int toplam = int(tarama.birimler.size());
    const quint64 donem = onbellek ? onbellek->donem() : 0;
    for (int i = 0; i < toplam; ++i) {
        co_await iptalNoktasi();
        ayniOturumMu(onbellek, donem);
        const QString& birim = tarama.birimler.at(i).kod;
        // Must be asked before fetching, since the fetch itself may fill the cache. It decides
        // about the pause below.
        const bool hazir = onbellek && onbellek->bul(tarama.tur, birim, tarama.acik);
        try {
            const auto liste = co_await dosyalariGetir(port, tarama.tur, birim, tarama.acik, onbellek);
            // Once one unit comes from storage, the complete stored list replaces the partial scan
            // and takes over the current reason. A list from saklananlar() that is not empty must
            // have its saklanan set, as it is dereferenced here.
            if (liste.saklanan && tarama.saklananlar) {
                auto hepsi = co_await tarama.saklananlar();
                if (!hepsi.isEmpty()) {
                    hepsi.saklanan->neden = liste.saklanan->neden;
                    co_return hepsi;
                }
            }
            dosyalar.ekle(liste);
            basarili = true;
        } catch (...) {
            const auto hata = std::current_exception();
            if (durdururMu(hata))
                throw;
            if (!ilkHata)
                ilkHata = hata;
            if (tarama.atlandi)
                tarama.atlandi(tarama.birimler.at(i));
        }
        if (tarama.ilerleme)
            tarama.ilerleme(i + 1, toplam);
        // The pause spaces out requests to the portal, so it is left out after a cached unit and
        // after the last one.
        if (!hazir && i + 1 < toplam)
            co_await saat.bekle(tarama.beklemeMs);
    }
    // If one of three units fails, the other two are returned and atlandi has named the third. If
    // all fail, the first error is thrown.
    if (ilkHata && !basarili)
        std::rethrow_exception(ilkHata);
    co_return dosyalar.al();
}

bool ayniDosya(const AvukatDosyasi& a, const AvukatDosyasi& b)
{
    // A missing type matches any other; the remaining fields must be equal.
    const bool ayniTur = a.tur == b.tur || a.tur.isEmpty() || b.tur.isEmpty();
    return ayniTur && a.dosyaNo == b.dosyaNo && a.birimId == b.birimId && a.birimAdi == b.birimAdi;
}

Gorev<AvukatDosyasi> simdikiDosya(AvukatDosyaKaynakPortu& port, YargiTuru tur, bool acik, AvukatDosyasi eski,
                                  AvukatDosyaOnbellegi* onbellek, SaatPortu& saat)
{
    Tarama tarama{.tur = tur, .birimler = YargiBirimTablosu::birimler(tur), .ilerleme = {}};
    auto adiGecenler = tarama.birimler;
    adiGecenler.removeIf([&](const YargiBirimi& b) { return !MahkemeAdi::turundenMi(eski.birimAdi, b.ad); });
    // If no unit's name fits the old file, all units of the type are searched instead.
    if (!adiGecenler.isEmpty())
        tarama.birimler = adiGecenler;
    // The expected state is tried first, then the opposite one, as a file may have been closed or
    // reopened since.
    for (const bool durum : {acik, !acik}) {
        tarama.acik = durum;
        auto dosyalar = co_await tumBirimlerdenGetir(port, tarama, onbellek, saat);
        if (dosyalar.saklanan)
            throw KovenarHatasi(u"ARSIV"_s, dosyalar.saklanan->neden, 503);
        dosyalar.removeIf([&](const AvukatDosyasi& d) { return !ayniDosya(d, eski); });
        // Several matches are ambiguous, so none is chosen and the search moves on.
        if (dosyalar.size() == 1)
            co_return dosyalar.first();
    }
    throw KovenarHatasi(u"DOSYA_YOK"_s, u"Dosya UYAP'ın güncel listesinde bulunamadı"_s, 404);
}

std::optional<AvukatDosyaListesi> onbellektenGetir(AvukatDosyaOnbellegi& onbellek, YargiTuru tur,
                                                   const QList<YargiBirimi>& birimler, bool acik)
{
    // Without this, no units would yield an empty list that looks like a cached result.
    if (birimler.isEmpty())
        return std::nullopt;
    TekilListe dosyalar;
    for (const YargiBirimi& birim : birimler) {
        const auto hazir = onbellek.bul(tur, birim.kod, acik);
        // One unit missing from the cache rejects the whole, so a partial list is never passed off
        // as complete.
        if (!hazir)
            return std::nullopt;
        dosyalar.ekle(*hazir);
    }
    return dosyalar.al();
}

} // namespace kovenar::AvukatDosyaKurallari
