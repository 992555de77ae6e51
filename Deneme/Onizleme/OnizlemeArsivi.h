#pragma once

#include "Deneme/Sunucu/BulutHatti.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"

#include <QTemporaryDir>

namespace kovenar::ornekler {

// A real archive in a folder that goes with it: two lawyers, of whom the connected one has a bulk download
// that waits out a limit.
class OnizlemeArsivi
{
    QTemporaryDir klasor_;
    altyapi::BellekKasasi kasa_;

public:
    explicit OnizlemeArsivi(SaatPortu& saat);

    // Switches uploading on, and waits for the first round.
    void bulutuAc(deneme::BulutHatti& hat);
    // The connected lawyer has used the citizen portal too.
    void vatandasEkle();

    hizmet::YerelArsivHizmeti servis;

private:
    QString doldur(const hizmet::ArsivKimligi& kimlik, int dosya, int evrak);
};

} // namespace kovenar::ornekler
