#pragma once

#include "KovenarUyap/Avukat/UyapAvukatIstemcisi.h"

namespace kovenar::uyap {

struct UyapUcu;

// Answers the local API's requests to the portals.
class UyapModulu
{
public:
    UyapModulu(UyapAvukatOrtami ortam, std::shared_ptr<BelgeImzaPortu> belgeImza);

    UyapAvukatIstemcisi& avukat() { return avukat_; }

    // Looks every `aralikMs` whether the session has ended by itself, and connects again.
    void baslat(qint64 aralikMs = 60'000);
    // Ends the sessions without forbidding the next automatic log-in. Requests are refused from now on.
    Gorev<void> durdur();

    // "uyap" and "uyapTempo" of the program's status; with `yoklama` the portal may be asked.
    Gorev<UyapJSON::Nesne> durumOzeti(bool yoklama);
    // Nothing for a route that there is not. Never throws.
    Gorev<std::optional<UyapYaniti>> istek(YerelIstek istek);

private:
    Gorev<void> oturumuSurdur(qint64 aralikMs);
    std::optional<UyapYaniti> sirayaAl(const YerelIstek& istek);
    Gorev<UyapYaniti> calistir(const UyapUcu& uc, YerelIstek istek);

    SaatPortu& saat_;
    const std::shared_ptr<BelgeImzaPortu> belgeImza_;
    UyapAvukatIstemcisi avukat_;
    bool durdu_ = false;
    GorevKutusu surdurme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::uyap
