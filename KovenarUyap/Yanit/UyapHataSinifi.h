#pragma once

#include "KovenarUyap/UyapJSON.h"

namespace kovenar::uyap {

// What went wrong at the lawyer portal, with a complete message for the user.
struct UyapHataSinifi
{
    QString kod;
    QString mesaj;
    // The portal's own error code; never empty.
    std::optional<QString> uyapKodu;
    // The portal session is gone.
    bool oturum = false;

    // Without a message: the one of the code.
    static UyapHataSinifi yap(const QString& kod, std::optional<QString> mesaj = {},
                              const QString& uyapKodu = {});
    UyapJSON json() const;
    bool operator==(const UyapHataSinifi&) const = default;
};

namespace SinifKodu {
inline const QString kota = u"KOTA"_s;
inline const QString robot = u"ROBOT"_s;
inline const QString bakim = u"BAKIM"_s;
inline const QString oturum = u"OTURUM"_s;
inline const QString cokOturum = u"COK_OTURUM"_s;
inline const QString diger = u"DIGER"_s;
inline const QString belgeBos = u"BELGE_BOS"_s;
inline const QString belgeDegil = u"BELGE_DEGIL"_s;
inline const QString belgeAlinamadi = u"BELGE_ALINAMADI"_s;
} // namespace SinifKodu

// The portal's own code for a case's identifier that isn't of this log-in.
inline const QString eskiDosyaKodu = u"PRTL_GNL_10001"_s;

} // namespace kovenar::uyap
