/*
 * Merges a component's local states and the station's into one stream, and the pairing decides
 * which of them goes out. One task reads the local states and starts or cancels the polling as the
 * pairing changes. Both write through the same SonDurum, which drops repeats and closes a session
 * before the next.
 */
#include "KovenarHizmetler/Ortak/OrtakDurumAkisi.h"

namespace kovenar::hizmet {

namespace {

constexpr qint64 yoklamaAraligiMs = 5'000;

} // namespace

struct OrtakDurumAkisi::SonDurum
{
    AkisYazari<BilesenOlayi> yazar;
    std::optional<BilesenOlayi> yerel = {};
    std::optional<BilesenOlayi> yayilan = {};

    void yay(const BilesenOlayi& olay)
    {
        if (yayilan && yayilan->durum == olay.durum && yayilan->ayrinti == olay.ayrinti)
            return;
        yayilan = olay;
        yazar.yaz(olay);
    }
    // Nothing was lost, so nobody is alarmed.
    void oturumuBitir()
    {
        if (yayilan && yayilan->durum != BaglantiDurumu::kapali)
            yay({yayilan->bilesen, BaglantiDurumu::kapali, {}, true});
    }
};

Akis<BilesenOlayi> OrtakDurumAkisi::birlestir(Akis<BilesenOlayi> yerel)
{
    const AkisYazari<BilesenOlayi> yazar;
    auto akis = yazar.akis();
    kapsam_.baslat(yereliIzle(std::move(yerel), yazar));
    return akis;
}

Gorev<void> OrtakDurumAkisi::yereliIzle(Akis<BilesenOlayi> yerel, AkisYazari<BilesenOlayi> yazar)
{
    SonDurum son{yazar};
    // Declared after son, so the polling that refers to son is destroyed before it.
    GorevKutusu yoklama;
    const auto roleUy = [&] {
        yoklama.iptal();
        son.oturumuBitir();
        if (*istemci_.eslesme)
            yoklama.degistir(istasyonuYokla(son));
        else if (son.yerel)
            son.yay(*son.yerel);
    };
    const Abonelik abonelik = istemci_.eslesme.dinle(roleUy);
    roleUy();
    // While paired, local states are still read but not passed on, so son.yerel is current when
    // the pairing ends.
    while ((son.yerel = co_await yerel.sonraki()) && !yazar.okuyucuGitti()) {
        if (!*istemci_.eslesme)
            son.yay(*son.yerel);
    }
    yazar.bitir();
}

Gorev<void> OrtakDurumAkisi::istasyonuYokla(SonDurum& son)
{
    QString kimlik;
    while (!son.yazar.okuyucuGitti()) {
        const auto uzak = co_await istemci_.uzakDurum();
        const Gorunum gorunum = cevir_(uzak ? uzak->veri : std::nullopt);
        // "A" connected and then "B" connected gives connected, closed, connected, even where
        // equal details would make the second look like a repeat.
        if (std::exchange(kimlik, gorunum.kimlik) != gorunum.kimlik && gorunum.durum == BaglantiDurumu::bagli)
            son.oturumuBitir();
        son.yay({bilesen_, gorunum.durum, gorunum.ayrinti, false});
        co_await saat_.bekle(yoklamaAraligiMs);
    }
}

} // namespace kovenar::hizmet
