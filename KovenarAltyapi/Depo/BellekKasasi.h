/*
 * Holds secrets in a map behind one mutex, which each operation takes, so several threads may use
 * it.
 */
#pragma once

#include "KovenarAlan/Portlar.h"

#include <map>
#include <mutex>

namespace kovenar::altyapi {

// A vault that lasts as long as the object.
class BellekKasasi : public KasaPortu
{
public:
    std::optional<QByteArray> oku(const QString& hesap) override
    {
        const std::scoped_lock tut(kilit_);
        const auto kayit = kayitlar_.find(hesap);
        // A secret of no bytes is still found and returned as empty; nullopt means that the name
        // is not in the map.
        return kayit == kayitlar_.end() ? std::nullopt : std::optional(kayit->second);
    }
    void yaz(const QByteArray& veri, const QString& hesap) override
    {
        const std::scoped_lock tut(kilit_);
        kayitlar_[hesap] = veri;
    }
    void sil(const QString& hesap) override
    {
        const std::scoped_lock tut(kilit_);
        kayitlar_.erase(hesap);
    }

private:
    std::map<QString, QByteArray> kayitlar_;
    std::mutex kilit_;
};

} // namespace kovenar::altyapi
