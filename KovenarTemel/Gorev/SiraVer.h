#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// Goes on from the event loop, after whoever started the task.
inline Gorev<void> siraVer()
{
    const Bekleyis<void> sonra;
    anaDongude([sonra] { sonra.coz(); });
    co_await sonra;
}

} // namespace kovenar
