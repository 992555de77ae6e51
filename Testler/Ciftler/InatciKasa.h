#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"

#include <QCoreApplication>
#include <QThread>

#include <atomic>

namespace kovenar::deneme {

// A vault that refuses on request, for reading, writing or deleting.
class InatciKasa : public altyapi::BellekKasasi
{
public:
    std::atomic<bool> okumaz = false;
    bool yazmaz = false;
    bool silmez = false;
    // Reads that came from another thread than the main one.
    std::atomic<int> yabanciOkuma = 0;

    std::optional<QByteArray> oku(const QString& hesap) override
    {
        yabanciOkuma += QThread::currentThread() != QCoreApplication::instance()->thread();
        iste(!okumaz);
        return BellekKasasi::oku(hesap);
    }
    void yaz(const QByteArray& veri, const QString& hesap) override
    {
        iste(!yazmaz);
        BellekKasasi::yaz(veri, hesap);
    }
    void sil(const QString& hesap) override
    {
        iste(!silmez);
        BellekKasasi::sil(hesap);
    }

private:
    static void iste(bool izin)
    {
        if (!izin)
            throw KovenarHatasi(u"NO_DPAPI"_s, u"kilitli"_s, 503);
    }
};

} // namespace kovenar::deneme
