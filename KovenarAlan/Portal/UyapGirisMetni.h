#pragma once

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar {

// The sentence that the lawyer portal has signed at log-in. It is signed as this Base64 text, never decoded.
inline constexpr QLatin1StringView uyapGirisMetni{
    "QWRhbGV0IEJha2FubMSxxJ/"
    "EsSBCaWxnaSDEsMWfbGVtIEdlbmVsIE3DvGTDvHJsw7zEn8O8IHRhcmFmxLFuZGFuIGdlbGnFn3RpcmlsZW4g"
    "dXlndWxhbWF5YSBlLWltemEgZ2lyacWfIHlhcG1hayBpc3RpeW9ydW0u"};

} // namespace kovenar
