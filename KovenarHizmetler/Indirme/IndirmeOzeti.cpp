#include "KovenarHizmetler/Indirme/IndirmeOzeti.h"

#include "KovenarTemel/Metin/SayiMetni.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::hizmet {

namespace {

// The ending follows the last word that is spoken: "14:05'te", "14:30'da", "14:00'te".
QString saatte(QTime saat)
{
    static const QStringList birler = u"- de de te te te da de de da"_s.split(u' ');
    static const QStringList onlar = u"da da de da ta de"_s.split(u' ');
    const int sayi = saat.minute() > 0 ? saat.minute() : saat.hour();
    return saat.toString(u"HH:mm") + u'\'' + (sayi % 10 > 0 ? birler[sayi % 10] : onlar[sayi / 10]);
}

} // namespace

QString IndirmeTahmini::metin() const
{
    if (acikDosya + kapaliDosya <= 0)
        return u"Arşivde dosya listesi yok; dosyalar önce UYAP'tan alınır."_s;
    const QString bas =
        u"Arşivde %1 açık, %2 kapalı dosya"_s.arg(sayiMetni(acikDosya), sayiMetni(kapaliDosya));
    if (listesizDosya >= kapsamDosya)
        return bas;
    if (eksikEvrak == 0)
        return listesizDosya == 0 ? bas + u"; bu dosyaların evrakları indirilmiş"_s : bas;
    return u"%1; %2%3 evrak indirilmemiş"_s.arg(bas, listesizDosya == 0 ? u"~"_s : u"en az "_s,
                                                sayiMetni(eksikEvrak));
}

IndirmeOzeti IndirmeOzeti::plandan(const IndirmePlani& plan)
{
    return {plan.durum,
            plan.tamamlanan,
            plan.toplamEvrak,
            plan.kalanDosya(),
            plan.indirilen,
            plan.atlanan,
            plan.sebep,
            plan.bekleBitis > 0 ? std::optional(plan.bekleBitis) : std::nullopt,
            plan.taraniyor() ? std::optional(Tarama{plan.taranan.value_or(0), plan.taranacak->size()})
                             : std::nullopt,
            plan.kapsam,
            plan.atlananListe.value_or(0),
            plan.atlananDosya.value_or(0),
            plan.siradaki};
}

QString IndirmeOzeti::beklemeMetni() const
{
    return bekleBitis ? saatte(istanbulda(*bekleBitis).time()) : u"birazdan"_s;
}

QString IndirmeOzeti::durmaNedeni() const
{
    if (sebep == saklamaKapali)
        return u"Evrakların bu bilgisayarda saklanması kapalı"_s;
    if (sebep == yazilamiyor)
        return u"Evraklar bu bilgisayara yazılamıyor (disk dolu olabilir)"_s;
    return u"UYAP üst üste sınır bildirdi"_s;
}

QString IndirmeOzeti::metin() const
{
    using Durum = IndirmePlani::Durum;
    const QString ilerleme =
        tarama ? u"dosya listesi %1/%2 birim"_s.arg(tarama->biten).arg(tarama->toplam)
               : u"%1/%2 · %3 dosya kaldı"_s.arg(sayiMetni(tamamlanan), sayiMetni(toplam)).arg(kalanDosya);
    switch (durum) {
    case Durum::calisiyor:
        return (tarama ? u"Dosyalar UYAP'tan alınıyor: "_s : u"Evraklar indiriliyor: "_s) + ilerleme;
    case Durum::duraklatildi:
        return u"Duraklatıldı: "_s + ilerleme;
    case Durum::sinirBekliyor:
        return u"UYAP sınırı (%1) — %2 yeniden denenecek: %3"_s.arg(sebep.value_or(QString()), beklemeMetni(),
                                                                    ilerleme);
    case Durum::tempoBekliyor:
        return u"Arka plan sınırı — %1 sürecek: %2"_s.arg(beklemeMetni(), ilerleme);
    case Durum::oturumBekliyor:
        return u"UYAP bağlantısı bekleniyor: "_s + ilerleme;
    case Durum::durdu:
        return durmaNedeni() + u"; durduruldu (Devam ile sürdürün): "_s + ilerleme;
    case Durum::bitti:
        break;
    }
    const auto alinamayan = [](qint64 adet, const QString& ne) {
        return adet > 0 ? u", %1 %2 alınamadı"_s.arg(sayiMetni(adet), ne) : QString();
    };
    return u"Tamamlandı: %1 evrak şifreli arşive indirildi"_s.arg(sayiMetni(indirilen)) +
           alinamayan(atlanan, u"evrak"_s) + alinamayan(atlananDosya, u"dosyanın evrak listesi"_s) +
           alinamayan(atlananListe, u"birimin dosya listesi tam"_s);
}

} // namespace kovenar::hizmet
