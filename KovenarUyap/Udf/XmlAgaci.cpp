#include "KovenarUyap/Udf/XmlAgaci.h"

#include <QBuffer>
#include <QXmlStreamReader>

#include <algorithm>
#include <array>
#include <utility>

namespace kovenar::uyap {

namespace {

constexpr size_t enDerin = 256;
constexpr size_t enCokOge = 2'000'000; // some ten thousand pages

XmlAdi adiTani(QStringView ad)
{
    using Cift = std::pair<QLatin1StringView, XmlAdi>;
    static constexpr std::array<Cift, 10> adlar = {{{"cell"_L1, XmlAdi::cell},
                                                    {"elements"_L1, XmlAdi::elements},
                                                    {"field"_L1, XmlAdi::field},
                                                    {"footer"_L1, XmlAdi::footer},
                                                    {"header"_L1, XmlAdi::header},
                                                    {"image"_L1, XmlAdi::image},
                                                    {"pageformat"_L1, XmlAdi::pageFormat},
                                                    {"paragraph"_L1, XmlAdi::paragraph},
                                                    {"row"_L1, XmlAdi::row},
                                                    {"table"_L1, XmlAdi::table}}};
    for (const auto& [metin, deger] : adlar)
        if (ad.size() == metin.size() && ad.compare(metin, Qt::CaseInsensitive) == 0)
            return deger;
    return XmlAdi::diger;
}

// QXmlStreamReader compares every attribute of an element with all the others: 40,000 of them take seconds.
bool oznitelikSeliVar(QByteArrayView xml)
{
    constexpr qsizetype enCokOznitelik = 1000;
    constexpr qsizetype enKisaOznitelik = 5; // " a=''"
    qsizetype bas = xml.indexOf('<');
    while (bas >= 0) {
        if (xml.sliced(bas).startsWith("<![CDATA[")) { // the document's own words may be full of both signs
            const qsizetype son = xml.indexOf("]]>", bas);
            bas = son < 0 ? son : xml.indexOf('<', son);
            continue;
        }
        const qsizetype sonraki = xml.indexOf('<', bas + 1);
        const QByteArrayView parca = xml.sliced(bas, (sonraki < 0 ? xml.size() : sonraki) - bas);
        if (parca.size() > enCokOznitelik * enKisaOznitelik && parca[1] != '!' && parca[1] != '?' &&
            std::count(parca.begin(), parca.end(), '=') > enCokOznitelik)
            return true;
        bas = sonraki;
    }
    return false;
}

// The text behind its XML declaration. The encoding named there is not to be believed: it is always UTF-8.
QByteArrayView bildirimsiz(QByteArrayView xml)
{
    if (xml.startsWith("\xEF\xBB\xBF"))
        xml = xml.sliced(3);
    const QByteArrayView govde = xml.trimmed();
    const qsizetype son = govde.startsWith("<?xml ") ? govde.indexOf("?>") : -1;
    return son < 0 ? govde : govde.sliced(son + 2);
}

} // namespace

XmlAdi XmlDugumu::ad() const
{
    return agac_->dugumler_[sira_].ad;
}

QStringView XmlDugumu::oznitelik(QStringView ad) const
{
    const auto& d = agac_->dugumler_[sira_];
    for (quint32 i = d.oznitelikBasi; i < d.oznitelikSonu; ++i)
        if (const auto& o = agac_->oznitelikler_[i]; agac_->metin(o.ad) == ad)
            return agac_->metin(o.deger);
    return {};
}

QMap<QString, QString> XmlDugumu::oznitelikler() const
{
    QMap<QString, QString> hepsi;
    const auto& d = agac_->dugumler_[sira_];
    for (quint32 i = d.oznitelikBasi; i < d.oznitelikSonu; ++i) {
        const auto& o = agac_->oznitelikler_[i];
        hepsi.insert(agac_->metin(o.ad).toString(), agac_->metin(o.deger).toString());
    }
    return hepsi;
}

XmlDugumu::Aralik XmlDugumu::cocuklar() const
{
    return {{agac_, sira_ + 1, false}, {agac_, agac_->dugumler_[sira_].son, false}};
}

XmlDugumu::Aralik XmlDugumu::torunlar() const
{
    return {{agac_, sira_ + 1, true}, {agac_, agac_->dugumler_[sira_].son, true}};
}

std::optional<XmlDugumu> XmlDugumu::ilk(XmlAdi ad) const
{
    for (const XmlDugumu d : torunlar())
        if (d.ad() == ad)
            return d;
    return {};
}

XmlAgaci::Dilim XmlAgaci::sakla(QStringView metin)
{
    const Dilim d{quint32(metinler_.size()), quint32(metin.size())};
    metinler_ += metin;
    return d;
}

std::optional<XmlAgaci> XmlAgaci::kur(const QByteArray& utf8)
{
    if (oznitelikSeliVar(utf8))
        return {};
    XmlAgaci agac;
    std::vector<quint32> acik;
    agac.metinler_.reserve(utf8.size());
    const QByteArrayView xml = bildirimsiz(utf8);
    QByteArray kaynak = QByteArray::fromRawData(xml.data(), xml.size());
    QBuffer akis(&kaynak); // from a device the reader decodes piece by piece, which is faster
    akis.open(QIODevice::ReadOnly);
    QXmlStreamReader okuyucu(&akis);
    okuyucu.setNamespaceProcessing(false);
    while (!okuyucu.atEnd()) {
        switch (okuyucu.readNext()) {
        case QXmlStreamReader::DTD:
            if (okuyucu.text().contains(u'['))
                return {};
            break;
        case QXmlStreamReader::StartElement: {
            if (acik.size() == enDerin || agac.dugumler_.size() == enCokOge)
                return {};
            const auto ilkOznitelik = quint32(agac.oznitelikler_.size());
            const QXmlStreamAttributes oznitelikler = okuyucu.attributes();
            for (const QXmlStreamAttribute& o : oznitelikler)
                agac.oznitelikler_.push_back({agac.sakla(o.qualifiedName()), agac.sakla(o.value())});
            acik.push_back(quint32(agac.dugumler_.size()));
            agac.dugumler_.push_back(
                {adiTani(okuyucu.qualifiedName()), 0, ilkOznitelik, quint32(agac.oznitelikler_.size())});
            break;
        }
        case QXmlStreamReader::EndElement:
            agac.dugumler_[acik.back()].son = quint32(agac.dugumler_.size());
            acik.pop_back();
            break;
        default:
            break;
        }
    }
    if (okuyucu.hasError() || agac.dugumler_.empty())
        return {};
    return agac;
}

} // namespace kovenar::uyap
