/*
 * Draws log records as a five-column table that is as tall as its content and leaves scrolling to
 * the page around it. The constructor fills the cells, stores a colour with each and adds up the
 * row heights. Heading and cells are painted by the same hucreCiz(), which keeps their text
 * aligned. Copying takes whole rows, and moving the current cell scrolls the surrounding page.
 */
#include "Kovenar/Sayfalar/Ortak/KayitTablosu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarAlan/Json/JSONOkuma.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QStyledItemDelegate>

namespace kovenar::arayuz {

namespace {

constexpr int satirBoyu = 26, ikinciSatir = 16;
// Holds the Renk as an int; Tema::renk() turns it into a colour at painting time.
constexpr int renkRolu = Qt::UserRole;

// The first line is centred in the top 26 pixels and each further one sits 16 lower. Two lines
// thus need 42, the height that the constructor gives to tall rows. Text too wide for the cell,
// less 8 pixels of gap, ends in an ellipsis.
void hucreCiz(QPainter* ressam, const QRect& alan, const QString& yazi, Renk renk, Renk dolgu)
{
    ressam->fillRect(alan, Tema::renk(dolgu));
    ressam->setFont(yaziTipi(Yazi::dipnot));
    ressam->setPen(Tema::renk(renk));
    QRect yer(alan.x(), alan.y(), alan.width() - 8, satirBoyu);
    for (const QString& satir : yazi.split(u'\n')) {
        ressam->drawText(yer, Qt::AlignVCenter | Qt::TextSingleLine,
                         ressam->fontMetrics().elidedText(satir, Qt::ElideRight, yer.width()));
        yer.translate(0, ikinciSatir);
    }
}

class Baslik : public QHeaderView
{
public:
    Baslik()
        : QHeaderView(Qt::Horizontal)
    {
        setFixedHeight(satirBoyu);
    }

protected:
    void paintSection(QPainter* ressam, const QRect& alan, int sutun) const override
    {
        hucreCiz(ressam, alan, model()->headerData(sutun, Qt::Horizontal).toString(), ikincilMetinRengi,
                 kartRengi);
        // Comes last, since hucreCiz() fills the whole section and would cover the line.
        ressam->fillRect(alan.x(), alan.bottom(), alan.width(), 1, Tema::renk(kenarRengi));
    }
};

class Hucre : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    // Paints without the base class, so of the states only selection shows, as another fill.
    void paint(QPainter* ressam, const QStyleOptionViewItem& secenek, const QModelIndex& yer) const override
    {
        hucreCiz(ressam, secenek.rect, yer.data().toString(), Renk(yer.data(renkRolu).toInt()),
                 secenek.state & QStyle::State_Selected ? secimRengi : kartRengi);
    }
};

} // namespace

KayitTablosu::KayitTablosu(const QList<OrtakKayit>& kayitlar)
    : QTableWidget(int(kayitlar.size()), 5)
{
    setAccessibleName(u"İşlem kayıtları"_s);
    setHorizontalHeader(new Baslik);
    setHorizontalHeaderLabels({u"Zaman"_s, u"Kullanıcı"_s, u"Bilgisayar"_s, u"İşlem"_s, u"Sonuç"_s});
    // Applies to all columns, so it must precede the loop that fixes columns 0 and 3; the other
    // three share the remaining width.
    horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);
    for (const auto& [sutun, genislik] : {std::pair(0, 112), std::pair(3, 156)}) {
        horizontalHeader()->setSectionResizeMode(sutun, QHeaderView::Fixed);
        setColumnWidth(sutun, genislik);
    }
    verticalHeader()->hide();
    verticalHeader()->setDefaultSectionSize(satirBoyu);
    setItemDelegate(new Hucre(this));
    setFrameShape(QFrame::NoFrame);
    setShowGrid(false);
    // Tab leaves the table instead of walking through its cells.
    setTabKeyNavigation(false);
    setEditTriggers(NoEditTriggers);
    setSelectionBehavior(SelectRows);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);

    // Starts with the heading: one plain and one tall row make 26 + 26 + 42 = 94.
    int boy = satirBoyu;
    for (int satir = 0; satir < rowCount(); ++satir) {
        const auto& kayit = kayitlar[satir];
        // Same order and number as the heading labels; a column more also needs the 5 above
        // changed.
        const std::pair<QString, Renk> hucreler[]{
            {tarihMetni(kayit.z.value_or(JSONDegeri())), ikincilMetinRengi},
            {kayit.kullanici.value_or(u"—"_s), metinRengi},
            {kayit.cihaz.value_or(u"—"_s), ikincilMetinRengi},
            {kayit.olayEtiketi(), metinRengi},
            {kayit.sonucMetni(), kayit.uyariMi() ? hataRengi : metinRengi}};
        for (int sutun = 0; const auto& [yazi, renk] : hucreler) {
            auto* hucre = new QTableWidgetItem(yazi);
            hucre->setData(renkRolu, int(renk));
            // The paragraph tag makes the tip rich text, which wraps long lines; escaping keeps a
            // "<" in the record from being read as markup.
            hucre->setToolTip(u"<p>"_s + yazi.toHtmlEscaped() + u"</p>"_s);
            setItem(satir, sutun++, hucre);
        }
        if (kayit.dosya || kayit.isEmriNo)
            setRowHeight(satir, satirBoyu + ikinciSatir);
        boy += rowHeight(satir);
    }
    setFixedHeight(boy);
}

// The base class would copy the current cell alone. This writes the selected rows as lines with
// tabs between the cells.
void KayitTablosu::keyPressEvent(QKeyEvent* olay)
{
    if (!olay->matches(QKeySequence::Copy))
        return QTableWidget::keyPressEvent(olay);
    QString yazi;
    for (int satir = 0; satir < rowCount(); ++satir) {
        // Rows are selected whole, so the first cell speaks for its row. A line break inside a
        // cell becomes a space, or it would split the row in two.
        for (int sutun = 0; sutun < columnCount() && item(satir, 0)->isSelected(); ++sutun)
            yazi +=
                item(satir, sutun)->text().replace(u'\n', u' ') + (sutun + 1 < columnCount() ? u'\t' : u'\n');
    }
    panoyaYaz(yazi);
}

// The arrow keys scroll the page.
void KayitTablosu::currentChanged(const QModelIndex& yeni, const QModelIndex& eski)
{
    QTableWidget::currentChanged(yeni, eski);
    // Climbs to the nearest scroll area; without one, or without a valid cell, nothing moves.
    for (QWidget* ust = parentWidget(); ust && yeni.isValid(); ust = ust->parentWidget()) {
        if (auto* alan = qobject_cast<QScrollArea*>(ust)) {
            // ensureVisible() expects coordinates of the scrolled widget, while visualRect() gives
            // those of the table's viewport. The margin of 26 brings a strip above and below into
            // view too.
            const QPoint yer = viewport()->mapTo(alan->widget(), visualRect(yeni).center());
            return alan->ensureVisible(yer.x(), yer.y(), 0, satirBoyu);
        }
    }
}

} // namespace kovenar::arayuz
