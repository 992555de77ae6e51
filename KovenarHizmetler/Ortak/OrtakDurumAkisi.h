#pragma once

#include "KovenarAlan/Bilesen.h"
#include "KovenarHizmetler/Ortak/OrtakIstemciIslemleri.h"
#include "KovenarTemel/Gorev/Akis.h"

namespace kovenar::hizmet {

// A component's states: its own, or the station's while this computer is a client. Only a client polls.
class OrtakDurumAkisi
{
public:
    struct Gorunum
    {
        BaglantiDurumu durum = BaglantiDurumu::kapali;
        std::optional<QString> ayrinti = {};
        // Whose session it is.
        QString kimlik = {};
    };
    // From the station's status, which is absent when it is out of reach.
    using Cevirici = Gorunum (*)(const std::optional<JSONDegeri>& uzak);

    OrtakDurumAkisi(OrtakIstemciIslemleri& istemci, SaatPortu& saat, Bilesen bilesen, Cevirici cevir)
        : istemci_(istemci)
        , saat_(saat)
        , bilesen_(bilesen)
        , cevir_(cevir)
    {}

    // No state comes twice in a row. Between two people's sessions there is always a "kapali": the archive
    // and the screens must not take the second one for the first.
    Akis<BilesenOlayi> birlestir(Akis<BilesenOlayi> yerel);

private:
    struct SonDurum;

    Gorev<void> yereliIzle(Akis<BilesenOlayi> yerel, AkisYazari<BilesenOlayi> yazar);
    Gorev<void> istasyonuYokla(SonDurum& son);

    OrtakIstemciIslemleri& istemci_;
    SaatPortu& saat_;
    const Bilesen bilesen_;
    const Cevirici cevir_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
