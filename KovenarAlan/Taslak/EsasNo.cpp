#include "KovenarAlan/Taslak/EsasNo.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QRegularExpression>

namespace kovenar {

namespace {

QString bosluksuz(const QString& metin)
{
    return metin.simplified().remove(u' ');
}

QString kimlik(const QString& dosyaNo)
{
    return esasNolari(bosluksuz(dosyaNo)).value(0, normalBicim(dosyaNo));
}

} // namespace

QString normalBicim(const QString& metin)
{
    return trBuyuk(metin).simplified();
}

QStringList esasNolari(const QString& metin)
{
    static const QRegularExpression desen(uR"((?<![0-9])([0-9]{4})\h*/\h*0*([0-9]+))"_s);
    QStringList nolar;
    for (const auto& bulunan : desen.globalMatch(metin))
        nolar.append(bulunan.captured(1) + u'/' + bulunan.captured(2));
    return nolar;
}

bool ayniEsasNo(const QString& a, const QString& b)
{
    return kimlik(a) == kimlik(b);
}

bool esasNoGeciyor(const QString& metin, const QString& dosyaNo)
{
    const QStringList aranan = esasNolari(bosluksuz(dosyaNo));
    return aranan.isEmpty() ? bosluksuz(metin).contains(bosluksuz(dosyaNo))
                            : esasNolari(metin).contains(aranan.first());
}

} // namespace kovenar
