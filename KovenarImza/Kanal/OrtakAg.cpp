#include "KovenarImza/Kanal/OrtakAg.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"

#include <QNetworkInterface>
#include <QRegularExpression>

namespace kovenar::imza {

bool OzelAg::ozelMi(const QString& adres)
{
    static const QRegularExpression yerelV6(u"\\A(fe80|f[cd][0-9a-f]{0,2}):"_s);
    const QString metin = adres.toLower().remove("::ffff:"_L1);
    if (metin == "127.0.0.1"_L1 || metin == "::1"_L1 || metin.contains(yerelV6))
        return true;
    QList<qint64> sayilar;
    for (const QStringView parca : QStringView(metin).split(u'.')) {
        if (const auto sayi = katiTamsayi(parca))
            sayilar.append(*sayi);
    }
    if (sayilar.size() != 4)
        return false;
    const qint64 a = sayilar[0];
    const qint64 b = sayilar[1];
    return a == 10 || (a == 172 && b >= 16 && b <= 31) || (a == 192 && b == 168) || (a == 169 && b == 254);
}

QStringList OrtakAg::yerelAdresler()
{
    QStringList adresler;
    for (const QNetworkInterface& arayuz : QNetworkInterface::allInterfaces()) {
        if (!arayuz.flags().testFlag(QNetworkInterface::IsUp) ||
            arayuz.flags().testFlag(QNetworkInterface::IsLoopBack))
            continue;
        for (const QNetworkAddressEntry& girdi : arayuz.addressEntries()) {
            if (girdi.ip().protocol() == QAbstractSocket::IPv4Protocol)
                adresler.append(girdi.ip().toString());
        }
    }
    adresler.removeDuplicates();
    return adresler;
}

bool OrtakAg::pencereKimligiGecerli(const QString& kimlik)
{
    static const QRegularExpression kural(u"\\A[a-f0-9]{16,32}\\z"_s);
    return kimlik.contains(kural);
}

} // namespace kovenar::imza
