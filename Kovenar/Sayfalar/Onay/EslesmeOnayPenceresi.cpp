#include "Kovenar/Sayfalar/Onay/EslesmeOnayPenceresi.h"

#include "Kovenar/Kit/Kit.h"

#include <QKeyEvent>

namespace kovenar::arayuz {

EslesmeSorusu::EslesmeSorusu(const EslesmeTalebi& talep)
    : SoruPenceresi(talep.baslik(), 460)
{
    // The code, which the user compares, is the last paragraph.
    const QString ileti = talep.ileti();
    const auto kodYeri = ileti.lastIndexOf(u"\n\n");
    auto* onayla = dugme(EslesmeTalebi::dugmeler()[0], [this] { accept(); }, {.boy = Boy::buyuk});
    auto* reddet = birincilDugme(EslesmeTalebi::dugmeler()[1], [this] { reject(); });
    onayla->installEventFilter(this);
    icerikAyarla(dikey(0, {yatay(12, {ustte(simgeGorunumu(u"exclamationmark.triangle"_s, 24, uyariRengi)),
                                      pay(baslik(talep.baslik(), Yazi::bolmeBasligi))}),
                           bosluk(16), metin(ileti.first(kodYeri)), bosluk(12),
                           metin(ileti.sliced(kodYeri + 2), Yazi::sayfacikBasligi), bosluk(12),
                           aciklama(talep.ayrinti()), bosluk(24), yatay(8, {esnek(), onayla, reddet})}));
    reddet->setFocus();
}

bool EslesmeSorusu::eventFilter(QObject* nesne, QEvent* olay)
{
    const bool tus = olay->type() == QEvent::KeyPress;
    const int hangisi = tus ? static_cast<QKeyEvent*>(olay)->key() : 0;
    if (hangisi != Qt::Key_Return && hangisi != Qt::Key_Enter)
        return SoruPenceresi::eventFilter(nesne, olay);
    reject();
    return true;
}

Gorev<bool> EslesmeOnayPenceresi::onayIste(EslesmeTalebi talep)
{
    SayfaTutucu<EslesmeSorusu> soru(new EslesmeSorusu(talep));
    co_return co_await soru->sor();
}

} // namespace kovenar::arayuz
