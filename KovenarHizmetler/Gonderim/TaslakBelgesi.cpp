/*
 * Turns a draft's text into a UDF document. Text that looks like UDF XML goes through the reader,
 * other text through the notation's parser, and both end in UdfXmlYazici::yazilan. oku gives
 * nothing for XML it cannot read, where gosterilen falls back to showing that XML as plain text.
 */
#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"

#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

namespace kovenar::hizmet::TaslakBelgesi {

namespace {

bool udfXmlMi(QStringView metin)
{
    const QStringView bas = metin.trimmed();
    // An XML declaration alone isn't enough: without "<template" the text is read as notation.
    return bas.startsWith("<template"_L1) || (bas.startsWith("<?xml"_L1) && metin.contains("<template"_L1));
}

uyap::UdfBelge yazidan(const QString& metin)
{
    return uyap::UdfXmlYazici::yazilan({.bloklar = UdfBelgeYazici::bloklar(metin)});
}

} // namespace

std::optional<uyap::UdfBelge> oku(const QString& metin)
{
    if (!udfXmlMi(metin))
        return yazidan(metin);
    auto belge = uyap::UdfBelgeOkuyucu::oku(metin);
    if (belge)
        // An assistant may have written it: the court gets what the lawyer sees, and nothing beside it.
        belge = uyap::UdfXmlYazici::yazilan(belge->asilsiz());
    return belge;
}

uyap::UdfBelge gosterilen(const QString& metin)
{
    auto belge = oku(metin);
    return belge ? *std::move(belge) : yazidan(metin);
}

} // namespace kovenar::hizmet::TaslakBelgesi
