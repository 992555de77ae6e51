#include "KovenarUyap/Koruma/Tempo.h"

#include "KovenarTemel/Zaman/IsoZaman.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "KovenarUyap/Yanit/YanitSinifi.h"

#include <algorithm>
#include <cstdlib>

namespace kovenar::uyap {

namespace {

constexpr qint64 dakika = 60'000;
constexpr qint64 saat = 60 * dakika;
constexpr int geceBiter = 6;

const QString belgeYolu = u"/uyap/document"_s;

} // namespace

UyapYaniti Tempo::Engel::yanit() const
{
    return {429, UyapJSON::Nesne{{u"ok"_s, false},
                                 {u"error"_s, hata},
                                 {u"code"_s, u"TEMPO"_s},
                                 {u"sebep"_s, sebep},
                                 {u"bitis"_s, isoZamanYaz(bitis)},
                                 {u"gonderilmedi"_s, true}}};
}

bool Tempo::geceMi(qint64 simdi, qint64 sonOnPlanIstek)
{
    return istanbulda(simdi).time().hour() < geceBiter && std::abs(simdi - sonOnPlanIstek) > 15 * dakika;
}

std::optional<Tempo::Engel> Tempo::engel(const QString& yol, qint64 simdi, qint64 sonOnPlanIstek,
                                         Soguma& soguma) const
{
    if (soguma.aktifMi(simdi))
        return Engel{u"soguma"_s, soguma.bitis, YanitSinifi::sinifMesaji(*soguma.kod)};
    if (geceMi(simdi, sonOnPlanIstek))
        return Engel{
            u"gece"_s,
            QDateTime(istanbulda(simdi).date(), QTime(geceBiter, 0), istanbulDilimi()).toMSecsSinceEpoch(),
            u"Arka plan istekleri gece UYAP'a gönderilmez; 06.00'da sürer."_s};
    if (yol != belgeYolu)
        return std::nullopt;
    QList<qint64> sonSaat;
    std::copy_if(kayit.begin(), kayit.end(), std::back_inserter(sonSaat),
                 [simdi](qint64 an) { return simdi - an < saat; });
    if (sonSaat.size() < tavan)
        return std::nullopt;
    return Engel{u"saatlik"_s, sonSaat.first() + saat,
                 u"Saatlik arka plan indirme sınırına ulaşıldı; bir süre sonra sürer."_s};
}

std::optional<Tempo::Engel> Tempo::denetle(const QString& yol, qint64 simdi, qint64 sonOnPlanIstek,
                                           Soguma& soguma)
{
    // The clock may have been set back.
    for (qint64& an : kayit)
        an = std::min(an, simdi);
    auto sonuc = engel(yol, simdi, sonOnPlanIstek, soguma);
    if (!sonuc && yol == belgeYolu) {
        kayit.removeIf([simdi](qint64 an) { return simdi - an >= saat; });
        kayit.append(simdi);
    }
    return sonuc;
}

UyapJSON Tempo::durumJSON(qint64 simdi, qint64 sonOnPlanIstek, Soguma& soguma) const
{
    const auto neden = engel(belgeYolu, simdi, sonOnPlanIstek, soguma);
    const auto sonSaat =
        std::count_if(kayit.begin(), kayit.end(), [simdi](qint64 an) { return simdi - an < saat; });
    return UyapJSON::Nesne{{u"tavan"_s, tavan},
                           {u"sonSaat"_s, qint64(sonSaat)},
                           {u"sebep"_s, neden ? UyapJSON(neden->sebep) : UyapJSON()},
                           {u"bitis"_s, neden ? UyapJSON(isoZamanYaz(neden->bitis)) : UyapJSON()}};
}

} // namespace kovenar::uyap
