#include "KovenarHizmetler/Bulut/BulutOzeti.h"

#include "KovenarTemel/Metin/SayiMetni.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QLocale>

namespace kovenar::hizmet {

namespace {

QString zamanMetni(qint64 an, qint64 simdi)
{
    const QDateTime zaman = istanbulda(an);
    return QLocale(QLocale::Turkish)
        .toString(zaman, zaman.date() == istanbulda(simdi).date() ? u"HH:mm"_s : u"d MMM HH:mm"_s);
}

} // namespace

QString BulutOzeti::metin(qint64 simdi) const
{
    const QString kalan = sayiMetni(kuyrukta) + u" iş kaldı"_s;
    switch (durum) {
    case Durum::kilitli:
    case Durum::kotaDoldu:
        return ileti;
    case Durum::agBekliyor:
        return u"Bağlantı hatası — %1 yeniden denenecek (%2)"_s.arg(zamanMetni(sonrakiDeneme, simdi), kalan);
    case Durum::kapali:
        return u"Buluta yükleme kapalı."_s;
    case Durum::bosta:
        return (atlanan > 0 ? u"Bulut arşivde %1 öge eksik: sunucu kabul etmedi"_s.arg(sayiMetni(atlanan))
                            : u"Bulut arşiv güncel"_s) +
               (sonSenkron ? u" · son senkron "_s + zamanMetni(*sonSenkron, simdi) : QString());
    case Durum::calisiyor:
        return u"Buluta yükleniyor: %1 yüklendi · %2"_s.arg(sayiMetni(yuklenen), kalan);
    case Durum::duraklatildi:
        return u"Duraklatıldı: "_s + kalan;
    case Durum::hesapYok:
        return u"Kovenar hesabıyla giriş yapılmamış; buluta yükleme bekliyor."_s;
    case Durum::hazirDegil:
        break;
    }
    return u"Bulut arşiv durumu bekleniyor."_s;
}

std::optional<BulutKimlikOzeti> BulutOzeti::kimlikOzeti(const BulutKimligi& kimlik) const
{
    const auto satir = std::ranges::find(kimlikler, kimlik, &BulutKimlikOzeti::kimlik);
    return satir == kimlikler.end() ? std::nullopt : std::optional(*satir);
}

} // namespace kovenar::hizmet
