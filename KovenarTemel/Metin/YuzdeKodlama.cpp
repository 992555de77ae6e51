#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QStringList>

namespace kovenar {

namespace {

bool harfYaDaRakam(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}

int rakam(char c)
{
    if (c >= '0' && c <= '9')
        return c - '0';
    const char kucuk = char(c | 0x20);
    return kucuk >= 'a' && kucuk <= 'f' ? kucuk - 'a' + 10 : -1;
}

} // namespace

QString yuzdeKodla(QStringView metin, QLatin1StringView kalan)
{
    static constexpr char rakamlar[] = "0123456789ABCDEF";
    const QByteArray baytlar = metin.toUtf8();
    QByteArray sonuc;
    sonuc.reserve(baytlar.size() * 3);
    for (const char c : baytlar) {
        if (harfYaDaRakam(c) || (c > 0 && kalan.contains(QLatin1Char(c)))) {
            sonuc.append(c);
        } else {
            sonuc.append('%');
            sonuc.append(rakamlar[uchar(c) >> 4]);
            sonuc.append(rakamlar[uchar(c) & 15]);
        }
    }
    return QString::fromLatin1(sonuc);
}

QString sorguDegeriKodla(QStringView metin)
{
    return yuzdeKodla(metin, "-_.!~*'()"_L1);
}

QString yolParcasiKodla(QStringView metin)
{
    return yuzdeKodla(metin, "@-._~!$&'()*+,:="_L1);
}

QString sorguYaz(const QList<std::pair<QString, QString>>& ciftler)
{
    constexpr auto kalan = "@-._~!$'()*,;:/?"_L1;
    QStringList parcalar;
    for (const auto& [ad, deger] : ciftler)
        parcalar << yuzdeKodla(ad, kalan) + u'=' + yuzdeKodla(deger, kalan);
    return parcalar.join(u'&');
}

QString yuzdeCoz(QStringView metin)
{
    // QByteArray::fromPercentEncoding makes bytes of "%zz", too.
    const QByteArray girdi = metin.toUtf8();
    QByteArray sonuc;
    sonuc.reserve(girdi.size());
    for (qsizetype i = 0; i < girdi.size(); ++i) {
        const int ust = girdi[i] == '%' && i + 2 < girdi.size() ? rakam(girdi[i + 1]) : -1;
        const int alt = ust >= 0 ? rakam(girdi[i + 2]) : -1;
        sonuc.append(alt >= 0 ? char(ust << 4 | alt) : girdi[i]);
        i += alt >= 0 ? 2 : 0;
    }
    return QString::fromUtf8(sonuc);
}

QString yuzdeTamCoz(QStringView metin, QLatin1StringView atilan)
{
    QByteArray sonuc;
    for (char c : metin.toUtf8()) {
        // A character may complete an escape, and that one's character the escape before it.
        while (!atilan.contains(QLatin1Char(c))) {
            sonuc.append(c);
            const qsizetype kacis = sonuc.size() - 3;
            const bool tam = kacis >= 0 && sonuc[kacis] == '%' && rakam(sonuc[kacis + 1]) >= 0 &&
                             rakam(sonuc[kacis + 2]) >= 0;
            if (!tam)
                break;
            c = char(rakam(sonuc[kacis + 1]) << 4 | rakam(sonuc[kacis + 2]));
            sonuc.truncate(kacis);
        }
    }
    return QString::fromUtf8(sonuc);
}

QMap<QString, QString> sorguCoz(QStringView sorgu)
{
    QMap<QString, QString> sonuc;
    for (const QStringView parca : sorgu.split(u'&', Qt::SkipEmptyParts)) {
        const qsizetype esit = parca.indexOf(u'=');
        const QString ad = yuzdeCoz(esit < 0 ? parca : parca.first(esit));
        if (!sonuc.contains(ad))
            sonuc.insert(ad, esit < 0 ? QString() : yuzdeCoz(parca.sliced(esit + 1)));
    }
    return sonuc;
}

} // namespace kovenar
