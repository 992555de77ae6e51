/*
 * Paints a push button as bare wrapped text, underlined under the mouse. heightForWidth() measures
 * with the font and flags that paintEvent() draws with, so the layout gives the button as many
 * lines as it needs.
 */
#include "Kovenar/Sayfalar/Kaynak/MetinDugmesi.h"

#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QPainter>

namespace kovenar::arayuz {

namespace {

constexpr int enAzBoy = 24;
constexpr int yaziDuzeni = Qt::TextWordWrap | Qt::AlignLeft | Qt::AlignVCenter;

} // namespace

MetinDugmesi::MetinDugmesi(const QString& metin, Yazi yazi, Renk renk, std::function<void()> eylem)
    : QPushButton(dugmeYazisi(metin))
    , metin_(metin)
    , renk_(renk)
{
    setProperty("tur", u"satir"_s);
    setFont(yaziTipi(yazi));
    setCursor(Qt::PointingHandCursor);
    setAutoDefault(true);
    QSizePolicy politika(QSizePolicy::Expanding, QSizePolicy::Preferred);
    // Without this flag a layout does not ask heightForWidth(), and a long text would get the
    // height of one line.
    politika.setHeightForWidth(true);
    setSizePolicy(politika);
    connect(this, &QPushButton::clicked, this, std::move(eylem));
}

void MetinDugmesi::renkAyarla(Renk renk)
{
    renk_ = renk;
    update();
}

QSize MetinDugmesi::sizeHint() const
{
    return {fontMetrics().horizontalAdvance(metin_) + 1, enAzBoy};
}

QSize MetinDugmesi::minimumSizeHint() const
{
    return {40, enAzBoy};
}

int MetinDugmesi::heightForWidth(int genislik) const
{
    return std::max(enAzBoy, fontMetrics().boundingRect(0, 0, genislik, 0, yaziDuzeni, metin_).height());
}

void MetinDugmesi::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    QFont yazi = font();
    yazi.setUnderline(underMouse());
    ressam.setFont(yazi);
    ressam.setPen(Tema::renk(renk_));
    ressam.drawText(rect(), yaziDuzeni, metin_);
}

} // namespace kovenar::arayuz
