#pragma once

#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"

namespace kovenar::altyapi {

// One request of the research and connections clients: carries the device token when there is one, and turns
// a refusal into the message that fits the operation.
class KaynakCagrisi
{
public:
    // Both must outlive this.
    KaynakCagrisi(const AgIstemcisi& ag, KasaPortu& kasa);

    // The answer whatever its status.
    Gorev<AgYaniti> gonder(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt,
                           qint64 zamanAsimiMs = AgIstemcisi::varsayilanZamanAsimi) const;
    // The body of a 2xx answer, an object or a list; an empty object without one. `bulunamadi` is the message
    // for status 404.
    Gorev<JSONDegeri> istek(QString yontem, QString yol, std::optional<JSONDegeri> govde, QString basarisiz,
                            std::optional<QString> bulunamadi = std::nullopt) const;
    // A change: what it answers may be nothing, and its error tells when it may have been done.
    Gorev<JSONDegeri> yaz(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                          QString basarisiz) const;

private:
    const AgIstemcisi& ag_;
    KasaPortu& kasa_;
};

// What the answer had to hold.
template <class X>
X okunmali(std::optional<X> okunan)
{
    if (!okunan)
        throw sunucuYanitiOkunamadi(u"KAYNAK_YANIT"_s);
    return *std::move(okunan);
}

// The list itself. One that was left out is empty.
const JSONDegeri& listeOlmali(const JSONDegeri& liste);

} // namespace kovenar::altyapi
