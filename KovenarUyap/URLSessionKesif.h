/*
 * The probe that answers the discovery port over HTTP. It keeps a reference to the HTTP port given
 * to it, so that port must outlive the probe and any `yokla` still running.
 */
#pragma once

#include "KovenarAlan/PortalAdresleri.h"
#include "KovenarTemel/HTTPIstemciPortu.h"
#include "KovenarUyap/UyapAdres.h"
#include "KovenarUyap/UyapKesifPortu.h"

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
