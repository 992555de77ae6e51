#pragma once

#include "KovenarHizmetler/Bulut/BulutOzeti.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::hizmet {
class YerelArsivHizmeti;
}

namespace kovenar::arayuz {

struct ArayuzOrtami;

// A view's copy of the cloud synchronisation's summary. Without an archive it stays empty.
class BulutIzleyici
{
public:
    // `degisti` is called from the event loop, and at most five times a second while uploads run.
    BulutIzleyici(const ArayuzOrtami& ortam, std::function<void()> degisti);

    const hizmet::BulutOzeti* operator->() const { return &ozet_; }
    const hizmet::BulutOzeti& operator*() const { return ozet_; }
    bool yukleniyor() const { return ozet_.durum == hizmet::BulutOzeti::Durum::calisiyor; }
    bool acik() const { return ozet_.acik && ozet_.kullanilabilir(); }
    QString metin() const { return ozet_.metin(saat.simdiMs()); }

    hizmet::YerelArsivHizmeti* const arsiv;
    SaatPortu& saat;

private:
    Gorev<void> izle(std::function<void()> degisti);

    hizmet::BulutOzeti ozet_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
