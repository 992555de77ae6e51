#pragma once

#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar::hizmet {

class YerelArsivHizmeti;

// One request on its way through an archive port. It is tied to the person who was connected when it began:
// once the portal has connected anew, nobody can tell whose the answer is, and the archive keeps out of it.
class ArsivliCagri
{
public:
    using Nesne = JSONDegeri::Nesne;
    using OturumOku = std::function<PortalOturumBilgisi()>;

    static Gorev<ArsivliCagri> portalIcin(YerelArsivHizmeti& hizmet, ArsivTuru tur);
    // UETS shares the lawyer's folder as long as it is that lawyer who has logged in to it.
    static Gorev<ArsivliCagri> uetsIcin(YerelArsivHizmeti& hizmet, OturumOku uets);

    bool ayniOturum() const { return ayniOturum_(); }
    bool bagliydi() const { return bagliydi_; }
    const std::optional<ArsivEtkinKimlik>& kimlik() const { return kimlik_; }
    qint64 simdi() const;

    // A null when there is none.
    Gorev<JSONDegeri> oku(QString ad) const;
    Gorev<std::optional<ArsivBelgesi>> belgeOku(QString ad, Nesne kunye = {}) const;
    // These do nothing while the switch is off, and the first two nothing after a station's stored answer.
    Gorev<void> yaz(QString ad, JSONDegeri deger) const;
    Gorev<void> guncelle(QString ad, std::function<JSONDegeri(JSONDegeri)> degisiklik) const;
    // Only for what is certainly a document. The sidecar gets its "boyut" and "ts" here.
    Gorev<void> belgeYaz(QString ad, QByteArray veri, Nesne meta) const;
    // The "base64" of the live answer, if it is such a document.
    Gorev<void> gelenBelgeyiYaz(QString ad, Nesne meta) const;

    // Awaits the live answer and keeps it, or its error. Only a cancellation is thrown.
    Gorev<void> sor(Gorev<YerelYanit> canli);
    const JSONDegeri& govde() const;
    bool basarili() const { return sonuc_.basarili(); }
    // A good answer that a station has taken from its own archive: it keeps its marks, and is no news.
    bool baskaArsivden() const;
    const ArsivKurallari::Sonuc& sonuc() const { return sonuc_; }
    // For an answer that tells something else.
    void say(const ArsivKurallari::Sonuc& sonuc) { sonuc_ = sonuc; }
    void oturumYokSay() { say({ArsivKurallari::Sonuc::Tur::oturumYok}); }
    // Whether a stored copy may stand in for this failure.
    bool arsivYanitlar(const IstekBaglami& baglam) const;

    // The live answer with its marks, or the failure as it came.
    YerelYanit canliYanit() const;
    // The marks also on an answer that tells of a failure.
    YerelYanit isaretliYanit() const;
    // `kayit` is the stored document or sidecar that the members come from.
    YerelYanit arsivYaniti(const Nesne& uyeler, const JSONDegeri& kayit) const;
    // {"tcMaske", "ad"}, or a null.
    JSONDegeri kimlikDegeri() const;

private:
    ArsivliCagri(YerelArsivHizmeti& hizmet, ArsivVerisi veri)
        : hizmet_(&hizmet)
        , veri_(veri)
    {}
    bool yazilir() const;
    Gorev<void> sahibiniOgren(ArsivTuru tur);

    YerelArsivHizmeti* hizmet_;
    ArsivVerisi veri_;
    std::optional<ArsivTuru> portal_;
    std::function<bool()> ayniOturum_;
    bool bagliydi_ = false;
    // The folder is known to be the session's holder's.
    bool beslenir_ = false;
    std::optional<ArsivEtkinKimlik> kimlik_;
    YerelYanit yanit_;
    std::exception_ptr hata_;
    ArsivKurallari::Sonuc sonuc_;
};

// A member as it came, or `yoksa` when there is none.
JSONDegeri uyeYaDa(const JSONDegeri& deger, QStringView ad, JSONDegeri yoksa);
inline const QString bilinmeyenIcerikTuru = u"application/octet-stream"_s;

} // namespace kovenar::hizmet
