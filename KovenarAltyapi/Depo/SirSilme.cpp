/*
 * Deletes a secret or, if the vault refuses, overwrites it with nothing; false means that both
 * attempts threw a KovenarHatasi.
 */
#include "KovenarAltyapi/Depo/SirSilme.h"

#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::altyapi {

bool sirriSil(KasaPortu& kasa, const QString& hesap)
{
    try {
        kasa.sil(hesap);
        return true;
    } catch (const KovenarHatasi&) {
        try {
            kasa.yaz({}, hesap);
            return true;
        } catch (const KovenarHatasi&) {
            return false;
        }
    }
}

} // namespace kovenar::altyapi
