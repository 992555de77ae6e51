#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <exception>

namespace kovenar::uyap {

// The text by which a failed page request is matched and told.
QString hataMetni(const std::exception_ptr& hata);

} // namespace kovenar::uyap
