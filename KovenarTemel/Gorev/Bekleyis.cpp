#include "KovenarTemel/Gorev/Bekleyis.h"

namespace kovenar::gorev_ic {

bool BekleyisTemeli::bekle(std::coroutine_handle<> cerceve, Baglam* baglam)
{
    const std::lock_guard kilit(kilit_);
    if (cozuldu_)
        return false;
    cerceve_ = cerceve;
    baglam_ = baglam->shared_from_this();
    return true;
}

void BekleyisTemeli::vazgec()
{
    std::shared_ptr<Baglam> baglam;
    const std::lock_guard kilit(kilit_);
    cerceve_ = nullptr;
    baglam.swap(baglam_);
}

void BekleyisTemeli::uyandir()
{
    anaDongude([kendi = shared_from_this()] {
        std::coroutine_handle<> cerceve;
        std::shared_ptr<Baglam> baglam;
        {
            const std::lock_guard kilit(kendi->kilit_);
            std::swap(cerceve, kendi->cerceve_);
            baglam.swap(kendi->baglam_);
        }
        if (cerceve)
            baglam->devamEt(cerceve);
    });
}

} // namespace kovenar::gorev_ic
