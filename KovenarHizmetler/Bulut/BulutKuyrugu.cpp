/*
 * Keeps the waiting uploads in order and sets the pace of requests. A list holds the order and a
 * set the same jobs for quick lookup, so both have to change together. The network back-off and
 * the limit per minute meet in istekSirasi(), which gives out the slots.
 */
#include "KovenarHizmetler/Bulut/BulutKuyrugu.h"

#include <algorithm>

namespace kovenar::hizmet {

namespace {

constexpr qint64 pencereMs = 60'000;
constexpr qsizetype enCokIstek = 100;
constexpr qint64 ilkBeklemeMs = 2'000, enUzunBeklemeMs = 300'000;

} // namespace

std::optional<BulutKimligi> BulutKimligi::coz(const QString& anahtar)
{
    // Everything after the first bar has to name a known `ArsivTuru`; otherwise there is no
    // identity.
    const auto tur = hamdan<ArsivTuru>(anahtar.section(u'|', 1));
    return tur ? std::optional(BulutKimligi{anahtar.section(u'|', 0, 0), *tur}) : std::nullopt;
}

QString BulutIs::etkinlik() const
{
    // Indexed by `Tur`, so the texts must keep the order of its values.
    return std::array{
        u"Kimlik buluta kaydediliyor"_s,     u"Dosya listesi eşitleniyor"_s,
        u"Evrak listesi eşitleniyor"_s,      u"Evrak yükleniyor"_s,
        u"e-Tebligat listesi eşitleniyor"_s, u"Tebligat belgesi yükleniyor"_s}[std::size_t(tur)];
}

void BulutKuyrugu::ekle(const BulutIs& is)
{
    if (!kume_.contains(is))
        isler_.append(*kume_.insert(is));
}

void BulutKuyrugu::basaEkle(const BulutIs& is)
{
    if (!kume_.contains(is))
        isler_.prepend(*kume_.insert(is));
}

std::optional<BulutIs> BulutKuyrugu::al(const QList<BulutIs>& calisanlar)
{
    const auto is =
        std::ranges::find_if(isler_, [&](const BulutIs& aday) { return !calisanlar.contains(aday); });
    if (is == isler_.end())
        return std::nullopt;
    // Once taken, the job can be queued again while it runs, and al() then holds that twin back.
    kume_.remove(*is);
    return isler_.takeAt(is - isler_.begin());
}

void BulutKuyrugu::kimligiCikar(const BulutKimligi& kimlik)
{
    isler_.removeIf([&](const BulutIs& is) { return is.kimlik == kimlik; });
    kume_ = {isler_.cbegin(), isler_.cend()};
}

void BulutKuyrugu::bosalt()
{
    isler_.clear();
    kume_.clear();
}

void BulutKuyrugu::agHatasi(qint64 simdi)
{
    // The waits run 2 s, 4 s, 8 s up to 256 s; the ninth would be 512 s and is cut to 300 s. The
    // limit on the shift keeps a long row of failures from overflowing.
    geriCekilmeBitis_ = simdi + std::min(ilkBeklemeMs << std::min(ardisikAgHatasi_++, 20), enUzunBeklemeMs);
}

void BulutKuyrugu::geriCekilmeyiBitir()
{
    ardisikAgHatasi_ = 0;
    geriCekilmeBitis_ = 0;
}

std::optional<qint64> BulutKuyrugu::geriCekilme(qint64 simdi) const
{
    return ardisikAgHatasi_ > 0 && simdi < geriCekilmeBitis_ ? std::optional(geriCekilmeBitis_)
                                                             : std::nullopt;
}

qint64 BulutKuyrugu::istekSirasi(qint64 simdi)
{
    // A clock that was set back does not lengthen the wait.
    geriCekilmeBitis_ = std::min(geriCekilmeBitis_, simdi + enUzunBeklemeMs);
    istekler_.removeIf([simdi](qint64 an) { return an <= simdi - pencereMs || an > simdi; });
    // The front is the oldest request. With 100 counted, the oldest at 0 s and the time now 20 s,
    // the wait is 40 s.
    const qint64 hedef =
        std::max(geriCekilmeBitis_, istekler_.size() < enCokIstek ? 0 : istekler_.front() + pencereMs);
    if (hedef > simdi)
        return hedef - simdi;
    istekler_.append(simdi);
    return 0;
}

} // namespace kovenar::hizmet
