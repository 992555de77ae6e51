#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <optional>

namespace kovenar::hizmet {

// The one reading of a draft: the editor opens it, the approval pane shows it, and a filing signs what the
// writer makes of it. The text is a finished "content.xml" or the notation of UdfBelgeYazici.
namespace TaslakBelgesi {

// Nothing for a "content.xml" that cannot be read: it is never signed.
std::optional<uyap::UdfBelge> oku(const QString& metin);
// With such a text as it was written: shown blank, the first key in the editor would save over it.
uyap::UdfBelge gosterilen(const QString& metin);

} // namespace TaslakBelgesi

} // namespace kovenar::hizmet
