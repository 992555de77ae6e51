/*
 * Lists the laws that the model holds, narrowed by its filter, with a message above while there
 * are none to show. A click or a confirming key reaches sec(), which hands the law's number to the
 * model; the model's signal then brings goster(), which repaints and refills only if the laws or
 * the filter changed. The selection lives in the model alone, and the row delegate reads it from
 * there while painting.
 */
#include "Kovenar/Sayfalar/Mevzuat/KanunListesi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarAlan/Kaynak/MevzuatKurallari.h"

#include <QKeyEvent>
#include <QListWidget>
#include <QPainter>
#include <QStyledItemDelegate>

namespace kovenar::arayuz {

namespace {

constexpr int numaraRolu = Qt::UserRole;
constexpr QMargins satirPayi{16, 6, 12, 6};
constexpr int numaraEni = 42;

class KanunSatiri : public QStyledItemDelegate
{
public:
    KanunSatiri(const MevzuatModeli& model, QListWidget* liste)
        : QStyledItemDelegate(liste)
        , model_(model)
        , liste_(liste)
    {}

    QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex& sira) const override
    {
        // In a list 250 wide the name gets 250 - 16 - 12 - 42 - 8 = 172 pixels, and the row grows
        // with the lines it wraps to.
        const int en = adEni();
        const QRect ad =
            QFontMetrics(adTipi_).boundingRect(0, 0, en, 0, Qt::TextWordWrap, sira.data().toString());
        return QSize(en, ad.height()).grownBy(satirPayi);
    }

    void paint(QPainter* ressam, const QStyleOptionViewItem& secenek, const QModelIndex& sira) const override
    {
        const QString no = sira.data(numaraRolu).toString();
        // Compared with the model by number, since the list itself runs without a selection.
        const bool secili = no == model_.durum().seciliNo;
        const QRect alan = secenek.rect;
        ressam->save();
        if (secili || secenek.state & QStyle::State_MouseOver)
            ressam->fillRect(alan, Tema::renk(secili ? secimRengi : yalinUzerinde));
        if (secili)
            ressam->fillRect(alan.left(), alan.top(), 3, alan.height(), Tema::renk(markaRengi));
        if (secenek.state & QStyle::State_HasFocus && !secili) {
            ressam->setPen(QPen(Tema::renk(altinRengi), 2));
            // The pen is 2 wide and centred on its line, so the frame is drawn one pixel inside
            // the row to stay within it.
            ressam->drawRect(alan.adjusted(1, 1, -1, -1));
        }
        const QRect ic = alan.marginsRemoved(satirPayi);
        ressam->setFont(adTipi_);
        ressam->setPen(Tema::renk(secili ? markaRengi : metinRengi));
        // Must use the width and wrapping of sizeHint(), or the name could need more lines than
        // the row has room for.
        ressam->drawText(QRect(ic.topLeft(), QSize(adEni(), ic.height())), Qt::TextWordWrap,
                         sira.data().toString());
        ressam->setFont(numaraTipi_);
        ressam->setPen(Tema::renk(ikincilMetinRengi));
        ressam->drawText(ic.translated(0, 1), Qt::AlignRight | Qt::AlignTop, no);
        ressam->restore();
    }

private:
    // The same with and without the scroll bar.
    int adEni() const { return liste_->width() - satirPayi.left() - satirPayi.right() - numaraEni - 8; }

    const MevzuatModeli& model_;
    const QListWidget* liste_;
    const QFont adTipi_ = yaziTipi(Yazi::aciklama);
    const QFont numaraTipi_ = yaziTipi(Yazi::dipnot);
};

class Liste : public QListWidget
{
protected:
    // Whether a click also counts as activation depends on the desktop.
    void keyPressEvent(QKeyEvent* olay) override
    {
        const int tus = olay->key();
        // These keys send the signal of a mouse click, so both ways end in sec(). Without a
        // current row they go to the base class like other keys.
        if (currentItem() && (tus == Qt::Key_Return || tus == Qt::Key_Enter || tus == Qt::Key_Space))
            Q_EMIT itemClicked(currentItem());
        else
            QListWidget::keyPressEvent(olay);
    }
};

} // namespace

KanunListesi::KanunListesi(MevzuatModeli& model)
    : model_(model)
    , ileti_(new Bolge)
    , liste_(new Liste)
{
    liste_->setAccessibleName(u"Kanunlar"_s);
    liste_->setItemDelegate(new KanunSatiri(model_, liste_));
    liste_->setFrameShape(QFrame::NoFrame);
    liste_->setSelectionMode(QAbstractItemView::NoSelection);
    liste_->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    liste_->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    liste_->setResizeMode(QListView::Adjust);
    // Rows are laid out in batches between events, so a long list does not hold up the window.
    liste_->setLayoutMode(QListView::Batched);
    liste_->viewport()->setAutoFillBackground(false);
    liste_->viewport()->setAttribute(Qt::WA_Hover);
    OdakHalkasi::iceriAl(liste_);
    setLayout(kenarli({0, 4, 0, 4}, dikey(0, {ileti_, pay(liste_)})));
    connect(liste_, &QListWidget::itemClicked, this, &KanunListesi::sec);
    connect(&model_, &MevzuatModeli::degisti, this, &KanunListesi::goster);
    goster();
}

void KanunListesi::sec(const QListWidgetItem* satir)
{
    model_.kanunSec(satir->data(numaraRolu).toString());
}

void KanunListesi::goster()
{
    const MevzuatDurumu& d = model_.durum();
    // Comes before the early return: a new selection changes neither the laws nor the filter, yet
    // the rows must be painted again.
    liste_->viewport()->update();
    if (gosterilen_ == d.kanunlar && gosterilenSuzgec_ == d.kanunSuzgeci)
        return;
    // Both are stored before doldur(), which reads them and not the model.
    gosterilen_ = d.kanunlar;
    gosterilenSuzgec_ = d.kanunSuzgeci;
    doldur();
    ileti_->setVisible(!d.kanunlar.deger());
    if (d.kanunlar.deger())
        return;
    const auto yenidenDene = [this] { model_.kanunlariYukle(); };
    // Without a value, an empty message means that loading is still under way; any other text is
    // an error and gets a retry button.
    auto* ileti = d.kanunlar.ileti().isEmpty()
                      ? dikey(0, {yukleniyorSatiri(u"Yükleniyor…"_s)})
                      : dikey(8, {satirHatasi(d.kanunlar.ileti()),
                                  dugme(u"Yeniden dene"_s, yenidenDene, {.boy = Boy::kucuk})});
    ileti_->goster(kenarli({16, 10, 12, 10}, ileti));
}

void KanunListesi::doldur()
{
    liste_->clear();
    // goster() has given gosterilen_ a value by now. If it holds no laws, the list stays cleared
    // and the message takes its place.
    const auto* kanunlar = gosterilen_->deger();
    if (!kanunlar)
        return;
    for (const Kanun& kanun : MevzuatKurallari::kanunlariSuz(*kanunlar, gosterilenSuzgec_)) {
        auto* satir = new QListWidgetItem(kanun.ad);
        // The number travels with the row for paint() and sec(), which need it to tell one law
        // from another.
        satir->setData(numaraRolu, kanun.no);
        liste_->addItem(satir);
    }
}

} // namespace kovenar::arayuz
