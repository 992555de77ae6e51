#pragma once

#include "KovenarAlan/Tebligat/Uets.h"

// When the notification page connects to UETS, and what it says of that.
namespace kovenar::TebligatKutusu {

enum class BaglanmaYolu { otomatik, eimza, pencere };

inline const QString kayitliPinReddedildi = u"Kayıtlı PIN kart tarafından reddedildi."_s;
inline const QString acmaBaglaniyor =
    u"Tebligatı açmak için UETS'e bağlanılıyor; bağlanınca onayınız istenir."_s;

QString oturumEtiketi(UetsOturumu::Durum durum, bool baglaniyor);
QString baglantiAciklamasi(std::optional<BaglanmaYolu> yol, const std::optional<QString>& pinUyari,
                           const std::optional<QString>& hata);
bool pinHatasiMi(const std::optional<QString>& kod, const std::optional<QString>& hata, bool pinKoruma);
bool otomatikBaglanmali(UetsOturumu::Durum durum, bool uyapBagli, bool denendi, bool durdu, bool mesgul);

} // namespace kovenar::TebligatKutusu
