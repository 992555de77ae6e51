#pragma once

#include "Testler/Ciftler/EkranElleri.h"
#include "Testler/Ciftler/EkranTesti.h"

namespace kovenar::deneme {

// A screen on the research and connection sections of the trial server.
class KaynakEkraniTesti : public EkranTesti
{
protected:
    // Lets a waiting answer arrive.
    void gelsin(qsizetype sira)
    {
        hat.bekleyenler.at(sira).coz();
        dondur();
    }
    JSONDegeri sonGovde() const { return JSONDegeri::oku(hat.istekler.last().govde.bayt); }
    bool yaziyor(const QString& yazi) const { return yazilar().contains(yazi); }

    ornekler::OnizlemeHatti& hat = onizleme.kaynakServisleri.baglantiPortu.hat;
};

} // namespace kovenar::deneme
