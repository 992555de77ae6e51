#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

namespace kovenar::deneme {

// The manners of an ordinary web site. A stand-in has them when asked.
struct SiteHuylari
{
    bool gelmeyenResim = false;  // a picture on every page never arrives, so no page finishes loading
    bool disBaglantilar = false; // to another site, which has a log-in page of its own
    bool yavasGiris = false;     // the log-in page, mostly a visitor's first, takes its time
    bool yeniNumaralar = false;  // cases and documents are renumbered at each log-in

    static SiteHuylari hepsi() { return {true, true, true, true}; }
    // Where the links lead, from the site at this port.
    static QString disAdres(quint16 port);

    // What comes before the site's own answer: a delay, or an answer in its place.
    Gorev<std::optional<HTTPYaniti>> onceki(QString yol, SaatPortu& saat) const;
    void sayfayaEkle(HTTPYaniti& yanit, quint16 port) const;
};

} // namespace kovenar::deneme
