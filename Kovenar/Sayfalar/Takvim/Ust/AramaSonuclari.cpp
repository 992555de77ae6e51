/*
 * Shows a list of calendar events as rows of one fixed height, on the surface type it derives
 * from. A new list sets the widget's height and asks for a new layout. The layout turns each event
 * into one target that carries its index, and by that index a chosen row finds its event again.
 */
#include "Kovenar/Sayfalar/Takvim/Ust/AramaSonuclari.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"

#include <QPainter>

namespace kovenar::arayuz {

namespace {

constexpr int satirBoyu = 53;

} // namespace

AramaSonuclari::AramaSonuclari(TakvimModeli& model)
    : TakvimYuzeyi(model)
{
    setAccessibleName(u"Arama sonuçları"_s);
}

void AramaSonuclari::ayarla(QList<TakvimEtkinligi> etkinlikler)
{
    etkinlikler_ = std::move(etkinlikler);
    // The widget is as tall as all its rows together, so scrolling is left to what holds it: 3
    // events make 159 pixels, none make 0.
    setFixedHeight(int(etkinlikler_.size()) * satirBoyu);
    yenidenYerlestir();
}

QList<TakvimYuzeyi::Hedef> AramaSonuclari::yerlestir()
{
    QList<Hedef> yeni;
    for (int sira = 0; sira < etkinlikler_.size(); ++sira) {
        const auto o = TakvimOrnegi::etkinlikten(etkinlikler_[sira]);
        yeni.append(
            {Hedef::Tur::satir, {0, sira * satirBoyu, width(), satirBoyu}, ilkGunAnahtari(o), o, sira});
    }
    return yeni;
}

QString AramaSonuclari::hedefAdi(const Hedef& hedef) const
{
    return hedef.o.baslik + u", "_s + aramaAltSatiri(hedef.o);
}

void AramaSonuclari::hedefCiz(QPainter& ressam, const Hedef& hedef) const
{
    const QRect ust(12, hedef.yer.y() + 7, hedef.yer.width() - 24, 19);
    satirCiz(ressam, ust, hedef.o.baslik, yaziTipi(Yazi::govde), metinRengi);
    satirCiz(ressam, ust.translated(0, 20), aramaAltSatiri(hedef.o), yaziTipi(Yazi::dipnot),
             ikincilMetinRengi);
    // The last row gets no line below it: of 3 events it has sayi 2, and 3 < 3 is false.
    if (hedef.sayi + 1 < etkinlikler_.size())
        ressam.fillRect(0, hedef.yer.bottom(), width(), 1, Tema::renk(kenarRengi));
}

void AramaSonuclari::etkinlestir(const Hedef& hedef)
{
    // value() returns a copy, so a slot may replace the list while it still reads the event.
    Q_EMIT secildi(etkinlikler_.value(hedef.sayi));
}

} // namespace kovenar::arayuz
