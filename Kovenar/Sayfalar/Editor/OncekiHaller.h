#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

// What files held before she typed over them and closed them without ever saving by hand. Lies with the
// recovery copies for 30 days, each account's apart.
class OncekiHaller
{
public:
    struct Hal
    {
        QString dosyaAdi;
        qint64 zamanMs = 0;
    };

    OncekiHaller(const ArayuzOrtami& ortam, const QString& kullaniciId);

    // Done when it returns: the program may be ending.
    void sakla(const QString& yol, const QByteArray& udf) const;
    // Newest first.
    QList<Hal> halleri(const QString& yol) const;
    // Empty when it can't be opened now.
    Gorev<QByteArray> oku(Hal hal) const;
    // Every account's.
    static Gorev<void> hepsiniSil(const ArayuzOrtami& ortam);

private:
    const ArayuzOrtami ortam_;
    QString klasor_;
};

} // namespace kovenar::arayuz
