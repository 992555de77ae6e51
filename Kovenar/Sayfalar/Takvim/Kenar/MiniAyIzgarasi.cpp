/*
 * Paints a small month in seven columns and lets the arrow keys walk through it. ay_ is the grid's
 * own copy of the model's small month; modelDegisti compares the two and lays out again when they
 * differ. A chosen day goes to the model through etkinlestir, and an arrow that leaves the grid
 * asks the model to turn the month.
 */
#include "Kovenar/Sayfalar/Takvim/Kenar/MiniAyIzgarasi.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QKeyEvent>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

constexpr int baslikBoyu = 24;
constexpr int hucreBoyu = 26;

int gunAdimi(int tus)
{
    switch (tus) {
    case Qt::Key_Left:
        return -1;
    case Qt::Key_Right:
        return 1;
    case Qt::Key_Up:
        return -7;
    case Qt::Key_Down:
        return 7;
    default:
        return 0;
    }
}

} // namespace

MiniAyIzgarasi::MiniAyIzgarasi(TakvimModeli& model)
    : TakvimYuzeyi(model)
    , ay_(model.kucukAy())
{
    setAccessibleName(u"Gün seçin"_s);
    // Six rows are reserved whatever the month needs: 24 + 6 * 27 = 186. The height does not
    // change with the month.
    setFixedHeight(baslikBoyu + 6 * (hucreBoyu + 1));
}

void MiniAyIzgarasi::modelDegisti()
{
    // ay_ must hold the new month before yenidenYerlestir, because yerlestir reads it.
    if (std::exchange(ay_, model_.kucukAy()) != ay_)
        yenidenYerlestir();
    TakvimYuzeyi::modelDegisti();
}

bool MiniAyIzgarasi::okundu(const QString& gun) const
{
    return model_.kucukAyGunleri().contains(gun);
}

QList<TakvimYuzeyi::Hedef> MiniAyIzgarasi::yerlestir()
{
    QList<Hedef> yeni;
    for (const QString& gun : gorunumGunleri(ay_, TakvimGorunumu::ay)) {
        // yeni.size() is the index of the day to be added: index 9 goes to column 2, row 1, so y =
        // 24 + 27 = 51. The + 1 makes up for center() rounding down: in a column 36 wide, 17 + 1 -
        // 13 = 5 leaves 5 on both sides.
        const int x = esitSutun(rect(), yeni.size() % 7, 7).center().x() + 1 - hucreBoyu / 2;
        const int y = baslikBoyu + int(yeni.size() / 7) * (hucreBoyu + 1);
        yeni.append({Hedef::Tur::gun, {x, y, hucreBoyu, hucreBoyu}, gun});
    }
    return yeni;
}

bool MiniAyIzgarasi::isaretli(const QString& gun) const
{
    // A day that was not read has no entry, and value() then gives false. Today gets no dot.
    return model_.kucukAyGunleri().value(gun) && gun != model_.bugun();
}

bool MiniAyIzgarasi::vurgulu(const QString& gun) const
{
    // With more than seven days on the page nothing is highlighted, since that would fill much of
    // the grid.
    return gunler().size() <= 7 && std::ranges::count(gunler(), gun, &TakvimGunu::gun) > 0;
}

void MiniAyIzgarasi::zeminCiz(QPainter& ressam, const QRect&) const
{
    for (int sutun = 0; sutun < 7; ++sutun)
        satirCiz(ressam, esitSutun({0, 0, width(), baslikBoyu}, sutun, 7),
                 haftaGunuKisaAdlari()[sutun].left(1), izgaraTipi(), solukYazisi, Qt::AlignHCenter);
}

void MiniAyIzgarasi::hedefCiz(QPainter& ressam, const Hedef& hedef) const
{
    if (!okundu(hedef.gun))
        bilinmeyenCiz(ressam, hedef.yer);
    if (vurgulu(hedef.gun))
        dolguCiz(ressam, hedef.yer, Tema::renk(secimRengi), hucreBoyu / 2.0);
    gunSayisiCiz(ressam, hedef.yer, QString::number(gunTarihi(hedef.gun).day()), hedef.gun == model_.bugun(),
                 ayBasi(hedef.gun) == ay_ && okundu(hedef.gun) ? metinRengi : solukYazisi);
    if (isaretli(hedef.gun))
        dolguCiz(ressam, QRect(hedef.yer.x() + hucreBoyu / 2 - 2, hedef.yer.bottom() - 4, 4, 4),
                 Tema::renk(sabitBronzRengi), 2);
}

void MiniAyIzgarasi::etkinlestir(const Hedef& hedef)
{
    model_.gunSec(hedef.gun);
}

int MiniAyIzgarasi::ilkHedef() const
{
    // ay_ is itself a day's key, the first of the month, and so serves when the model's odak lies
    // in another month.
    return gununSirasi(ayBasi(model_.odak()) == ay_ ? model_.odak() : ay_);
}

void MiniAyIzgarasi::keyPressEvent(QKeyEvent* olay)
{
    const int adim = gunAdimi(olay->key());
    if (adim == 0)
        return TakvimYuzeyi::keyPressEvent(olay);
    // Without a selection the first arrow just chooses the start and takes no step.
    if (secili() < 0)
        return sec(ilkHedef());
    const QString gun = gunEkle(hedefler()[secili()].gun, adim);
    // A step off the grid turns the month first. The index is then looked up again, since the old
    // grid had none for this day.
    if (gununSirasi(gun) < 0)
        model_.kucukAyiKaydir(adim < 0 ? -1 : 1);
    sec(gununSirasi(gun));
}

} // namespace kovenar::arayuz
