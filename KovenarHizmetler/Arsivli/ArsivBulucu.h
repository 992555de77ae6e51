#pragma once

#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar::hizmet {

class ArsivliCagri;

// Finds what one request's ids stand for: in the portal's map, else through the stored lists. It keeps a
// case's document list and the map in step.
class ArsivBulucu
{
public:
    using Dosya = ArsivHaritasi::Dosya;

    ArsivBulucu(const ArsivliCagri& cagri, ArsivTuru tur, ArsivHaritasi& harita)
        : cagri_(cagri)
        , tur_(tur)
        , harita_(harita)
    {}

    // None, too, for a case that shares its unit and number with another.
    Gorev<std::optional<Dosya>> dosyaBul(QString dosyaId);
    Gorev<std::optional<ArsivHaritasi::Belge>> belgeBul(QString dosyaId, QString evrakId);

    // The rows of the request's good answer.
    Gorev<void> evraklariSakla(QString dosyaId, Dosya dosya, JSONDegeri satirlar);
    // The stored list with its "satirlar", or a null.
    Gorev<JSONDegeri> saklananEvraklar(QString dosyaId, Dosya dosya);

private:
    const ArsivliCagri& cagri_;
    const ArsivTuru tur_;
    ArsivHaritasi& harita_;
};

} // namespace kovenar::hizmet
