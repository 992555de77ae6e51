#pragma once

namespace kovenar::uyap {

// Whether Unicode counts a character above U+FFFF among the emoji.
bool emojiMi(char32_t kod);

} // namespace kovenar::uyap
