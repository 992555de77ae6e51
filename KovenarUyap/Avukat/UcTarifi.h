#pragma once

#include "KovenarUyap/UyapJSON.h"

#include <QMap>

namespace kovenar::uyap {

// The endpoint recipe: which portal path serves which operation. The web panel supplies it.
struct UcTarifi
{
    // Reads for which no recipe is needed.
    static inline const QString kisiselBilgiler = u"/avukatKisiselBilgileriSorgula.ajx"_s;
    static inline const QString tamamlanmayanDosyalar = u"/tamamlanmayanDosyalar_brd.ajx"_s;
    // The one that shows whether the session lives.
    static inline const QString yoklama = u"/odeme_tipleri_sorgula.ajx"_s;

    QMap<QString, QString> ep;
    // A path with "{suffix}" in it, and the suffix of each kind of asset.
    std::optional<QString> malSablon;
    QMap<QString, QString> mal;
    bool yuklu = false;
    UyapJSON surum;
    std::optional<QString> sahip;
    std::optional<QString> kaynak;

    // Leaves out every path that is not usable; nothing when none is left.
    static std::optional<UcTarifi> coz(const UyapJSON& deger);
    UyapJSON jsonDegeri() const;

    // The path under a key. A missing one gives the text "undefined", which the gateway refuses.
    QString yol(const QString& anahtar) const;
    std::optional<QString> malYolu(const QString& tur) const;
    // Where a document's own file is downloaded.
    QString indirmeYolu() const;
    // The operations for which it has no path.
    QStringList eksikler() const;
    // Whether one of the portal's paths (a query may follow) serves only operations that read and cost
    // nothing: some may differ in their query alone.
    bool yalnizOkur(const QString& portalYolu) const;

    bool operator==(const UcTarifi&) const = default;
};

} // namespace kovenar::uyap
