#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>
#include <QList>
#include <QMap>
#include <QString>

#include <optional>
#include <variant>

namespace kovenar::uyap {

// What a UDF document says and how it is laid out. Lengths are typographic points, as in the file.

enum class UdfHizalama { sol, orta, sag, ikiYana };

struct UdfBoyut
{
    double genislik = 0;
    double yukseklik = 0;
    bool operator==(const UdfBoyut&) const = default;
};

// A stretch of text with one set of attributes, or an embedded image. A field that is absent means the
// default value; the reader never stores the default itself.
struct UdfRun
{
    static constexpr QLatin1StringView varsayilanAile{"Times New Roman"};
    static constexpr double varsayilanPunto = 12;

    QString metin; // a line break inside the paragraph is U+2028
    bool kalin = false;
    bool italik = false;
    bool altiCizili = false;
    bool ustuCizili = false;
    bool ustSimge = false;
    bool altSimge = false;
    std::optional<double> punto;
    std::optional<QString> aile;
    std::optional<quint32> renk; // 0xRRGGBB
    std::optional<QByteArray> gorsel;
    std::optional<UdfBoyut> gorselBoyut;
    bool operator==(const UdfRun&) const = default;
};

struct UdfParagraf
{
    QList<UdfRun> runlar;
    UdfHizalama hizalama = UdfHizalama::sol;
    double solGirinti = 0;
    double sagGirinti = 0;
    double ilkSatirGirinti = 0; // added to solGirinti
    double satirAraligi = 0;    // 0 is single spacing, 1 double
    double ustBosluk = 0;
    double altBosluk = 0;
    std::optional<double> sekmeDurak;
    // "TabSet" as the file has it, when that says more than one left stop. Void once `sekmeDurak` is changed.
    QString sekmeler;
    double asiliGirinti = 0; // "Hanging"; carried, not laid out
    bool operator==(const UdfParagraf&) const = default;
};

// The first stop of a "TabSet".
std::optional<double> ilkSekmeDuragi(QStringView sekmeler);
// A "TabSet" with one left stop; empty without one.
QString tekSekme(std::optional<double> durak);

struct UdfHucre;

struct UdfTablo
{
    QList<QList<UdfHucre>> satirlar;
    QList<double> sutunlar;
    bool kenarlikli = true;
    QMap<qint64, double> satirYukseklikleri; // only the rows with a fixed height
    bool operator==(const UdfTablo& diger) const;
};

using UdfBlok = std::variant<UdfParagraf, UdfTablo>;

struct UdfHucre
{
    QList<UdfBlok> bloklar;
    qint64 yatay = 1; // grid columns that the cell covers
    bool operator==(const UdfHucre&) const = default;
};

struct UdfSayfa
{
    static constexpr double varsayilanKenar = 42.52;

    bool yatay = false;
    double solKenar = varsayilanKenar;
    double sagKenar = varsayilanKenar;
    double ustKenar = varsayilanKenar;
    double altKenar = varsayilanKenar;
    QString boyut = u"1"_s;
    double ustBilgiOfset = 20;
    double altBilgiOfset = 20;

    double genislik() const { return yatay ? 841.89 : 595.28; }
    double yukseklik() const { return yatay ? 595.28 : 841.89; }
    bool operator==(const UdfSayfa&) const = default;
};

struct UdfBelge
{
    QList<UdfBlok> bloklar;
    UdfSayfa sayfa;
    QList<UdfBlok> ustBilgi;
    QList<UdfBlok> altBilgi;
    // The elements' attributes as they stood in the file; absent when there was no such element.
    std::optional<QMap<QString, QString>> ustBilgiOznitelik;
    std::optional<QMap<QString, QString>> altBilgiOznitelik;

    // A new document: one empty paragraph on the default page.
    static UdfBelge bos();
    bool operator==(const UdfBelge&) const = default;
};

} // namespace kovenar::uyap
