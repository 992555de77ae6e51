/*
 * Lays out and paints the day headers with the all-day events under them. yerlestir walks gunler()
 * once and returns the targets, and on the way it fills hucreler_ and boy_, which the painting and
 * the double click read. The cells carry no day of their own: cell i belongs to gunler()[i], so
 * both lists must keep the same order.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TumGunSeridi.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/SaatAlani.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QMouseEvent>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

constexpr int baslikBoyu = 32;
constexpr int enKisaHucre = 24;
constexpr int sayiBoyu = 22;

} // namespace

TumGunSeridi::TumGunSeridi(TakvimModeli& model)
    : TakvimYuzeyi(model)
{
    setAccessibleName(u"Günler ve tüm gün etkinlikleri"_s);
}

void TumGunSeridi::enAyarla(int en)
{
    // The new width is stored first, because yerlestir reads en_. An unchanged width causes no new
    // layout.
    if (std::exchange(en_, en) != en)
        yenidenYerlestir();
}

QList<TakvimYuzeyi::Hedef> TumGunSeridi::yerlestir()
{
    const QRect basliklar(SaatAlani::saatSutunu, 0, en_ - SaatAlani::saatSutunu, baslikBoyu);
    hucreler_.clear();
    boy_ = 0;
    QList<Hedef> yeni;
    for (const auto& [gun, ornekler] : gunler()) {
        // hucreler_ grows by one per day, so its size is the index of the current column.
        const QRect baslik = esitSutun(basliklar, hucreler_.size(), gunler().size());
        yeni.append({Hedef::Tur::gun, baslik, gun});
        QRect satir(baslik.x() + 3, baslikBoyu + 3, baslik.width() - 5, EtkinlikCipi::boy);
        for (const TakvimOrnegi& o : ornekler) {
            if (!o.tumGun)
                continue;
            yeni.append({Hedef::Tur::cip, satir, gun, o});
            satir.translate(0, EtkinlikCipi::boy + 1);
        }
        // Without events satir still stands at y 35, which gives 35 + 3 - 32 = 6, so the minimum
        // of 24 wins and the strip is 32 + 24 = 56 high.
        hucreler_.append(
            {baslik.x(), baslikBoyu, baslik.width(), std::max(enKisaHucre, satir.y() + 3 - baslikBoyu)});
        boy_ = std::max(boy_, hucreler_.last().bottom() + 1);
    }
    // The tallest day is known after the loop. The cells are stretched to it, so that the lines
    // between the days and the double clicks reach the bottom.
    for (QRect& hucre : hucreler_)
        hucre.setBottom(boy_ - 1);
    return yeni;
}

void TumGunSeridi::zeminCiz(QPainter& ressam, const QRect&) const
{
    satirCiz(ressam, {0, baslikBoyu, SaatAlani::saatSutunu - 6, enKisaHucre}, u"tüm gün"_s, izgaraTipi(),
             solukYazisi, Qt::AlignRight);
    for (qsizetype sira = 0; sira < hucreler_.size(); ++sira) {
        const QRect& hucre = hucreler_[sira];
        ressam.fillRect(hucre.x(), hucre.y(), 1, hucre.height(), Tema::renk(kenarRengi));
        if (!okundu(gunler()[sira].gun))
            bilinmeyenCiz(ressam, hucre);
    }
}

void TumGunSeridi::hedefCiz(QPainter& ressam, const Hedef& hedef) const
{
    if (hedef.tur == Hedef::Tur::cip)
        return EtkinlikCipi{hedef.o, renk(hedef.o), hedef.gun}.ciz(ressam, hedef.yer);
    const QFont tip = yaziTipi(Yazi::aciklama);
    const QString ad = haftaGunuKisaAdlari()[haftaGunu(hedef.gun) - 1];
    const int adEni = QFontMetrics(tip).horizontalAdvance(ad) + 5;
    // Name and number are centred as one group: in a column 100 wide, with a name of 25 + 5, it
    // starts (100 - 30 - 22) / 2 = 24 in.
    const int x = hedef.yer.x() + (hedef.yer.width() - adEni - sayiBoyu) / 2;
    satirCiz(ressam, {x, 0, adEni, baslikBoyu}, ad, tip, ikincilMetinRengi);
    gunSayisiCiz(ressam, {x + adEni, (baslikBoyu - sayiBoyu) / 2, sayiBoyu, sayiBoyu},
                 QString::number(gunTarihi(hedef.gun).day()), hedef.gun == model_.bugun(), metinRengi);
}

void TumGunSeridi::mouseDoubleClickEvent(QMouseEvent* olay)
{
    // Headers and chips are targets; what counts here is the empty part of a cell.
    if (olay->button() != Qt::LeftButton || hedefBul(olay->pos()) >= 0)
        return;
    for (qsizetype sira = 0; sira < hucreler_.size(); ++sira) {
        if (hucreler_[sira].contains(olay->pos()))
            return model_.pencereAc(YeniEtkinlik{.baslangicTarih = gunler()[sira].gun, .tumGun = true});
    }
}

} // namespace kovenar::arayuz
