#pragma once

#include <QRegularExpression>

namespace kovenar {

// The text, with each match in it replaced by what `yerine` makes of it.
template <class F>
QString eslesmeleriDegistir(const QString& metin, const QRegularExpression& desen, F yerine)
{
    QString sonuc;
    sonuc.reserve(metin.size());
    qsizetype konum = 0;
    for (const QRegularExpressionMatch& bulunan : desen.globalMatch(metin)) {
        sonuc += QStringView(metin).sliced(konum, bulunan.capturedStart() - konum);
        sonuc += yerine(bulunan);
        konum = bulunan.capturedEnd();
    }
    return sonuc.append(QStringView(metin).sliced(konum));
}

} // namespace kovenar
