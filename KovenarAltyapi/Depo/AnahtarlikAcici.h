#pragma once

#include <atomic>
#include <memory>

namespace kovenar::altyapi {

enum class AnahtarlikDurumu { acik, kilitli, yok };

// The state of the user's default keyring; asks nobody anything.
AnahtarlikDurumu anahtarlikDurumu();

// Lets the desktop ask the user to open the default keyring, or to make one. One question at a time, on a
// thread of its own. It is neither withdrawn nor awaited: withdrawing it aborts some keyring daemons.
class AnahtarlikAcici
{
public:
    // Whoever sends the question away is asked again only for a call that the user made (`israrli`).
    void iste(bool israrli);

private:
    std::shared_ptr<std::atomic<bool>> soruyor_ = std::make_shared<std::atomic<bool>>(false);
    bool soruldu_ = false;
};

} // namespace kovenar::altyapi
