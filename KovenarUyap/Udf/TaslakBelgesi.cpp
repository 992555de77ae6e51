/*
 * Tells finished UDF XML from other draft text by how it begins, and hands the reader either the
 * text itself or what `donustur` makes of it, which is called for the second kind alone.
 */
#include "KovenarUyap/Udf/TaslakBelgesi.h"

#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

namespace kovenar::uyap::TaslakBelgesi {

bool udfXmlMi(QStringView metin)
{
    const QStringView bas = metin.trimmed();
    // An XML declaration alone proves nothing, so the template element must follow somewhere
    // behind it.
    return bas.startsWith("<template"_L1) || (bas.startsWith("<?xml"_L1) && metin.contains("<template"_L1));
}

std::optional<UdfBelge> belge(const QString& metin, const std::function<QString(const QString&)>& donustur)
{
    return UdfBelgeOkuyucu::oku(udfXmlMi(metin) ? metin : donustur(metin));
}

} // namespace kovenar::uyap::TaslakBelgesi
