#pragma once

#include "KovenarAlan/Portal/AvukatDosyaKaynakPortu.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"

#include <QSet>

namespace kovenar::AvukatDosyaKurallari {

// Stands for every unit type of a jurisdiction; never sent to the portal.
inline const QString tumBirimler = u"*"_s;

inline constexpr int sayfaBoyutu = 500;
inline constexpr int azamiSayfa = 10;
// For those who have to see the whole list, however long it is.
inline constexpr int azamiButunSayfa = 100;
inline constexpr int azamiEvrak = 1000;
inline constexpr qint64 birimArasiBeklemeMs = 800;
// Errors after which asking for further units makes no sense.
inline const QStringList durduranKodlar{u"KOTA"_s,   u"ROBOT"_s,   u"COK_OTURUM"_s, u"BAKIM"_s,
                                        u"OTURUM"_s, u"EXPIRED"_s, u"OTURUM_YOK"_s};

inline const QString kaynakMetni =
    u"Vekili olduğunuz dosyalar UYAP Avukat Portalı'ndan, e-imza ile açtığınız oturumla gelir. Kovenar yalnız okur."_s;
inline const QString baglanMetni = u"Dosyalarınızı görmek için önce e-imzanızla UYAP'a bağlanın."_s;
inline const QString turSecMetni =
    u"Yargı türünü seçin; dosyalar tüm birimlerden UYAP'tan getirilir. Daraltmak için birim seçebilirsiniz."_s;
inline const QString asistanMetni =
    u"Asistanınıza “şu dosyanın evraklarını listele” ya da “son kararı oku” diyebilirsiniz; asistanınız yalnız okur."_s;

// What the user's search text finds.
QList<AvukatDosyasi> dosyaAra(const QList<AvukatDosyasi>& dosyalar, const QString& sorgu);
QList<AvukatEvraki> evrakAra(const QList<AvukatEvraki>& evraklar, const QString& sorgu);

// Gives a list's page, counted from 1; nothing ends the walk early.
using SayfaGetir = std::function<Gorev<std::optional<AvukatDosyaSayfasi>>(int)>;
// Walks a list to its last page, at most `azami`, and says whether the portal has more than it gave. It may
// give fewer rows than it is asked for, or one page again and again, and a case that comes or goes meanwhile
// moves others to another page.
Gorev<bool> sayfalariGez(int azami, SayfaGetir getir);

// Port, cache and clock must outlive the tasks; without a cache pass nullptr.

// The first `azamiSayfa` pages of one unit type.
Gorev<AvukatDosyaListesi> sayfalariGetir(AvukatDosyaKaynakPortu& port, YargiTuru tur, QString birimKodu,
                                         bool acik);
// The same, from the cache when it can.
Gorev<AvukatDosyaListesi> dosyalariGetir(AvukatDosyaKaynakPortu& port, YargiTuru tur, QString birimKodu,
                                         bool acik, AvukatDosyaOnbellegi* onbellek);

struct Tarama
{
    YargiTuru tur = YargiTuru::hukuk;
    QList<YargiBirimi> birimler;
    bool acik = true;
    // After a unit for which the portal was asked.
    qint64 beklemeMs = birimArasiBeklemeMs;
    // Units done, units in all; may be empty.
    std::function<void(int, int)> ilerleme;
    // Told of a unit that failed and is left out; may be empty.
    std::function<void(const YargiBirimi&)> atlandi = {};
    // All stored cases, if there are any: they end the scan once an archive had to answer. A portal that is
    // down or at its limit would be asked, and waited for, once more for every unit. May be empty.
    std::function<Gorev<AvukatDosyaListesi>()> saklananlar = {};
};
// One unit type after the other. Fails only when none succeeded, or with one of `durduranKodlar`.
Gorev<AvukatDosyaListesi> tumBirimlerdenGetir(AvukatDosyaKaynakPortu& port, Tarama tarama,
                                              AvukatDosyaOnbellegi* onbellek, SaatPortu& saat);
// One case in the lists of two sessions, where its ids differ.
bool ayniDosya(const AvukatDosyasi& a, const AvukatDosyasi& b);
// A stored case as the portal has it now, found by its court and number. `acik`: where it was then. Fails
// where an archive has to answer.
Gorev<AvukatDosyasi> simdikiDosya(AvukatDosyaKaynakPortu& port, YargiTuru tur, bool acik, AvukatDosyasi eski,
                                  AvukatDosyaOnbellegi* onbellek, SaatPortu& saat);
// Only when the cache has every unit.
std::optional<AvukatDosyaListesi> onbellektenGetir(AvukatDosyaOnbellegi& onbellek, YargiTuru tur,
                                                   const QList<YargiBirimi>& birimler, bool acik);

} // namespace kovenar::AvukatDosyaKurallari
