#pragma once

#include <functional>

namespace kovenar {
struct Taslak;
}

namespace kovenar::arayuz {

using TaslakBildirimi = std::function<void(const Taslak&)>;

// Opens a draft in an editor window, which outlives its caller and tells every newer version. Give it only
// what `taslakAyrintisi` returned: the rows of a list may lack the text.
using TaslakAcici = std::function<void(const Taslak& taslak, TaslakBildirimi bildir)>;

} // namespace kovenar::arayuz
