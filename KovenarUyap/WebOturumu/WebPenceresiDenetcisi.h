#pragma once

#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

namespace kovenar::uyap {

class WebKitOturumu;

// Who shows the windows of the page sessions. Called on the main thread; never by a closed session.
class WebPenceresiDenetcisi
{
public:
    virtual ~WebPenceresiDenetcisi() = default;
    virtual void goster(WebKitOturumu& oturum) = 0;
    virtual void gizle(WebKitOturumu& oturum) = 0;
    virtual void kapat(WebKitOturumu& oturum) = 0;
    // The page itself begins a request.
    virtual void sayfaIstiyor(WebKitOturumu&, const QUrl&) {}
    virtual PencereIsi pencereIsi(const WebKitOturumu&) const { return PencereIsi::yok; }
};

} // namespace kovenar::uyap
