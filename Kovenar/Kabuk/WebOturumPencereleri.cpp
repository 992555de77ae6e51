/*
 * Keeps the windows in which portal sessions show their web views, one entry per session in
 * `pencereler_`. `goster` makes the entry on first use, and the entry shares ownership of its
 * session until `kapat` or the destructor removes it. The event filter notes the user's keys and
 * clicks in the entry, and `sayfaIstiyor` weighs the page's requests against them to tell whether
 * typed text has been sent; `pencereIsi` reads the result.
 */
#include "Kovenar/Kabuk/WebOturumPencereleri.h"

#include "Kovenar/Kit/Pencere/PencereYeri.h"

#include <QCloseEvent>
#include <QVBoxLayout>
#include <QWindow>

#include <algorithm>

namespace kovenar::arayuz {

namespace {

QString baslik(uyap::WebOturumuTuru tur)
{
    switch (tur) {
    case uyap::WebOturumuTuru::uyapAvukat:
        return u"UYAP Avukat Portalı — Kovenar"_s;
    case uyap::WebOturumuTuru::uets:
        return u"UETS e-Tebligat — Kovenar"_s;
    case uyap::WebOturumuTuru::vatandas:
        return u"e-Devlet ile giriş — Kovenar"_s;
    }
    return {};
}

} // namespace

WebOturumPencereleri::~WebOturumPencereleri()
{
    for (const auto& [oturum, kayit] : pencereler_) {
        ayir(kayit);
        delete kayit.pencere;
    }
}

void WebOturumPencereleri::goster(uyap::WebKitOturumu& oturum)
{
    auto kayit = pencereler_.find(&oturum);
    if (kayit == pencereler_.end())
        kayit = pencereler_.emplace(&oturum, Kayit{oturum.shared_from_this(), pencereAc(oturum)}).first;
    // `windowHandle()` is null until the window has a native one, so the window is brought up
    // first. Installing the same filter again on a later call doesn't deliver events twice.
    pencereyiGetir(kayit->second.pencere, Gelis::beklenen);
    // The page keeps its keys to itself; the window sees them before.
    kayit->second.pencere->windowHandle()->installEventFilter(this);
}

QWidget* WebOturumPencereleri::pencereAc(uyap::WebKitOturumu& oturum)
{
    auto* pencere = new QWidget;
    pencere->setWindowTitle(baslik(oturum.tur()));
    auto* duzen = new QVBoxLayout(pencere);
    duzen->setContentsMargins(0, 0, 0, 0);
    auto* gorunum = oturum.gorunum();
    duzen->addWidget(gorunum);
    gorunum->show();
    ortayaYerlestir(pencere, {1000, 860});
    pencere->installEventFilter(this);
    return pencere;
}

void WebOturumPencereleri::gizle(uyap::WebKitOturumu& oturum)
{
    if (const auto kayit = pencereler_.find(&oturum); kayit != pencereler_.end())
        kayit->second.pencere->hide();
}

void WebOturumPencereleri::kapat(uyap::WebKitOturumu& oturum)
{
    // The entry leaves the map first, so a second call finds nothing and returns. The node still
    // holds the session until this function ends, as `ayir` needs it.
    const auto dugum = pencereler_.extract(&oturum);
    if (!dugum)
        return;
    ayir(dugum.mapped());
    dugum.mapped().pencere->removeEventFilter(this);
    dugum.mapped().pencere->hide();
    // This may have begun in the window's own event.
    dugum.mapped().pencere->deleteLater();
}

void WebOturumPencereleri::sayfaIstiyor(uyap::WebKitOturumu& oturum, const QUrl& adres)
{
    const auto bulunan = pencereler_.find(&oturum);
    if (bulunan == pencereler_.end())
        return;
    Kayit& kayit = bulunan->second;
    const auto sayfa = oturum.gecerliAdres();
    if (std::exchange(kayit.sayfa, sayfa) != sayfa)
        kayit.kendiSordugu.clear();
    // A request with no key or click in the last second counts as the page's own. One soon after a
    // sending key or click clears the mark for typed text, unless the page has asked for that path
    // by itself at least twice: a polled `/durum` at 2 leaves the mark, `/kaydet` at 0 clears it.
    if (kayit.eli.hasExpired())
        ++kayit.kendiSordugu[adres.path()];
    else if (kayit.gonderir && kayit.kendiSordugu.value(adres.path()) < 2)
        kayit.yazilan.reset();
}

// A Return or a click may send what was typed.
void WebOturumPencereleri::eliyle(Kayit& kayit, const QEvent& olay)
{
    kayit.eli.setRemainingTime(1'000);
    kayit.gonderir = olay.type() != QEvent::KeyPress;
    if (kayit.gonderir)
        return;
    const auto& tus = static_cast<const QKeyEvent&>(olay);
    kayit.gonderir = tus.key() == Qt::Key_Return || tus.key() == Qt::Key_Enter;
    // Ctrl combinations other than paste may carry text too, but type nothing. Return has text as
    // well, so it sets the mark itself, and the request that follows can clear it.
    const bool kisayol = tus.modifiers().testFlag(Qt::ControlModifier) && !tus.matches(QKeySequence::Paste);
    if (!tus.text().isEmpty() && !kisayol)
        kayit.yazilan = kayit.oturum->gecerliAdres();
}

uyap::PencereIsi WebOturumPencereleri::pencereIsi(const uyap::WebKitOturumu& oturum) const
{
    using enum uyap::PencereIsi;
    const auto kayit = pencereler_.find(&oturum);
    if (kayit == pencereler_.end())
        return yok;
    const QWidget* pencere = kayit->second.pencere;
    const auto& yazilan = kayit->second.yazilan;
    // Those that the page has opened, a bank's for instance, are its children.
    const auto acilanlar = pencere->findChildren<QWidget*>();
    // Typed text counts only while its page is still the current one. Unfinished work wins over an
    // active window.
    if ((yazilan && yazilan == oturum.gecerliAdres()) ||
        std::ranges::any_of(acilanlar, [](const QWidget* w) { return w->isWindow() && w->isVisible(); }))
        return yarim;
    return pencere->isActiveWindow() ? bakiyor : yok;
}

// The view belongs to the session: left in the window it would be deleted with it.
void WebOturumPencereleri::ayir(const Kayit& kayit)
{
    if (auto* gorunum = kayit.oturum->gorunum()) {
        gorunum->hide();
        gorunum->setParent(nullptr);
    }
}

bool WebOturumPencereleri::eventFilter(QObject* nesne, QEvent* olay)
{
    static constexpr std::array elleri{QEvent::KeyPress, QEvent::MouseButtonRelease, QEvent::TouchEnd};
    if (std::ranges::count(elleri, olay->type())) {
        // Keys and clicks are watched on the native window, the closing on the widget, so the two
        // loops compare different objects. Input is only noted here and still reaches the page.
        for (auto& [oturum, kayit] : pencereler_) {
            if (kayit.pencere->windowHandle() == nesne)
                eliyle(kayit, *olay);
        }
    }
    if (olay->type() != QEvent::Close)
        return false;
    for (const auto& [oturum, kayit] : pencereler_) {
        if (kayit.pencere != nesne)
            continue;
        // The window stays until the session answers; the weak pointer lets the queued call do
        // nothing if the session has gone by then.
        olay->ignore();
        // The request may come back as `kapat`, which takes this window away.
        QMetaObject::invokeMethod(
            this,
            [zayif = std::weak_ptr(kayit.oturum)] {
                if (const auto bulunan = zayif.lock())
                    bulunan->kapatmaIstegi();
            },
            Qt::QueuedConnection);
        return true;
    }
    return false;
}

} // namespace kovenar::arayuz
