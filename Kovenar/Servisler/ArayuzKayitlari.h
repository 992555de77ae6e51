#pragma once

#include "Kovenar/Servisler/AsistanTuru.h"
#include "Kovenar/Servisler/HesapGorunumu.h"
#include "KovenarAlan/Bilesen.h"
#include "KovenarAlan/Hesap/McpOnayIstegi.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QMap>
#include <QUrl>
#include <QUuid>

#include <variant>

// What the agent tells the interface. Moments are milliseconds since 1970.
namespace kovenar::arayuz {

// A state in which the program cannot serve the account as usual.
struct OzelDurum
{
    enum class Tur {
        eskiAracCalisiyor,      // `metin`: the older agent's name
        baskaBilgisayardaEtkin, // `metin`: that computer's name, empty when unknown
        guncellemeGerekli,      // `metin`: the lowest version that is still served
        baglantiKaldirildi,
    };

    Tur tur = Tur::baglantiKaldirildi;
    QString metin;
    bool operator==(const OzelDurum&) const = default;
};

using BilesenHaritasi = QMap<Bilesen, BilesenDurumu>;

struct BaslangicDurumu
{
    std::optional<HesapGorunumu> hesap;
    std::optional<OzelDurum> ozelDurum;
    BilesenHaritasi bilesenler;
    bool operator==(const BaslangicDurumu&) const = default;
};

// An operation waits for the card's PIN.
struct PinIstegi
{
    QUuid id;
    QString gerekce;
    qint64 bitis = 0;
    std::optional<QString> hata; // of the attempt before
    bool operator==(const PinIstegi&) const = default;
};

struct YerelBildirim
{
    QString baslik;
    QString govde;
    std::optional<Bilesen> bilesen; // its page opens with a click
    bool yenidenBaglanEylemi = false;
    std::optional<QString> kimlik;
    bool yenidenBaslatEylemi = false;
    bool kopus = false;
    bool soru = false; // stays until it is answered or taken back
    // Waits for the desktop, which may refuse it.
    std::shared_ptr<const Bekleyis<void>> yanit = {};
    bool operator==(const YerelBildirim&) const = default;
};

// Events, in the order in which they happened.
struct OzelDurumDegisti
{
    std::optional<OzelDurum> ozelDurum;
    bool operator==(const OzelDurumDegisti&) const = default;
};

struct HesapDegisti
{
    std::optional<HesapGorunumu> hesap; // absent: signed out
    bool operator==(const HesapDegisti&) const = default;
};

// Other programs can't reach this one through the local API.
struct SunucuHatasiDegisti
{
    std::optional<KovenarHatasi> hata; // absent: they can
    bool operator==(const SunucuHatasiDegisti&) const = default;
};

// The page that asked for it is gone by now.
struct IslemYarimKaldi
{
    QString ileti;
    bool operator==(const IslemYarimKaldi&) const = default;
};

struct PinKapandi
{
    bool operator==(const PinKapandi&) const = default;
};

struct UyapIslemKaydi
{
    QUuid id;
    qint64 zaman = 0;
    QString aciklama;
    std::optional<bool> basarili; // absent: uncertain
    bool operator==(const UyapIslemKaydi&) const = default;
};

// Newest first.
struct UyapIslemleriDegisti
{
    QList<UyapIslemKaydi> islemler;
    bool operator==(const UyapIslemleriDegisti&) const = default;
};

// A PinIstegi asks for the PIN, a McpOnayIstegi for consent to an assistant.
using UygulamaOlayi = std::variant<OzelDurumDegisti, PinIstegi, YerelBildirim, HesapDegisti, McpOnayIstegi,
                                   PinKapandi, SunucuHatasiDegisti, IslemYarimKaldi, UyapIslemleriDegisti>;

struct UyapBilgisi
{
    bool adaletEimzaCalisiyor = true;
    QList<UyapIslemKaydi> sonIslemler; // newest first
    bool operator==(const UyapBilgisi&) const = default;
};

struct SertifikaOzeti
{
    QString sahip;
    QString veren;
    qint64 gecerlilikBitis = 0;
    bool operator==(const SertifikaOzeti&) const = default;
};

struct EimzaBilgisi
{
    bool kartTakili = false;
    std::optional<QString> kartSorunu; // why there is none to sign with, other than that none is in
    std::optional<QString> surucuAd;
    std::optional<QString> surucuYolu;
    bool surucuMimariUyusmazligi = false; // built for another processor
    std::optional<SertifikaOzeti> sertifika;
    bool pinHatirlaniyor = false;
    bool adaletEimzaAcik = false;
    bool ortakIstemci = false; // signs through an office station
    bool operator==(const EimzaBilgisi&) const = default;
};

struct AsistanDurumu
{
    AsistanTuru tur = AsistanTuru::claude;
    bool bagli = false;
    std::optional<qint64> sonKullanim;
    bool operator==(const AsistanDurumu&) const = default;
};

// What became of an assistant's set-up.
struct KopyalandiVeAcildi
{
    QString adimMetni; // what the user does next
    bool operator==(const KopyalandiVeAcildi&) const = default;
};

struct KomutCalisti
{
    QString komut;
    QString cikti;
    bool basarili = false;
    bool operator==(const KomutCalisti&) const = default;
};

struct KomutBulunamadi
{
    QString komut; // to be run by hand
    bool operator==(const KomutBulunamadi&) const = default;
};

struct DerinBaglantiAcildi
{
    bool operator==(const DerinBaglantiAcildi&) const = default;
};

struct BaglantiAcilamadi
{
    QString ileti;
    QString adres; // to go on with by hand
    bool operator==(const BaglantiAcilamadi&) const = default;
};

using AsistanEylemSonucu =
    std::variant<KopyalandiVeAcildi, KomutCalisti, KomutBulunamadi, DerinBaglantiAcildi, BaglantiAcilamadi>;

struct UygulamaAyarlari
{
    bool bildirimler = true;
    QUrl apiKoku;
    bool dosyaOkunamadi = false; // the defaults stand in for it
    bool operator==(const UygulamaAyarlari&) const = default;
};

} // namespace kovenar::arayuz
