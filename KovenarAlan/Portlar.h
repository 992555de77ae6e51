#pragma once

#include "KovenarAlan/Bilesen.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/YerelApi/BelgeliYanit.h"
#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

// What the domain core needs of the outside world and of the program's modules.
namespace kovenar {

struct Ayarlar;
struct Bildirim;
struct EslesmeTalebi;
struct UetsParcaIcerigi;
struct UetsParcasi;

// The account names under which the vault keeps secrets.
namespace KasaHesabi {
inline const QString cihazBelirteci = u"cihaz-belirteci"_s;
inline const QString eslesme = u"eslesme"_s;
inline const QString uygulamaAnahtari = u"uygulama-anahtari"_s;
inline const QString eimzaPin = u"eimza-pin"_s;
inline const QString uyapDepoAnahtari = u"jxwu-kpjt-zmlbuswz"_s;
inline const QString yerelArsivAnahtari = u"yerel-arsiv-anahtari"_s;
} // namespace KasaHesabi

// The secret vault: synchronous, from any thread. "Cannot be read now" is an error, never "nothing stored".
class KasaPortu
{
public:
    virtual ~KasaPortu() = default;
    virtual std::optional<QByteArray> oku(const QString& hesap) = 0;
    virtual void yaz(const QByteArray& veri, const QString& hesap) = 0;
    // The same for what the program stores by itself: nobody is asked to open a closed vault.
    virtual void sormadanYaz(const QByteArray& veri, const QString& hesap) { yaz(veri, hesap); }
    virtual void sil(const QString& hesap) = 0;

    std::optional<QString> metinOku(const QString& hesap);
    void metinYaz(const QString& metin, const QString& hesap);
};

class AyarlarPortu
{
public:
    virtual ~AyarlarPortu() = default;
    virtual Ayarlar oku() const = 0;
    // Stores an edited copy and only then makes it current; throws when it cannot be stored.
    virtual void guncelle(const std::function<void(Ayarlar&)>& duzenle) = 0;
};

enum class GunlukDuzeyi { bilgi, uyari, hata };
template <>
inline constexpr auto enumAdlari<GunlukDuzeyi> = adlar(u"INFO", u"WARN", u"ERROR");

class GunlukPortu
{
public:
    virtual ~GunlukPortu() = default;
    virtual void yaz(GunlukDuzeyi duzey, const QString& metin) = 0;
    // Later lines never show this text.
    virtual void gizliEkle(const QString& gizli) = 0;

    void bilgi(const QString& metin) { yaz(GunlukDuzeyi::bilgi, metin); }
    void uyari(const QString& metin) { yaz(GunlukDuzeyi::uyari, metin); }
    void hata(const QString& metin) { yaz(GunlukDuzeyi::hata, metin); }
};

class BildirimPortu
{
public:
    virtual ~BildirimPortu() = default;
    virtual Gorev<void> bildir(Bildirim bildirim) = 0;
};

class OnayPortu
{
public:
    virtual ~OnayPortu() = default;
    // Whether the user approved the pairing.
    virtual Gorev<bool> onayIste(EslesmeTalebi talep) = 0;
};

struct PinTalebi
{
    QString gerekce;
    std::optional<QString> hata;
    bool operator==(const PinTalebi&) const = default;
};

struct PinYaniti
{
    QString pin;
    bool hatirla = false;
    bool operator==(const PinYaniti&) const = default;
};

class PinPortu
{
public:
    virtual ~PinPortu() = default;
    // Throws PIN_IPTAL or PIN_ZAMAN_ASIMI.
    virtual Gorev<PinYaniti> pinIste(QString gerekce, std::optional<QString> hata) = 0;
};

// What a call gets whose module is absent on this computer.
KovenarHatasi hazirDegil();

using SaglikAlanlari = JSONDegeri::Nesne;

class UyapIstemciPortu
{
public:
    virtual ~UyapIstemciPortu() = default;
    virtual Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) = 0;
    // `isle` for one document, which may stay bytes.
    virtual Gorev<BelgeliYanit> belgeIste(JSONDegeri govde, IstekBaglami baglam);
    virtual Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama);
    virtual Akis<BilesenOlayi> durumAkisi() { return Akis<BilesenOlayi>::bos(); }
    virtual Gorev<void> oturumuKapat();
};

class ImzaPortu
{
public:
    virtual ~ImzaPortu() = default;
    virtual Gorev<YerelYanit> isle(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam) = 0;
    virtual Gorev<SaglikAlanlari> saglikAlanlari();
    virtual Akis<BilesenOlayi> durumAkisi() { return Akis<BilesenOlayi>::bos(); }
    virtual Gorev<void> kayitliPiniSil();
};

class UetsPortu
{
public:
    virtual ~UetsPortu() = default;
    virtual Gorev<YerelYanit> isle(UetsIslemi islem, JSONDegeri govde, IstekBaglami baglam) = 0;
    virtual Akis<BilesenOlayi> durumAkisi() { return Akis<BilesenOlayi>::bos(); }
    virtual Gorev<void> oturumuKapat();
    // Opening counts as receipt: `onay` is the user's explicit consent.
    virtual Gorev<JSONDegeri> tebligatDetayi(QString id, bool onay);
    virtual Gorev<JSONDegeri> tebligatDelilleri(QString id);
    virtual Gorev<UetsParcaIcerigi> tebligatParcasi(QString id, UetsParcasi parca);
};

class VatandasPortu
{
public:
    virtual ~VatandasPortu() = default;
    virtual Gorev<YerelYanit> isle(VatandasIslemi islem, JSONDegeri govde, IstekBaglami baglam) = 0;
    // `isle` for one document, which may stay bytes.
    virtual Gorev<BelgeliYanit> belgeIste(JSONDegeri govde, IstekBaglami baglam);
    virtual Akis<BilesenOlayi> durumAkisi() { return Akis<BilesenOlayi>::bos(); }
    virtual Gorev<void> oturumuKapat();
};

} // namespace kovenar
