#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/AnahtarlikAcici.h"

namespace kovenar::altyapi {

// The calls to the desktop's keyring, one at a time. Each blocks for as long as the keyring takes, and throws
// NO_DPAPI when it cannot be used.
class Anahtarlik
{
public:
    explicit Anahtarlik(QString servis)
        : servis_(std::move(servis))
    {}

    std::optional<QByteArray> ara(const QString& hesap);
    // `sor`: the user may be asked to open a closed keyring.
    void yaz(const QByteArray& veri, const QString& hesap, bool sor);
    void sil(const QString& hesap);

    // The next call that finds the keyring closed asks the user again, though the question was sent away.
    void yenidenSor() { yenidenSor_ = true; }

    static KovenarHatasi yanitVermiyor();

private:
    enum class Soru { sorma, birKez, herSefer };
    [[noreturn]] void kapali(AnahtarlikDurumu durum, Soru soru);

    QString servis_;
    AnahtarlikAcici acici_;
    std::atomic<bool> yenidenSor_ = false;
};

} // namespace kovenar::altyapi
