/*
 * Puts the archive's download button, status line and local section on one page, backed by a
 * sample environment and a sample archive. The list at the end offers that page three times: as it
 * stands, with the download card open, and with the card open while the downloader is stopped.
 */
#include "EkranOrnegi.h"

#include "Deneme/Onizleme/OnizlemeArsivi.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Arsiv/BilgisayaraIndirDugmesi.h"
#include "Kovenar/Sayfalar/Arsiv/TopluIndirmeDurumSatiri.h"
#include "Kovenar/Sayfalar/Arsiv/YerelArsivBolumu.h"

namespace kovenar::ornekler {

namespace {

// What the archive adds to three pages, on one.
class ArsivSayfasi : private OnizlemeOrtami, public QWidget
{
public:
    explicit ArsivSayfasi(bool indiriyor)
        : OnizlemeOrtami(Senaryo::olagan)
    {
        // The service has to be in place before baslat and before the widgets below are built from
        // ortam.
        kaynakServisleri.arsivHizmeti = &arsiv_.servis;
        if (!indiriyor)
            arsiv_.servis.indirici.durdur();
        baslat();
        govde_.reset(
            ekranGovdesi(760, {sayfaBasligi({}, u"Arşiv"_s, {}, true, new BilgisayaraIndirDugmesi(ortam)),
                               new TopluIndirmeDurumSatiri(ortam), yerelArsivBolumu(ortam)}));
        setLayout(dikey(0, {pay(govde_.get())}));
    }

private:
    OnizlemeArsivi arsiv_{saat};
    // Declared last, so the widgets are destroyed first. Left to QWidget's destructor, they would
    // outlive arsiv_.
    std::unique_ptr<QWidget> govde_;
};

void satirlariBekle(QWidget* pencere)
{
    yazincaya(u"Son güncelleme"_s)(pencere);
}

void kartiAc(QWidget* pencere)
{
    // The click comes only once the page has filled its lines.
    satirlariBekle(pencere);
    pencere->findChild<BilgisayaraIndirDugmesi*>()->click();
    yazincaya(u"Arşivde"_s)(pencere);
}

} // namespace

QList<Ornek> arsivOrnekleri()
{
    return {
        {u"arsiv"_s, {1200, 760}, [] { return new ArsivSayfasi(true); }, satirlariBekle},
        {u"indirme-bekliyor"_s, {900, 480}, [] { return new ArsivSayfasi(true); }, kartiAc},
        {u"indirme-baslangic"_s, {900, 480}, [] { return new ArsivSayfasi(false); }, kartiAc},
    };
}

} // namespace kovenar::ornekler
