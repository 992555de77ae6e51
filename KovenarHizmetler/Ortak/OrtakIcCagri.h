#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarImza/Istasyon/OrtakIstasyonBaglantilari.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::hizmet {

// Runs a client computer's call against this computer's own ports, as the local API would. The last gate:
// only the lawyer portal and the card can be reached through it.
class OrtakIcCagri final : public imza::OrtakIcCagriPortu
{
public:
    // Calls that still run in the former ports end here, so that those may go.
    void portlariAyarla(UyapIstemciPortu* uyap, ImzaPortu* imza);
    Gorev<YerelYanit> cagir(QString hedef, QString yontem, JSONDegeri govde, bool arkaPlan) override;
    bool suruyor() const { return !kapsam_->bos(); }

    // The answer to a call that may not be made from where it came.
    static YerelYanit yasak();

private:
    Gorev<YerelYanit> calistir(QString hedef, QString yontem, JSONDegeri govde, bool arkaPlan);

    UyapIstemciPortu* uyap_ = nullptr;
    ImzaPortu* imza_ = nullptr;
    std::optional<GorevKapsami> kapsam_{std::in_place};
};

} // namespace kovenar::hizmet
