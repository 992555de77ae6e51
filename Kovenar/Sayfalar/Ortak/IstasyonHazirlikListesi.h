#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Ortak/IstasyonHazirlikModeli.h"

namespace kovenar::arayuz {

// Is this computer ready to be the station? The compact form only tells; the full one has the switch.
// Nobody can ask this system whether its firewall lets the office in, so that is a sentence, not a row.
class IstasyonHazirlikListesi : public Bolge
{
    Q_OBJECT
public:
    IstasyonHazirlikListesi(const ArayuzOrtami& ortam, IstasyonHazirlikModeli& model, bool kompakt);

private:
    void yenile();
    QLayout* satirlar(const IstasyonHazirlikDurumu& durum);
    Oge uyku(const IstasyonHazirlikDurumu& durum);
    QWidget* sayfaya(Sayfa sayfa, const QString& yazi);

    UygulamaModeli& uygulama_;
    IstasyonHazirlikModeli& model_;
    const bool kompakt_;
};

} // namespace kovenar::arayuz
