#pragma once

#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"
#include "KovenarHizmetler/Ortak/OrtakBelirtecleri.h"
#include "KovenarHizmetler/Ortak/OrtakUyapPencereleri.h"
#include "KovenarImza/Istemci/OrtakIstemci.h"
#include "KovenarImza/Kanal/OrtakAyarKaynagi.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

namespace kovenar::hizmet {

// The shared signature on a computer without the card: its pairing, the calls that it hands to the station,
// its portal windows.
class OrtakIstemciIslemleri
{
public:
    struct Ortam
    {
        SaatPortu& saat;
        HTTPIstemciPortu& http;
        imza::HttpTasiyici& tasiyici;
        imza::IstasyonKesfi* kesif = nullptr;
        std::shared_ptr<uyap::WebOturumuFabrikasi> web; // null: no windows
        QString uyapKoku;
        QString cihazAdi;
        UyapSiniflama::OkumaYolu uyapOkumaYolu = {};
    };
    using UzakDurum = imza::OrtakIstemci::UzakDurum;

    OrtakIstemciIslemleri(imza::OrtakAyarKaynagi& kaynak, Ortam ortam);

    // This computer's identifier at its station: another one with every pairing, none without.
    Gozlenen<std::optional<QString>> eslesme;
    OrtakBelirtecleri belirtecler;

    // Takes the pairing from the settings.
    void ayardanYukle();
    void bulutTasiyiciAyarla(imza::BulutTasiyici tasiyici)
    {
        istemci_.bulutTasiyiciAyarla(std::move(tasiyici));
    }

    // Gives the verification number. These two are in force also when they throw that nothing was saved.
    Gorev<QString> istasyonaBaglan(JSONDegeri govde);
    Gorev<void> istasyondanAyril();

    // A failure is an answer, which says whether the call may have been carried out.
    Gorev<YerelYanit> ilet(JSONDegeri govde, IstekBaglami baglam);
    // One of the station's own routes, which need no token. Throws.
    Gorev<YerelYanit> istasyonaSor(QString yol, QString yontem, JSONDegeri govde = {});
    Gorev<YerelYanit> uyapPenceresi(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam);
    Gorev<void> pencereleriKapat();

    // At most four seconds old; nothing on a computer that is no client.
    Gorev<std::optional<UzakDurum>> uzakDurum();
    // Whose archive the station's answers belong in.
    Gorev<std::optional<ArsivKimligi>> istasyonKimligi(bool arsivAcik);
    // `istasyonKimligi` has withheld the lawyer, or the user has changed, and now has a right.
    std::function<void()> yetkiGelince;
    // The owner's stored cases are no longer the user's to see: the right, the pairing or the computer's
    // place at the station has gone.
    std::function<void()> yetkiGidince;
    void kisiAyrildi();
    // The member "istemci" of the shared signature's status, and "ortakImza" of the card's.
    JSONDegeri durum() const;
    JSONDegeri ortakOzeti(const UzakDurum& uzak) const;

private:
    Gorev<QString> eslestir(JSONDegeri govde);
    Gorev<void> ayril();
    void eslesmeyiYaz(const std::optional<imza::OrtakIstemciAyari>& ayar);
    void istemciAyariniEsitle();
    Gorev<std::optional<QString>> kullaniciBelirteci(IstekBaglami baglam);
    void yetkiGitti();
    Gorev<YerelYanit> gonder(QString hedef, QString yontem, JSONDegeri govde, std::optional<QString> belirtec,
                             bool arkaPlan);
    Gorev<OrtakGirisImzasi> ortakGirisImzasiIste(QString pencereId, QString belirtec);
    Gorev<JSONDegeri> ortakPencereBildir(QStringList acik);

    imza::OrtakAyarKaynagi& kaynak_;
    const QString cihazAdi_;
    imza::OrtakIstemci istemci_;
    std::optional<OrtakUyapPencereleri> pencereler_;
    bool yetkiBekleniyor_ = false;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
