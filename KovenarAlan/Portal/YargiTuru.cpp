/*
 * Gives each jurisdiction its title, its portal code and its unit types. birimler puts a fixed
 * list in front of a list that can grow while the program runs; ekle compares a list from the
 * portal with all jurisdictions before it adds to the second one. The growing lists are shared
 * static state without a lock.
 */
#include "KovenarAlan/Portal/YargiTuru.h"

#include <algorithm>
#include <array>

namespace kovenar {

QString yargiTuruBasligi(YargiTuru tur)
{
    // Indexed by the enum's value, so the titles must stand in the order hukuk, icra, ceza, idari.
    // A new jurisdiction needs an entry here and in the code table below.
    static const QString basliklar[] = {u"Hukuk"_s, u"İcra"_s, u"Ceza"_s, u"İdari"_s};
    return basliklar[int(tur)];
}

QString yargiTuruKodu(YargiTuru tur)
{
    // The codes differ from the enum's values: icra is at index 1 but has the code "2".
    static const QString kodlar[] = {u"1"_s, u"2"_s, u"0"_s, u"6"_s};
    return kodlar[int(tur)];
}

namespace {

const QList<YargiBirimi>& yerlesik(YargiTuru tur)
{
    static const QList<YargiBirimi> hukuk{
        {u"0920"_s, u"Asliye Hukuk Mahkemesi"_s},
        {u"0902"_s, u"Asliye Ticaret Mahkemesi"_s},
        {u"0926"_s, u"Aile Mahkemesi"_s},
        {u"0908"_s, u"İş Mahkemesi"_s},
        {u"0904"_s, u"Sulh Hukuk Mahkemesi"_s},
        {u"0912"_s, u"Tüketici Mahkemesi"_s},
        {u"0925"_s, u"İcra Hukuk Mahkemesi"_s},
        {u"0913"_s, u"Fikri ve Sınai Haklar Hukuk Mahkemesi"_s},
        {u"0907"_s, u"Kadastro Mahkemesi"_s},
        {u"0906"_s, u"Kadastro Mahkemesi (MÜS)"_s},
        {u"7710"_s, u"BAM Hukuk Dairesi (İlk Derece)"_s},
        {u"7703"_s, u"Bölge Adliye Mah. Hukuk Dairesi"_s},
    };
    static const QList<YargiBirimi> icra{{u"1101"_s, u"İcra Dairesi"_s}};
    static const QList<YargiBirimi> ceza{
        {u"0901"_s, u"Ağır Ceza Mahkemesi"_s},
        {u"0931"_s, u"Sulh Ceza Hâkimliği"_s},
        {u"0929"_s, u"Çocuk Ağır Ceza Mahkemesi"_s},
        {u"0911"_s, u"Çocuk Mahkemesi"_s},
        {u"0924"_s, u"İcra Ceza Hâkimliği"_s},
        {u"0915"_s, u"İnfaz Hâkimliği"_s},
        {u"0914"_s, u"Fikri ve Sınai Haklar Ceza Mahkemesi"_s},
        {u"7702"_s, u"Bölge Adliye Mah. Ceza Dairesi"_s},
        {u"0935"_s, u"İstinaf Ceza Dairesi (İlk Derece)"_s},
        {u"0934"_s, u"Yargıtay Ceza Dairesi (İlk Derece)"_s},
    };
    static const QList<YargiBirimi> idari{
        {u"0918"_s, u"İdare Mahkemesi"_s},
        {u"0919"_s, u"Vergi Mahkemesi"_s},
        {u"0917"_s, u"Bölge İdare Mahkemesi"_s},
    };
    switch (tur) {
    case YargiTuru::hukuk:
        return hukuk;
    case YargiTuru::icra:
        return icra;
    case YargiTuru::ceza:
        return ceza;
    case YargiTuru::idari:
        break;
    }
    return idari;
}

bool icinde(const QList<YargiBirimi>& birimler, const QString& kod)
{
    return std::ranges::find(birimler, kod, &YargiBirimi::kod) != birimler.end();
}

} // namespace

QList<YargiBirimi> YargiBirimTablosu::birimler(YargiTuru tur)
{
    // Additions go behind the built-in units, so the position of a built-in one never shifts.
    return yerlesik(tur) + eklenenler(tur);
}

QList<YargiBirimi>& YargiBirimTablosu::eklenenler(YargiTuru tur)
{
    // One list for each jurisdiction, empty at first. The reference that is returned lets ekle
    // append straight to it.
    static std::array<QList<YargiBirimi>, enumSayisi<YargiTuru>()> listeler;
    return listeler[std::size_t(tur)];
}

bool YargiBirimTablosu::ekle(YargiTuru tur, const QList<YargiBirimi>& portaldakiler)
{
    QList<YargiBirimi> yeniler;
    int burada = 0, baskasinda = 0;
    for (const YargiBirimi& birim : portaldakiler) {
        const auto iceren = [&birim](YargiTuru t) { return icinde(birimler(t), birim.kod); };
        // A code that the portal lists twice counts as known the second time, so it is added only
        // once.
        if (iceren(tur) || icinde(yeniler, birim.kod))
            ++burada;
        else if (std::ranges::any_of(butunDegerler<YargiTuru>(), iceren))
            ++baskasinda;
        else
            yeniler.append(birim);
    }
    // Units that are new everywhere count for neither side. Two known here against three known
    // elsewhere refuses the whole list; a tie, or a list of new units only, is taken.
    if (baskasinda > burada)
        return false;
    // Comes after the check, so a refused list leaves nothing behind.
    eklenenler(tur) += yeniler;
    return !yeniler.isEmpty();
}

} // namespace kovenar
