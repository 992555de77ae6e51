#pragma once

#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/Tebligat/Uets.h"
#include "KovenarAlan/Tebligat/UetsParcaIcerigi.h"
#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarUyap/ImzaPortlari.h"
#include "KovenarUyap/Koruma/OtoBaglanDurumu.h"
#include "KovenarUyap/Oturum/PortalOturumu.h"
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

struct UetsOrtami
{
    SaatPortu& saat;
    std::shared_ptr<WebOturumuFabrikasi> web;
    std::shared_ptr<PinKorumaPortu> pinKoruma;
    // Without it only the window logs in.
    std::shared_ptr<UetsImzaPortu> imza;
    QString kok;
    qint64 girisSinirMs = 240'000;
};

// The client of the electronic-notification service. Failures are thrown as UyapHatasi.
class UetsIstemcisi
{
public:
    explicit UetsIstemcisi(UetsOrtami ortam);

    UyapOturumDurumu durum() const { return oturum_.durum(); }
    Akis<BaglantiDurumu> durumAkisi() { return oturum_.durumAkisi(); }
    // Its holder is known before it is announced.
    PortalOturumBilgisi oturum() const { return {baglantiDurumu(durum()), girisNo_, girisTc()}; }
    Sahip girisTc() const { return oturum_.bagli() ? girisTc_ : std::nullopt; }

    // These three answer the session object; an open session stays as it is. The first returns when the
    // log-in window stands, the second when the user is through with it.
    Gorev<UyapJSON> girisPenceresiAc();
    Gorev<UyapJSON> baglan();
    // Behind the PIN guard, with the remembered PIN when none is given.
    Gorev<UyapJSON> eimzaIleGiris(std::optional<KartPini> pin) { return eimzaIleGiris(std::move(pin), {}); }
    // The same by itself, when the session has ended by itself and the last tries allow it; `pinOlur` tells
    // whether the remembered PIN may be used now. Never throws.
    Gorev<void> yenidenBaglan(Gorev<bool> pinOlur);
    // The user has ended it, and nobody has logged in since.
    bool elleKesildi() const { return otoBaglan_.d.elleKesildi; }
    Gorev<void> yokla() { return oturum_.yokla(); }
    Gorev<void> kes();
    Gorev<void> durdur() { return kes(); }

    Gorev<UyapJSON> mesajlar(UyapJSON suzgec, PortalOturumu::Ayrildi ayrildi = {});
    // Opening is legal service. It leaves once, and only with `onay`; BELIRSIZ when no answer came.
    Gorev<UyapJSON> tebligatAc(QString id, bool onay);
    Gorev<UyapJSON> deliller(QString id);
    // What arrives with the length that the notification names is the part, also when it is a page.
    Gorev<UetsParcaIcerigi> belgeIndir(QString mesaj, UetsParcasi parca);

    // The route of a local request, when it is one of this client's.
    static std::optional<UetsIslemi> islemBul(const YerelIstek& istek);
    // Never throws.
    Gorev<UyapYaniti> yanitla(UetsIslemi islem, YerelIstek istek);

private:
    UyapJSON::Nesne oturumNesnesi() const;
    void pencereGirisiniBaslat();
    Gorev<void> pencereGirisi();
    // With `onceki` no other person's card logs in.
    Gorev<UyapJSON> eimzaIleGiris(std::optional<KartPini> pin, Sahip onceki);
    Gorev<void> sureliKartGirisi(std::optional<KartPini> pin, Sahip onceki);
    Gorev<std::optional<QString>> kartGirisi(std::optional<KartPini> pin, Sahip onceki);
    void girildi(Sahip tc);
    Gorev<UyapJSON> calistir(UetsIslemi islem, YerelIstek istek);

    const UetsOrtami ortam_;
    Sahip girisTc_;
    qint64 girisNo_ = 0;
    // Only grows: a log-in that was still being prepared does not begin after a disconnect.
    qint64 kesmeNo_ = 0;
    OtoBaglanDurumu otoBaglan_;
    PortalOturumu oturum_;
};

} // namespace kovenar::uyap
