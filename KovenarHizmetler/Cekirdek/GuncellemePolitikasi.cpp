/*
 * Allows the restart only when the program is idle, 24 hours have passed since hazirOlma, and the
 * Istanbul hour is 2, 3 or 4.
 */
#include "KovenarHizmetler/Cekirdek/GuncellemePolitikasi.h"

#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::hizmet {

bool GuncellemePolitikasi::kurulabilirMi(SaatPortu::An hazirOlma, SaatPortu::An simdi, bool mesgul)
{
    if (mesgul || simdi - hazirOlma < std::chrono::hours(24))
        return false;
    const int saat = istanbulda(msYap(simdi)).time().hour();
    return saat >= 2 && saat < 5;
}

} // namespace kovenar::hizmet
