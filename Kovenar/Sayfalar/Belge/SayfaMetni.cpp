/*
 * Loads the current page's text when the keyboard arrives, lays it over the page picture, and
 * shrinks to a single pixel when the keyboard leaves. Focus and the page keys both load through
 * `oku`, held in `gorev_`, so a newly chosen page takes the place of one still awaited.
 */
#include "Kovenar/Sayfalar/Belge/SayfaMetni.h"

#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "Kovenar/Sayfalar/Belge/HizliBakis.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QFocusEvent>
#include <QTextDocument>

namespace kovenar::arayuz {

namespace {

// Another window or a menu has the keyboard for a while.
bool pencereyleMi(const QFocusEvent& olay)
{
    return olay.reason() == Qt::ActiveWindowFocusReason || olay.reason() == Qt::PopupFocusReason;
}

} // namespace

SayfaMetni::SayfaMetni(HizliBakis* bakis, QWidget* ust)
    : bakis_(bakis)
{
    setParent(ust);
    setAccessibleName(u"Sayfanın metni"_s);
    setAccessibleDescription(u"Sayfalar arasında Page Up ve Page Down ile geçilir"_s);
    setTabChangesFocus(true);
    viewport()->setAutoFillBackground(true);
    document()->setDocumentMargin(32);
    document()->setDefaultFont(yaziTipi(Yazi::okuma));
    // Without a size it couldn't be reached.
    resize(1, 1);
}

void SayfaMetni::focusInEvent(QFocusEvent* olay)
{
    if (!pencereyleMi(*olay)) {
        setGeometry(bakis_->geometry());
        raise();
        gorev_.degistir(oku(bakis_->sayfa()));
    }
    OkunanMetin::focusInEvent(olay);
}

void SayfaMetni::focusOutEvent(QFocusEvent* olay)
{
    OkunanMetin::focusOutEvent(olay);
    if (pencereyleMi(*olay))
        return;
    resize(1, 1);
    // A page that is still being drawn keeps its text waiting.
    gorev_.iptal();
}

void SayfaMetni::keyPressEvent(QKeyEvent* olay)
{
    // Keys of the number pad carry KeypadModifier, so that one is let through; with any other
    // modifier the key goes to the base class.
    const int yon = olay->key() == Qt::Key_PageDown ? 1 : olay->key() == Qt::Key_PageUp ? -1 : 0;
    if (!yon || olay->modifiers() & ~Qt::KeypadModifier)
        return OkunanMetin::keyPressEvent(olay);
    // Of five pages, 0 - 1 = -1 and 4 + 1 = 5 both end here, and the key is swallowed.
    const int sayfa = sayfa_ + yon;
    if (sayfa < 0 || sayfa == bakis_->sayfaSayisi())
        return;
    bakis_->sayfayaGit(sayfa);
    gorev_.degistir(oku(sayfa));
}

Gorev<void> SayfaMetni::oku(int sayfa)
{
    // Set before the wait, so that quick key presses count on from the page asked for last.
    sayfa_ = sayfa;
    const QString metin = co_await bakis_->sayfaMetni(sayfa);
    setPlainText(metin.isEmpty() ? u"Bu sayfa resimdir, okunabilir metni yok."_s : metin);
    haberVer(u"Sayfa %1 / %2\n"_s.arg(sayfa + 1).arg(bakis_->sayfaSayisi()) + toPlainText());
}

} // namespace kovenar::arayuz
