#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarUyap/UyapJSON.h"

#include <functional>

namespace kovenar::uyap {

// A request of the local API as the portal module sees it.
struct YerelIstek
{
    enum class Kapsam { tarayici, mcp };

    YerelIstek() = default;
    // `istemciAyrildi` answers whether the caller has gone; it may be asked from any thread.
    YerelIstek(const IstekBaglami& baglam, const JSONDegeri& govde, std::function<bool()> istemciAyrildi);

    QString yontem;
    QString yol;
    QMap<QString, QString> sorgu;
    std::optional<UyapJSON> govde;
    QMap<QString, QString> basliklar;
    Kapsam kapsam = Kapsam::tarayici;
    std::shared_ptr<const KartPini> pin;
    std::function<bool()> istemciAyrildi = [] { return false; };

    // Nobody waits for it.
    bool arkaPlanda() const { return basliklar.value(u"x-tz-arka-plan"_s) == "1"_L1; }
    // Asked by a colleague, at another computer.
    bool meslektasin() const { return basliklar.value(u"x-tz-ortak-ic"_s) == "1"_L1; }
};

struct UyapYaniti
{
    int durum = 200;
    UyapJSON govde;

    bool operator==(const UyapYaniti&) const = default;
};

} // namespace kovenar::uyap
