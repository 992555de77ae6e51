#pragma once

#include <stdexcept>

namespace kovenar {

// The cryptographic library could not do its work. Nothing may go on with what it left behind.
struct KriptoHatasi : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

} // namespace kovenar
