#pragma once

#include "KovenarImza/Cades/OzetAlgoritmasi.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <QList>

#include <functional>

namespace kovenar::imza {

// No content to sign, or a structure that is no signature over it.
class CadesHatasi : public std::exception
{
public:
    const char* what() const noexcept override { return "İmzanın içeriği yok"; }
};

// Builds CAdES-BES signatures (CAdES-EPES with a policy) around a card that only signs bytes: the card
// signs the DigestInfo of `imzalanacakVeri`, and `paketle` takes its answer. Both need the same input.
class CadesBes
{
public:
    // What differs between the readers of our signatures: NULL parameters, and how content is carried.
    enum class Profil { genel, uets };

    struct ImzaPolitikasi
    {
        QString oid;
        QString ozetOid;
        QByteArray ozet;
        bool operator==(const ImzaPolitikasi&) const = default;
    };

    struct Girdi
    {
        QByteArray sertifikaDer;
        std::optional<QByteArray> icerik = {};
        // Stands in for the digest of the content.
        std::optional<QByteArray> mesajOzeti = {};
        // Milliseconds since 1970.
        qint64 imzaZamani = 0;
        // Detached: the content is not carried.
        bool ayrik = false;
        OzetAlgoritmasi ozet = OzetAlgoritmasi::sha256;
        Profil profil = Profil::uets;
        QList<QByteArray> ekSertifikalar = {};
        std::optional<ImzaPolitikasi> politika = {};
        bool operator==(const Girdi&) const = default;
    };

    // All throw CadesHatasi, X509Ayrintisi::Hata or DerHatasi.
    static QByteArray imzalanacakVeri(const Girdi& girdi);
    static QByteArray paketle(const Girdi& girdi, const QByteArray& imza);
    // Both phases; `imzala` gives the signature over the bytes that it gets.
    static Gorev<QByteArray> imzala(Girdi girdi, std::function<Gorev<QByteArray>(QByteArray)> imzala);
};

} // namespace kovenar::imza
