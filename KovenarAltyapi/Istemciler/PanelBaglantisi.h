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

    // An operation without a result. The error of a write tells when it may have been done.
    Gorev<void> yap(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt) const;

    // The same, with the body read into a record. Throws PANEL_YANIT when it cannot be read.
    template <class X>
    Gorev<X> al(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt,
                qint64 zamanAsimiMs = AgIstemcisi::varsayilanZamanAsimi) const
    {
        const AgYaniti yanit = co_await gonder(yontem, std::move(yol), std::move(govde), zamanAsimiMs);
        const auto icerik = yanit.icerik();
        X kayit;
        if (!icerik || !kesinOku(*icerik, kayit))
            throw hatasi(yontem, yanit);
        co_return kayit;
    }

private:
    Gorev<AgYaniti> gonder(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                           qint64 zamanAsimiMs) const;
    static KovenarHatasi hatasi(const QString& yontem, const AgYaniti& yanit);

    const AgIstemcisi* ag_;
    KasaPortu* kasa_;
    // Absent: whoever is signed in at the time of a request.
    std::optional<QString> belirtec_;
};

} // namespace kovenar::altyapi
