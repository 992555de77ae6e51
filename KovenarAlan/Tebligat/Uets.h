#pragma once

#include "KovenarAlan/Tebligat/Tebligat.h"
#include "KovenarAlan/Tebligat/UetsParcaIcerigi.h"

namespace kovenar {

// The UETS session of this computer, as the UETS module reports it.
struct UetsOturumu
{
    enum class Durum { bagli, baglaniyor, sureDoldu, bagliDegil };

    Durum durum = Durum::bagliDegil;
    std::optional<QString> sonHata; // the last connection error
    std::optional<QString> hata;    // the refused operation's message and code
    std::optional<QString> kod;
    bool pinKoruma = false; // the card refused the PIN: no more tries without the user

    static UetsOturumu coz(const JSONDegeri& yanit);
    bool operator==(const UetsOturumu&) const = default;
};

template <>
inline constexpr auto enumAdlari<UetsOturumu::Durum> =
    adlar(u"CONNECTED", u"CONNECTING", u"EXPIRED", u"DISCONNECTED");

// A notification of the live inbox. Its times are texts for the user.
struct UetsTebligati
{
    enum class Tur { icra, dava, noter, bilinmiyor };

    QString id;
    QString konu;
    QString gonderen;
    std::optional<QString> merci;
    std::optional<QString> dosyaNo;
    Tur tur = Tur::bilinmiyor;
    std::optional<QString> barkod;
    std::optional<QString> gonderim;
    std::optional<QString> okunma;
    TebligatDurumu durum = TebligatDurumu::bilinmiyor;
    bool operator==(const UetsTebligati&) const = default;
};

template <>
inline constexpr auto enumAdlari<UetsTebligati::Tur> = adlar(u"İcra", u"Dava", u"Noter", u"Bilinmiyor");

struct UetsGelenKutusu
{
    QList<UetsTebligati> tebligatlar;
    std::optional<qint64> toplam;
    std::optional<qint64> okunmamis;
    bool operator==(const UetsGelenKutusu&) const = default;
};

struct UetsParcasi
{
    QString id;
    QString ad;
    std::optional<qint64> boyut;
    std::optional<QString> icerikTuru;
    bool operator==(const UetsParcasi&) const = default;
};

// An opened notification with its documents.
struct UetsTebligatDetayi
{
    UetsTebligati tebligat;
    QList<UetsParcasi> parcalar;
    bool operator==(const UetsTebligatDetayi&) const = default;
};

// One delivery event; `id` is its place in the answer.
struct UetsDelilOlayi
{
    qint64 id = 0;
    QString olay;
    std::optional<QString> zaman;
    bool operator==(const UetsDelilOlayi&) const = default;
};

} // namespace kovenar
