#pragma once

#include "Kovenar/Servisler/KaynakServisleri.h"
#include "KovenarAlan/Ortak/IstasyonHazirlikDurumu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QObject>

namespace kovenar::arayuz {

// The last look at this computer's readiness as a station. Without the service nothing happens.
class IstasyonHazirlikModeli : public QObject
{
    Q_OBJECT
public:
    explicit IstasyonHazirlikModeli(KaynakServisleri& servisler)
        : servisler_(servisler)
    {}

    const std::optional<IstasyonHazirlikDurumu>& durum() const { return durum_; }
    void denetle() { denetim_.degistir(oku()); }
    void uyanikTutAyarla(bool acik);

Q_SIGNALS:
    void degisti();

private:
    Gorev<void> oku();
    void yaz(IstasyonHazirlikDurumu yeni);

    KaynakServisleri& servisler_;
    std::optional<IstasyonHazirlikDurumu> durum_;
    GorevKutusu denetim_;
};

} // namespace kovenar::arayuz
