#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Sayfalar/Arsiv/ArkaPlanIsDugmesi.h"
#include "KovenarHizmetler/Indirme/IndirmeOzeti.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar {
class SaatPortu;
}
namespace kovenar::hizmet {
class TopluIndirici;
}

namespace kovenar::arayuz {

struct ArayuzOrtami;
class UygulamaModeli;

// Starts, shows and steers the download of all documents to this computer.
class BilgisayaraIndirDugmesi : public ArkaPlanIsDugmesi
{
    Q_OBJECT
public:
    explicit BilgisayaraIndirDugmesi(const ArayuzOrtami& ortam);

private:
    using Kapsam = hizmet::IndirmeKapsami;
    // The scope, whether a download runs, and whether it still fetches case lists.
    using TahminSorusu = std::tuple<Kapsam, bool, bool>;

    void yenile();
    QLayout* icerik();
    QWidget* kapsamSecici();
    Oge ilerleme();
    Oge dugmeler();

    bool aktifIndirme() const { return ozet_ && ozet_->bitmedi(); }
    Kapsam gosterilenKapsam() const;
    void kapsamSecildi(Kapsam kapsam);

    Gorev<void> ozetiIzle();
    Gorev<void> kayitliKapsamiOku();
    Gorev<void> tahminEt(Kapsam kapsam);
    Gorev<void> sorupYenidenBaslat(Kapsam kapsam);
    Gorev<void> baslat(Kapsam kapsam, Gorev<void> islem);

    UygulamaModeli& model_;
    SaatPortu& saat_;
    hizmet::TopluIndirici* indirici_; // null without an archive
    std::optional<hizmet::IndirmeOzeti> ozet_;
    std::optional<QString> hata_;
    Kapsam secim_ = Kapsam::acik;
    std::optional<hizmet::IndirmeTahmini> tahmin_;
    std::optional<TahminSorusu> tahminEdilen_;
    GorevKutusu kapsamOkuma_;
    GorevKutusu tahminGorevi_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
