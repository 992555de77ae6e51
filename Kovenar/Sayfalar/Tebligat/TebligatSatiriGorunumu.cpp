/*
 * Draws the notification list: a header strip and one painted row for each notification. ayarla()
 * turns a TebligatSatiri into finished strings and keeps them, sizeHint() takes the height from
 * which of them are empty, and paintEvent() places and shortens them. A row can be given another
 * notification later, so ayarla() has to bring its texts, accessible name, tooltip, height and
 * pressed state along together. Header and rows line up through shared constants, not through a
 * common layout.
 */
#include "Kovenar/Sayfalar/Tebligat/TebligatSatiriGorunumu.h"

#include "Kovenar/Kit/Parca/Kutular.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QBoxLayout>
#include <QContextMenuEvent>
#include <QMenu>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

// `kenar`, `aralik` and the column widths below serve both listeBasligi() and paintEvent(); a
// width changed in only one of them would shift the header against the rows.
constexpr int kenar = 14, ustPay = 10, aralik = 10, satirBoyu = 20, dipnotBoyu = 18;
// Behind the first column, which takes the rest.
constexpr std::array sutunlar{130, 100, 112};
const QString yok = u"—"_s;

class BaslikSeridi : public QWidget
{
protected:
    // Only its upper corners are the card's.
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        ressam.setPen(Qt::NoPen);
        ressam.setBrush(Tema::renk(zeminRengi));
        // The shape reaches 10 pixels below the widget, so its lower corners, with a radius of 9,
        // are clipped away and the bottom edge stays straight.
        ressam.drawRoundedRect(rect().adjusted(0, 0, 0, 10), 9, 9);
    }
};

// The court's name gives way before the case number behind it does.
QString numarasiyla(const QString& baslik, int genislik)
{
    const QFontMetrics olcu(yaziTipi(Yazi::aciklamaOrta));
    const qsizetype ayrac = baslik.lastIndexOf(u" · ");
    if (ayrac < 0 || olcu.horizontalAdvance(baslik) <= genislik)
        return baslik;
    // The number keeps its separator and its full width. With 300 pixels in all and 80 for the
    // number, the court's name is shortened to 218; the 2 are slack.
    const QString no = baslik.sliced(ayrac);
    return olcu.elidedText(baslik.first(ayrac), Qt::ElideRight, genislik - olcu.horizontalAdvance(no) - 2) +
           no;
}

} // namespace

QWidget* listeBasligi()
{
    const auto sutun = [](const QString& ad, int genislik) {
        auto* etiket = aciklama(ad, Yazi::dipnotOrta)->tekSatir();
        if (genislik)
            etiket->setFixedWidth(genislik);
        return etiket;
    };
    auto* sayilir = sutun(u"Tebliğ sayılır"_s, sutunlar[1]);
    ipucuVer(sayilir, TebligatKutusu::yasalKural);
    auto* serit = genis(new BaslikSeridi);
    serit->setLayout(kenarli({kenar, 8, kenar, 8}, yatay(aralik, {pay(sutun(u"Gönderen / konu"_s, 0)),
                                                                  sutun(u"UETS'e düşme"_s, sutunlar[0]),
                                                                  sayilir, sutun(u"Durum"_s, sutunlar[2])})));
    return serit;
}

TebligatSatiriGorunumu::TebligatSatiriGorunumu()
    : SecilirSatir(Tur::kart, {}, dikey(0, {}))
{
    setCursor(Qt::PointingHandCursor);
}

void TebligatSatiriGorunumu::ayarla(const TebligatSatiri& satir, qint64 simdi)
{
    // An unset date compares as less than `simdi`, so a row without one is not awaited.
    const bool bekleniyor = satir.tebligSayilma() >= simdi;
    // The passing of time alone changes a row only when its date is crossed, so the awaited state
    // is compared along with the data.
    if (satir == satir_ && bekleniyor == tebligBekleniyor_)
        return;
    // A click that has begun was meant for the other one.
    if (satir.id() != satir_.id())
        setDown(false);
    satir_ = satir;
    // Line breaks and runs of spaces become single spaces, as each text is drawn on one line.
    altBaslik_ = satir.altBaslik().simplified();
    konu_ = satir.konu().value_or(QString()).simplified();
    QStringList turBarkod;
    if (satir.tur() != UetsTebligati::Tur::bilinmiyor)
        turBarkod << hamDeger(satir.tur());
    if (const auto barkod = satir.barkod())
        turBarkod << u"Barkod "_s + *barkod;
    if (!satir.canli)
        turBarkod << u"Hesap kaydı"_s;
    turBarkodMetni_ = turBarkod.join(u" · "_s);
    const auto dusme = satir.dusme(), sayilma = satir.tebligSayilma(), acilma = satir.acilma();
    // Without a known arrival time the live record's own text stands in, and a dash if that is
    // missing too.
    dusmeMetni_ = dusme         ? istanbulTarihSaati(*dusme)
                  : satir.canli ? satir.canli->gonderim.value_or(yok)
                                : yok;
    sayilmaMetni_ = sayilma ? istanbulTarihi(*sayilma) : yok;
    acilmaMetni_ = acilma ? istanbulTarihi(*acilma) : QString();
    tebligBekleniyor_ = bekleniyor;

    // Trimming removes the space that is left over when there is no opening date.
    const QString durum = QString(etiket(satir.durum()) + u' ' + acilmaMetni_).trimmed();
    setAccessibleName(u"%1, %2, düşme %3, tebliğ sayılır %4, %5"_s.arg(altBaslik_, konu_, dusmeMetni_,
                                                                       sayilmaMetni_, durum));
    setAccessibleDescription(TebligatKutusu::onayGerekirMi(satir.durum()) ? u"Açmadan önce onay istenir"_s
                                                                          : u"Ayrıntıyı açar"_s);
    ipucuVer(this, konu_.isEmpty() ? altBaslik_ : altBaslik_ + u" — "_s + konu_);
    if (sizeHint().height() != height())
        setFixedHeight(sizeHint().height());
    update();
}

QSize TebligatSatiriGorunumu::sizeHint() const
{
    // The lines below the first stand side by side, on the left subject and barcode, on the right
    // the opening date, so the taller side counts. With subject and barcode the height is 20 + 20
    // + 38 = 78; with an opening date alone it is 58.
    const int solda = (konu_.isEmpty() ? 0 : satirBoyu) + (turBarkodMetni_.isEmpty() ? 0 : dipnotBoyu);
    return {560, 2 * ustPay + satirBoyu + std::max(solda, acilmaMetni_.isEmpty() ? 0 : dipnotBoyu)};
}

void TebligatSatiriGorunumu::paintEvent(QPaintEvent* olay)
{
    SecilirSatir::paintEvent(olay);
    QPainter ressam(this);
    ressam.fillRect(0, 0, width(), 1, Tema::renk(kenarRengi));
    const auto yaz = [&](const QRect& yer, const QString& yazi, Yazi bicim, Renk renk) {
        ressam.setFont(yaziTipi(bicim));
        ressam.setPen(Tema::renk(renk));
        ressam.drawText(yer, Qt::AlignVCenter | Qt::TextSingleLine,
                        ressam.fontMetrics().elidedText(yazi, Qt::ElideRight, yer.width()));
    };
    // Takes what the margins, gaps and fixed columns leave: at a width of 560 that is 560 - 28 -
    // 30 - 342 = 160.
    const int ilkSutun = width() - 2 * kenar - 3 * aralik - sutunlar[0] - sutunlar[1] - sutunlar[2];
    QRect yer(kenar, ustPay, ilkSutun, satirBoyu);
    yaz(yer, numarasiyla(altBaslik_, ilkSutun), Yazi::aciklamaOrta, metinRengi);
    yaz(yer.translated(0, satirBoyu), konu_, Yazi::aciklama, ikincilMetinRengi);
    // Placed from the bottom edge, so it moves up into the second line when there is no subject.
    yaz({kenar, height() - ustPay - dipnotBoyu, ilkSutun, dipnotBoyu}, turBarkodMetni_, Yazi::dipnot,
        ikincilMetinRengi);

    // Each call moves `yer` one column to the right, so the calls must follow the column order.
    // QRect::right() is the last pixel inside, hence the 1: a column at 14 with width 160 ends at
    // 173, and the next begins at 184.
    const auto sonraki = [&](int genislik) {
        return yer = {yer.right() + 1 + aralik, ustPay, genislik, satirBoyu};
    };
    const bool acilmamis = TebligatKutusu::acilmamisMi(satir_.durum());
    yaz(sonraki(sutunlar[0]), dusmeMetni_, Yazi::aciklama, metinRengi);
    // Of one that was opened early some time limits run from that day, and some from the other: neither may
    // hide behind the other.
    const std::pair tarih(tebligBekleniyor_ ? Yazi::aciklamaKalin : Yazi::aciklama,
                          tebligBekleniyor_ ? markaRengi : metinRengi);
    yaz(sonraki(sutunlar[1]), sayilmaMetni_, tarih.first, tarih.second);
    yaz(sonraki(sutunlar[2]), etiket(satir_.durum()), acilmamis ? Yazi::aciklamaKalin : Yazi::aciklama,
        acilmamis ? uyariYazisi : ikincilMetinRengi);
    // `yer` is still the status column after the last call, which puts the opening date right
    // below the status.
    yaz({yer.x(), yer.bottom() + 1, yer.width(), dipnotBoyu}, acilmaMetni_, tarih.first, tarih.second);
}

// Selecting text would be a click on the row.
void TebligatSatiriGorunumu::contextMenuEvent(QContextMenuEvent* olay)
{
    const auto barkod = satir_.barkod();
    if (!barkod)
        return;
    // popup() returns at once, so the menu has to outlive this method and deletes itself on
    // closing. Its action holds a copy of the barcode, as the row may show another notification by
    // then.
    auto* menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->addAction(u"Barkodu kopyala"_s, [barkod] { panoyaYaz(*barkod); });
    menu->popup(olay->globalPos());
}

} // namespace kovenar::arayuz
