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
    if (!saglayici_)
        co_return std::nullopt;
    const QString anahtar = sahipId.value_or(QString());
    if (const auto eldeki = belirtecler_.value(anahtar); double(saat_.simdiMs()) < eldeki.bitis - 30'000)
        co_return eldeki.belirtec;
    const qint64 donem = donem_;
    const auto yeni = co_await saglayici_(std::move(sahipId));
    if (donem != donem_)
        throw KovenarHatasi(u"HESAP_DEGISTI"_s, u"Hesap ya da istasyon değişti; işlem gönderilmedi."_s, 409);
    belirtecler_.insert(anahtar, yeni);
    co_return yeni.belirtec;
}

void OrtakBelirtecleri::unut()
{
    belirtecler_.clear();
    ++donem_;
}

} // namespace kovenar::hizmet
