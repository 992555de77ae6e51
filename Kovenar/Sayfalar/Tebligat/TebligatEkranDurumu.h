#pragma once

#include "Kovenar/Kit/Parca/Yukleme.h"
#include "KovenarAlan/Tebligat/Esitleme.h"
#include "KovenarAlan/Tebligat/TebligatBaglantisi.h"
#include "KovenarAlan/Tebligat/TebligatKutusu.h"

#include <QSet>

// What the notification page shows, in the parts that change by themselves.
namespace kovenar::arayuz {

struct UetsBaglantisi
{
    enum class Eylem { oto, eimza, pencere, yenile, kes };

    std::optional<UetsOturumu> uets;
    std::optional<TebligatKutusu::BaglanmaYolu> yol;
    // Only one runs at a time.
    std::optional<Eylem> uetsMesgul;
    std::optional<QString> pinUyari;
    std::optional<QString> baglanHata;
    // About the row that the user wanted to open.
    std::optional<QString> bilgi;

    UetsOturumu::Durum durum() const { return uets ? uets->durum : UetsOturumu::Durum::bagliDegil; }
    bool uetsBagli() const { return durum() == UetsOturumu::Durum::bagli; }
    bool baglaniyor() const { return yol || durum() == UetsOturumu::Durum::baglaniyor; }
    QString durumMetni() const { return TebligatKutusu::oturumEtiketi(durum(), yol.has_value()); }
    bool operator==(const UetsBaglantisi&) const = default;
};

// The three lists, which are one person's unless a guest is known to have logged in. The archive's copy
// stands in for the live one, also in a session: that outlives the network.
struct TebligatKaynaklari
{
    struct Yerel
    {
        QList<UetsTebligati> tebligatlar;
        QString tcMaske;
        qint64 tarih = 0;
        bool operator==(const Yerel&) const = default;
    };

    // What the archive tells of the lawyers who have been here.
    struct Arsiv
    {
        // Somebody else than its lawyer is in the session.
        bool konuk = false;
        // Barcodes that are known from other lawyers' inboxes: the account may have taken one in.
        QSet<QString> baskalarinin;
        // Never empty.
        std::optional<Yerel> yerel;
        bool operator==(const Arsiv&) const = default;
    };

    // Every notification that one of the lists knows.
    struct Birlesim
    {
        QList<TebligatSatiri> satirlar;
        bool yerelden = false;    // the archive's copy stands in for the live list
        bool kayitlidan = false;  // they are the server's alone
        bool kayitliAyri = false; // the server's are of another inbox, and left out
    };

    bool uetsBagli = false;
    Yukleme<QList<Tebligat>> kayitli;
    std::optional<UetsGelenKutusu> canli;
    Arsiv arsiv;
    // It was read before this session began, perhaps for another lawyer.
    bool arsivEski = false;

    bool kayitliVar() const { return kayitli.deger() && !kayitli.deger()->isEmpty(); }
    Birlesim birlesim() const;
    std::optional<QString> canliSayiMetni() const;
    QString cevrimdisiMetni() const;
    bool operator==(const TebligatKaynaklari&) const = default;
};

struct EsitlemeGorunumu
{
    std::optional<EsitlemeDurumu> esitleme;
    bool esitlemeMesgul = false;
    std::optional<QString> esitlemeIletisi;
    bool operator==(const EsitlemeGorunumu&) const = default;
};

// The notification whose sheet is open.
struct AcikTebligat
{
    std::optional<UetsTebligati> uetsSecili;
    Yukleme<UetsTebligatDetayi> uetsDetay;
    Yukleme<QList<UetsDelilOlayi>> uetsDeliller;
    std::optional<QString> uetsParcaMesgul; // the part that is being fetched
    std::optional<QString> uetsParcaHatasi;
    bool operator==(const AcikTebligat&) const = default;
};

} // namespace kovenar::arayuz
