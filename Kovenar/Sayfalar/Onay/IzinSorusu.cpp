#include "Kovenar/Sayfalar/Onay/IzinSorusu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"

#include <QKeyEvent>

namespace kovenar::arayuz {

IzinSorusu::IzinSorusu(const QString& yazi, QLayout* icerik)
    : SoruPenceresi(yazi, 460)
{
    auto* onayla = dugme(EslesmeTalebi::dugmeler()[0], [this] { accept(); }, {.boy = Boy::buyuk});
    auto* reddet = birincilDugme(EslesmeTalebi::dugmeler()[1], [this] { reject(); });
    onayla->installEventFilter(this);
    icerikAyarla(dikey(0, {yatay(12, {ustte(simgeGorunumu(u"exclamationmark.triangle"_s, 24, uyariRengi)),
                                      pay(baslik(yazi, Yazi::bolmeBasligi))}),
                           bosluk(16), icerik, bosluk(24), yatay(8, {esnek(), onayla, reddet})}));
    reddet->setFocus();
}

bool IzinSorusu::eventFilter(QObject* nesne, QEvent* olay)
{
    const bool tus = olay->type() == QEvent::KeyPress;
    const int hangisi = tus ? static_cast<QKeyEvent*>(olay)->key() : 0;
    if (hangisi != Qt::Key_Return && hangisi != Qt::Key_Enter)
        return SoruPenceresi::eventFilter(nesne, olay);
    reject();
    return true;
}

} // namespace kovenar::arayuz
