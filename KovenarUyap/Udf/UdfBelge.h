#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>
#include <QList>
#include <QMap>
#include <QStringList>

#include <optional>
#include <variant>

namespace kovenar::uyap {

// What a UDF document says and how it is laid out. Lengths are typographic points, as in the file.

enum class UdfHizalama { sol, orta, sag, ikiYana };

// An element's attributes, in the file's order.
using UdfOznitelikler = QList<std::pair<QString, QString>>;

// An element that stands in a text, without its place there.
struct UdfOge
{
    QString ad;
    UdfOznitelikler oznitelikler;
    QString metin = {}; // of a field, a space or a tab: what is typed behind it is no part of it
    bool operator==(const UdfOge&) const = default;
};

struct UdfBoyut
{
    double genislik = 0;
    double yukseklik = 0;
    bool operator==(const UdfBoyut&) const = default;
};

// A stretch of text with one set of attributes, or an embedded image. A field that is absent means the
// default value; the reader never stores the default itself.
//
// `asil`, here and below: what the file has, when our own writing of the same would look otherwise. It is
// written again with the changes that the model has had since.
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
    std::optional<UdfOge> asil;
    bool operator==(const UdfRun&) const = default;
};

// An element among the paragraphs that says nothing, such as a page break: its XML, whose offsets count in
// `metin`, which is blank.
struct UdfAra
{
    QString xml;
    QString metin = {};
    bool operator==(const UdfAra&) const = default;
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
    std::optional<UdfOznitelikler> asil;
    std::optional<UdfOznitelikler> satirSonu; // of the element that holds the line end alone
    std::optional<UdfAra> ara;                // stands before it, or in its place while it is empty
    bool operator==(const UdfParagraf&) const = default;
};

// The first stop of a "TabSet".
std::optional<double> ilkSekmeDuragi(QStringView sekmeler);
// A "TabSet" with one left stop; empty without one.
QString tekSekme(std::optional<double> durak);

struct UdfHucre;

// The attributes of a table, of its rows and of their cells, and the columns that each cell covers.
struct UdfTabloOgesi
{
    UdfOznitelikler tablo;
    QList<UdfOznitelikler> satirlar;
    QList<QList<UdfOznitelikler>> hucreler;
    QList<QList<qint64>> kapsamlar;
    bool operator==(const UdfTabloOgesi&) const = default;
};

struct UdfTablo
{
    QList<QList<UdfHucre>> satirlar;
    QList<double> sutunlar;
    bool kenarlikli = true;
    QMap<qint64, double> satirYukseklikleri; // only the rows with a fixed height
    std::optional<UdfTabloOgesi> asil;       // void once a row or column has gone
    bool operator==(const UdfTablo& diger) const;
};

using UdfBlok = std::variant<UdfParagraf, UdfTablo>;
bool araMi(const UdfBlok& blok);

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
    std::optional<UdfOznitelikler> asil;

    double genislik() const { return yatay ? 841.89 : 595.28; }
    double yukseklik() const { return yatay ? 595.28 : 841.89; }
    bool operator==(const UdfSayfa&) const = default;
};

// What stands around the text. As it is here for a new document.
struct UdfCerceve
{
    UdfOznitelikler kok;
    UdfOznitelikler metin;
    UdfOznitelikler ogeler;
    QList<UdfOznitelikler> bicemler;
    QString ozellikler; // elements beside the page format, as XML
    QString bolumler;   // further sections, as XML

    UdfCerceve();
    bool operator==(const UdfCerceve&) const = default;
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
    UdfCerceve cerceve;
    // What the file has and none of the above can say, in the user's words.
    QStringList yitenler;

    // A new document: one empty paragraph on the default page.
    static UdfBelge bos();
    // As it is drawn here: without what only other programs would read in it.
    UdfBelge asilsiz() const;
    bool operator==(const UdfBelge&) const = default;
};

} // namespace kovenar::uyap
