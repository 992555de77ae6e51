/*
 * Draws the waiting animations and the countdown ring. An animated part stores no frame: its timer
 * only asks for repaints, and its paintEvent takes the phase from a clock that evre shares among
 * them. Showing and hiding start and stop that timer, so a hidden part does not tick. The
 * countdown ring has no timer and changes when ayarla hands it new seconds.
 */
#include "Kovenar/Kit/Denetim/Bekleme.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QElapsedTimer>
#include <QPainter>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

// baslangic and oran are fractions of a full turn. For 0.25 and 0.28 the arc starts at 0, which is
// three o'clock, and spans -1613 sixteenths, where the minus sign means clockwise.
void yayCiz(QPainter& ressam, QRectF alan, double kalinlik, double baslangic, double oran, QColor iz,
            QColor renk)
{
    ressam.setRenderHint(QPainter::Antialiasing);
    // A pen straddles its outline, so without this inset half of the stroke would be cut off at
    // the widget's edge.
    alan.adjust(kalinlik / 2, kalinlik / 2, -kalinlik / 2, -kalinlik / 2);
    ressam.setPen(QPen(iz, kalinlik));
    ressam.drawEllipse(alan);
    ressam.setPen(QPen(renk, kalinlik, Qt::SolidLine, Qt::RoundCap));
    // Sixteenths of a degree, clockwise from the top.
    ressam.drawArc(alan, qRound((90 - baslangic * 360) * 16), qRound(-oran * 360 * 16));
}

// One dot lights up after the other.
class UcNokta : public CanliParca
{
public:
    UcNokta()
        : CanliParca(50)
    {
        setFixedSize(26, 6);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        ressam.setPen(Qt::NoPen);
        ressam.setBrush(Tema::renk(markaRengi));
        // Each dot leads for 380 ms. At 475 ms sira is 1.25 and gecis 0.475: dot 1 has risen to
        // about 0.61 opacity while dot 0 has sunk to about 0.64.
        const double sira = evre(1140) * 3;
        for (int i = 0; i < 3; ++i) {
            // Fades within the first 0.2 s of a step.
            const double gecen = sira - int(sira);
            const double gecis = std::min(1.0, gecen * 380 / 200);
            const bool yanan = int(sira) == i;
            const bool sonen = (int(sira) + 2) % 3 == i;
            ressam.setOpacity(0.25 + 0.75 * (yanan ? gecis : sonen ? 1 - gecis : 0));
            ressam.drawEllipse(QRectF(i * 10, 0, 6, 6));
        }
    }
};

} // namespace

CanliParca::CanliParca(int araMs)
    : sayac_(new QTimer(this))
{
    sayac_->setInterval(araMs);
    connect(sayac_, &QTimer::timeout, this, qOverload<>(&QWidget::update));
}

void CanliParca::canliAyarla(bool canli)
{
    canli_ = canli;
    // A part that is not visible yet only keeps the flag; showEvent starts the timer later.
    if (canli && isVisible())
        sayac_->start();
    else
        sayac_->stop();
}

double CanliParca::evre(int sureMs)
{
    static const QElapsedTimer saat = [] {
        QElapsedTimer s;
        s.start();
        return s;
    }();
    // The remainder is taken before the division, so the result stays below 1; sureMs must not be
    // 0.
    return double(saat.elapsed() % sureMs) / sureMs;
}

void CanliParca::showEvent(QShowEvent*)
{
    if (canli_)
        sayac_->start();
}

void CanliParca::hideEvent(QHideEvent*)
{
    sayac_->stop();
}

BeklemeHalkasi::BeklemeHalkasi(int boyut)
    : CanliParca(33)
{
    setFixedSize(boyut, boyut);
    setAccessibleName(u"Bekleniyor"_s);
}

void BeklemeHalkasi::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    QColor iz = Tema::renk(ikincilMetinRengi);
    iz.setAlphaF(0.25f);
    yayCiz(ressam, rect(), 2, evre(900), 0.28, iz, Tema::renk(ikincilMetinRengi));
}

QWidget* beklemeGostergesi(const QString& yazi)
{
    auto* parca = kutu(yatay(10, {new UcNokta, aciklama(yazi, Yazi::govde)}));
    parca->setAccessibleName(yazi);
    return parca;
}

GeriSayimHalkasi::GeriSayimHalkasi()
{
    setFixedSize(48, 48);
}

void GeriSayimHalkasi::ayarla(int kalanSaniye, int toplamSaniye)
{
    kalan_ = std::max(0, kalanSaniye);
    // At least 1, because paintEvent divides by it.
    toplam_ = std::max(1, toplamSaniye);
    setAccessibleName(u"Kalan süre: %1 saniye"_s.arg(kalan_));
    update();
}

void GeriSayimHalkasi::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    yayCiz(ressam, rect(), 3, 0, double(kalan_) / toplam_, Tema::renk(kenarRengi),
           Tema::renk(kalan_ < 20 ? hataRengi : markaRengi));
    ressam.setPen(Tema::renk(metinRengi));
    ressam.setFont(yaziTipi(Yazi::kucukKod));
    ressam.drawText(rect(), Qt::AlignCenter,
                    u"%1:%2"_s.arg(kalan_ / 60).arg(kalan_ % 60, 2, 10, QChar(u'0')));
}

} // namespace kovenar::arayuz
