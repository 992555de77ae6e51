#pragma once

#include "KovenarTemel/HTTPIstemciPortu.h"
#include "KovenarUyap/UyapKesifPortu.h"

namespace kovenar::uyap {

// Asks over a connection of its own, without cookies, and follows the portal from host to host.
class URLSessionKesif final : public UyapKesifPortu
{
public:
    // The client must outlive it.
    explicit URLSessionKesif(HTTPIstemciPortu& istemci)
        : istemci_(istemci)
    {}

    Gorev<std::optional<KesifYaniti>> yokla(QUrl koken, qint64 sinirMs) override;

private:
    HTTPIstemciPortu& istemci_;
};

} // namespace kovenar::uyap
