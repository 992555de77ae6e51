/*
 * Tells the desktop about inbox items that are not among the remembered names, and publishes
 * whether the inbox is being watched at all. izle only asks for lists; they come in through
 * listeGeldi, which starts kontrolEt to compare them with gorulen_, announce what is new and then
 * store the names. While no names have been stored yet, a list is noted without a notice. kilit_
 * makes checks and unut take turns over gorulen_ and its file. Session events pass through
 * oturumuIzle, which wakes izle when a session opens.
 */
#include "KovenarHizmetler/Tebligat/YeniTebligatIzleyici.h"

#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/Tebligat/TebligatKutusu.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Zaman/PortalZamani.h"

#include <QSet>

#include <limits>

namespace kovenar::hizmet {

namespace {

const QString dosyaAdi = u"gorulen-tebligatlar.json"_s;
const QString baslik = u"Yeni e-Tebligat"_s;
const QString izlenemiyor = u"Gelen kutusu okunamıyor; yeni tebligatlar izlenmiyor."_s;
constexpr qsizetype enCokGorulen = 1000;
constexpr qsizetype enCokAyriBildirim = 3;

std::optional<qint64> gelis(const UetsTebligati& t)
{
    return t.gonderim ? portalZamaniCoz(*t.gonderim) : std::nullopt;
}

// Another person's notification may have the same identifier.
QString gorulenAdi(const UetsTebligati& t)
{
    const QString barkod = TebligatKutusu::barkodAnahtari(t.barkod);
    return barkod.isEmpty() ? t.id : t.id + u'|' + barkod;
}

QList<UetsTebligati> enYeniOnce(const QList<UetsTebligati>& tebligatlar)
{
    std::vector<std::pair<qint64, const UetsTebligati*>> tarihli;
    for (const UetsTebligati& t : tebligatlar) {
        // Items without an identifier are dropped. One without a readable date gets the largest
        // value and so sorts before the dated ones; the stable sort keeps the inbox's order among
        // equals.
        if (!t.id.isEmpty())
            tarihli.emplace_back(gelis(t).value_or(std::numeric_limits<qint64>::max()), &t);
    }
    std::ranges::stable_sort(tarihli, [](const auto& a, const auto& b) { return a.first > b.first; });
    QList<UetsTebligati> sirali;
    for (const auto& oge : tarihli)
        sirali.append(*oge.second);
    return sirali;
}

QString bildirimMetni(const UetsTebligati& t)
{
    const QString kim =
        t.merci.value_or(t.gonderen.isEmpty() ? u"UETS kutunuza yeni bir tebligat ulaştı."_s : t.gonderen);
    return t.dosyaNo ? kim + u" · "_s + *t.dosyaNo : kim;
}

} // namespace

std::optional<QStringList> DosyaGorulenTebligatDeposu::oku() const
{
    return kesinOku<QStringList>(JSONDegeri::ayristir(depo_.oku(dosyaAdi).veri).value_or(JSONDegeri()));
}

void DosyaGorulenTebligatDeposu::yaz(const QStringList& gorulen)
{
    depo_.yaz(dosyaAdi, jsonYap(gorulen).veri());
}

void DosyaGorulenTebligatDeposu::sil()
{
    depo_.sil(dosyaAdi);
}

Gorev<void> YeniTebligatIzleyici::unut()
{
    // Checks are cancelled before the lock is awaited, and the lock keeps the reset out of the
    // middle of a check, which could otherwise write the old names back after the deletion.
    kapsam_.iptalEt();
    const auto tutamac = co_await kilit_.al();
    gorulen_.reset();
    depo_->sil();
}

Gorev<void> YeniTebligatIzleyici::izle(UetsPortu& uets, SaatPortu& saat, qint64 aralikMs)
{
    UetsKutusu kutu(uets, {nullptr, nullptr});
    auto acilislar = acilanOturum_.akis(1);
    for (;;) {
        co_await ilkBiten(saat.uykudaDaBekle(aralikMs), acilislar.sonraki());
        if (oturum_.durum != BaglantiDurumu::bagli)
            continue;
        // co_await is not allowed inside a catch block, so this flag carries the failure out of
        // it.
        bool basarili = false;
        try {
            co_await kutu.listele(UetsKutusu::enUzunListe);
            basarili = true;
        } catch (const std::exception&) {
        }
        // A look that failed because the session closed meanwhile is not counted.
        if (!basarili && oturum_.durum == BaglantiDurumu::bagli)
            co_await bakilamadi();
    }
}

Akis<BilesenOlayi> YeniTebligatIzleyici::durumAkisi(Akis<BilesenOlayi> oturum)
{
    oturumGorevi_.degistir(oturumuIzle(std::move(oturum)));
    return durum_.akis();
}

Gorev<void> YeniTebligatIzleyici::oturumuIzle(Akis<BilesenOlayi> olaylar)
{
    while (const auto olay = co_await olaylar.sonraki()) {
        const BilesenOlayi onceki = std::exchange(oturum_, *olay);
        basarisiz_ = 0;
        durumuYayinla();
        // Only the change to connected wakes izle; a repeated connected event does not cause
        // another look.
        if (oturum_.durum == BaglantiDurumu::bagli && onceki.durum != BaglantiDurumu::bagli)
            acilanOturum_.yayinla({});
    }
    durum_.bitir();
}

void YeniTebligatIzleyici::durumuYayinla()
{
    // Once watching works again the mark is cleared, so the next outage is told anew. Until then
    // the outage hides the session's own state, even a connected one.
    soylendi_ = soylendi_ && !izleniyor();
    durum_.yayinla(izleniyor() ? oturum_
                               : BilesenOlayi{Bilesen::uets, BaglantiDurumu::kopuk, izlenemiyor, true});
}

Gorev<void> YeniTebligatIzleyici::bakilamadi()
{
    // With a limit of 2, the first failure leaves 1 and stays silent, the second publishes the
    // outage and tells the user, and a third finds soylendi_ set.
    ++basarisiz_;
    durumuYayinla();
    if (izleniyor() || soylendi_)
        co_return;
    soylendi_ = true;
    try {
        co_await bildirim_.bildir({u"tebligat-izlenemiyor"_s,
                                   u"Yeni tebligatlar izlenemiyor"_s,
                                   u"UETS gelen kutunuz okunamıyor. Düzelene kadar yeni tebligatlara UETS'in "
                                   u"kendi sayfasından bakın."_s,
                                   Bilesen::uets,
                                   {},
                                   {}});
    } catch (const std::exception&) {
        soylendi_ = false;
    }
}

void YeniTebligatIzleyici::listeGeldi(const UetsGelenKutusu& kutu, bool enUzun)
{
    basarisiz_ = 0;
    durumuYayinla();
    kapsam_.baslat(kontrolEt(kutu, enUzun));
}

Gorev<void> YeniTebligatIzleyici::kontrolEt(UetsGelenKutusu kutu, bool enUzun)
try {
    // Held until the names are stored, so a second list that arrives during the notices waits and
    // then finds the same items known.
    const auto tutamac = co_await kilit_.al();
    const QStringList eskiler = gorulen_.value_or(QStringList());
    const QSet<QString> bilinenler(eskiler.begin(), eskiler.end());
    // Earlier versions noted the identifier alone.
    const auto biliniyor = [&](const UetsTebligati& t) {
        return bilinenler.contains(gorulenAdi(t)) || bilinenler.contains(t.id);
    };
    QStringList hepsi;
    QList<UetsTebligati> yeniler;
    // What is older than the oldest known one is old: a longer list only reaches further back. One without
    // a date stands first for ever, and bounds nothing.
    const QList<UetsTebligati> sirali = enYeniOnce(kutu.tebligatlar);
    const auto enEski = std::find_if(sirali.rbegin(), sirali.rend(),
                                     [&](const UetsTebligati& t) { return biliniyor(t) && gelis(t); });
    // Cut off before the known ones: how many are new, only a longer list can tell.
    const bool kesik = !bilinenler.isEmpty() && enEski == sirali.rend() && kutu.toplam > sirali.size();
    // Nothing is stored here, so the longer list still finds these items new.
    if (kesik && !enUzun)
        co_return;
    const auto sinir = enEski == sirali.rend() ? std::nullopt : gelis(*enEski);
    for (const UetsTebligati& t : sirali) {
        const QString ad = gorulenAdi(t);
        if (biliniyor(t) || hepsi.contains(ad))
            continue;
        hepsi.append(ad);
        const auto an = gelis(t);
        // Without stored names everything is old. Otherwise, if the oldest known item in the list
        // dates from 50, unknown ones from 120 and 70 are new and one from 30 is old. An empty
        // sinir compares less than any date, so it makes nothing old.
        const bool eski = !gorulen_ || (an && an < sinir);
        // One that counts as served runs its limit all the more.
        if (!eski && t.durum != TebligatDurumu::okundu)
            yeniler.append(t);
    }
    // A first list is stored even when it is empty; otherwise the first item to arrive later would
    // pass for an old one.
    if (gorulen_ && hepsi.isEmpty())
        co_return;
    // The notices go out before the names are kept. If one throws, gorulen_ stays as it was and
    // the whole batch is announced again from the next list.
    co_await duyur(yeniler, kesik);
    // New names go in front, so the cut at 1000 drops those noted longest ago.
    gorulen_ = (hepsi + eskiler).mid(0, enCokGorulen);
    depo_->yaz(*gorulen_);
} catch (const std::exception&) {
    // Not told, so not seen: the next list tries again.
}

Gorev<void> YeniTebligatIzleyici::duyur(QList<UetsTebligati> yeniler, bool dahaVar)
{
    // Three new items give three notices, four give a single one with the count.
    if (yeniler.size() > enCokAyriBildirim) {
        co_await bildirim_.bildir(
            {u"tebligat-yeni"_s,
             baslik,
             (dahaVar ? u"En az %1 yeni tebligat ulaştı."_s : u"%1 yeni tebligat ulaştı."_s)
                 .arg(yeniler.size()),
             Bilesen::uets,
             {},
             {}});
        co_return;
    }
    for (const UetsTebligati& t : yeniler)
        co_await bildirim_.bildir({u"tebligat-"_s + t.id, baslik, bildirimMetni(t), Bilesen::uets, {}, {}});
}

} // namespace kovenar::hizmet
