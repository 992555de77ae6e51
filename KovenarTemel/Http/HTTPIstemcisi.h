#pragma once

#include "KovenarTemel/Http/HTTPIstemciPortu.h"

namespace kovenar {

namespace http_ic {
class AktarimDongusu;
}

// All transfers run on one thread of their own. One for the whole program.
class HTTPIstemcisi final : public HTTPIstemciPortu
{
public:
    HTTPIstemcisi();
    HTTPIstemcisi(const HTTPIstemcisi&) = delete;
    HTTPIstemcisi& operator=(const HTTPIstemcisi&) = delete;
    // What still runs ends as cancelled.
    ~HTTPIstemcisi() override;

    Gorev<GelenYanit> gonder(GidenIstek istek) override;

private:
    std::shared_ptr<http_ic::AktarimDongusu> dongu_;
};

} // namespace kovenar
