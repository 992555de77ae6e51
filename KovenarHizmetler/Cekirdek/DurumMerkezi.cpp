/*
 * Keeps one state record per component and turns each real change into a publication for
 * subscribers, usually a log line and, after an unexpected drop, a notification to the user.
 * guncelle notifies at once for most components, but for those in kendiBaglanir it only notes the
 * time of the drop. kopuslariDenetle has to be called regularly, since it alone turns those noted
 * drops into notifications. Both ways end in bildir, which applies the visibility filter and the
 * minimum interval.
 */
#include "KovenarHizmetler/Cekirdek/DurumMerkezi.h"

#include "KovenarAlan/Bildirim.h"

#include <algorithm>

namespace kovenar::hizmet {

namespace {

constexpr std::chrono::seconds bildirimAraligi(600);
constexpr std::chrono::seconds kopusEsigi(120);

bool bildirilirMi(Bilesen bilesen)
{
    return bilesen != Bilesen::asistanlar && bilesen != Bilesen::esitleme;
}

bool kendiBaglanir(Bilesen bilesen)
{
    return bilesen == Bilesen::rele || bilesen == Bilesen::uyapAvukat || bilesen == Bilesen::uets;
}

// What is said of a connection names whose it is; of any other state, the reason.
QString satir(Bilesen bilesen, const BilesenDurumu& kayit)
{
    const QString metin = hamDeger(bilesen) + u": "_s + hamDeger(kayit.durum);
    if (kayit.durum == BaglantiDurumu::bagli || !kayit.ayrinti)
        return metin;
    return metin + u" ("_s + *kayit.ayrinti + u')';
}

} // namespace

DurumMerkezi::DurumMerkezi(BildirimPortu& bildirim, SaatPortu& saat, GunlukPortu& gunluk)
    : bildirim_(bildirim)
    , saat_(saat)
    , gunluk_(gunluk)
{
    // Every component gets a record here, so the first reader of the map finds it complete.
    const auto simdi = saat.simdi();
    for (const auto bilesen : butunDegerler<Bilesen>())
        bilesenler_[bilesen] = {BaglantiDurumu::kapali, std::nullopt, simdi};
}

bool DurumMerkezi::kopukVarMi() const
{
    return std::ranges::any_of(bilesenler_, [](const auto& b) { return b.durum == BaglantiDurumu::kopuk; });
}

void DurumMerkezi::guncelle(Bilesen bilesen, BaglantiDurumu durum, std::optional<QString> ayrinti,
                            bool kullaniciIstegi)
{
    auto& kayit = bilesenler_[bilesen];
    const auto eski = kayit;
    if (eski.durum == durum && eski.ayrinti == ayrinti)
        return;
    const auto simdi = saat_.simdi();
    // A change of detail alone keeps the time at which the state began.
    kayit = {durum, std::move(ayrinti), eski.durum == durum ? eski.degisim : simdi};
    yayin_.yayinla(bilesenler_);
    // Trying again in vain, all night perhaps, is no news.
    const bool yineDener = eski.durum == BaglantiDurumu::kopuk && durum == BaglantiDurumu::baglaniyor;
    // A retry leaves the remembered line untouched. After kopuk, baglaniyor, kopuk with the same
    // detail, the second kopuk line equals the stored one and is not logged again.
    if (const QString yeni = satir(bilesen, kayit);
        !yineDener && std::exchange(yazilanlar_[bilesen], yeni) != yeni)
        gunluk_.bilgi(yeni);

    // Nobody misses a relay that is switched off.
    if (durum == BaglantiDurumu::bagli || (bilesen == Bilesen::rele && durum == BaglantiDurumu::kapali))
        kopuslar_.erase(bilesen);
    // Only the direct step from bagli to kopuk counts, so a failed retry that falls from
    // baglaniyor back to kopuk does not restart the delay.
    const bool beklenmedik = eski.durum == BaglantiDurumu::bagli && durum == BaglantiDurumu::kopuk &&
                             !kullaniciIstegi && bildirilirMi(bilesen);
    if (!beklenmedik || (*gorunur_ && !(*gorunur_)->contains(bilesen)))
        return;
    if (kendiBaglanir(bilesen))
        kopuslar_[bilesen] = simdi;
    else
        bildir(bilesen, simdi);
}

void DurumMerkezi::bildir(Bilesen bilesen, SaatPortu::An an)
{
    if (*gorunur_ && !(*gorunur_)->contains(bilesen))
        return;
    const auto son = sonBildirim_.find(bilesen);
    // With the absolute difference, a clock set back by an hour does not silence the component for
    // that hour.
    if (son != sonBildirim_.end() && std::chrono::abs(an - son->second) < bildirimAraligi)
        return;
    const auto bildirim = BildirimMetinleri::baglantiKoptu(bilesen);
    if (!bildirim)
        return;
    sonBildirim_[bilesen] = an;
    kapsam_.baslat(bildirim_.bildir(*bildirim));
}

Akis<BilesenDurumlari> DurumMerkezi::durumlar()
{
    AkisYazari<BilesenDurumlari> yazar(1);
    yazar.yaz(bilesenler_);
    return yayin_.ekle(std::move(yazar));
}

void DurumMerkezi::kopuslariDenetle()
{
    const auto simdi = saat_.simdi();
    std::erase_if(kopuslar_, [&](const auto& kopus) {
        const auto& [bilesen, an] = kopus;
        // A component that is baglaniyor at this moment keeps its entry for a later pass. bildir
        // must not change kopuslar_, which is being walked here.
        const bool bildirilir =
            bilesenler_[bilesen].durum == BaglantiDurumu::kopuk && std::chrono::abs(simdi - an) >= kopusEsigi;
        if (bildirilir)
            bildir(bilesen, simdi);
        return bildirilir;
    });
}

} // namespace kovenar::hizmet
