/*
 * Lays out the timed occurrences of a day as pieces measured in minutes, with overlapping ones
 * side by side. Pieces are cut to the day and sorted by their top before grubuYerlestir takes one
 * overlap group after another off the front; it relies on that order.
 */
#include "KovenarAlan/Takvim/TakvimParcasi.h"

#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"

#include <algorithm>
#include <span>
#include <vector>

namespace kovenar {

namespace {

constexpr double enKisaBoy = 20;

// Gives the first overlap group its columns and answers how many pieces it has.
size_t grubuYerlestir(std::span<TakvimParcasi> parcalar)
{
    std::vector<double> sutunAltlari;
    double grupSonu = 0;
    size_t adet = 0;
    for (; adet < parcalar.size() && (adet == 0 || parcalar[adet].ust < grupSonu); ++adet) {
        TakvimParcasi& parca = parcalar[adet];
        // Takes the first column that is free again; touching is no overlap. 9:00–10:00,
        // 9:30–10:30 and 10:00–11:00 get columns 0, 1 and 0, in a group of two.
        const auto bos = std::ranges::find_if(sutunAltlari, [&](double alt) { return alt <= parca.ust; });
        parca.sutun = int(bos - sutunAltlari.begin());
        (bos == sutunAltlari.end() ? sutunAltlari.emplace_back() : *bos) = parca.ust + parca.boy;
        grupSonu = std::max(grupSonu, parca.ust + parca.boy);
    }
    for (TakvimParcasi& parca : parcalar.first(adet))
        parca.sutunSayisi = int(sutunAltlari.size());
    return adet;
}

} // namespace

QList<TakvimParcasi> gunSutunuYerlestir(const QList<TakvimOrnegi>& ornekler, QStringView gun)
{
    const qint64 gunBasi = yerelGunTarihi(gun);
    const auto dakika = [gunBasi](qint64 an) { return double(an - gunBasi) / 60'000; };
    // Measured up to the next day's start, so a day of other than 1440 minutes fits.
    const double gunBoyu = dakika(yerelGunTarihi(gunEkle(gun, 1)));
    QList<TakvimParcasi> parcalar;
    for (const TakvimOrnegi& o : ornekler) {
        if (o.tumGun || !gundeMi(o, gun))
            continue;
        const double ust = std::max(0.0, dakika(o.baslangic));
        // An event at 23:59 without length gets 20 minutes and moves up from 1439 to 1420.
        const double boy = std::max(enKisaBoy, std::min(dakika(o.bitis), gunBoyu) - ust);
        // A time limit at 23:59 stands on its own day.
        parcalar.append({o, std::min(ust, gunBoyu - boy), boy});
    }
    std::stable_sort(parcalar.begin(), parcalar.end(), [](const TakvimParcasi& a, const TakvimParcasi& b) {
        return a.ust != b.ust ? a.ust < b.ust : a.boy > b.boy;
    });
    // Ends because a group holds at least one piece.
    for (std::span kalan(parcalar.data(), size_t(parcalar.size())); !kalan.empty();)
        kalan = kalan.subspan(grubuYerlestir(kalan));
    return parcalar;
}

} // namespace kovenar
