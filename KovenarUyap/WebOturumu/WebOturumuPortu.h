#pragma once

#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

#include <memory>

namespace kovenar::uyap {

// A portal page with a log-in of its own. A closed one fails every task with SayfaHatasi::kapandi.
class WebOturumuPortu
{
public:
    virtual ~WebOturumuPortu() = default;

    // Runs the request with the page's log-in, whatever the page shows. Cancelling the task does not call the
    // request back.
    virtual Gorev<SayfaYaniti> istekYap(SayfaIstegi istek) = 0;
    // Navigates until the page can be used, though a picture may never arrive. An HTTP error status is a page
    // like any other. One that is shown goes on loading when the time is over.
    virtual Gorev<void> adresAc(QUrl adres, qint64 zamanAsimiMs) = 0;
    virtual std::optional<QUrl> gecerliAdres() const = 0;
    // After closing: the last ones known.
    virtual Gorev<std::vector<WebCerezi>> cerezler() = 0;
    // Returns when they are in the session. One whose `alan` has no leading "." is for its host alone.
    virtual Gorev<void> cerezleriYaz(std::vector<WebCerezi> cerezler) = 0;
    virtual void goster() = 0;
    virtual void gizle() = 0;
    virtual bool gosteriliyor() const = 0;
    virtual PencereIsi pencereIsi() const = 0;
    // True: closing the window only hides it.
    virtual void gizleKapatincaAyarla(bool gizle) = 0;
    virtual void kapat() = 0;
    // Call once. The reader may come late: the newest 1 000 events since the session's birth are kept,
    // and when the page closed by itself SayfaKapandi is the last.
    virtual Akis<SayfaOlayi> olaylar() = 0;
};

class WebOturumuFabrikasi
{
public:
    virtual ~WebOturumuFabrikasi() = default;
    virtual Gorev<std::shared_ptr<WebOturumuPortu>> oturumAc(WebOturumuTuru tur, bool goster) = 0;
};

} // namespace kovenar::uyap
