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
    // The same, telling how much of the body has come, on the transfer thread. False breaks the transfer off.
    Gorev<GelenYanit> indir(GidenIstek istek, std::function<bool(qint64 bayt)> govdeGeldikce);

private:
    std::shared_ptr<http_ic::AktarimDongusu> dongu_;
};

} // namespace kovenar
