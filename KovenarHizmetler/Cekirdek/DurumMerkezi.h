#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

#include <map>
#include <set>

namespace kovenar::hizmet {

using BilesenDurumlari = QMap<Bilesen, BilesenDurumu>;

// Knows the state of every component, logs its changes, and tells the user of an unexpected drop.
class DurumMerkezi
{
public:
    DurumMerkezi(BildirimPortu& bildirim, SaatPortu& saat, GunlukPortu& gunluk);

    const BilesenDurumlari& bilesenler() const { return bilesenler_; }
    BilesenDurumu durum(Bilesen bilesen) const { return bilesenler_.value(bilesen); }
    bool kopukVarMi() const;

    void guncelle(Bilesen bilesen, BaglantiDurumu durum, std::optional<QString> ayrinti,
                  bool kullaniciIstegi);
    void guncelle(const BilesenOlayi& olay)
    {
        guncelle(olay.bilesen, olay.durum, olay.ayrinti, olay.kullaniciIstegi);
    }
    // The components shown for the account; absent: all of them.
    void gorunurAyarla(std::optional<std::set<Bilesen>> gorunur) { gorunur_.ata(std::move(gorunur)); }
    const Gozlenen<std::optional<std::set<Bilesen>>>& gorunurBilesenler() const { return gorunur_; }
    Gozlenen<std::optional<std::set<Bilesen>>>& gorunurBilesenler() { return gorunur_; }

    // Begins with the current map; a slow reader sees only the newest.
    Akis<BilesenDurumlari> durumlar();
    // Sends the notifications that are due of those that are delayed.
    void kopuslariDenetle();

private:
    void bildir(Bilesen bilesen, SaatPortu::An an);

    BildirimPortu& bildirim_;
    SaatPortu& saat_;
    GunlukPortu& gunluk_;
    BilesenDurumlari bilesenler_;
    // The last line of each.
    QMap<Bilesen, QString> yazilanlar_;
    Gozlenen<std::optional<std::set<Bilesen>>> gorunur_;
    std::map<Bilesen, SaatPortu::An> sonBildirim_;
    // Since when those that mostly connect again by themselves have been away.
    std::map<Bilesen, SaatPortu::An> kopuslar_;
    Yayin<BilesenDurumlari> yayin_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
