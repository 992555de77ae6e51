/*
 * Paints the sidebar's two kinds of button: a row for a page and a card for the signed-in account.
 * A row gets its selection, state and waiting count through goster(), which keeps the dot and the
 * count badge as child widgets and places them; paintEvent() then fits the title into the space
 * they leave. The card takes its texts once, at construction.
 */
#include "Kovenar/Kabuk/KenarCubuguSatiri.h"

#include "Kovenar/Kit/Denetim/DurumGostergeleri.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QPainter>

namespace kovenar::arayuz {

namespace {

constexpr int simgeBoyu = 17;
constexpr int noktaBoyu = 8;
constexpr int darNoktaBoyu = 7;
constexpr int icPay = 10;
constexpr int daireBoyu = 32;

void hazirla(QAbstractButton* dugme)
{
    dugme->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    // Makes Qt repaint the button when the pointer enters or leaves; the background in zeminCiz()
    // depends on that.
    dugme->setAttribute(Qt::WA_Hover);
    OdakHalkasi::iceriAl(dugme);
}

// Used for the row's background and for the gap around the rail's dot, which must have the same
// colour.
QColor seciliZemin()
{
    return Tema::karistir(markaRengi, Tema::koyuMu() ? 0.13 : 0.09, ikincilZeminRengi);
}

// Selection wins over the pointer; with neither, nothing is drawn and the sidebar's background
// shows. The painter is left antialiased and without a pen in each case.
void zeminCiz(QPainter& ressam, const QAbstractButton* dugme, bool secili)
{
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(Qt::NoPen);
    if (secili)
        ressam.setBrush(seciliZemin());
    else if (dugme->underMouse())
        ressam.setBrush(Tema::renk(yalinUzerinde));
    else
        return;
    ressam.drawRoundedRect(dugme->rect(), 6, 6);
}

} // namespace

KenarCubuguSatiri::KenarCubuguSatiri(Sayfa sayfa, bool dar)
    : sayfa_(sayfa)
    , dar_(dar)
    , nokta_(durumNoktasi(BaglantiDurumu::kapali, dar ? darNoktaBoyu : noktaBoyu))
{
    hazirla(this);
    setText(sayfaBilgisi(sayfa).baslik);
    nokta_->setParent(this);
    // The dot lies over the row, so clicks on it have to reach the row.
    nokta_->setAttribute(Qt::WA_TransparentForMouseEvents);
    nokta_->hide();
    // The rail paints no title, so the tooltip has to name the page.
    if (dar)
        ipucuVer(this, text());
}

void KenarCubuguSatiri::goster(bool secili, std::optional<BaglantiDurumu> durum, int bekleyen)
{
    if (std::exchange(secili_, secili) != secili)
        update();
    setAccessibleDescription(secili ? u"Açık sayfa"_s : QString());
    durum_ = durum;
    if (durum)
        nokta_->ayarla(*durum);
    // The rail has room only for states that say something.
    const bool kapali = durum == BaglantiDurumu::kapali || durum == BaglantiDurumu::desteklenmiyor;
    // In the rail a connected page shows its dot and a closed one hides it; the wide row shows
    // both. Without a state there is no dot.
    nokta_->setVisible(durum && !(dar_ && kapali));
    if (std::exchange(bekleyen_, bekleyen) != bekleyen) {
        // The old badge is deleted and the pointer cleared in one step: yerlestir() and
        // paintEvent() take a null sayi_ to mean that there is no badge.
        delete std::exchange(sayi_, nullptr);
        if (bekleyen > 0 && !dar_) {
            sayi_ = sayiRozeti(bekleyen);
            sayi_->setParent(this);
            sayi_->setAttribute(Qt::WA_TransparentForMouseEvents);
            sayi_->show();
        }
    }
    // The accessible name puts into words what is otherwise shown by signs, including the count in
    // the rail, where no badge is made. With 3 waiting it is the title, "3 yetki onayınızı
    // bekliyor" and the state's text, joined by commas.
    QStringList ad{text()};
    if (bekleyen > 0)
        ad << QString::number(bekleyen) + u" yetki onayınızı bekliyor"_s;
    if (durum)
        ad << durumMetni(*durum);
    setAccessibleName(ad.join(u", "_s));
    // Comes last, since the badge's place depends on its own width and on whether there is a
    // state.
    yerlestir();
}

QSize KenarCubuguSatiri::sizeHint() const
{
    return {dar_ ? 32 : 208, 32};
}

void KenarCubuguSatiri::yerlestir()
{
    if (dar_) {
        // In a row of 32 by 32 the dot goes to x = 49 / 2 - 4 = 20 and y = 15 / 2 - 3 = 4, at the
        // symbol's upper right corner.
        nokta_->move((width() + simgeBoyu) / 2 - 4, (height() - simgeBoyu) / 2 - 3);
        return;
    }
    // At width 208 the dot starts at 189 and a badge ends at 181; without a state the badge may
    // reach 198.
    nokta_->move(width() - icPay - noktaBoyu - 1, (height() - noktaBoyu) / 2);
    const int sag = durum_ ? nokta_->x() - 8 : width() - icPay;
    if (sayi_)
        sayi_->move(sag - sayi_->width(), (height() - sayi_->height()) / 2);
}

void KenarCubuguSatiri::resizeEvent(QResizeEvent*)
{
    yerlestir();
}

void KenarCubuguSatiri::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    zeminCiz(ressam, this, secili_);
    const double ust = (height() - simgeBoyu) / 2.0;
    simgeCiz(ressam, {dar_ ? (width() - simgeBoyu) / 2.0 : icPay, ust}, simgeBoyu,
             sayfaBilgisi(sayfa_).sembol, secili_ ? markaRengi : ikincilMetinRengi, ikincilZeminRengi);
    if (dar_) {
        // Keeps the dot apart from the symbol below it.
        ressam.setPen(Qt::NoPen);
        ressam.setBrush(secili_ ? seciliZemin() : Tema::renk(ikincilZeminRengi));
        // Children are painted after their parent, so this ellipse, 2 pixels larger on each side,
        // remains as a gap around the dot.
        if (!nokta_->isHidden())
            ressam.drawEllipse(nokta_->geometry().adjusted(-2, -2, 2, 2));
        return;
    }
    // The title runs up to the badge, else the dot, else the margin. At width 208 with only a dot,
    // sol is 37 and sag 189, which leaves 146 pixels before the text is shortened.
    const int sol = icPay + simgeBoyu + icPay;
    const int sag = sayi_ ? sayi_->x() : durum_ ? nokta_->x() : width() - icPay;
    ressam.setFont(yaziTipi(secili_ ? Yazi::govdeOrta : Yazi::govde));
    ressam.setPen(Tema::renk(secili_ ? markaRengi : metinRengi));
    const QRect yer(sol, 0, sag - sol - 6, height());
    ressam.drawText(yer, Qt::AlignVCenter | Qt::AlignLeft,
                    QFontMetrics(ressam.font()).elidedText(text(), Qt::ElideRight, yer.width()));
}

// An address equal to the name is stored as empty, so neither the tooltip nor the card repeats it.
HesapKarti::HesapKarti(const QString& ad, const QString& eposta, const QString& basHarfler, bool dar)
    : ad_(ad)
    , eposta_(eposta == ad ? QString() : eposta)
    , basHarfler_(basHarfler)
    , dar_(dar)
{
    hazirla(this);
    setText(ad);
    setAccessibleName(u"Hesabım: "_s + ad);
    ipucuVer(this, eposta_.isEmpty() ? ad_ : ad_ + u" · "_s + eposta_);
}

QSize HesapKarti::sizeHint() const
{
    return {dar_ ? daireBoyu : 208, dar_ ? daireBoyu : 44};
}

void HesapKarti::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    // With false, only the pointer gives the card a background; it does not mark the account's
    // page as open.
    if (!dar_)
        zeminCiz(ressam, this, false);
    ressam.setRenderHint(QPainter::Antialiasing);
    const QRectF daire(dar_ ? (width() - daireBoyu) / 2.0 : 8, (height() - daireBoyu) / 2.0, daireBoyu,
                       daireBoyu);
    ressam.setPen(Qt::NoPen);
    ressam.setBrush(Tema::renk(sabitMarkaRengi));
    ressam.drawEllipse(daire);
    // Without initials a symbol takes their place: 18 pixels, inset by 7, sit centred in the
    // circle of 32.
    if (basHarfler_.isEmpty()) {
        simgeCiz(ressam, daire.topLeft() + QPointF(7, 7), 18, u"person.crop.circle"_s, beyazRenk,
                 sabitMarkaRengi);
    } else {
        ressam.setPen(Tema::renk(beyazRenk));
        ressam.setFont(yaziTipi(Yazi::dipnotOrta));
        ressam.drawText(daire, Qt::AlignCenter, basHarfler_);
    }
    if (dar_)
        return;
    // The right edge of a QRectF is x plus width, so the text starts at 8 + 32 + 10 = 50.
    const int sol = int(daire.right()) + 10;
    const auto satir = [&](const QString& yazi, Yazi bicim, Renk renk, const QRect& yer) {
        ressam.setFont(yaziTipi(bicim));
        ressam.setPen(Tema::renk(renk));
        ressam.drawText(yer, Qt::AlignVCenter | Qt::AlignLeft,
                        QFontMetrics(ressam.font()).elidedText(yazi, Qt::ElideRight, yer.width()));
    };
    const int en = width() - sol - 6;
    const int orta = height() / 2;
    if (eposta_.isEmpty()) {
        satir(ad_, Yazi::aciklamaOrta, metinRengi, {sol, 0, en, height()});
        return;
    }
    // At height 44 the name takes 4 to 22 and the address 22 to 39.
    satir(ad_, Yazi::aciklamaOrta, metinRengi, {sol, orta - 18, en, 18});
    satir(eposta_, Yazi::dipnot, ikincilMetinRengi, {sol, orta, en, 17});
}

} // namespace kovenar::arayuz
