#pragma once

#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"
#include "KovenarUyap/Avukat/UyapAdres.h"
#include "KovenarUyap/Avukat/UyapKesifPortu.h"

namespace kovenar::uyap {

class URLSessionKesif final : public UyapKesifPortu
{
public:
    explicit URLSessionKesif(HTTPIstemciPortu& http,
                             const PortalAdresleri& adresler = PortalAdresleri::guncel());

    Gorev<std::optional<KesifYaniti>> yokla(QUrl koken, qint64 sinirMs) override;

private:
    bool sorulabilir(const QUrl& adres) const;

    HTTPIstemciPortu& http_;
    const UyapAdres adres_;
    const bool yalnizPortal_;
};

} // namespace kovenar::uyap
