#pragma once

#include "KovenarAltyapi/Rele/ReleCagrilari.h"

namespace kovenar::altyapi {

// Runs the requests that the maker's server pushes down the relay against the local API: two at once,
// and only what an assistant connection may do.
class ReleIstekIsleyicisi
{
public:
    // Path with query, body (POST) or none (GET), background flag.
    using YerelCagri =
        std::function<Gorev<YerelYanit>(QString yol, std::optional<JSONDegeri> govde, bool arkaPlan)>;

    ReleIstekIsleyicisi(SaatPortu& saat, qint64 zamanAsimi, YerelCagri yerelCagri);

    // Nothing when the frame has no usable identifier: no answer goes back.
    Gorev<std::optional<GidenCerceve>> isle(JSONDegeri cerceve);
    void tumunuIptalEt() { cagrilar_.tumunuIptalEt(); }
    std::size_t aktifSayisi() const { return cagrilar_.sayi(); }

    // The answer in place of one that is too large for the relay.
    static const YerelYanit& yanitBuyuk();

private:
    std::optional<YerelYanit> kabulEt(const QString& id, const JSONDegeri& cerceve) const;
    Gorev<YerelYanit> zamanliCagir(QString id, JSONDegeri cerceve);

    SaatPortu& saat_;
    qint64 zamanAsimi_;
    YerelCagri yerelCagri_;
    ReleCagrilari cagrilar_;
};

} // namespace kovenar::altyapi
