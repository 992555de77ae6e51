#pragma once

#include "KovenarImza/Cades/OzetAlgoritmasi.h"
#include "KovenarImza/Kart/SertifikaBilgisi.h"
#include "KovenarImza/Kart/Surucu.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar::imza {

// An open card, valid while the operation that received it runs.
class KartOturumu
{
public:
    virtual ~KartOturumu() = default;

    virtual const KartKimligi& kart() const = 0;
    virtual const Surucu& surucu() const = 0;
    virtual Gorev<QList<KartSertifikasi>> sertifikalar() = 0;
    // RSA over the bytes as they are (a DigestInfo), with the certificate's key.
    virtual Gorev<QByteArray> imzala(QByteArray veri, KartSertifikasi sertifika) = 0;

    // The signature over the data.
    Gorev<QByteArray> ozetleyipImzala(const QByteArray& veri, KartSertifikasi sertifika,
                                      OzetAlgoritmasi algoritma = OzetAlgoritmasi::sha256)
    {
        return imzala(digestInfo(algoritma, veri), std::move(sertifika));
    }
};

} // namespace kovenar::imza
