#pragma once

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarImza/Istemci/IstasyonHatti.h"
#include "KovenarImza/Istemci/IstasyonKesfi.h"
#include "KovenarImza/Istemci/MuhurluCagri.h"
#include "KovenarImza/Kanal/OrtakAyar.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Kripto/Rastgele.h"

namespace kovenar::imza {

// A computer without the card, towards its station. It stores nothing: its owner saves `ayar()` after
// pairing, and whenever a call has found the station at a new address.
class OrtakIstemci
{
public:
    struct EslesmeSonucu
    {
        OrtakIstemciAyari ayar;
        QString dogrulama;
    };
    // The station's status object, or the code of why there is none.
    struct UzakDurum
    {
        std::optional<JSONDegeri> veri;
        std::optional<QString> hata;
        bool operator==(const UzakDurum&) const = default;
    };

    // Without `kesif` a station that moved is not looked for.
    OrtakIstemci(std::optional<OrtakIstemciAyari> ayar, HttpTasiyici& tasiyici, IstasyonKesfi* kesif,
                 SaatPortu& saat, std::function<QByteArray(qsizetype)> rastgele = rastgeleBaytlar);

    // What the portal's recipe only reads. Without it nothing does.
    UyapSiniflama::OkumaYolu uyapOkumaYolu;

    void bulutTasiyiciAyarla(BulutTasiyici tasiyici) { hat_.bulutTasiyiciAyarla(std::move(tasiyici)); }

    const std::optional<OrtakIstemciAyari>& ayar() const { return ayar_; }
    void ayarla(std::optional<OrtakIstemciAyari> ayar);
    // The station is not told.
    void ayril() { ayarla(std::nullopt); }
    bool bulutMu() const;
    // The six digits of the pairing in use.
    std::optional<QString> dogrulama() const;

    Gorev<EslesmeSonucu> eslestir(QString adres, QString kod, QString cihazAd);

    // Forwards one call; a null body is none, and a "pin" in it stays here. Throws KovenarHatasi:
    // ORTAK_ULASILAMADI ("gonderilmedi") when it was not carried out, BELIRSIZ ("belirsiz") when a signing or
    // writing call may have been. Cancelling takes a job that still waits out of the station's queue; of a
    // write the outcome is still awaited. When the token's time is over at the station, the call goes there
    // once more with that of `yenile`.
    using BelirtecYenileyici = std::function<Gorev<std::optional<QString>>()>;
    Gorev<OrtakTasimaSonucu> cagir(QString yol, QString method, JSONDegeri govde = {},
                                   std::optional<QString> belirtec = std::nullopt, bool arkaPlan = false,
                                   BelirtecYenileyici yenile = {});

    // Nothing when not paired. Callers share one poll.
    Gorev<std::optional<UzakDurum>> uzakDurumGetir(std::chrono::milliseconds enFazlaYas);
    const std::optional<UzakDurum>& sonUzakDurum() const { return uzakDurum_; }

private:
    // One call on its way through its attempts.
    struct Gonderim
    {
        MuhurluCagri cagri;
        std::chrono::milliseconds sure;
        QString adres;       // of the last attempt
        bool ulasti = false; // an attempt got through, and only an unsealed answer says that it did not run
    };

    Gonderim hazirla(MuhurluCagri cagri) const;
    Gorev<OrtakTasimaSonucu> yurut(Gonderim gonderim, BelirtecYenileyici yenile);
    Gorev<void> geriAldir(QString id);
    Gorev<OrtakTasimaSonucu> istek(Gonderim& gonderim);
    Gorev<OrtakTasimaSonucu> ilkDeneme(Gonderim& gonderim);
    Gorev<OrtakTasimaSonucu> sonrakiDeneme(Gonderim& gonderim);
    Gorev<void> merhaba();
    Gorev<bool> adresYenile(const Gonderim& gonderim);
    Gorev<void> uzakDurumYokla();
    void uzakDurumuYaz(const QString& cihazId, UzakDurum durum);
    bool ayniEslesme(const QString& cihazId) const { return ayar_ && ayar_->cihazId == cihazId; }

    std::optional<OrtakIstemciAyari> ayar_;
    IstasyonHatti hat_;
    IstasyonKesfi* kesif_;
    SaatPortu& saat_;
    std::function<QByteArray(qsizetype)> rastgele_;
    qint64 saatFarkiMs_ = 0; // the station's clock minus ours
    std::optional<UzakDurum> uzakDurum_;
    qint64 uzakDurumZamani_ = 0;
    std::vector<Bekleyis<void>> yoklamayiBekleyenler_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::imza
