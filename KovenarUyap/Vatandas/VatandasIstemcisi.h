#pragma once

#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarTemel/Dosya/UyapDepoPortu.h"
#include "KovenarUyap/Oturum/PortalOturumu.h"
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

// The client of the citizen portal, which only reads. Its session outlives the program in the encrypted
// store; without one nothing is kept. Failures are thrown as UyapHatasi.
class VatandasIstemcisi
{
public:
    VatandasIstemcisi(SaatPortu& saat, std::shared_ptr<WebOturumuFabrikasi> web,
                      std::shared_ptr<UyapDepoPortu> sifreliDepo, const QString& kok);

    UyapOturumDurumu durum() const { return oturum_.durum(); }
    Akis<BaglantiDurumu> durumAkisi() { return oturum_.durumAkisi(); }
    // The identity number of the last log-in, stored before that is announced.
    std::optional<QString> kayitliKimlik() const;

    // Takes up the session of the last run, when one was saved.
    void baslat();
    // Saves the session and leaves it open at the portal.
    Gorev<void> durdur();

    // Both end the session that there is. The first returns when the log-in window stands, the second when
    // the user is through with it.
    Gorev<void> girisPenceresiAc();
    Gorev<void> baglan();
    Gorev<void> kes();

    UyapJSON dosyalar() const;
    Gorev<UyapJSON> yenile(PortalOturumu::Ayrildi ayrildi = {});
    Gorev<UyapJSON> evraklar(QString dosyaId, PortalOturumu::Ayrildi ayrildi = {});
    Gorev<UyapJSON> evrak(QString dosyaId, QString evrakId, PortalOturumu::Ayrildi ayrildi = {});

    // The route of a local request, when it is one of this client's.
    static std::optional<VatandasIslemi> islemBul(const YerelIstek& istek);
    // Never throws.
    Gorev<UyapYaniti> yanitla(VatandasIslemi islem, YerelIstek istek);

private:
    struct Liste
    {
        UyapJSON::Dizi dosyalar;
        QString sonGuncelleme;
    };

    UyapJSON oturumNesnesi() const;
    void pencereGirisiniBaslat();
    Gorev<void> pencereGirisi();
    Gorev<void> surdur(std::vector<WebCerezi> cerezler);
    Gorev<void> girisiTamamla(UyapJSON kisi);
    void listeyiAl(const UyapJSON& yanit);
    void sakla(const QString& ad, const std::optional<QByteArray>& veri);
    void unut();
    Gorev<UyapJSON> calistir(VatandasIslemi islem, YerelIstek istek);

    SaatPortu& saat_;
    const std::shared_ptr<UyapDepoPortu> depo_;
    std::optional<QString> asama_;
    std::optional<Liste> liste_;
    PortalOturumu oturum_;
};

} // namespace kovenar::uyap
