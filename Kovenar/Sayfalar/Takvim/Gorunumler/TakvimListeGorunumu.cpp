/*
 * Lays out the days as one column of headers and occurrence rows, and keeps the current day's
 * header at the top of the scroll area. yerlestir stacks the rows and sets the widget's height by
 * their sum, and the scroll area then moves the whole widget. sabitBaslik derives the pinned
 * header from that position each time; ustuneCiz paints it over the rows, and hedefBul keeps the
 * pointer off what it covers. Days without occurrences get no row, while unread ones share a
 * header that carries their number in sayi.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimListeGorunumu.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QPainter>
#include <QScrollArea>
#include <QScrollBar>

namespace kovenar::arayuz {

namespace {

constexpr int baslikBoyu = 31;
constexpr int yaziBoyu = 20;
constexpr int kenar = 16;
const QString bosMetin = u"Bu 31 günde etkinlik yok."_s;

} // namespace

TakvimListeGorunumu::TakvimListeGorunumu(TakvimModeli& model)
    : TakvimYuzeyi(model)
{
    setAccessibleName(u"Liste"_s);
    connect(&model, &TakvimModeli::gidildi, this, [this] {
        // The parent is the scroll area's viewport and its parent the area itself, so the view
        // must have been put into a parent before this signal comes.
        if (auto* alan = qobject_cast<QScrollArea*>(parentWidget()->parentWidget()))
            alan->verticalScrollBar()->setValue(0);
    });
}

QList<TakvimYuzeyi::Hedef> TakvimListeGorunumu::yerlestir()
{
    QList<Hedef> yeni;
    int boy = 0;
    // Answers the next row's place and moves boy below it: after a header of 31, a row with
    // details takes 31 to 87 and the next one starts at 87.
    const auto siradaki = [&](int satirBoyu) {
        return QRect(0, std::exchange(boy, boy + satirBoyu), width(), satirBoyu);
    };
    for (const auto& [gun, ornekler] : gunler()) {
        // The days that have not been read follow one another, and are one row.
        if (!okundu(gun)) {
            // A last target with a count is an unread run that this day extends. hedefAdi works
            // out the run's last day from its first and the count, so the days in it must be
            // consecutive.
            if (yeni.isEmpty() || yeni.last().sayi == 0)
                yeni.append({Hedef::Tur::baslik, siradaki(baslikBoyu), gun});
            ++yeni.last().sayi;
            continue;
        }
        if (!ornekler.isEmpty())
            yeni.append({Hedef::Tur::baslik, siradaki(baslikBoyu), gun});
        for (const TakvimOrnegi& o : ornekler)
            yeni.append(
                {Hedef::Tur::satir, siradaki(16 + yaziBoyu * (ornekAyrintisi(o).isEmpty() ? 1 : 2)), gun, o});
    }
    setAccessibleDescription(yeni.isEmpty() ? bosMetin : QString());
    // Not at once: a new size lays out again.
    QMetaObject::invokeMethod(
        this, [this, boy] { setMinimumHeight(boy); }, Qt::QueuedConnection);
    return yeni;
}

QString TakvimListeGorunumu::hedefAdi(const Hedef& hedef) const
{
    if (hedef.sayi > 0) {
        const QString son = gunEkle(hedef.gun, hedef.sayi - 1);
        // Failure is named only when an error is there and no load is running; until then the days
        // count as loading.
        return kisaGunBasligi(hedef.gun) + (hedef.sayi > 1 ? u" – "_s + kisaGunBasligi(son) : QString()) +
               (model_.yukleniyor() || !model_.hata() ? u": yükleniyor…"_s : u": okunamadı"_s);
    }
    const QString ad = TakvimYuzeyi::hedefAdi(hedef);
    if (hedef.tur != Hedef::Tur::baslik)
        return ad;
    const qint64 fark = gunFarki(model_.bugun(), hedef.gun);
    return fark == 0 ? u"Bugün · "_s + ad : fark == 1 ? u"Yarın · "_s + ad : ad;
}

void TakvimListeGorunumu::hedefCiz(QPainter& ressam, const Hedef& hedef) const
{
    const QRect& yer = hedef.yer;
    if (hedef.tur == Hedef::Tur::baslik) {
        // The fill must be opaque, because the pinned header is painted over the rows that scroll
        // beneath it.
        ressam.fillRect(yer, Tema::renk(kartRengi));
        ressam.fillRect(yer.x(), yer.bottom(), yer.width(), 1, Tema::renk(kenarRengi));
        satirCiz(ressam, yer.adjusted(kenar, 0, -kenar, -1), hedefAdi(hedef), yaziTipi(Yazi::aciklamaOrta),
                 hedef.gun == model_.bugun() ? markaRengi : metinRengi);
        return;
    }
    dolguCiz(ressam, QRectF(kenar, yer.y() + 14, 8, 8), hexNoktaRengi(renk(hedef.o)), 4);
    const QRect saat(kenar + 20, yer.y() + 8, 96, yaziBoyu);
    satirCiz(ressam, saat, ornekSaatMetni(hedef.o, hedef.gun), yaziTipi(Yazi::aciklama), ikincilMetinRengi);
    // right() is the last pixel inside, so 13 more leaves a gap of 12 between time and title.
    const QRect yazi(QPoint(saat.right() + 13, saat.y()), QPoint(yer.right() - kenar, saat.bottom()));
    baslikCiz(ressam, yazi, hedef.o.baslik, hedef.o.tekrarli, yaziTipi(Yazi::govde), metinRengi);
    satirCiz(ressam, yazi.translated(0, yaziBoyu), ornekAyrintisi(hedef.o), yaziTipi(Yazi::aciklama),
             ikincilMetinRengi);
}

std::optional<TakvimYuzeyi::Hedef> TakvimListeGorunumu::sabitBaslik() const
{
    // Scrolling moves the widget upwards, so its negated y is the height now at the viewport's
    // top.
    const int ust = -y();
    std::optional<Hedef> sabit;
    for (const Hedef& hedef : hedefler()) {
        if (hedef.tur != Hedef::Tur::baslik)
            continue;
        if (hedef.yer.y() > ust) {
            // With the top at 100 and the next header at 120, the pinned one goes to 120 - 31 = 89
            // and ends just where the next begins. The targets must be in order from top to bottom
            // for this.
            if (sabit)
                sabit->yer.moveTop(std::min(ust, hedef.yer.y() - baslikBoyu));
            break;
        }
        sabit = hedef;
        sabit->yer.moveTop(ust);
    }
    return sabit;
}

int TakvimListeGorunumu::hedefBul(QPoint yer) const
{
    const auto sabit = sabitBaslik();
    // A press on the pinned header must not reach the row hidden under it.
    return sabit && sabit->yer.contains(yer) ? -1 : TakvimYuzeyi::hedefBul(yer);
}

void TakvimListeGorunumu::ustuneCiz(QPainter& ressam) const
{
    if (const auto sabit = sabitBaslik())
        hedefCiz(ressam, *sabit);
    else if (hedefler().isEmpty())
        satirCiz(ressam, rect(), bosMetin, yaziTipi(Yazi::govde), ikincilMetinRengi, Qt::AlignHCenter);
}

void TakvimListeGorunumu::moveEvent(QMoveEvent*)
{
    // The pinned header changes its place within the widget as it scrolls, so moving the pixels
    // already painted is not enough.
    update();
}

} // namespace kovenar::arayuz
