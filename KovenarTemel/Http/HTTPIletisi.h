#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>

#include <optional>

namespace kovenar {

// What became of a request's body on its way in.
struct GovdeDurumu
{
    enum class Tur {
        veri,
        yok,
        buyuk, // over the path's limit; the bytes are not kept
        yarim, // it ended before its end
    };

    Tur tur = Tur::yok;
    QByteArray bayt; // of `veri`

    // `yok` for no bytes.
    static GovdeDurumu veri(QByteArray bayt);

    bool operator==(const GovdeDurumu&) const = default;
};

struct HTTPIstegi
{
    QString yontem;                   // upper case
    QString hedef;                    // as received: path and query
    QMap<QString, QString> basliklar; // names in lower case
    GovdeDurumu govde;
    QString uzakAdres; // of the caller, without zone; an IPv4 one in dotted form

    HTTPIstegi() = default;
    HTTPIstegi(QStringView yontem, QString hedef, const QMap<QString, QString>& basliklar = {},
               GovdeDurumu govde = {});

    std::optional<QString> baslik(QStringView ad) const;
    QString yol() const;
    // Percent-decoded ("+" stays); the first of a repeated name; empty when the query is malformed.
    QMap<QString, QString> sorgu() const;

    bool operator==(const HTTPIstegi&) const = default;
};

struct HTTPYaniti
{
    int durum = 200;
    QMap<QString, QString> basliklar;
    std::optional<QByteArray> govde;

    bool operator==(const HTTPYaniti&) const = default;
};

// A request target up to its first "?".
QString yalinYol(QStringView hedef);

// A header name by RFC 9110.
bool baslikAdiGecerli(QByteArrayView ad);
// Free of line breaks and NUL, which would end the header.
bool baslikDegeriGecerli(QByteArrayView deger);

} // namespace kovenar
