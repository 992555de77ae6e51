#pragma once

#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarImza/Cades/CadesBes.h"
#include "KovenarImza/Hizmet/HedefSecimi.h"
#include "KovenarImza/Hizmet/ImzaIstekleri.h"
#include "KovenarImza/Hizmet/ImzaYanitlari.h"
#include "KovenarImza/Kart/AkilliKartOkuyucu.h"
#include "KovenarImza/Kart/PinKoruma.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"

namespace kovenar::imza {

// What the signature service works with; all of it outlives the service.
struct ImzaOrtami
{
    KartPortu& kart;
    AdaletEImzaIstemcisi& adalet;
    std::shared_ptr<PinKasasiPortu> kasa;
    QString korumaDosyasi;
    SaatPortu& saat;
    // Null when nobody can be asked.
    PinPortu* pinPortu = nullptr;
    SertifikaSecimPortu* secimPortu = nullptr;
    QString uyapKoku = PortalAdresleri::guncel().uyap;
    // As the system sees them; without it there is a reader, and no card.
    std::function<Gorev<std::optional<AkilliKartOkuyucu::Durum>>()> okuyucu =
        []() -> Gorev<std::optional<AkilliKartOkuyucu::Durum>> { co_return AkilliKartOkuyucu::Durum{u""_s}; };
    // See OkuyucuNobeti.
    std::function<Akis<std::monostate>()> okuyucuDegisimleri = &Akis<std::monostate>::bos;
};

struct KartDurumu
{
    enum class Hal { takiliDegil, hazir, sorunlu, surucuEksik };

    Hal hal = Hal::takiliDegil;
    // For the user.
    QString metin = u"Kart takılı değil"_s;
    // Only the signing application knows the card, if anybody does: it may be started or closed at any time.
    bool uygulamadan = false;

    bool hazir() const { return hal == Hal::hazir; }
};

// A signed document, and where the signature was made: "local-cades" (the card) or "5975" (the judiciary's
// application).
struct UdfImzasi
{
    QByteArray udf;
    QByteArray imza;
    QString imzaKaynak;
    bool operator==(const UdfImzasi&) const = default;
};

struct UetsGirisImzasi
{
    QByteArray cms;
    QString tc;
    QByteArray sertifikaDer;
    bool operator==(const UetsGirisImzasi&) const = default;
};

// An open card during a log-in, valid while the operation that received it runs.
struct UetsKartBaglami
{
    // The holder's national identity number.
    QString tc;
    // Empty when the judiciary's application signs.
    QByteArray sertifikaDer;
    // A signature with its content inside.
    std::function<Gorev<QByteArray>(QByteArray)> imzala;
};

// Signs, with the lawyer's card or through the judiciary's application. Whatever sends a PIN runs behind the
// PIN guard; the user is asked for it before, so that nobody waits for a slow answer.
class ImzaHizmeti
{
public:
    // Where a PIN may come from.
    struct PinSecimi
    {
        std::optional<KartPini> acik = {};
        bool sakliKullan = false;
        // The user may be asked, for this reason.
        std::optional<QString> sor = {};
        // Whose signature is wanted: another person's card is refused before the PIN leaves.
        Sahip imzaci = {};
        // The one way that will do.
        std::optional<KartYolu> yol = {};
        // The user is here, and may be asked which of her certificates signs.
        bool sertifikaSorulur = true;
    };

    explicit ImzaHizmeti(ImzaOrtami ortam);

    PinKoruma& pinKoruma() { return koruma_; }

    // The local API's operations: a failure is part of the answer.

    DetectYaniti surucuAlgila() const;
    DiscoverYaniti surucuKesfet() const;
    Gorev<AdaletEImzaIstemcisi::OnUcus> onKontrol() const;
    // With the given PIN or the remembered one; when there is none to use, without a log-in.
    Gorev<SertifikaListesiYaniti> sertifikalar(std::optional<QString> pin);
    Gorev<SertifikaListesiYaniti> kartSertifikalari();
    Gorev<SerbestImzaYaniti> imzala(SerbestImzaIstegi istek);
    Gorev<CadesYaniti> cades(CadesIstegi istek);
    Gorev<PinDurumuYaniti> pinDurum();
    Gorev<KartDurumuYaniti> pinKartDurum();
    Gorev<BasitYanit> pinKaydet(std::optional<QString> pin);
    Gorev<BasitYanit> pinSil();

    EsignSaglik saglik() const;
    // Nothing when it cannot be told now. A card that only the signing application knows is there too.
    Gorev<std::optional<KartDurumu>> kartDurumu();
    Gorev<std::optional<bool>> kartHazirMi();
    // Until a card or a reader comes or goes, or for so long. Whether one may have: without a card service
    // that is so every few seconds. For one caller.
    Gorev<bool> kartDegisimiBekle(qint64 ms);
    // The card that an operation of the window's user is for.
    Gorev<KartHedefi> kartSec();
    // Whose card is there. Nothing without a card, when it does not tell, or with several persons' cards.
    Gorev<Sahip> kartSahibi();
    // Is there a PIN: this one, or a remembered one?
    Gorev<bool> pinVarMi(std::optional<QString> pin = {});

    // Log-ins and documents. These throw.

    Gorev<AdaletEImzaIstemcisi::GirisImzasi> uyapGirisImzasi(PinSecimi secim);
    Gorev<AdaletEImzaIstemcisi::GirisImzasi> adaletMetinImzala(QString metin, PinSecimi secim);
    // Signs a document's "content.xml", with the card or through the application, whichever has it.
    Gorev<UdfImzasi> udfImzala(QByteArray icerik, PinSecimi secim, std::optional<QString> sertifikaId = {});
    // `icerik` gives what to sign for a holder's identity number.
    Gorev<UetsGirisImzasi> uetsTekImza(PinSecimi secim, std::function<Gorev<QByteArray>(QString)> icerik);

    // Runs `islem(KartPini pin)`, a task, with the PIN that the guard lets through. A PIN that the user typed
    // to be remembered is stored once it has worked. What `islem` uses: see PinKoruma::kilitli.
    template <class F>
    Gorev<ic::IslemSonucu<F, KartPini>> pinIleCalistir(PinSecimi secim, F islem)
    {
        return ic::sonucluCalistir<KartPini>(std::move(islem),
                                             [this, secim = std::move(secim)](PinIslemi sonucsuz) {
                                                 return secilenPinle(secim, std::move(sonucsuz));
                                             });
    }

    // PinKoruma::kilitli for operations that may ask which certificate signs: the card is free for others
    // while the user chooses, and `islem` runs again with her choice. `surucu` keeps the driver started until
    // then.
    template <class F>
    Gorev<ic::IslemSonucu<F, KartPini>> kilitli(std::optional<KartPini> pin, F islem, HedefIstegi istek = {},
                                                std::shared_ptr<const void> surucu = {})
    {
        return ic::sonucluCalistir<KartPini>(
            std::move(islem), [this, pin = std::move(pin), istek = std::move(istek),
                               surucu = std::move(surucu)](PinIslemi sonucsuz) mutable {
                return sectirerekCalistir(std::move(pin), std::move(sonucsuz), std::move(istek),
                                          std::move(surucu));
            });
    }

    // Runs `islem(UetsKartBaglami)`, a task, with the card open. Call this inside `kilitli`.
    template <class F>
    Gorev<ic::IslemSonucu<F, UetsKartBaglami>> uetsGirisImzasi(KartPini pin, F islem)
    {
        return ic::sonucluCalistir<UetsKartBaglami>(std::move(islem),
                                                    [this, pin = std::move(pin)](UetsIslemi sonucsuz) {
                                                        return uetsKartiyla(pin, std::move(sonucsuz));
                                                    });
    }

private:
    using PinIslemi = std::function<Gorev<void>(KartPini)>;
    using UetsIslemi = std::function<Gorev<void>(UetsKartBaglami)>;
    // What a caller wants signed, with the PIN that came with it.
    struct Istenen
    {
        BagliPin pin;
        // Nothing when it cannot be read.
        std::optional<QByteArray> veri;
        QByteArray ozet;
    };

    Gorev<TakiliKart> hedefSec(HedefIstegi istek);
    template <class T>
    Gorev<T> eksigiSoyle(Gorev<T> gorev, qint64 bekleme = 0);
    Gorev<Istenen> istegiOku(QString pin, std::optional<QString> base64);
    Gorev<void> sectirerekCalistir(std::optional<KartPini> pin, PinIslemi islem, HedefIstegi istek,
                                   std::shared_ptr<const void> surucu);
    Gorev<void> secilenPinle(PinSecimi secim, PinIslemi islem);
    Gorev<void> sorarakCalistir(PinSecimi secim, PinIslemi islem);
    Gorev<PinYaniti> pinSor(QString gerekce, std::optional<KovenarHatasi> ret);
    Gorev<void> sakla(KartPini pin);

    Gorev<SertifikaListesiYaniti> sertifikaListesiOku(std::optional<KartPini> pin);
    Gorev<KartSertifikasi> sertifikaSec(KartOturumu& oturum, KartPini pin, std::optional<QString> istenen,
                                        bool sorulur);
    Gorev<KartSertifikasi> kullaniciyaSectir(QList<KartSertifikasi> adaylar, KartKimligi kart);
    Gorev<SerbestImzaYaniti> hamImzala(KartOturumu& oturum, KartPini pin, QByteArray ozet,
                                       std::optional<QString> istenen);
    Gorev<QByteArray> cadesImzala(KartOturumu& oturum, KartPini pin, CadesBes::Girdi girdi,
                                  std::optional<QString> istenen, bool sorulur);
    Gorev<QByteArray> sertifikaylaImzala(KartOturumu& oturum, CadesBes::Girdi girdi,
                                         KartSertifikasi sertifika);
    // The signature itself tells whose it is, whichever way it was made. Throws when it is another person's
    // than wanted, or her certificate has ended.
    static void imzaciyiDenetle(const QByteArray& imza, const Sahip& imzaci, qint64 simdi);
    Gorev<UdfImzasi> belgeImzala(QByteArray icerik, KartPini pin, std::optional<QString> sertifikaId,
                                 bool sorulur);
    Gorev<QByteArray> adaletleBelgeImzala(QByteArray icerik, KartPini pin);

    bool kartUygunsuz() const;
    Gorev<void> uetsKartiyla(KartPini pin, UetsIslemi islem);
    Gorev<void> uetsOturumda(KartOturumu& oturum, KartPini pin, UetsIslemi islem);
    Gorev<void> uetsAdaletle(KartPini pin, UetsIslemi islem);
    Gorev<QByteArray> adaletleUetsImzala(QByteArray icerik, KartPini pin);

    ImzaOrtami ortam_;
    HedefSecimi hedefSecimi_;
    SeriKilit okumaSirasi_;
    SeriKilit soruSirasi_;
    Akis<std::monostate> degisimler_ = ortam_.okuyucuDegisimleri();
    // Last: its running operations use the rest.
    PinKoruma koruma_;
};

} // namespace kovenar::imza
