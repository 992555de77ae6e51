#include "KovenarHizmetler/Ortak/UykuEngeli.h"

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar::hizmet {

void UykuEngeli::uyanikTutAyarla(bool acik)
{
    bellekAyari_ = acik;
    if (sistem_)
        sistem_->uyanikTutYaz(acik);
    guncelle();
}

void UykuEngeli::istasyonAcikAyarla(bool acik)
{
    istasyonAcik_ = acik;
    guncelle();
}

void UykuEngeli::guncelle()
{
    if (!isteniyor())
        kilit_.reset();
    else if (sistem_ && !kilit_ && kapsam_.bos())
        kapsam_.baslat(al());
}

Gorev<void> UykuEngeli::al()
{
    const auto sira = co_await soru_.al();
    auto kilit = co_await sistem_->kilitAl(u"Kovenar Ortak e-İmza istasyonu açık"_s);
    if (isteniyor())
        kilit_ = std::move(kilit);
}

} // namespace kovenar::hizmet
