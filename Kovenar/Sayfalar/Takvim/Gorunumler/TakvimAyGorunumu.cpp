/*
 * Lays out and paints a month as six weeks of seven cells. yerlestir() turns each day into
 * targets, namely its number, its event chips and a line for those that don't fit, and hedefCiz()
 * paints them. Layout, background and double-clicks all take their cells from hucre(), so what is
 * drawn and what is hit agree.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimAyGorunumu.h"

#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QMouseEvent>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

constexpr int baslikBoyu = 28;
constexpr int sayiBoyu = 22;
constexpr int hafta = 6;
// The line of "+N daha" holds one more chip where that is all there is.
constexpr int sigan = 3;
// Just enough for the day number and four lines, a pixel apart: four chips, or three and the line
// for the rest.
constexpr int enKisaHucre = 3 + sayiBoyu + (sigan + 1) * (EtkinlikCipi::boy + 1) + 1;

QString sayiMetni(const QString& gun)
{
    const QDate tarih = gunTarihi(gun);
    // The first of a month also carries the first three letters of the month's name.
    return tarih.day() == 1 ? u"1 "_s + ayAdlari()[tarih.month() - 1].left(3) : QString::number(tarih.day());
}

// The free lines go round among the titles that are too long: a case number stays whole where there is one.
QList<int> ekSatirlar(const QList<TakvimOrnegi>& ornekler, const QString& gun, int en, int bos)
{
    QList<int> ekler(ornekler.size());
    // Each round offers every chip one more line, until a round gives none away. With three free
    // lines, a first chip that can use two and a second that can use one, round one gives each a
    // line and round two gives the first its second. With no free line, or a negative number, all
    // stay at 0.
    for (bool alan = true; alan;) {
        alan = false;
        for (qsizetype i = 0; i < ornekler.size() && bos > 0; ++i) {
            if (EtkinlikCipi{ornekler[i], {}, gun}.ekSatir(en, ekler[i] + 1) > ekler[i]) {
                ++ekler[i];
                --bos;
                alan = true;
            }
        }
    }
    return ekler;
}

} // namespace

TakvimAyGorunumu::TakvimAyGorunumu(TakvimModeli& model)
    : TakvimYuzeyi(model)
{
    setAccessibleName(u"Ay"_s);
    setMinimumHeight(baslikBoyu + hafta * enKisaHucre);
}

QRect TakvimAyGorunumu::hucre(qsizetype sira) const
{
    const auto satirBasi = [this](qsizetype satir) {
        // Multiplying before dividing spreads the rounding, and each row ends where the next
        // begins. At a height of 701, 673 pixels are shared: the rows start at offsets 0, 112,
        // 224, 336, 448 and 560, and the last is 113 high.
        return baslikBoyu + int((height() - baslikBoyu) * satir / hafta);
    };
    const int ust = satirBasi(sira / 7);
    return esitSutun({0, ust, width(), satirBasi(sira / 7 + 1) - ust}, sira % 7, 7);
}

bool TakvimAyGorunumu::odaktakiAyda(const QString& gun) const
{
    // The first seven characters of a day key stand for its year and month.
    return gun.left(7) == model_.odak().left(7);
}

QList<TakvimYuzeyi::Hedef> TakvimAyGorunumu::yerlestir()
{
    const QFontMetrics olcu(yaziTipi(Yazi::dipnot));
    QList<Hedef> yeni;
    for (qsizetype sira = 0; sira < gunler().size(); ++sira) {
        const auto& [gun, ornekler] = gunler()[sira];
        const QRect ic = hucre(sira).adjusted(4, 3, -5, -1);
        const int sayiEni = std::max(sayiBoyu, olcu.horizontalAdvance(sayiMetni(gun)) + 12);
        // Aligned to the right edge; right() is the last pixel inside, hence the + 1.
        yeni.append({Hedef::Tur::gun, {ic.right() + 1 - sayiEni, ic.y(), sayiEni, sayiBoyu}, gun});
        // Four events are all shown as chips. With five, three chips remain and the last line
        // stands for the other two.
        const bool tasar = ornekler.size() > sigan + 1;
        QRect satir(ic.x(), ic.y() + sayiBoyu + 1, ic.width(), EtkinlikCipi::boy);
        const auto cipler = tasar ? ornekler.first(sigan) : ornekler;
        // The pixels left once every line has its least height, with the line for the rest counted
        // as one more. Whole multiples of ekSatirBoyu become extra title lines.
        const int artan = ic.bottom() + 1 - satir.y() - int(cipler.size() + tasar) * (EtkinlikCipi::boy + 1);
        const QList<int> ekler = ekSatirlar(cipler, gun, satir.width(), artan / EtkinlikCipi::ekSatirBoyu);
        for (qsizetype i = 0; i < cipler.size(); ++i) {
            const TakvimOrnegi& o = cipler[i];
            satir.setHeight(EtkinlikCipi::boy + ekler[i] * EtkinlikCipi::ekSatirBoyu);
            yeni.append({Hedef::Tur::cip, satir, gun, o});
            // bottom() is the chip's last row of pixels, so + 2 leaves a gap of one.
            satir = {satir.x(), satir.bottom() + 2, satir.width(), EtkinlikCipi::boy};
        }
        if (tasar)
            yeni.append({Hedef::Tur::fazla, satir, gun, {}, int(ornekler.size()) - sigan});
    }
    return yeni;
}

void TakvimAyGorunumu::zeminCiz(QPainter& ressam, const QRect&) const
{
    const QColor cizgi = Tema::renk(kenarRengi);
    for (int sutun = 0; sutun < 7; ++sutun)
        satirCiz(ressam, esitSutun({0, 0, width(), baslikBoyu - 1}, sutun, 7).adjusted(8, 0, -10, 0),
                 haftaGunuKisaAdlari()[sutun], yaziTipi(Yazi::dipnot), ikincilMetinRengi, Qt::AlignRight);
    ressam.fillRect(0, baslikBoyu - 1, width(), 1, cizgi);
    for (qsizetype sira = 0; sira < gunler().size(); ++sira) {
        const TakvimGunu& gun = gunler()[sira];
        const QRect yer = hucre(sira);
        if (!odaktakiAyda(gun.gun) || haftaSonuMu(gun.gun) || gun.resmiTatilMi())
            ressam.fillRect(yer, Tema::renk(zeminRengi));
        if (!okundu(gun.gun))
            bilinmeyenCiz(ressam, yer);
        // The lines lie on the cell's own last column and row of pixels, so they must follow the
        // fills, which would cover them.
        ressam.fillRect(yer.right(), yer.y(), 1, yer.height(), cizgi);
        ressam.fillRect(yer.x(), yer.bottom(), yer.width(), 1, cizgi);
    }
}

void TakvimAyGorunumu::hedefCiz(QPainter& ressam, const Hedef& hedef) const
{
    if (hedef.tur == Hedef::Tur::cip)
        EtkinlikCipi{hedef.o, renk(hedef.o), hedef.gun}.ciz(ressam, hedef.yer);
    else if (hedef.tur == Hedef::Tur::fazla)
        satirCiz(ressam, hedef.yer.adjusted(4, 0, 0, 0), hedefAdi(hedef), izgaraTipi(), ikincilMetinRengi);
    else
        gunSayisiCiz(ressam, hedef.yer, sayiMetni(hedef.gun), hedef.gun == model_.bugun(),
                     odaktakiAyda(hedef.gun) ? metinRengi : solukYazisi);
}

int TakvimAyGorunumu::ilkHedef() const
{
    return gununSirasi(model_.odak());
}

void TakvimAyGorunumu::mouseDoubleClickEvent(QMouseEvent* olay)
{
    // Only free ground counts, not a day number or a chip. The weekday header belongs to no cell,
    // so a double-click there opens nothing.
    if (olay->button() != Qt::LeftButton || hedefBul(olay->pos()) >= 0)
        return;
    for (qsizetype sira = 0; sira < gunler().size(); ++sira) {
        if (hucre(sira).contains(olay->pos()))
            return model_.pencereAc(YeniEtkinlik{gunler()[sira].gun});
    }
}

} // namespace kovenar::arayuz
