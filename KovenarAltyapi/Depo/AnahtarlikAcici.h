#pragma once

#include "KovenarAltyapi/Depo/GNesnesi.h"

#include <gio/gio.h>

#include <atomic>
#include <thread>

namespace kovenar::altyapi {

enum class AnahtarlikDurumu { acik, kilitli, yok };

// The state of the user's default keyring; asks nobody anything.
AnahtarlikDurumu anahtarlikDurumu();

// Lets the desktop ask the user to open the default keyring, or to make one. One question at a time, on a
// thread of its own, withdrawn by the destructor.
class AnahtarlikAcici
{
public:
    AnahtarlikAcici();
    AnahtarlikAcici(const AnahtarlikAcici&) = delete;
    AnahtarlikAcici& operator=(const AnahtarlikAcici&) = delete;
    ~AnahtarlikAcici();

    // Whoever sends the question away is asked again only for a call that the user made (`israrli`).
    void iste(bool israrli);

private:
    GNesnesi<GCancellable> iptal_;
    std::atomic<bool> soruyor_ = false;
    bool soruldu_ = false;
    std::thread parcacik_;
};

} // namespace kovenar::altyapi
