/*
 * Paints the rows of the case and document lists and runs the footer beneath them. A row's ayarla
 * returns at once when nothing changed; otherwise it stores the new data, renews the accessible
 * name and asks for a repaint, and paintEvent draws from what was stored. Painting passes one
 * rectangle from call to call of yaz, and each call takes its share off one end, so the order of
 * the calls decides which text gets room first. The footer is made of ordinary widgets and
 * announces its text only after control has returned to the event loop.
 */
#include "Kovenar/Sayfalar/Dosyalar/ListeSatirlari.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QKeyEvent>
#include <QPainter>
#include <QRegularExpression>

namespace kovenar::arayuz {

namespace {

// A portal's text, short enough to measure, and without the marks that turn a number round.
QString tekSatir(const QString& metin)
{
    // Cf is Unicode's format category, which holds the direction overrides and zero-width
    // characters. Static, so the pattern isn't built anew for each text of each repaint.
    static const QRegularExpression bicim(uR"(\p{Cf})"_s);
    // The cut comes first, which bounds the work of the steps after it; simplified() then turns
    // line breaks and runs of blanks into single spaces.
    return metin.left(300).remove(bicim).simplified();
}

// Writes at one end of `yer`, in at most `enCok` of it, and takes the room away.
QRect yaz(QPainter& ressam, QRect& yer, const QString& metin, Yazi yazi, Renk renk, Qt::Alignment uc,
          int enCok, int ara = 12)
{
    // An empty text leaves `yer` whole, so an absent field costs no gap, and the null rectangle
    // tells the caller that nothing was drawn.
    if (metin.isEmpty())
        return {};
    ressam.setFont(yaziTipi(yazi));
    ressam.setPen(Tema::renk(renk));
    const QString sigan = ressam.fontMetrics().elidedText(tekSatir(metin), Qt::ElideMiddle, enCok);
    QRect yazilan;
    ressam.drawText(yer, uc | Qt::AlignVCenter | Qt::TextSingleLine, sigan, &yazilan);
    // For example, a text 50 wide that starts at 36 has its right() at 85, so with a gap of 12 the
    // next text starts at 97.
    uc == Qt::AlignLeft ? yer.setLeft(yazilan.right() + ara) : yer.setRight(yazilan.left() - ara);
    return yazilan;
}

// Empty parts are dropped so that no stray commas are read out: "A", "" and "B" give "A, B".
void adlandir(QWidget* satir, QStringList parcalar)
{
    parcalar.removeAll(QString());
    satir->setAccessibleName(parcalar.join(u", "_s));
}

} // namespace

ListeSatiri::ListeSatiri(int boy)
{
    setFixedHeight(boy);
    genisle(this);
    setFocusPolicy(Qt::StrongFocus);
    // Makes Qt repaint the row when the pointer enters or leaves, which the underMouse() test in
    // zeminiCiz relies on.
    setAttribute(Qt::WA_Hover);
    OdakHalkasi::iceriAl(this);
}

void ListeSatiri::zeminiCiz(QPainter& ressam, const QRect& yer) const
{
    // Set before the early return, because the callers go on drawing with the same painter.
    ressam.setRenderHint(QPainter::Antialiasing);
    if (!underMouse() && !isDown())
        return;
    QColor dolgu = Tema::renk(markaRengi);
    dolgu.setAlphaF(isDown() ? 0.1f : 0.05f);
    ressam.setPen(Qt::NoPen);
    ressam.setBrush(dolgu);
    ressam.drawRoundedRect(yer, 5, 5);
}

// Up and Down walk the tab order as Shift+Tab and Tab do, so past the last row the focus goes on
// to whatever widget comes next. Other keys keep their button behaviour.
void ListeSatiri::keyPressEvent(QKeyEvent* olay)
{
    if (olay->key() == Qt::Key_Up || olay->key() == Qt::Key_Down)
        focusNextPrevChild(olay->key() == Qt::Key_Down);
    else
        QAbstractButton::keyPressEvent(olay);
}

DosyaDugmesi::DosyaDugmesi(bool ilk)
    : ListeSatiri(54)
    , ilk_(ilk)
{}

void DosyaDugmesi::ayarla(const DosyaSatiri& satir, bool acik)
{
    if (satir == satir_ && acik == acik_)
        return;
    satir_ = satir;
    acik_ = acik;
    adlandir(this, {satir.birim, satir.no, satir.rozet, satir.tur, satir.rol, satir.durum});
    // With none, readers would repeat the tooltip.
    setAccessibleDescription(acik ? u"Evrakları gösteriliyor"_s : accessibleName());
    ipucuVer(this, tekSatir(satir.birim) + u' ' + tekSatir(satir.no));
    update();
}

void DosyaDugmesi::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    if (!ilk_)
        ressam.fillRect(0, 0, width(), 1, Tema::renk(kenarRengi));
    zeminiCiz(ressam, rect().adjusted(3, 4, -3, -3));
    simgeCiz(ressam, {12, height() / 2.0 - 7}, 14, acik_ ? u"chevron.down"_s : u"chevron.right"_s,
             ikincilMetinRengi);

    QRect yer = rect().adjusted(36, 8, -14, -7);
    // The right-hand texts are written first and may take a fifth of the row each; the texts on
    // the left share what remains.
    yaz(ressam, yer, satir_.durum, Yazi::aciklama, solukYazisi, Qt::AlignRight, width() / 5);
    yaz(ressam, yer, satir_.rol, Yazi::aciklama, ikincilMetinRengi, Qt::AlignRight, width() / 5);
    if (!satir_.tur.isEmpty()) {
        // The insets leave 54 - 8 - 7 = 39 pixels of height: 21 for the first line and 18 for this
        // one. `alt` is a copy, so writing in it takes no width from the first line. Without a
        // `tur` the first line is centred in all 39.
        QRect alt = yer.adjusted(0, 21, 0, 0);
        yaz(ressam, alt, satir_.tur, Yazi::dipnot, ikincilMetinRengi, Qt::AlignLeft, alt.width());
        yer.setHeight(21);
    }
    // The number is never the part that gives way.
    const int noEni = std::min(
        QFontMetrics(yaziTipi(Yazi::govdeOrta)).horizontalAdvance(tekSatir(satir_.no)) + 8, yer.width() / 2);
    // Held back before `birim` is written. With 600 left, a number needing 100 and a badge,
    // `birim` gets at most 600 - 100 - 110 = 390.
    const int rozetEni = satir_.rozet.isEmpty() ? 0 : 110;
    yaz(ressam, yer, satir_.birim.isEmpty() ? u"—"_s : satir_.birim, Yazi::govde, metinRengi, Qt::AlignLeft,
        yer.width() - noEni - rozetEni, 6);
    yaz(ressam, yer, satir_.no, Yazi::govdeOrta, metinRengi, Qt::AlignLeft, noEni, 16);
    const QRect rozet =
        yaz(ressam, yer, satir_.rozet, Yazi::dipnot, ikincilMetinRengi, Qt::AlignLeft, yer.width() - 8);
    // The outline follows the text as drawn, not the 110 held back for it. The half pixels put the
    // thin line on pixel centres, which keeps it sharp.
    if (!rozet.isEmpty()) {
        ressam.setPen(Tema::renk(dugmeKenari));
        ressam.setBrush(Qt::NoBrush);
        ressam.drawRoundedRect(QRectF(rozet).adjusted(-6.5, -0.5, 6.5, 0.5), 9, 9);
    }
}

EvrakDugmesi::EvrakDugmesi()
    : ListeSatiri(30)
{
    setCursor(Qt::PointingHandCursor);
    ipucuVer(this, u"Önizle"_s);
}

// A locked row is not disabled: it would lose the focus, which comes back to it after the preview.
void EvrakDugmesi::ayarla(const EvrakSatiri& satir, bool aciliyor, bool kilitli)
{
    // `bekleme_` doubles as the flag for "opening": it is non-null exactly while the spinner
    // exists.
    if (satir == satir_ && aciliyor == bool(bekleme_) && kilitli == kilitli_)
        return;
    satir_ = satir;
    kilitli_ = kilitli;
    adlandir(this, {satir.baslik, satir.tarih});
    setAttribute(Qt::WA_TransparentForMouseEvents, kilitli);
    // Removes the old spinner, if there is one, and stores the new one or null in the same step,
    // so the pointer never refers to a deleted widget. The spinner is moved to the place where
    // paintEvent otherwise draws the icon.
    delete std::exchange(bekleme_, aciliyor ? bekleme(14) : nullptr);
    if (bekleme_) {
        bekleme_->setParent(this);
        bekleme_->move(8, 8);
        bekleme_->show();
    }
    update();
}

void EvrakDugmesi::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    zeminiCiz(ressam, rect());
    // Fades the rows that are locked while the one being opened, which shows the spinner, stays at
    // full strength.
    ressam.setOpacity(kilitli_ && !bekleme_ ? 0.5 : 1);
    if (!bekleme_)
        simgeCiz(ressam, {8, 8}, 14, u"doc.text"_s, markaRengi);
    QRect yer = rect().adjusted(30, 0, -8, 0);
    yaz(ressam, yer, satir_.tarih, Yazi::aciklama, ikincilMetinRengi, Qt::AlignRight, width() / 3);
    yaz(ressam, yer, satir_.baslik, Yazi::aciklama, metinRengi, Qt::AlignLeft, yer.width());
}

SayfaAltBilgisi::SayfaAltBilgisi(QString birim, std::function<void()> dahaFazla)
    : birim_(std::move(birim))
    , sayi_(aciklama({}, Yazi::dipnot)->sarma())
    , daha_(dugme({}, std::move(dahaFazla), {DugmeTuru::baglanti, Boy::kucuk}))
{
    setLayout(yatay(10, {sayi_, daha_, esnek()}));
}

void SayfaAltBilgisi::ayarla(qsizetype gosterilen, qsizetype toplam, const QString& bulunamadi)
{
    const qsizetype kalan = toplam - gosterilen;
    if (toplam == 0)
        sayi_->setText(bulunamadi);
    else if (kalan > 0)
        sayi_->setText(u"%1 / %2 %3 gösteriliyor"_s.arg(gosterilen).arg(toplam).arg(birim_));
    else
        sayi_->setText(u"%1 %2"_s.arg(toplam).arg(birim_));
    // The button promises one step or the remainder, whichever is smaller.
    daha_->yaziAyarla(u"%1 tane daha göster"_s.arg(std::min<qsizetype>(kalan, DosyaTarayiciModeli::adim)));
    daha_->setVisible(kalan > 0);
    // When the list around it has settled.
    QMetaObject::invokeMethod(this, &SayfaAltBilgisi::soyle, Qt::QueuedConnection);
}

// Speaks only when the text differs from the last one. A hidden footer is remembered as empty, so
// the same text is announced again once it reappears.
void SayfaAltBilgisi::soyle()
{
    const QString yeni = sayi_->isVisible() ? sayi_->text() : QString();
    if (std::exchange(soylenen_, yeni) != yeni && !yeni.isEmpty())
        haberVer(sayi_);
}

} // namespace kovenar::arayuz
