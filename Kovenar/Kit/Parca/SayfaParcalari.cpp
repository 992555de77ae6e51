/*
 * Builds the recurring pieces of a page, from headings and sections to label-value rows and the
 * scrolling body, by nesting the kit's layout helpers. Optional parts go into the layout lists as
 * null entries. Tile and dot are fixed-size widgets that choose their colours while painting. The
 * scroll area takes over the content it is given and corrects its own layout when it is resized.
 */
#include "Kovenar/Kit/Parca/SayfaParcalari.h"

#include "Kovenar/Kit/Parca/Kart.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QPainter>
#include <QScrollBar>

namespace kovenar::arayuz {

namespace {

class SimgeKutusu : public QWidget
{
public:
    SimgeKutusu(QString ad, int boyut, Renk renk)
        : ad_(std::move(ad))
        , renk_(renk)
    {
        setFixedSize(boyut, boyut);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        ressam.setPen(Qt::NoPen);
        // A state's tone stands on a wash of itself.
        const bool durum = renk_ == hataRengi || renk_ == uyariRengi || renk_ == basariRengi;
        ressam.setBrush(durum ? Tema::karistir(renk_, 0.12, kartRengi) : Tema::renk(notrDolguRengi));
        ressam.drawRoundedRect(rect(), 6, 6);
        // The default tile of 26 gets a symbol of 14 at (26 - 14) / 2 = 6; above 28 the symbol is
        // 18. One offset serves both axes because the tile is square.
        const int simge = width() <= 28 ? 14 : 18;
        const double yer = (width() - simge) / 2.0;
        simgeCiz(ressam, {yer, yer}, simge, ad_, renk_);
    }

private:
    QString ad_;
    Renk renk_;
};

class IyiNokta : public QWidget
{
public:
    explicit IyiNokta(bool iyi)
        : iyi_(iyi)
    {
        setFixedSize(7, 7);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        ressam.setPen(iyi_ ? QPen(Qt::NoPen) : QPen(Tema::karistir(ikincilMetinRengi, 0.35, kenarRengi), 1));
        ressam.setBrush(Tema::renk(iyi_ ? basariRengi : kenarRengi));
        // Half of the 1 wide pen lies outside its path: with the inset the path runs from 0.5 to
        // 6.5, and the ring fills the 7 pixels without being cut off.
        ressam.drawEllipse(iyi_ ? QRectF(rect()) : QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5));
    }

private:
    bool iyi_;
};

} // namespace

QWidget* sayfaBasligi(const QString& etiket, const QString& yazi, const QString& ek, bool aciklamaSabit,
                      Oge sag)
{
    Etiket* altYazi = aciklamaVarsa(ek, Yazi::govde);
    if (altYazi && !aciklamaSabit)
        altYazi->satirSiniri(3);
    auto* metinler = dikey(6, {etiket.isEmpty() ? nullptr : etiketMetni(etiket, markaRengi),
                               baslik(yazi, Yazi::sayfaBasligi), altYazi});
    auto* parca = kutu(yatay(16, {pay(ustte(metinler)), ustte(sag)}));
    parca->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    return parca;
}

KaydirmaAlani::KaydirmaAlani(QWidget* icerik)
{
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setWidgetResizable(true);
    setFocusPolicy(Qt::NoFocus);
    // Takes ownership, and must run before the fill is switched off below, as it is this call that
    // switches it on.
    setWidget(icerik);
    // The area switches it on, and it would hide what lies below.
    icerik->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    verticalScrollBar()->setSingleStep(24);
}

void KaydirmaAlani::resizeEvent(QResizeEvent* olay)
{
    QScrollArea::resizeEvent(olay);
    // By itself the bar comes and goes one picture too late.
    const auto* cubuk = verticalScrollBar();
    // True when bar and content disagree: content too long (maximum above 0) with the bar's
    // container still hidden, or content that fits with it still shown. The margins stay zero;
    // setting them makes the area lay out its parts again.
    if ((cubuk->maximum() > 0) == cubuk->parentWidget()->isHidden())
        setViewportMargins({});
}

KaydirmaAlani* ekranGovdesi(int enGenis, const QList<Oge>& icerik)
{
    auto* sutun = dikey(24, icerik);
    // Takes the spare height, since the area stretches the column to the view; without it a short
    // page could be pulled apart.
    sutun->addStretch();
    return new KaydirmaAlani(
        zemin(zeminRengi, kenarli({32, 28, 32, 28}, dikey(0, {pay(enCok(enGenis, sutun))}))));
}

QWidget* ikinciBaslik(const QString& etiket, const QString& yazi, const QString& ipucu, SecimSeridi* sekmeler,
                      Oge sag)
{
    auto* ust = sayfaBasligi(etiket, yazi, ipucu, false, sag);
    auto* icerik = kenarli({32, 24, 32, 14}, dikey(12, {ust, sekmeler}));
    // The separator stands outside the padded part, so the padding does not shorten it.
    auto* parca = zemin(kartRengi, dikey(0, {icerik, ayirici()}));
    parca->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    return parca;
}

QWidget* bolumBasligi(const QString& yazi, const QString& ek, Oge eylem)
{
    return kutu(yatay(8, {pay(dikey(3, {baslik(yazi), aciklamaVarsa(ek)})), ustte(eylem)}));
}

QWidget* bolumKarti(const QString& simge, const QString& yazi, const QString& ek, QLayout* icerik)
{
    auto* ust = yatay(10, {ustte(simgeKutusu(simge)), pay(dikey(3, {baslik(yazi), aciklamaVarsa(ek)}))});
    return kartYuzeyi(dikey(12, {ust, icerik}));
}

QWidget* simgeKutusu(const QString& simge, int boyut, Renk renk)
{
    return new SimgeKutusu(simge, boyut, renk);
}

QWidget* bilgiSatiri(const QString& etiket, Oge deger, std::optional<bool> iyi)
{
    auto* ad = aciklama(etiket);
    // With one fixed width the values of successive rows start in the same column.
    ad->setFixedWidth(150);
    ad->setAlignment(Qt::AlignTop);
    // `iyi` is tested for presence first: false still shows a dot, the outlined one, and only an
    // empty optional shows none.
    return kutu(kenarli({0, 5, 0, 5},
                        yatay(12, {ustte(ad), pay(yatay(6, {iyi ? iyiNokta(*iyi) : nullptr, pay(deger)}))})));
}

QWidget* bilgiSatiri(const QString& etiket, const QString& deger, std::optional<bool> iyi)
{
    return bilgiSatiri(etiket, metin(deger, Yazi::aciklama)->secilebilir(), iyi);
}

QWidget* iyiNokta(bool iyi)
{
    return new IyiNokta(iyi);
}

} // namespace kovenar::arayuz
