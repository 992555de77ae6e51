#include "KovenarTemel/Metin/TurkceMetin.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QCollator>

namespace kovenar {

QString trKucuk(const QString& metin)
{
    QString sonuc = metin;
    sonuc.replace(u"I\u0307"_s, u"i"_s);
    return sonuc.replace(u'I', u'ı').replace(u'İ', u'i').toLower();
}

QString trBuyuk(const QString& metin)
{
    QString sonuc = metin;
    return sonuc.replace(u'i', u'İ').replace(u'ı', u'I').toUpper();
}

int trKarsilastir(QStringView a, QStringView b)
{
    // One must not be used by two threads.
    static thread_local const QCollator siralayici(QLocale(QLocale::Turkish, QLocale::Turkey));
    return siralayici.compare(a, b);
}

} // namespace kovenar
