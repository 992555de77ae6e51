#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QStringList>

namespace kovenar::hizmet {

struct KomutCiktisi
{
    int cikisKodu = 0;
    // Standard output and error, as they came.
    QString cikti;
    bool operator==(const KomutCiktisi&) const = default;
};

// Finds and runs command-line tools on this computer, without a shell in between.
class KomutCalistiriciPortu
{
public:
    virtual ~KomutCalistiriciPortu() = default;
    virtual Gorev<std::optional<QString>> bul(QString arac) = 0;
    // Throws KovenarHatasi when the program cannot be started.
    virtual Gorev<KomutCiktisi> calistir(QString program, QStringList argumanlar) = 0;
};

// With TZ_ARAC_KLASORU set, tools are looked for in that folder alone.
class SurecKomutCalistirici : public KomutCalistiriciPortu
{
public:
    Gorev<std::optional<QString>> bul(QString arac) override;
    Gorev<KomutCiktisi> calistir(QString program, QStringList argumanlar) override;
};

} // namespace kovenar::hizmet
