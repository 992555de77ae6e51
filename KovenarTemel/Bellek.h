#pragma once

namespace kovenar {

// Called first in a program that runs for days: what it has freed goes back to the system. By default each
// thread keeps tens of megabytes for itself.
void bellekKur();

} // namespace kovenar
