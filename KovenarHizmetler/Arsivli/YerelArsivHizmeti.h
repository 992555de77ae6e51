#pragma once

#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/Portal/YargiTuru.h"
#include "KovenarAlan/Tebligat/Uets.h"
#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"
#include "KovenarHizmetler/Arsiv/ArsivKimlikCozucu.h"
#include "KovenarHizmetler/Arsiv/YerelArsiv.h"
#include "KovenarHizmetler/Bulut/BulutSenkron.h"
#include "KovenarHizmetler/Indirme/TopluIndirici.h"

namespace kovenar::hizmet {

// This computer's archive with all that works on it, and what the screens read of it without a portal.
class YerelArsivHizmeti
{
public:
    // All of it outlives the service.
    struct Ortam
    {
        QString veriKlasoru;
        KasaPortu& kasa;
        SaatPortu& saat;
        BildirimPortu* bildirim = nullptr;
        // In place of the system's random numbers and of the encrypted store.
        std::function<qint64()> rastgele = {};
        ArsivDiski::DepoFabrikasi depoFabrikasi = {};
    };

    // Whose stored lists, and the time of the newest.
    struct ListeBilgisi
    {
        ArsivEtkinKimlik kimlik;
        qint64 zaman = 0;
        bool operator==(const ListeBilgisi&) const = default;
    };

    struct TebligatListesi
    {
        ArsivEtkinKimlik kimlik;
        qint64 zaman = 0;
        QList<UetsTebligati> tebligatlar;
        bool operator==(const TebligatListesi&) const = default;
    };

    explicit YerelArsivHizmeti(const Ortam& ortam);

    // None while nothing is stored.
    Gorev<std::optional<ListeBilgisi>> dosyaListesiBilgisi(ArsivTuru tur);
    // The lawyer's stored cases, of all unit types or of those with these codes. Their documents can then be
    // asked for through the portal's port. Without a source while nothing is stored.
    Gorev<AvukatDosyaListesi> arsivDosyalari(YargiTuru tur, bool acik,
                                             std::optional<QSet<QString>> birimler = {});
    // The stored documents of a case that the lawyer's lists have named.
    Gorev<std::optional<AvukatEvrakListesi>> arsivEvraklari(AvukatDosyasi dosya);
    // The stored copy of one of those.
    Gorev<std::optional<AvukatEvrakIcerigi>> arsivBelgesi(AvukatDosyasi dosya, AvukatEvraki evrak);
    Gorev<std::optional<TebligatListesi>> tebligatListesi();
    // As it was when it was opened.
    Gorev<std::optional<UetsTebligatDetayi>> tebligatDetayi(QString id);
    // The barcodes in the archives here that are not the shown lawyer's; none while there is no such lawyer.
    Gorev<QSet<QString>> baskalarininTebligatlari();
    // Whether somebody else than the archive's lawyer is known to have logged in to UETS.
    Gorev<bool> uetsKonukMu();
    std::function<PortalOturumBilgisi()> uetsOturumu = [] { return PortalOturumBilgisi(); };

    SaatPortu& saat;
    YerelArsiv arsiv;
    ArsivKimlikCozucu cozucu{arsiv};
    ArsivHaritasi harita;
    ArsivHaritasi vatandasHaritasi;
    TopluIndirici indirici;
    BulutSenkron bulut{arsiv, saat};

private:
    struct Kayit
    {
        ArsivEtkinKimlik kimlik;
        JSONDegeri deger;
    };
    // A null when there is none.
    Gorev<Kayit> etkinOku(ArsivTuru tur, QString ad);
};

} // namespace kovenar::hizmet
