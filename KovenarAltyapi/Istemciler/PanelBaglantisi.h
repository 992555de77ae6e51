#pragma once

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"

namespace kovenar::altyapi {

// One request to the panel part of the maker's server, made as this signed-in computer. Nothing is kept and
// nothing is tried again: token and server address are read anew for every request.
class PanelBaglantisi
{
public:
    // Both must outlive the clients.
    PanelBaglantisi(const AgIstemcisi& ag, KasaPortu& kasa)
        : ag_(&ag)
        , kasa_(&kasa)
    {}

    // The same as the person who is signed in now, also when she has left.
    PanelBaglantisi kisiyle() const;

    // Answers the body of a 2xx reply, the empty object when there is none. The error of a write tells when
    // it may have been done.
    Gorev<JSONDegeri> istek(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt,
                            qint64 zamanAsimiMs = AgIstemcisi::varsayilanZamanAsimi) const;

    // The same, with the body read into a record. Throws PANEL_YANIT when it cannot be read.
    template <class X>
    Gorev<X> al(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt,
                qint64 zamanAsimiMs = AgIstemcisi::varsayilanZamanAsimi) const
    {
        X kayit;
        if (!kesinOku(co_await istek(yontem, std::move(yol), std::move(govde), zamanAsimiMs), kayit))
            throw hatasi(yontem, {.durum = 200});
        co_return kayit;
    }

private:
    static KovenarHatasi hatasi(const QString& yontem, const AgYaniti& yanit);

    const AgIstemcisi* ag_;
    KasaPortu* kasa_;
    // Absent: whoever is signed in at the time of a request.
    std::optional<QString> belirtec_;
};

} // namespace kovenar::altyapi
