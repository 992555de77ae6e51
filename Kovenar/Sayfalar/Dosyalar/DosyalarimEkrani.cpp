#include "Kovenar/Sayfalar/Dosyalar/DosyalarimEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Dosyalar/AvukatDosyalarimIcerigi.h"
#include "Kovenar/Sayfalar/Dosyalar/AvukatDosyalarimModeli.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyalarimIcerigi.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyalarimModeli.h"

namespace kovenar::arayuz {

DosyalarimEkrani::DosyalarimEkrani(const ArayuzOrtami& ortam, EvrakOnizlemesi::EditordeAc editordeAc)
    : ortam_(ortam)
    , editordeAc_(std::move(editordeAc))
{
    connect(&ortam.kaynakDeposu, &KaynakDeposu::degisti, this, &DosyalarimEkrani::icerigiSec);
    icerigiSec();
}

void DosyalarimEkrani::icerigiSec()
{
    const KaynakHesapBaglami& hesap = ortam_.kaynakDeposu.hesap();
    const Icerik icerik = hesap.avukatUyapVar() ? Icerik::avukat
                          : hesap.portalVar()   ? Icerik::vatandas
                                                : Icerik::kapali;
    if (std::exchange(icerik_, icerik) == icerik)
        return;
    SayfaModelleri& modeller = ortam_.modeller;
    QWidget* sayfa = nullptr;
    if (icerik == Icerik::avukat)
        sayfa = new AvukatDosyalarimIcerigi(
            ortam_, modeller.al<AvukatDosyalarimModeli>(ortam_, AvukatDosyaOnbellegi::paylasilan()),
            editordeAc_);
    else if (icerik == Icerik::vatandas)
        sayfa = new DosyalarimIcerigi(ortam_, modeller.al<DosyalarimModeli>(ortam_), editordeAc_);
    else
        sayfa = kapaliBolumGorunumu(u"UYAP Vatandaş dosyaları"_s);
    goster(dikey(0, {pay(sayfa)}));
}

} // namespace kovenar::arayuz
