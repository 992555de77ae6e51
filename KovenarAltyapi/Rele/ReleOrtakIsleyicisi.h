#pragma once

#include "KovenarAltyapi/Rele/ReleCagrilari.h"

namespace kovenar::altyapi {

// Runs the office station's traffic that comes down the relay: four paths, no time limit.
class ReleOrtakIsleyicisi
{
public:
    using Islem = std::function<Gorev<YerelYanit>(QString yol, std::optional<JSONDegeri> govde)>;

    // None closes the station to the relay; running requests keep the operation they started with.
    void isleyiciAyarla(Islem islem) { isleyici_ = std::move(islem); }
    Gorev<std::optional<GidenCerceve>> isle(JSONDegeri cerceve);
    void tumunuIptalEt() { cagrilar_.tumunuIptalEt(); }
    std::size_t aktifSayisi() const { return cagrilar_.sayi(); }

private:
    std::optional<YerelYanit> kabulEt(const QString& id, const JSONDegeri& cerceve) const;

    Islem isleyici_;
    ReleCagrilari cagrilar_;
};

} // namespace kovenar::altyapi
