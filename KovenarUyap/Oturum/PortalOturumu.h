#pragma once

#include "KovenarAlan/Bilesen.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SeriKilit.h"
#include "KovenarUyap/Oturum/PortalKanali.h"

#include <functional>

namespace kovenar::uyap {

// The session of UETS or of the citizen portal: its state, its page, the one log-in that may be under way,
// and its requests, one at a time. Failures are thrown as UyapHatasi.
class PortalOturumu
{
public:
    // Whether the caller has gone.
    using Ayrildi = std::function<bool()>;

    // `dusunce` is called when the service has ended the session.
    PortalOturumu(SaatPortu& saat, std::shared_ptr<WebOturumuFabrikasi> web, PortalTanimi tanim,
                  std::function<void()> dusunce = {});
    ~PortalOturumu();

    UyapOturumDurumu durum() const { return durum_; }
    bool bagli() const { return durum_ == UyapOturumDurumu::bagli; }
    Akis<BaglantiDurumu> durumAkisi() { return yayin_.akis(); }
    const std::optional<UyapHatasi>& sonHata() const { return sonHata_; }
    const std::optional<PortalKanali>& kanal() const { return kanal_; }

    // Ends the session or the log-in that there is and runs the steps; when they return, the session is
    // open. Steps that are overtaken are cancelled: they pass `iptalNoktasi` before they change anything.
    void girisBaslat(Gorev<void> adimlar, bool pencereli);
    // Brings the window of a running log-in to the front; false when there is no such log-in.
    bool pencereyeKatil();
    // Until the running log-in has its window, or has ended; both throw its error.
    Gorev<void> pencereyiBekle() { return evreyiBekle(giris_, Evre::pencerede); }
    Gorev<void> girisiBekle() { return evreyiBekle(giris_, Evre::bitti); }

    // Steps of a log-in. The first gives a page with the service loaded, the second whom the user has
    // logged in as.
    Gorev<PortalKanali> gizliSayfaAc(std::vector<WebCerezi> cerezler = {});
    Gorev<UyapJSON> penceredeGir();

    // The state changes at once, before the task is awaited. Never fails.
    Gorev<void> kapat(bool cikisYap);

    // Asks the service whether the session lives, unless it has told so lately.
    Gorev<void> yokla();

    Gorev<UyapJSON> json(PortalCagrisi cagri, Ayrildi ayrildi = {});
    // Never a page in place of the document. What has the length that the service has named is the document.
    Gorev<SayfaYaniti> belge(QString yol, Ayrildi ayrildi = {}, std::optional<qint64> boyut = {});

private:
    enum class Evre { basladi, pencerede, girildi, bitti };
    struct Giris
    {
        bool pencereli = false;
        // It makes good a session that has ended by itself, which stays lost when it fails.
        bool kopuktan = false;
        DurumYayini<Evre> evre{Evre::basladi};
        std::optional<UyapHatasi> hata;
        GorevTutamaci gorev;
    };

    void durumAyarla(UyapOturumDurumu durum);
    Gorev<void> girisiYurut(std::shared_ptr<Giris> giris, Gorev<void> oncekiniKapat, Gorev<void> adimlar);
    void girisiBitir(std::optional<UyapHatasi> hata);
    void girisBasarisiz(const UyapHatasi& hata);
    static Gorev<void> evreyiBekle(std::shared_ptr<Giris> giris, Evre evre);
    Gorev<PortalKanali> sayfaAc(bool goster);
    Gorev<void> yukle(PortalKanali kanal);
    Gorev<UyapJSON> kullaniciyiBekle(PortalKanali kanal);
    Gorev<void> sayfayiIzle(std::weak_ptr<WebOturumuPortu> sayfa, Akis<SayfaOlayi> olaylar);
    Gorev<void> oncekiniBitir(bool cikisYap);
    Gorev<void> cikipKapat(std::optional<PortalKanali> kanal, bool cikisYap);
    void sayfayiKapat();

    PortalKanali acikKanal() const;
    bool acikMi(const PortalKanali& kanal) const { return bagli() && kanal_->sayfa == kanal.sayfa; }
    UyapHatasi dustu(const PortalKanali& kanal);
    Gorev<SayfaYaniti> iste(PortalKanali kanal, PortalCagrisi cagri, Ayrildi ayrildi);
    Gorev<UyapJSON> yaz(PortalKanali kanal, PortalCagrisi cagri);
    Gorev<KilitTutamaci> sirayaGir(PortalKanali kanal, Ayrildi ayrildi);

    SaatPortu& saat_;
    const std::shared_ptr<WebOturumuFabrikasi> web_;
    const PortalTanimi tanim_;
    const std::function<void()> dusunce_;
    SeriKilit kilit_;
    DurumYayini<BaglantiDurumu> yayin_{BaglantiDurumu::kapali};
    UyapOturumDurumu durum_ = UyapOturumDurumu::bagliDegil;
    std::optional<PortalKanali> kanal_;
    std::shared_ptr<Giris> giris_;
    std::optional<UyapHatasi> sonHata_;
    qint64 sonYanit_ = 0;
    GorevKapsami kapsam_;
};

} // namespace kovenar::uyap
