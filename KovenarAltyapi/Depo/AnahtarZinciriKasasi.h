#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Depo/AnahtarlikAcici.h"

#include <map>
#include <mutex>

namespace kovenar::altyapi {

// Secrets in the desktop's keyring (Secret Service). What was read once is answered from memory. No
// operation waits for the user: a locked keyring is an error, and the user is asked beside it to open the
// keyring, so that a later call finds it open.
class AnahtarZinciriKasasi : public KasaPortu
{
public:
    static inline const QString varsayilanServis = u"example.kovenar.Kovenar"_s;

    explicit AnahtarZinciriKasasi(QString servis = varsayilanServis)
        : servis_(std::move(servis))
    {}

    // All three throw NO_DPAPI when the keyring cannot be used.
    std::optional<QByteArray> oku(const QString& hesap) override;
    void yaz(const QByteArray& veri, const QString& hesap) override;
    void sil(const QString& hesap) override;

private:
    std::optional<QByteArray> ara(const QString& hesap);
    [[noreturn]] void kapali(AnahtarlikDurumu durum, bool israrli);

    QString servis_;
    std::mutex kilit_;
    std::map<QString, std::optional<QByteArray>> bilinen_;
    AnahtarlikAcici acici_;
};

} // namespace kovenar::altyapi
