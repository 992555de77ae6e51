#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"

#include <QPainter>

namespace kovenar::arayuz {

QFont izgaraTipi()
{
    QFont tip = yaziTipi(Yazi::dipnot);
    tip.setPixelSize(11);
    return tip;
}

int satirCiz(QPainter& ressam, const QRect& yer, const QString& metin, const QFont& tip, Renk renk,
             Qt::Alignment hiza)
{
    ressam.setFont(tip);
    ressam.setPen(Tema::renk(renk));
    const QFontMetrics olcu = ressam.fontMetrics();
    // No letter is narrower than two pixels: the rest of a long text needs no shaping.
    const QString satir =
        olcu.elidedText(metin.left(std::max(0, yer.width())).simplified(), Qt::ElideRight, yer.width());
    const int en = olcu.horizontalAdvance(satir);
    const int artan = yer.width() - en;
    const int x = yer.x() + (hiza & Qt::AlignRight ? artan : hiza & Qt::AlignHCenter ? artan / 2 : 0);
    ressam.drawText(x, yer.y() + (yer.height() - olcu.height()) / 2 + olcu.ascent(), satir);
    return en;
}

void dolguCiz(QPainter& ressam, const QRectF& yer, const QColor& renk, double yaricap)
{
    ressam.setPen(Qt::NoPen);
    ressam.setBrush(renk);
    ressam.drawRoundedRect(yer, yaricap, yaricap);
}

void gunSayisiCiz(QPainter& ressam, const QRect& yer, const QString& metin, bool bugun, Renk renk)
{
    if (bugun)
        dolguCiz(ressam, yer, Tema::renk(sabitMarkaRengi), yer.height() / 2.0);
    satirCiz(ressam, yer, metin, yaziTipi(Yazi::dipnot), bugun ? beyazRenk : renk, Qt::AlignHCenter);
}

void baslikCiz(QPainter& ressam, const QRect& yer, const TakvimOrnegi& o, const QFont& tip, Renk renk)
{
    const int simgeBoyu = tip.pixelSize() - 2;
    const bool simgeli = o.tekrarli && yer.width() >= 4 * simgeBoyu;
    const int en = satirCiz(ressam, yer.adjusted(0, 0, simgeli ? -simgeBoyu - 4 : 0, 0), o.baslik, tip, renk);
    if (!simgeli)
        return;
    ressam.setOpacity(0.7);
    simgeCiz(ressam, QPoint(yer.x() + en + 4, yer.y() + (yer.height() - simgeBoyu + 1) / 2), simgeBoyu,
             u"repeat"_s, renk);
    ressam.setOpacity(1);
}

QRect esitSutun(const QRect& alan, qsizetype sira, qsizetype adet)
{
    const int sol = int(alan.width() * sira / adet);
    return {alan.x() + sol, alan.y(), int(alan.width() * (sira + 1) / adet) - sol, alan.height()};
}

void EtkinlikCipi::ciz(QPainter& ressam, const QRect& yer) const
{
    const QFont tip = yaziTipi(Yazi::dipnot);
    QRect yazi = yer.adjusted(4, 0, -4, 0);
    if (o.tumGun) {
        dolguCiz(ressam, yer, hexRenk(renk), 3);
    } else {
        dolguCiz(ressam, QRectF(yazi.x(), yer.y() + (yer.height() - 6) / 2.0, 6, 6), hexNoktaRengi(renk), 3);
        yazi.setLeft(yazi.left() + 10);
        yazi.setLeft(yazi.left() + satirCiz(ressam, yazi, cipSaati(o, gun), tip, ikincilMetinRengi) + 4);
    }
    baslikCiz(ressam, yazi, o, tip, o.tumGun ? beyazRenk : metinRengi);
}

} // namespace kovenar::arayuz
