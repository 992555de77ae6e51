#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QtGlobal>

#include <chrono>

namespace kovenar {

// Every wait and every "now" of the program goes through this, so that tests can move the clock.
class SaatPortu
{
public:
    using An = std::chrono::system_clock::time_point;

    virtual ~SaatPortu() = default;
    virtual An simdi() const = 0;
    // Below 1 ms it returns at once, also in a cancelled task.
    virtual Gorev<void> bekle(qint64 ms);

    // As bekle, but the time during which the computer sleeps counts too.
    Gorev<void> uykudaDaBekle(qint64 ms);

    // Milliseconds since 1970, to the nearest, halves away from zero.
    qint64 simdiMs() const;
};

class SistemSaati : public SaatPortu
{
public:
    An simdi() const override { return std::chrono::system_clock::now(); }
};

qint64 msYap(SaatPortu::An an);
SaatPortu::An andanMs(qint64 ms);

} // namespace kovenar
