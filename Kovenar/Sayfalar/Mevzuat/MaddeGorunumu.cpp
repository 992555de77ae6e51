/*
 * Builds the widget for one article and restyles it as the pointer or the keyboard focus comes and
 * goes. Both event hooks call goster(), which derives the look from the hover flag and the
 * button's focus. tahminiBoy() needs no instance, so a list can reserve room for articles it has
 * not built.
 */
#include "Kovenar/Sayfalar/Mevzuat/MaddeGorunumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Kaynak/MetinDugmesi.h"

#include <QEvent>

namespace kovenar::arayuz {

MaddeGorunumu::MaddeGorunumu(const KanunMaddesi& madde, const Kanun& kanun, std::function<void()> ac)
    : baslik_(new MetinDugmesi(madde.baslikMetni(), Yazi::baslik, metinRengi, std::move(ac)))
    , kopyala_(simgeDugmesi(u"doc.on.doc"_s, u"Atfı kopyala"_s,
                            [atif = maddeAtfi(kanun.ad, kanun.no, madde.maddeNo)] { panoyaYaz(atif); }))
{
    kopyala_->setAccessibleName(u"Madde %1 atfını kopyala"_s.arg(madde.maddeNo));
    kopyala_->installEventFilter(this);
    auto* yazi = okumaMetni(madde.icerik, 14);
    yazi->setFocusPolicy(Qt::ClickFocus);
    auto* icerik = kenarli({0, 10, 0, 8}, dikey(4, {yatay(8, {pay(baslik_), ustte(kopyala_)}), yazi}));
    setLayout(dikey(0, {icerik, ayirici()}));
    goster();
}

int MaddeGorunumu::tahminiBoy(const KanunMaddesi& madde, int genislik)
{
    constexpr int harfEni = 7, satirBoyu = 26, cerceve = 51;
    // 1000 characters without a line break at width 700 give 1000 * 7 / 700 + 0 + 1 = 11 lines,
    // and so a height of 51 + 11 * 26 = 337. max() prevents a division by zero.
    const qsizetype satir =
        madde.icerik.size() * harfEni / std::max(1, genislik) + madde.icerik.count(u'\n') + 1;
    return cerceve + int(satir) * satirBoyu;
}

void MaddeGorunumu::goster()
{
    baslik_->renkAyarla(uzerinde_ ? markaRengi : metinRengi);
    // Only the icon goes, not the button, so the button can still take the focus that brings the
    // icon back.
    kopyala_->setIcon(uzerinde_ || kopyala_->hasFocus() ? simge(u"doc.on.doc"_s) : QIcon());
}

bool MaddeGorunumu::event(QEvent* olay)
{
    if (olay->type() == QEvent::Enter || olay->type() == QEvent::Leave) {
        uzerinde_ = olay->type() == QEvent::Enter;
        goster();
    }
    return QWidget::event(olay);
}

bool MaddeGorunumu::eventFilter(QObject*, QEvent* olay)
{
    if (olay->type() == QEvent::FocusIn || olay->type() == QEvent::FocusOut)
        goster();
    return false;
}

} // namespace kovenar::arayuz
