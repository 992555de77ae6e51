#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>
#include <QMap>
#include <QString>

#include <initializer_list>
#include <optional>
#include <vector>

namespace kovenar::uyap {

class XmlAgaci;

bool xmleSigmaz(QChar c);
// As it stands in an attribute or between tags. What XML cannot hold becomes a blank.
QString xmlKacisli(QStringView deger);

// The elements of "content.xml" that mean something; their names are matched without regard to case.
enum class XmlAdi : quint8 {
    diger,
    cell,
    content,
    data,
    elements,
    field,
    footer,
    header,
    image,
    pageFormat,
    paragraph,
    row,
    style,
    table
};

// An element of an XmlAgaci, which must outlive it.
class XmlDugumu
{
public:
    class Aralik;

    XmlAdi ad() const;
    QStringView hamAd() const;
    // Its own character data, with line ends as the file has them and a blank for each element between.
    // White space that stands beside CDATA sections doesn't count.
    QStringView metin() const;
    bool ozniteliksiz() const;
    // Exactly this name; null when there is no such attribute.
    QStringView oznitelik(QStringView ad) const;
    QMap<QString, QString> oznitelikler() const;
    // In the file's order, without those that are named.
    QList<std::pair<QString, QString>>
    siraliOznitelikler(std::initializer_list<QStringView> haric = {}) const;
    // The element as XML, its own text before its children.
    QString xml() const;

    Aralik cocuklar() const;
    // Every element below this one, each followed by its own.
    Aralik torunlar() const;
    // The first of torunlar() with this name.
    std::optional<XmlDugumu> ilk(XmlAdi ad) const;

private:
    friend class XmlAgaci;
    XmlDugumu(const XmlAgaci* agac, quint32 sira)
        : agac_(agac)
        , sira_(sira)
    {}

    const XmlAgaci* agac_;
    quint32 sira_;
};

// The elements of an XML text with their attributes and character data. Elements stand in
// document order, so what is below one of them is the stretch that follows it.
class XmlAgaci
{
public:
    // Nothing when the text is not well-formed, declares entities of its own, or is built to exhaust us.
    // `hatayaKadar`: what stands before a fault of form is a tree too.
    static std::optional<XmlAgaci> kur(const QByteArray& utf8, bool hatayaKadar = false);

    XmlDugumu kok() const { return {this, 0}; }
    // Some of its letters couldn't be read.
    bool eksikMi() const { return eksik_; }

private:
    friend class XmlDugumu;

    struct Dilim
    {
        quint32 bas;
        quint32 boy;
    };
    struct Oznitelik
    {
        Dilim ad;
        Dilim deger;
    };
    struct Dugum
    {
        XmlAdi ad;
        quint32 son; // the first element that is not below this one
        quint32 oznitelikBasi;
        quint32 oznitelikSonu;
        Dilim hamAd;
        Dilim metin = {};
    };
    struct AcikOge;

    static std::optional<XmlAgaci> satirSonlariyla(const QByteArray& xml, bool hatayaKadar);
    static std::optional<XmlAgaci> oku(QByteArray xml, bool hatayaKadar);
    void kapat(const AcikOge& oge);
    Dilim sakla(QStringView metin);
    QStringView metin(Dilim d) const { return QStringView(metinler_).sliced(d.bas, d.boy); }

    std::vector<Dugum> dugumler_;
    std::vector<Oznitelik> oznitelikler_;
    QString metinler_;
    bool eksik_ = false;
};

class XmlDugumu::Aralik
{
public:
    class Gezgin
    {
    public:
        XmlDugumu operator*() const { return {agac_, sira_}; }
        Gezgin& operator++()
        {
            sira_ = derin_ ? sira_ + 1 : agac_->dugumler_[sira_].son;
            return *this;
        }
        bool operator==(const Gezgin& diger) const { return sira_ == diger.sira_; }

    private:
        friend class XmlDugumu;
        friend class Aralik;
        Gezgin(const XmlAgaci* agac, quint32 sira, bool derin)
            : agac_(agac)
            , sira_(sira)
            , derin_(derin)
        {}
        const XmlAgaci* agac_;
        quint32 sira_;
        bool derin_;
    };

    Gezgin begin() const { return bas_; }
    Gezgin end() const { return son_; }

private:
    friend class XmlDugumu;
    Aralik(Gezgin bas, Gezgin son)
        : bas_(bas)
        , son_(son)
    {}
    Gezgin bas_;
    Gezgin son_;
};

} // namespace kovenar::uyap
