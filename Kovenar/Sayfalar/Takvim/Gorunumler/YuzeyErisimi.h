#pragma once

namespace kovenar::arayuz {

// Shows screen readers the targets of a TakvimYuzeyi as its buttons.
void yuzeyErisiminiKur();

} // namespace kovenar::arayuz
