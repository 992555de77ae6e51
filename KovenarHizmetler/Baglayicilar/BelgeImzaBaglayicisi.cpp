/*
 * Hands a document to the signing service and returns only the signed file from its result.
 */
#include "KovenarHizmetler/Baglayicilar/BelgeImzaBaglayicisi.h"

namespace kovenar::hizmet {

Gorev<QByteArray> BelgeImzaBaglayicisi::imzala(QByteArray icerik, std::optional<KartPini> pin, Sahip imzaci,
                                               bool sorulur)
{
    // A named signer or a given PIN stands as it is; the station's owner is asked for only when
    // both are missing, and may be nobody.
    if (!imzaci && !pin)
        imzaci = istasyonSahibi_();
    const auto imza = co_await hizmet_.udfImzala(std::move(icerik), {.acik = std::move(pin),
                                                                     .sakliKullan = true,
                                                                     .imzaci = std::move(imzaci),
                                                                     .sertifikaSorulur = sorulur});
    co_return imza.udf;
}

} // namespace kovenar::hizmet
