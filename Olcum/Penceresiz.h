#pragma once

#include "KovenarUyap/WebOturumu/WebPenceresiDenetcisi.h"

namespace kovenar::olcum {

// Pages that nobody looks at.
class Penceresiz final : public uyap::WebPenceresiDenetcisi
{
public:
    void goster(uyap::WebKitOturumu&) override {}
    void gizle(uyap::WebKitOturumu&) override {}
    void kapat(uyap::WebKitOturumu&) override {}
};

} // namespace kovenar::olcum
