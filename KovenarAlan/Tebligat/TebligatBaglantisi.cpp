#include "KovenarAlan/Tebligat/TebligatBaglantisi.h"

#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QStringList>

#include <algorithm>

namespace kovenar {

using Durum = UetsOturumu::Durum;

QString TebligatKutusu::oturumEtiketi(Durum durum, bool baglaniyor)
{
    if (durum == Durum::bagli)
        return u"Bağlı"_s;
    if (durum == Durum::baglaniyor || baglaniyor)
        return u"Bağlanıyor…"_s;
    return durum == Durum::sureDoldu ? u"Oturum düştü — önbellek gösteriliyor"_s
                                     : u"Bağlı değil — önbellek gösteriliyor"_s;
}

QString TebligatKutusu::baglantiAciklamasi(std::optional<BaglanmaYolu> yol,
                                           const std::optional<QString>& pinUyari,
                                           const std::optional<QString>& hata)
{
    if (yol == BaglanmaYolu::otomatik)
        return u"e-Tebligat'a otomatik bağlanılıyor…"_s;
    if (yol == BaglanmaYolu::eimza)
        return u"E-imza ile bağlanılıyor… Kart takılı ve Adalet E-imza açık olmalı."_s;
    if (yol == BaglanmaYolu::pencere)
        return u"Açılan UETS penceresinde e-Devlet ya da mobil imza ile giriş yapın; giriş bitince liste "
               u"canlı güncellenir."_s;
    if (const QString uyari = pinUyari.value_or(QString()).trimmed(); !uyari.isEmpty())
        return uyari + u" “Bağlan”a basıp PIN'inizi girerek bağlanabilirsiniz."_s;
    if (const QString neden = hata.value_or(QString()).trimmed(); !neden.isEmpty())
        return u"e-Tebligat'a bağlanılamadı: "_s + ilkGorunur(neden, 240).toString() +
               u" E-imza kartınızın takılı olduğunu kontrol edip yeniden deneyin."_s;
    return u"Kayıtlı tebligatlar (önbellek) gösteriliyor. Canlı güncelleme ve tebligat açma için bağlanın."_s;
}

bool TebligatKutusu::pinHatasiMi(const std::optional<QString>& kod, const std::optional<QString>& hata,
                                 bool pinKoruma)
{
    static const QStringList pinHataKodlari{u"CKR_PIN_INCORRECT"_s,
                                            u"CKR_PIN_LOCKED"_s,
                                            u"CKR_PIN_EXPIRED"_s,
                                            u"CKR_PIN_INVALID"_s,
                                            u"CKR_PIN_LEN_RANGE"_s,
                                            u"SIGN_FAIL"_s,
                                            u"PIN_KORUMA"_s,
                                            u"NO_PIN"_s,
                                            u"BAD_PIN"_s};
    static const QStringList kokler{u"yanl"_s, u"kilit"_s, u"geçersiz"_s, u"reddedildi"_s, u"hatal"_s};
    const QString ileti = hata.value_or(QString());
    if (pinKoruma || (kod && pinHataKodlari.contains(*kod)) ||
        ileti.contains(u"ckr_pin_", Qt::CaseInsensitive))
        return true;
    const QString kucuk = trKucuk(ileti);
    return ileti.contains(u"pin", Qt::CaseInsensitive) &&
           std::ranges::any_of(kokler, [&](const QString& kok) { return kucuk.contains(kok); });
}

bool TebligatKutusu::otomatikBaglanmali(Durum durum, bool uyapBagli, bool denendi, bool durdu, bool mesgul)
{
    return (durum == Durum::sureDoldu || durum == Durum::bagliDegil) && uyapBagli && !denendi && !durdu &&
           !mesgul;
}

} // namespace kovenar
