/*
 * Takes the XML entry out of a UDF container and gets plain text from it without building the
 * document model. An entry is accepted only if its root element is a template. The text comes from
 * the running text where there is one, else from all elements together. Small helpers tell file
 * types by their first bytes and give the size of the signature entry.
 */
#include "KovenarUyap/Udf/UdfOkuyucu.h"

#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarUyap/Udf/UdfVerileri.h"

#include <QRegularExpression>

namespace kovenar::uyap {

namespace {

// At most two empty lines in a row.
QString bosSatirlariKis(QString metin)
{
    metin.replace("\r\n"_L1, "\n"_L1);
    QString sonuc;
    sonuc.reserve(metin.size());
    int ardisik = 0;
    for (const QChar c : std::as_const(metin)) {
        ardisik = c == u'\n' ? ardisik + 1 : 0;
        // Three line breaks in a row make two empty lines; further ones are dropped.
        if (ardisik <= 3)
            sonuc += c;
    }
    return sonuc.trimmed();
}

// By its root element: OpenDocument files keep a "content.xml" in a ZIP too.
bool sablonMu(const QByteArray& xml)
{
    // Skips blanks, declarations, comments and a doctype before the root. The possessive "*+"
    // never gives back what it skipped, which keeps a failing match short. The character after the
    // name rules out longer names such as "templates".
    static const QRegularExpression kok(uR"(^(?:\s|<\?.*?\?>|<!--.*?-->|<!doctype[^>]*>)*+<template[\s/>])"_s,
                                        QRegularExpression::CaseInsensitiveOption |
                                            QRegularExpression::DotMatchesEverythingOption);
    return kok.match(QString::fromUtf8(xml.left(8'000))).hasMatch();
}

} // namespace

namespace UdfOkuyucu {

std::optional<QByteArray> girdi(QByteArrayView udf, QStringView ad)
{
    return zipGirdisi(udf, ad);
}

std::optional<QString> icerikMetni(QByteArrayView xml)
{
    const auto agac = XmlAgaci::kur(xml.toByteArray(), true);
    return agac ? udfKosanMetni(agac->kok()) : std::nullopt;
}

std::optional<QString> duzMetin(QByteArrayView udf)
{
    const auto xml = udfIcerikXml(udf);
    const auto agac = xml ? XmlAgaci::kur(*xml, true) : std::nullopt;
    if (!agac)
        return {};
    if (const auto metin = udfKosanMetni(agac->kok()))
        return bosSatirlariKis(*metin);
    // Without running text, the root's text and that of every descendant are joined with blanks.
    QString hepsi = agac->kok().metin().toString();
    for (const XmlDugumu d : agac->kok().torunlar())
        hepsi.append(u' ').append(d.metin());
    return bosSatirlariKis(hepsi);
}

std::optional<QString> gorselTuru(QByteArrayView veri)
{
    // The check of the fourth byte below needs this length.
    if (veri.size() < 4)
        return {};
    if (veri.startsWith("%PDF"))
        return u"pdf"_s;
    // The big-endian mark has a zero byte in third place, which would end a string literal, so the
    // fourth byte is compared by itself.
    if (veri.startsWith("II*") || (veri.startsWith("MM") && veri[3] == '*'))
        return u"tiff"_s;
    if (veri.startsWith("PK"))
        return u"zip"_s;
    if (veri.startsWith("\x89PNG"))
        return u"png"_s;
    if (veri.startsWith("\xFF\xD8"))
        return u"jpeg"_s;
    return {};
}

} // namespace UdfOkuyucu

std::optional<QByteArray> udfIcerikXml(QByteArrayView udf)
{
    auto xml = zipGirdisiAra(udf, u"content.xml");
    return xml && sablonMu(*xml) ? std::move(xml) : std::nullopt;
}

qint64 udfImzaBoyutu(QByteArrayView udf)
{
    return zipGirdiBoyutu(udf, u"sign.sgn").value_or(0);
}

} // namespace kovenar::uyap
