#pragma once

#include "KovenarAlan/Portal/YargiTuru.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Gorev/Akis.h"

namespace kovenar::hizmet {

// The kinds of court that the lawyer's portal lists beyond the built-in table: asked for once in a run of the
// program, and remembered in a file.
class PortalBirimleri
{
public:
    // The ports must outlive it.
    PortalBirimleri(UyapIstemciPortu& uyap, SaatPortu& saat, const QString& klasor);

    // Until the portal has answered for every jurisdiction.
    Gorev<void> ogren(Akis<QMap<Bilesen, BilesenDurumu>> durumlar);

    // Entries with a four-digit code and a name, wherever they stand: nobody has seen the real answer yet.
    static QList<YargiBirimi> oku(const JSONDegeri& yanit);

private:
    Gorev<bool> sor();
    void kaydet() const;

    UyapIstemciPortu& uyap_;
    SaatPortu& saat_;
    const QString dosya_;
};

} // namespace kovenar::hizmet
