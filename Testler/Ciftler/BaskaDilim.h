#pragma once

#include <QtGlobal>

#include <ctime>

namespace kovenar::deneme {

// The computer stands in another time zone while this lives.
class BaskaDilim
{
public:
    explicit BaskaDilim(const char* dilim = "America/Los_Angeles")
    {
        qputenv("TZ", dilim);
        ::tzset();
    }
    BaskaDilim(const BaskaDilim&) = delete;
    ~BaskaDilim()
    {
        onceki_.isNull() ? qunsetenv("TZ") : qputenv("TZ", onceki_);
        ::tzset();
    }

private:
    const QByteArray onceki_ = qgetenv("TZ");
};

} // namespace kovenar::deneme
