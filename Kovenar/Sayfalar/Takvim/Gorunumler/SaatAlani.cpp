/*
 * Draws the visible days as columns of hours and turns a left drag over free time into a new
 * event. yerlestir() rebuilds the columns and event blocks, and painting and mouse handling look
 * the columns up by day. A press stores the day and slice, moves update the preview, and the
 * release opens the editor; an empty suruklenenGun_ means that no drag runs.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/SaatAlani.h"

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QMouseEvent>
#include <QPainter>

namespace kovenar::arayuz {

SaatAlani::SaatAlani(TakvimModeli& model)
    : TakvimYuzeyi(model)
{
    setAccessibleName(u"Saatler"_s);
    setFixedHeight(TakvimGunSutunu::boy);
}

QList<TakvimYuzeyi::Hedef> SaatAlani::yerlestir()
{
    sutunlar_.clear();
    QList<Hedef> yeni;
    for (const auto& [gun, ornekler] : gunler()) {
        // The number of columns placed so far is the index of this one; the labels keep the 56
        // pixels at the left.
        const QRect yer = esitSutun(rect().adjusted(saatSutunu, 0, 0, 0), sutunlar_.size(), gunler().size());
        sutunlar_.append({gun, yer});
        for (const TakvimParcasi& parca : gunSutunuYerlestir(ornekler, gun))
            yeni.append({Hedef::Tur::blok, sutunlar_.last().blokYeri(parca), gun, parca.o});
    }
    return yeni;
}

// Null when the day has no column. The pointer leads into sutunlar_ and is valid only until
// yerlestir() clears it.
const TakvimGunSutunu* SaatAlani::sutun(const QString& gun) const
{
    const auto bulunan = std::ranges::find(sutunlar_, gun, &TakvimGunSutunu::gun);
    return bulunan == sutunlar_.end() ? nullptr : &*bulunan;
}

void SaatAlani::zeminCiz(QPainter& ressam, const QRect& alan) const
{
    // Labels are 16 high and start 8 above their hour, which centres them on it. Midnight has
    // none, as it would start at -8. The loop is skipped when the area to paint lies right of the
    // labels.
    for (int saat = 1; saat < 24 && alan.left() < saatSutunu; ++saat)
        satirCiz(ressam, {0, saat * TakvimGunSutunu::saatBoyu - 8, saatSutunu - 6, 16},
                 dakikaSaati(saat * 60), izgaraTipi(), solukYazisi, Qt::AlignRight);
    for (const TakvimGunSutunu& gun : sutunlar_) {
        if (!gun.yer.intersects(alan))
            continue;
        gun.zeminCiz(ressam);
        if (!okundu(gun.gun))
            bilinmeyenCiz(ressam, gun.yer);
    }
}

void SaatAlani::hedefCiz(QPainter& ressam, const Hedef& hedef) const
{
    TakvimGunSutunu::blokCiz(ressam, hedef.yer, hedef.o, renk(hedef.o));
}

void SaatAlani::ustuneCiz(QPainter& ressam) const
{
    if (const auto* suruklenen = sutun(suruklenenGun_))
        suruklenen->onizlemeCiz(ressam, surukle_);
    if (const auto* bugun = sutun(model_.bugun()))
        bugun->simdiCiz(ressam, model_.simdi());
}

void SaatAlani::mousePressEvent(QMouseEvent* olay)
{
    TakvimYuzeyi::mousePressEvent(olay);
    if (olay->button() != Qt::LeftButton || hedefBul(olay->pos()) >= 0)
        return;
    for (const TakvimGunSutunu& gun : std::as_const(sutunlar_)) {
        if (!gun.yer.contains(olay->pos()))
            continue;
        const int dilim = TakvimGunSutunu::dilim(olay->position().y());
        suruklenenGun_ = gun.gun;
        // Both ends start on the same slice, so a click without movement also opens the editor on
        // release.
        surukle_ = {dilim, dilim};
        update(gun.yer);
    }
}

void SaatAlani::mouseMoveEvent(QMouseEvent* olay)
{
    const auto* gun = sutun(suruklenenGun_);
    if (!gun)
        return TakvimYuzeyi::mouseMoveEvent(olay);
    const QRect onceki = gun->onizlemeYeri(surukle_);
    // Only the height counts: a drag that strays sideways stays in the day where it began.
    surukle_.son = TakvimGunSutunu::dilim(olay->position().y());
    // Repaints only when the preview changes, covering its old and new place with two pixels to
    // spare above and below.
    if (const QRect yeni = gun->onizlemeYeri(surukle_); yeni != onceki)
        update(onceki.united(yeni).adjusted(0, -2, 0, 2));
}

void SaatAlani::mouseReleaseEvent(QMouseEvent* olay)
{
    if (olay->button() != Qt::LeftButton)
        return;
    // Ends the drag before the editor opens, while `gun` still points to its column.
    const auto* gun = sutun(std::exchange(suruklenenGun_, {}));
    if (!gun)
        return TakvimYuzeyi::mouseReleaseEvent(olay);
    update(gun->yer);
    model_.pencereAc(
        YeniEtkinlik::surukleyerek(gun->gun, surukle_.bas, TakvimGunSutunu::dilim(olay->position().y())));
}

void SaatAlani::keyPressEvent(QKeyEvent* olay)
{
    if (olay->key() != Qt::Key_Escape || suruklenenGun_.isEmpty())
        return TakvimYuzeyi::keyPressEvent(olay);
    // The release that follows finds no dragged day and goes to the base class.
    suruklenenGun_.clear();
    update();
}

} // namespace kovenar::arayuz
