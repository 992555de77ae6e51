/*
 * Keeps files in a map behind a mutex, so that code under test can use it from several threads.
 * One switch puts the store out of reach: reads and writes then fail, and the contents stay for
 * when it is back.
 */
#pragma once

#include "KovenarTemel/Dosya/UyapDepoPortu.h"

#include <QMap>

#include <mutex>

namespace kovenar::deneme {

// A store that forgets everything with the test, and can be out of reach.
class BellekDeposu final : public UyapDepoPortu
{
public:
    DepoOkuma oku(const QString& ad) const override
    {
        const std::lock_guard kilit(kilit_);
        // Not the same answer as for a missing file, so a caller can tell a lost connection from
        // an empty store.
        if (erisilemez)
            return DepoOkuma::Durum::erisilemedi;
        const auto dosya = dosyalar_.constFind(ad);
        return dosya == dosyalar_.cend() ? DepoOkuma(DepoOkuma::Durum::yok) : DepoOkuma(*dosya);
    }
    bool yaz(const QString& ad, const QByteArray& veri) override
    {
        const std::lock_guard kilit(kilit_);
        // Counts only the writes that were stored.
        yazmaSayisi += erisilemez ? 0 : 1;
        if (!erisilemez)
            dosyalar_[ad] = veri;
        return !erisilemez;
    }
    bool sil(const QString& ad) override
    {
        const std::lock_guard kilit(kilit_);
        dosyalar_.remove(ad);
        return !erisilemez;
    }
    bool var(const QString& ad) const { return oku(ad).varsa().has_value(); }

    bool erisilemez = false;
    int yazmaSayisi = 0;

private:
    mutable std::mutex kilit_;
    QMap<QString, QByteArray> dosyalar_;
};

} // namespace kovenar::deneme
