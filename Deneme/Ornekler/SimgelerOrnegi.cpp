/*
 * Lists the icons found in the resources, followed by seven filled variants, in four columns that
 * read downwards. A new icon file appears by itself, but a filled variant has to be added by hand.
 */
#include "Ornekler.h"

#include "Kovenar/Kit/Kit.h"

#include <QDir>

namespace kovenar::ornekler {

namespace {

// Expects the name without ".fill". The tests run in order and the rest falls through:
// "exclamationmark.circle" and "xmark.octagon" get the error colour, "xmark.circle" the secondary
// one.
Renk doluRengi(const QString& ad)
{
    if (ad.startsWith(u"checkmark"))
        return basariRengi;
    if (ad.contains(u"triangle"))
        return uyariRengi;
    if (ad.startsWith(u"info"))
        return markaRengi;
    return ad == u"xmark.circle" ? ikincilMetinRengi : hataRengi;
}

QWidget* simgeler()
{
    QStringList adlar = QDir(u":/simge"_s).entryList();
    for (const QString& ad :
         {u"checkmark.circle"_s, u"checkmark.seal"_s, u"exclamationmark.circle"_s,
          u"exclamationmark.triangle"_s, u"info.circle"_s, u"xmark.circle"_s, u"xmark.octagon"_s})
        adlar << ad + u".fill"_s;
    auto* izgara = new QGridLayout;
    izgara->setVerticalSpacing(10);
    // Rounds up so that four columns are enough: 50 names give 53 / 4 = 13 rows, and entry 13
    // starts the second column.
    const int satir = int(adlar.size() + 3) / 4;
    for (int i = 0; i < adlar.size(); ++i) {
        const QString& ad = adlar[i];
        // Takes off the five characters of ".fill" before the colour is chosen.
        const Renk renk = ad.endsWith(u".fill") ? doluRengi(ad.chopped(5)) : metinRengi;
        izgara->addLayout(
            yatay(10, {simgeGorunumu(ad, 18, renk, zeminRengi), pay(metin(ad, Yazi::aciklama)->tekSatir())}),
            i % satir, i / satir);
    }
    return zemin(zeminRengi,
                 kenarli({28, 24, 28, 24}, dikey(14, {etiketMetni(u"Simgeler"_s), izgara, esnek()})));
}

} // namespace

Ornek simgelerOrnegi()
{
    return {u"simgeler"_s, {1240, 860}, simgeler, {}, false};
}

} // namespace kovenar::ornekler
