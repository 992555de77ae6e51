#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <exception>

// The copy of the archive on the maker's server.
namespace kovenar {

struct BulutSunucuDurumu
{
    // Whose portal data is archived.
    struct Kimlik
    {
        QString kimlikId;
        QString tcMaske;
        std::optional<QString> ad;
        QString tur = u"avukat"_s;
        bool gizli = false;
        std::optional<qint64> sonSenkron; // ms since 1970

        static std::optional<Kimlik> coz(const JSONDegeri& deger);
        bool operator==(const Kimlik&) const = default;
    };

    bool acik = false;
    bool yapilandirildi = false;
    std::optional<qint64> kotaBayt;
    std::optional<qint64> kullanilanBayt;
    QList<Kimlik> kimlikler;

    static BulutSunucuDurumu coz(const JSONDegeri& yanit);
    bool operator==(const BulutSunucuDurumu&) const = default;
};

// The error of every call to the cloud archive.
class BulutHatasi : public std::exception
{
public:
    // What the caller should do about it.
    enum class Sinif {
        ag, // try again later
        kota,
        yapilandirilmadi,
        yetki,
        kimlikYok,
        kayitYok,
        ortakYetki,
        gecersiz
    };

    BulutHatasi(int httpDurumu, QString kodu, QString iletisi);
    // No usable answer.
    static BulutHatasi ag();

    Sinif sinif() const;
    QString description() const { return QString::number(durum) + u' ' + kod; }
    const char* what() const noexcept override { return ne_.constData(); }
    bool operator==(const BulutHatasi& diger) const;

    int durum; // 0 without an answer
    QString kod;
    QString ileti;

private:
    QByteArray ne_;
};

// A part of a notification that the server lacks.
struct BulutParcaAnahtari
{
    QString uetsId;
    qint64 parcaNo = 0;
    bool operator==(const BulutParcaAnahtari&) const = default;
};

inline size_t qHash(const BulutParcaAnahtari& anahtar, size_t tohum = 0)
{
    return qHashMulti(tohum, anahtar.uetsId, anahtar.parcaNo);
}

} // namespace kovenar
