/*
 * Shows connection states, words and counts as small painted parts. The dot and its badge take
 * word and colour from the same two functions, and yaziTonu turns a dot's colour into one for
 * text. A dot can change later through ayarla, and its timer runs just while the state is
 * baglaniyor. Capsule and count keep what they were built with.
 */
#include "Kovenar/Kit/Denetim/DurumGostergeleri.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QBoxLayout>
#include <QPainter>

#include <cmath>
#include <numbers>

namespace kovenar::arayuz {

namespace {

class SayiRozeti : public QWidget
{
public:
    explicit SayiRozeti(int sayi)
        : metin_(QString::number(sayi))
    {
        setFont(yaziTipi(Yazi::dipnotOrta));
        // Never narrower than its height, so a short number sits in a circle; a text 20 pixels
        // wide gives a badge of 30. The font has to be set first, as the metrics come from it.
        setFixedSize(std::max(18, fontMetrics().horizontalAdvance(metin_) + 10), 18);
        setAccessibleName(metin_);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        ressam.setPen(Qt::NoPen);
        ressam.setBrush(Tema::renk(sabitMarkaRengi));
        ressam.drawRoundedRect(rect(), height() / 2.0, height() / 2.0);
        ressam.setPen(Tema::renk(beyazRenk));
        ressam.drawText(rect(), Qt::AlignCenter, metin_);
    }

private:
    QString metin_;
};

} // namespace

QString durumMetni(BaglantiDurumu durum)
{
    switch (durum) {
    case BaglantiDurumu::bagli:
        return u"Bağlı"_s;
    case BaglantiDurumu::baglaniyor:
        return u"Bağlanıyor"_s;
    case BaglantiDurumu::kopuk:
        return u"Kopuk"_s;
    case BaglantiDurumu::kapali:
        return u"Kapalı"_s;
    case BaglantiDurumu::desteklenmiyor:
        return u"Desteklenmiyor"_s;
    }
    // Reaching this is undefined behaviour, so a new state needs its own case above.
    Q_UNREACHABLE();
}

Renk durumRengi(BaglantiDurumu durum)
{
    switch (durum) {
    case BaglantiDurumu::bagli:
        return basariRengi;
    case BaglantiDurumu::baglaniyor:
        return uyariRengi;
    case BaglantiDurumu::kopuk:
        return hataRengi;
    // These two share a colour, so the word alone tells them apart.
    case BaglantiDurumu::kapali:
    case BaglantiDurumu::desteklenmiyor:
        return solukRenk;
    }
    Q_UNREACHABLE();
}

Renk yaziTonu(Renk renk)
{
    switch (renk) {
    case basariRengi:
        return basariYazisi;
    case uyariRengi:
        return uyariYazisi;
    case altinRengi:
        return altinYazisi;
    case solukRenk:
        return ikincilMetinRengi;
    // A colour without a text tone of its own passes unchanged, as hataRengi does.
    default:
        return renk;
    }
}

DurumNoktasi::DurumNoktasi(BaglantiDurumu durum, int boyut)
    : CanliParca(50)
{
    setFixedSize(boyut, boyut);
    ayarla(durum);
}

void DurumNoktasi::ayarla(BaglantiDurumu durum)
{
    durum_ = durum;
    setAccessibleName(durumMetni(durum));
    canliAyarla(durum == BaglantiDurumu::baglaniyor);
    // In a still state no timer repaints, so the new colour needs this call.
    update();
}

void DurumNoktasi::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(Qt::NoPen);
    ressam.setBrush(Tema::renk(durumRengi(durum_)));
    // Swings between 1 at the start of the cycle and 0.35 after 700 ms.
    if (durum_ == BaglantiDurumu::baglaniyor)
        ressam.setOpacity(0.675 + 0.325 * std::cos(evre(1400) * 2 * std::numbers::pi));
    ressam.drawEllipse(rect());
}

QWidget* durumRozeti(BaglantiDurumu durum)
{
    auto* parca = kutu(yatay(
        6, {durumNoktasi(durum), etiketMetni(durumMetni(durum), yaziTonu(durumRengi(durum)))->sarma()}));
    parca->setAccessibleName(durumMetni(durum));
    return parca;
}

HapEtiket::HapEtiket(const QString& metin, Renk renk)
    : metin_(trBuyuk(metin))
    , renk_(renk)
{
    setFont(etiketTipi(10));
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    // Screen readers get the word as given, not its capitals.
    setAccessibleName(metin);
}

QSize HapEtiket::sizeHint() const
{
    // Rounded up and given 7 pixels at each side: a word of 30.2 pixels makes 45. The policy is
    // Fixed, so layouts take this width as it stands.
    return {int(std::ceil(QFontMetricsF(font()).horizontalAdvance(metin_))) + 14, 19};
}

void HapEtiket::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(Qt::NoPen);
    // Opaque, so that it stays legible on a selected row.
    ressam.setBrush(Tema::karistir(renk_, 0.12, kartRengi));
    ressam.drawRoundedRect(rect(), height() / 2.0, height() / 2.0);
    ressam.setPen(Tema::renk(yaziTonu(renk_)));
    ressam.drawText(rect().adjusted(7, 0, 0, 0), Qt::AlignVCenter | Qt::AlignLeft | Qt::TextDontClip, metin_);
}

QWidget* sayiRozeti(int sayi)
{
    return new SayiRozeti(sayi);
}

} // namespace kovenar::arayuz
