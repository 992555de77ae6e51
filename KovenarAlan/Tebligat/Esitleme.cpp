/*
 * Puts the result codes of synchronisation runs into short Turkish phrases for the user, from a
 * table built once on the first call.
 */
#include "KovenarAlan/Tebligat/Esitleme.h"

#include <QHash>

namespace kovenar {

QString EsitlemeParcasi::sonucMetni(const QString& kod)
{
    static const QHash<QString, QString> metinler{
        {u"tamam"_s, u"güncel"_s},
        {u"uyap_bagli_degil"_s, u"UYAP oturumu yok"_s},
        {u"uyap_bekliyor"_s, u"UYAP hesabını korumak için bekleniyor"_s},
        {u"uets_bagli_degil"_s, u"UETS oturumu yok"_s},
        {u"arac_kapali"_s, u"Kovenar uygulaması kapalı"_s},
        {u"arac_eski"_s, u"Kovenar uygulaması güncel değil"_s},
        {u"mesgul"_s, u"Araç meşguldü, kısa süre sonra denenecek"_s},
        {u"kapali"_s, u"kapalı"_s},
        {u"hata"_s, u"son deneme başarısız; yeniden denenecek"_s},
    };
    // The code serves as key and as fallback, so a missing entry shows itself.
    return metinler.value(kod, kod);
}

} // namespace kovenar
