#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

namespace kovenar::hizmet {

// The notation that assistants write drafts in (headings with "#", bold with "**", lists, quotes, tables with
// "|") as a UDF document.
namespace UdfBelgeYazici {

QList<uyap::UdfBlok> bloklar(const QString& metin);
QString icerikXml(const QString& metin);

} // namespace UdfBelgeYazici

} // namespace kovenar::hizmet
