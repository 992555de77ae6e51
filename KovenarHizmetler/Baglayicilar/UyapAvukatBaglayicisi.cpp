/*
 * Hands the lawyer portal's requests, states and log-out to the portal module. The operation is
 * ignored, because the module goes by the context's path.
 */
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"

namespace kovenar::hizmet {

Gorev<YerelYanit> UyapAvukatBaglayicisi::isle(UyapIslemi, JSONDegeri govde, IstekBaglami baglam)
{
    return kopru_.ilet(std::move(govde), std::move(baglam));
}

Akis<BilesenOlayi> UyapAvukatBaglayicisi::durumAkisi()
{
    return kopru_.olaylar(Bilesen::uyapAvukat, kopru_.modul().avukat().durumAkisi());
}

Gorev<void> UyapAvukatBaglayicisi::oturumuKapat()
{
    return kopru_.modul().avukat().kesVeUnut();
}

} // namespace kovenar::hizmet
