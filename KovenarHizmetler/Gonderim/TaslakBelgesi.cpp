#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"

#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

namespace kovenar::hizmet::TaslakBelgesi {

namespace {

bool udfXmlMi(QStringView metin)
{
    const QStringView bas = metin.trimmed();
    return bas.startsWith("<template"_L1) || (bas.startsWith("<?xml"_L1) && metin.contains("<template"_L1));
}

} // namespace

std::optional<uyap::UdfBelge> oku(const QString& metin)
{
    auto belge = uyap::UdfBelgeOkuyucu::oku(udfXmlMi(metin) ? metin : UdfBelgeYazici::icerikXml(metin));
    if (belge)
        // An assistant may have written it: the court gets what the lawyer sees, and nothing beside it.
        belge = uyap::UdfXmlYazici::yazilan(belge->asilsiz());
    return belge;
}

uyap::UdfBelge gosterilen(const QString& metin)
{
    if (auto belge = oku(metin))
        return *std::move(belge);
    return oku(UdfBelgeYazici::icerikXml(metin)).value_or(uyap::UdfBelge::bos());
}

} // namespace kovenar::hizmet::TaslakBelgesi
