/*
 * Caches the fetched tokens by card owner and drops them all when the provider's session text
 * changes. A counter rises with each clearing, so a fetch that began before one is recognised
 * after its wait.
 */
#include "KovenarHizmetler/Ortak/OrtakBelirtecleri.h"

#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::hizmet {

void OrtakBelirtecleri::saglayiciAyarla(Saglayici saglayici)
{
    saglayici_ = std::move(saglayici);
    unut();
}

Gorev<std::optional<QString>> OrtakBelirtecleri::al(std::optional<QString> sahipId)
{
    if (!saglayici_.getir)
        co_return std::nullopt;
    oturumuDenetle();
    const QString anahtar = sahipId.value_or(QString());
    // A token is given up 30 seconds early: with bitis at 100'000 it is reused up to 69'999 and
    // fetched anew from 70'000.
    if (const auto eldeki = belirtecler_.value(anahtar); double(saat_.simdiMs()) < eldeki.bitis - 30'000)
        co_return eldeki.belirtec;
    const qint64 donem = donem_;
    const auto yeni = co_await saglayici_.getir(std::move(sahipId));
    oturumuDenetle();
    if (donem != donem_)
        throw KovenarHatasi(u"HESAP_DEGISTI"_s, u"Hesap ya da istasyon değişti; işlem gönderilmedi."_s, 409);
    belirtecler_.insert(anahtar, yeni);
    co_return yeni.belirtec;
}

void OrtakBelirtecleri::oturumuDenetle()
{
    if (const QString simdiki = saglayici_.oturum(); std::exchange(oturum_, simdiki) != simdiki)
        unut();
}

void OrtakBelirtecleri::birak(const std::optional<QString>& belirtec)
{
    belirtecler_.removeIf([&](auto eldeki) { return eldeki->belirtec == belirtec; });
}

void OrtakBelirtecleri::unut()
{
    belirtecler_.clear();
    ++donem_;
}

} // namespace kovenar::hizmet
