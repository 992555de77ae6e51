#pragma once

#include "KovenarHizmetler/Guncelleme/KlasorKilidi.h"

#include <QString>
#include <QVersionNumber>

#include <memory>
#include <optional>

namespace kovenar::hizmet {

// The folder into which the program's archive was unpacked:
//     surumler/1.2.0/bin/kovenar    a folder for each version, whole or not there at all
//     guncel -> surumler/1.2.0      the one that starts; installing replaces this link
// Nothing outside these two is ever touched. Several programs may run from it. The operations block, and
// throw a KovenarHatasi.
class KurulumKlasoru
{
public:
    // Nothing for a program that lies anywhere else: in the system's folders, in a build folder.
    static std::optional<KurulumKlasoru> bul(const QString& programYolu);

    bool yazilabilir() const;
    // The path that starts the current version, also after an update.
    QString program() const;
    const QVersionNumber& calisan() const { return calisan_; }
    // The newest unpacked version, when that is newer than the running one.
    std::optional<QVersionNumber> bekleyen() const;

    // Unpacks the version beside the others, provided that its program starts on this computer.
    void ac(const QByteArray& arsiv, const QVersionNumber& surum) const;
    void etkinlestir(const QVersionNumber& surum) const;
    // Removes older versions, and what an interrupted update has left.
    void temizle() const;

private:
    KurulumKlasoru(QString kok, QVersionNumber calisan);
    QStringList girdiler() const;

    QString kok_;
    QVersionNumber calisan_;
    // Keeps others from removing the running version, whose plug-in may be loaded at any time.
    std::shared_ptr<const KlasorKilidi> kullanim_;
};

} // namespace kovenar::hizmet
