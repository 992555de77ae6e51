#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Gorev/SeriKilit.h"
#include "KovenarUyap/Avukat/UcTarifi.h"
#include "KovenarUyap/Avukat/UyapAdres.h"
#include "KovenarUyap/Avukat/UyapFetchGirdisi.h"
#include "KovenarUyap/Avukat/UyapKesifPortu.h"
#include "KovenarUyap/Avukat/UyapOnbellegi.h"
#include "KovenarUyap/ImzaPortlari.h"
#include "KovenarUyap/Koruma/AracDurumDosyasi.h"
#include "KovenarUyap/Koruma/OtoBaglanDurumu.h"
#include "KovenarUyap/Koruma/Soguma.h"
#include "KovenarUyap/Koruma/Tempo.h"
#include "KovenarUyap/UyapHatasi.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"

#include <QUuid>

namespace kovenar::uyap {

// What the lawyer-portal client is built from.
struct UyapAvukatOrtami
{
    SaatPortu& saat;
    std::shared_ptr<WebOturumuFabrikasi> web;
    std::shared_ptr<AdaletEimzaPortu> adaletEimza;
    std::shared_ptr<PinKorumaPortu> pinKoruma;
    std::shared_ptr<UyapKesifPortu> kesif;
    std::shared_ptr<UyapDepoPortu> duzDepo;
    std::shared_ptr<UyapDepoPortu> sifreliDepo = nullptr;
    // For one log-in with the card.
    qint64 girisSinirMs = 240'000;
    UyapAdres adres = UyapAdres();
};

// The one client of the lawyer portal: owns the page in which the lawyer's session lives and runs every
// portal request in it, one at a time; only documents come beside them. Its work goes on in its own scope
// when a caller leaves. Failures are thrown as UyapHatasi.
class UyapAvukatIstemcisi
{
public:
    using GirisSonrasi = std::function<Gorev<void>(KartPini pin, bool ayniKisi)>;

    explicit UyapAvukatIstemcisi(UyapAvukatOrtami ortam);

    UyapOturumDurumu durum() const { return durum_; }
    // Whose session it is, the card that logs in tells, and the portal is asked once, as soon as there is a
    // recipe.
    const PortalOturumBilgisi& oturum() const { return *oturumlar_.son(); }
    Akis<PortalOturumBilgisi> oturumAkisi() { return oturumlar_.akis(); }
    Akis<BaglantiDurumu> durumAkisi() { return durumlar_.akis(); }
    // The holder; waits up to so long for the portal to tell it, once in a session.
    Gorev<Sahip> oturumSahibi(qint64 enCokMs);
    bool sahibiBeklenir() const
    {
        return !oturum().sahip && sahipSorusu_.dolu() && beklenenSahip_ != oturum().no;
    }
    void gunlukAyarla(GunlukPortu* gunluk) { gunluk_ = gunluk; }
    void gunlukle(const QString& satir) const
    {
        if (gunluk_)
            gunluk_->bilgi(satir);
    }
    // Called after each log-in with the card, which does not wait for it, with the PIN as that card's
    // holder's, and with whether the session before was hers too.
    void eimzaGirisiSonrasiAyarla(GirisSonrasi islem) { eimzaGirisiSonrasi_ = std::move(islem); }

    // Log-in. Both begin by ending the session that there is.
    Gorev<UyapJSON> eimzaIleGiris(KartPini pin);
    // The same behind the PIN guard, with the remembered PIN when none is given.
    Gorev<void> korumaliGiris(std::optional<KartPini> pin) { return korumaliGiris(std::move(pin), false); }
    // The log-in as a PIN guard runs it, perhaps later: a disconnect or the program's end calls it off.
    // Throws a KovenarHatasi while something that the user has begun is open in the portal's window.
    PinKorumaPortu::Islem korunanGiris();
    // A typed PIN, bound to the card that is there now, in a session to its holder's: for work that waits
    // before the card is asked.
    Gorev<KartPini> kartaBagla(KartPini pin)
    {
        return ortam_.pinKoruma->kartaBagla(std::move(pin), oturum().sahip);
    }
    // Shows the portal's own log-in page and answers {"status"} as soon as it is there.
    Gorev<UyapJSON> baglan();
    // The user's disconnect: nothing connects by itself afterwards.
    Gorev<UyapJSON> kes();
    // The same when the user has gone: what the session has learned goes too, before the queue has run out.
    Gorev<void> kesVeUnut();
    // Only grows, with every end that the user or the program asked for.
    qint64 kesmeNo() const { return kesmeNo_; }
    // The end of the program: keeps what must be kept and logs out.
    Gorev<void> durdur();
    void otoBaglanSifirla();
    // Logs in with the remembered PIN when nothing speaks against it. Never throws.
    Gorev<UyapJSON> otoBaglan();
    // Why the remembered PIN can't be used unasked now, as a code and a sentence.
    using Engel = std::pair<QString, QString>;
    Gorev<std::optional<Engel>> pinEngeli();

    // The one door to the portal. An error thrown here means that nothing was sent, except BELIRSIZ.
    Gorev<UyapHamYanit> fetch(UyapFetchGirdisi girdi);
    // Nothing without a session.
    Gorev<std::shared_ptr<PortalSirasi>> sirayiTut(PortalOnceligi oncelik,
                                                   std::function<bool()> istemciAyrildi);
    // The background lets the lawyer's requests pass that wait. They may select another case.
    Gorev<void> yolVer(std::shared_ptr<PortalSirasi> sira);
    // Names the log-in for `UyapFetchGirdisi::oturum`, to no other run or computer either.
    QString oturumImi() const { return calisma_ + u'-' + QString::number(oturum().no); }
    // The user works in the portal's window: the background lets her be for a few seconds after each request.
    Gorev<void> penceredenCekil();
    // Some lists come for the case whose details the portal was asked for last: whether that is another one.
    bool baskaDosyaSecili(const UyapJSON& dosyaId) const { return secili_ && secili_ != dosyaId.metinHali(); }
    // A document as {"ok", "contentType", "base64", "size"}; "udf" is its own file, else the viewable form.
    Gorev<UyapJSON> belge(std::optional<QString> evrakId, std::optional<QString> dosyaId,
                          std::optional<QString> format, std::function<bool()> istemciAyrildi);

    // Whether the portal still knows the session; asks it only when nothing recent tells.
    Gorev<bool> canliMi();
    Gorev<void> sinirliYokla();
    // When the portal last answered in this session.
    qint64 sonYanit() const { return sonYoklama_.an; }
    // The status object; with `yokla` the portal is asked first, for 6 s at most.
    Gorev<UyapJSON> oturumDurumu(bool yokla);
    const UyapJSON::Dizi& yakalanan() const { return yakalanan_; }

    const UcTarifi& tarif() const { return tarif_; }
    // Takes on the recipe in a request's body and answers its status.
    UyapYaniti tarifYukle(const UyapJSON& govde, YerelIstek::Kapsam kapsam);
    Gorev<void> tarifiGeriYukle();
    UyapJSON tarifDurumu() const;

    UyapOnbellegi& onbellek() { return onbellek_; }
    // Deletes the stored answers and the stored recipe.
    Gorev<void> saklananlariSil();

    void onPlanIstekIsaretle() { sonOnPlanIstek_ = simdi(); }
    // Why a background request to this route has to wait; one that may pass is counted.
    std::optional<Tempo::Engel> arkaPlanDenetle(const QString& yol);
    UyapJSON tempoDurumu();

private:
    using Sayfa = std::shared_ptr<WebOturumuPortu>;
    class GirisSayfasi;

    qint64 simdi() const { return ortam_.saat.simdiMs(); }
    // A path below the portal's address, or a full address.
    QUrl portalAdresi(const QString& yol) const;
    bool oturumVar() const { return durum_ == UyapOturumDurumu::bagli && sayfa_; }
    void yayinla(const PortalOturumBilgisi& oturum);
    void durumAyarla(UyapOturumDurumu durum);
    void sahipAyarla(const Sahip& sahip, const std::optional<QString>& ad = std::nullopt);
    void sahibiSor();
    Gorev<void> sahibiOgren(qint64 no);
    static Gorev<void> sahibiBekle(Akis<PortalOturumBilgisi> oturumlar);
    // In the background; `durdur` waits for the last.
    void durumuKaydet();
    Gorev<void> durumuYaz();
    void hataKaydet(const std::optional<UyapHataSinifi>& sinif, const QString& yol, int durum);

    // Log-in
    Gorev<UyapJSON> eimzaGirisi(KartPini pin);
    // That the application refused the PIN or left it without an answer, whatever becomes of the log-in.
    using PinReddi = std::shared_ptr<std::optional<UyapHatasi>>;
    Gorev<void> eimzaGirisiYap(KartPini pin, Sahip onceki, PinReddi pinReddi);
    Gorev<AdaletGirisImzasi> girisImzasi(KartPini pin, PinReddi pinReddi);
    Gorev<void> imzaylaGir(Sayfa sayfa, AdaletGirisImzasi imza);
    Gorev<UyapJSON> pencereGirisi();
    Gorev<void> pencereyiAc(qint64 no);
    void pencereyiIzle(qint64 no);
    Gorev<void> pencereGirisiniIzle(qint64 no, qint64 baslangic);
    struct KorumaliGiris;
    Gorev<void> korumaliGiris(std::optional<KartPini> pin, bool otomatik);
    std::shared_ptr<KorumaliGiris> girisHazirla(bool otomatik) const;
    PinKorumaPortu::Islem korunanGiris(std::shared_ptr<KorumaliGiris> giris) const;
    Gorev<void> korumaliGirisYap(KartPini pin, std::shared_ptr<KorumaliGiris> giris);
    qint64 girisBaslat();
    void girisSuruyorMu(qint64 no) const;
    void baglandi(const Sahip& sahip);
    UyapHatasi girisBasarisiz(const std::exception_ptr& hata, qint64 no);
    Gorev<std::optional<Engel>> otoBaglanEngeli();
    bool penceredeIsVar() const;
    Gorev<void> otoBaglanDene();
    Gorev<UyapJSON> otoBaglanYap();

    // The page
    Gorev<Sayfa> sayfaAc(bool goster, qint64 no);
    Gorev<void> sayfaOlaylariniIzle(std::weak_ptr<WebOturumuPortu> sayfa, Akis<SayfaOlayi> olaylar);
    void sayfaGezindi(const QUrl& adres);
    void yenidenGirisiIzle();
    // The page is no longer surely the session's holder's. In a window somebody is at it: no remembered PIN
    // may log in under their hands.
    void baskasiGirebilir(bool pencerede);
    void istekYakala(const UyapJSON& govde);
    Gorev<void> adresYokla();
    Gorev<void> adresiTekrarliAc(Sayfa sayfa, QString yol, qint64 no);
    Gorev<void> eskiSayfayiKapat();
    Gorev<void> cikipKapat();
    Gorev<void> portaldanCik(Sayfa sayfa);
    Gorev<KilitTutamaci> yazmayiBekle();
    void sayfayiKapat();
    void sayfaKapandi(const Sayfa& sayfa);
    Gorev<UyapJSON> kesYap();
    Gorev<void> ogrenileniUnut();
    Gorev<void> durdurYap();

    // Requests
    Gorev<UyapHamYanit> gecir(UyapFetchGirdisi girdi);
    void fetchDenetle(const UyapFetchGirdisi& girdi) const;
    void adresDenetle(const QString& yol, const std::optional<QString>& referer) const;
    SayfaIstegi sayfaIstegiKur(const UyapFetchGirdisi& girdi) const;
    // A request belongs to the session in which it was made, and leaves the queue when that ends.
    Gorev<KilitTutamaci> siraBekle(qint64 oturumNo, PortalOnceligi oncelik,
                                   std::function<bool()> istemciAyrildi, KilitTutamaci eldeki = {});
    Gorev<KilitTutamaci> siraBekle(Gorev<KilitTutamaci> sira, qint64 oturumNo,
                                   std::function<bool()> istemciAyrildi);
    Gorev<UyapHamYanit> sirayaGir(qint64 oturumNo, UyapFetchGirdisi girdi, bool yeniden = false);
    bool dosyaSecerMi(const QString& yol) const;
    Gorev<UyapHamYanit> istekGonder(UyapFetchGirdisi girdi);
    Gorev<void> gonderimdenOnceSor(Sayfa sayfa);
    UyapHamYanit yanitIsle(const SayfaYaniti& yanit, const UyapFetchGirdisi& girdi);
    void siniflandir(UyapHamYanit& yanit, const UyapFetchGirdisi& girdi);
    void iletilemeyenYazmaEkle(const UyapFetchGirdisi& girdi, const QString& sonuc);
    void avukatiTani(UyapHamYanit& yanit, const QString& yol);
    Gorev<bool> oturumBittiMi(qint64 oturumNo, std::shared_ptr<PortalSirasi> sira = {});
    void oturumDustu();
    Gorev<SayfaYaniti> belgeIste(qint64 oturumNo, SayfaIstegi istek, std::function<bool()> istemciAyrildi);
    Gorev<SayfaYaniti> belgeIstegi(SayfaIstegi istek);
    [[noreturn]] void belgeYok(const UyapHataSinifi& sinif, const SayfaYaniti& yanit, const QString& yol);
    // `sira`: of the route that asks, if it holds the portal.
    Gorev<void> yokla(std::shared_ptr<PortalSirasi> sira = {});

    UyapAvukatOrtami ortam_;
    SeriKilit kilit_;
    // The browser has six connections to a portal, and what waits there for one counts as silent.
    SeriKilit belgeKilidi_{4};
    UyapOnbellegi onbellek_;
    DurumYayini<PortalOturumBilgisi> oturumlar_{PortalOturumBilgisi()};
    DurumYayini<BaglantiDurumu> durumlar_{BaglantiDurumu::kapali};

    UyapOturumDurumu durum_ = UyapOturumDurumu::bagliDegil;
    Sayfa sayfa_;
    std::optional<QString> oturumTuru_;
    const QString calisma_ = QUuid::createUuid().toString(QUuid::Id128);
    UyapJSON::Dizi yakalanan_;
    std::optional<QString> sonHata_;
    std::optional<QString> sonHataKodu_;
    // A log-in in a shown window is being watched.
    bool izleniyor_ = false;
    // The session was begun in a shown window.
    bool pencereden_ = false;
    // The page has left the portal's log-in page behind.
    bool iceride_ = false;
    qint64 sonOnPlanIstek_ = 0;
    GunlukPortu* gunluk_ = nullptr;
    // The portal's own log-out path, learned from its page.
    std::optional<QString> cikisYolu_;
    // Only grows. A log-in that finds another number than its own has been overtaken.
    qint64 girisNo_ = 0;
    qint64 kesmeNo_ = 0;
    bool yazmaSuruyor_ = false;
    // In this session; empty when it may be one or another.
    std::optional<QString> secili_;
    // When the user's page last asked the portal for something, and for a case, if it has no answer yet.
    qint64 sonElleIstek_ = 0;
    qint64 elleSecim_ = 0;
    // Grows when she asks for a case, and with its answer.
    qint64 elleSecimNo_ = 0;
    // The program ends: nothing more leaves.
    bool duruyor_ = false;
    UyapAdres adres_;
    UcTarifi tarif_;
    Soguma soguma_;
    OtoBaglanDurumu otoBaglan_;
    bool otoBaglanSuruyor_ = false;
    Tempo tempo_;

    // The last evidence that the session is alive.
    struct
    {
        qint64 an = 0;
        bool canli = false;
    } sonYoklama_;
    std::vector<Bekleyis<bool>> yoklamaBekleyenleri_;
    // Outcomes of writes whose caller had gone.
    UyapJSON::Dizi iletilemeyenYazma_;

    GirisSonrasi eimzaGirisiSonrasi_;

    std::optional<AracDurumDosyasi::Icerik> yazilacak_;
    GorevKapsami durumYazimi_;

    std::shared_ptr<UyapAvukatIstemcisi*> kendi_ = std::make_shared<UyapAvukatIstemcisi*>(this);
    GorevKapsami kapsam_;
    // Requests that wait or are on their way.
    GorevKapsami istekler_;
    GorevKutusu olayGorevi_;
    GorevKutusu sahipSorusu_;
    // The session whose holder was waited for in vain.
    qint64 beklenenSahip_ = -1;
};

} // namespace kovenar::uyap
