/*
 * Turns a button into a search field and shows the answer in a box laid over another widget. A
 * change of the text hands arama_ a new run of ara, which waits, asks the service and gives events
 * or an error message to sonucGoster. Lost focus or a click elsewhere hides the box, and Escape or
 * a chosen row closes the field as well. While the box is shown, the events of the whole
 * application pass through eventFilter.
 */
#include "Kovenar/Sayfalar/Takvim/Ust/TakvimArama.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"
#include "Kovenar/Sayfalar/Takvim/Ust/AramaSonuclari.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QApplication>
#include <QKeyEvent>

namespace kovenar::arayuz {

namespace {

const QString aramaAdi = u"Takvimde ara"_s;
constexpr int kutuEni = 320;
constexpr qint64 duraklamaMs = 250;

} // namespace

TakvimArama::TakvimArama(TakvimModeli& model, QWidget* katman)
    : model_(model)
    , dugme_(simgeDugmesi(u"magnifyingglass"_s, aramaAdi, [this] { ac(); }))
    , alan_(metinAlani(aramaAdi, {}, aramaAdi + u'…'))
    , sonuclar_(new AramaSonuclari(model))
    , liste_(new KaydirmaAlani(sonuclar_))
    , sonucYok_(aciklama(u"Sonuç yok."_s))
    , hata_(satirHatasi({}))
    , kutu_(new KartYuzeyi(dikey(0, {liste_, sonucYok_, hata_}), {}, {1, 4, 1, 4}))
{
    alan_->setMinimumWidth(220);
    setLayout(yatay(0, {dugme_, alan_}));
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    alan_->hide();
    sonucYok_->setContentsMargins(12, 8, 12, 8);
    hata_->setContentsMargins(12, 8, 12, 8);
    // The box now belongs to `katman`, which may be destroyed before this widget; the QPointer
    // turns null then.
    kutu_->setParent(katman);
    kutu_->hide();
    alan_->installEventFilter(this);
    sonuclar_->installEventFilter(this);

    connect(alan_, &QLineEdit::textChanged, this,
            [this](const QString& yazi) { arama_.degistir(ara(yazi.trimmed())); });
    connect(sonuclar_, &AramaSonuclari::secildi, this, [this](const TakvimEtkinligi& etkinlik) {
        kapat();
        model_.ornekAc(etkinlik);
    });
    // Later: a click that takes the focus must first reach what it was aimed at.
    connect(qApp, &QApplication::focusChanged, this, &TakvimArama::odakDegisti, Qt::QueuedConnection);
}

void TakvimArama::ac()
{
    // The field takes the focus before the button is hidden, because Qt passes the focus of a
    // hidden widget on to the next one.
    alan_->show();
    alan_->setFocus();
    dugme_->hide();
    Q_EMIT acikligiDegisti();
}

bool TakvimArama::acikMi() const
{
    return !alan_->isHidden();
}

void TakvimArama::kapat()
{
    // The button is shown first so that it can take the focus, and it takes it only if the focus
    // was in the search: a user who has moved on elsewhere is not pulled back.
    dugme_->show();
    if (icinde(window()->focusWidget()))
        dugme_->setFocus();
    alan_->hide();
    // Clearing a filled field emits textChanged, so arama_ gets a search for an empty text, which
    // ends before it asks the service.
    alan_->clear();
    sonucuGizle();
    Q_EMIT acikligiDegisti();
}

bool TakvimArama::icinde(const QWidget* parca) const
{
    // The box is a child of `katman`, not of this widget, so it needs a check of its own.
    return isAncestorOf(parca) || (kutu_ && kutu_->isAncestorOf(parca));
}

void TakvimArama::odakDegisti()
{
    // The window remembers its focus widget while another window is active, so switching windows
    // does not close the search. An empty field closes; a filled one keeps its text and loses only
    // the box.
    if (!acikMi() || icinde(window()->focusWidget()))
        return;
    if (alan_->text().isEmpty())
        kapat();
    else
        sonucuGizle();
}

Gorev<void> TakvimArama::ara(QString sorgu)
{
    if (gorunurUzunluk(sorgu) < 2) {
        sonucuGizle();
        co_return;
    }
    co_await model_.saat().bekle(duraklamaMs);
    // "Sonuç yok." was the answer to the question before.
    if (!sonucYok_->isHidden())
        sonucuGizle();
    // A failure leaves the list empty and fills the message; a search without hits leaves both
    // empty. sonucGoster tells the cases apart by this.
    QList<TakvimEtkinligi> sonuc;
    QString ileti;
    try {
        sonuc = co_await model_.servisler().etkinlikAra(sorgu);
    } catch (const std::exception& hata) {
        ileti = panelHataMetni(hata);
    }
    sonucGoster(std::move(sonuc), ileti);
}

void TakvimArama::sonucGoster(QList<TakvimEtkinligi> sonuc, const QString& hata)
{
    liste_->setVisible(!sonuc.isEmpty());
    sonucYok_->setVisible(sonuc.isEmpty() && hata.isEmpty());
    hata_->ayarla(hata);
    sonuclar_->ayarla(std::move(sonuc));
    // Needs the rows set first, as it reads their height. Five rows take 265 pixels and fit; six
    // would take 318, so the list stops at 312 and scrolls.
    liste_->setFixedHeight(std::min(sonuclar_->height(), 312));
    kutuyuYerlestir();
    kutu_->raise();
    kutu_->show();
    // For a new size of the page, and for clicks on what takes no focus.
    qApp->installEventFilter(this);
}

void TakvimArama::sonucuGizle()
{
    // Qt keeps a filter only once per object, so one removal is enough however many answers have
    // come. The filters on the field and the list stay.
    qApp->removeEventFilter(this);
    kutu_->hide();
}

void TakvimArama::kutuyuYerlestir()
{
    // The parts of the box have just been shown or hidden, so sizes cached by the layout no longer
    // hold.
    QLayout* duzen = kutu_->layout();
    duzen->invalidate();
    kutu_->setFixedSize(kutuEni, duzen->hasHeightForWidth() ? duzen->totalHeightForWidth(kutuEni)
                                                            : duzen->totalSizeHint().height());
    // The middle of the field's lower edge, in the coordinates of the box's parent. With x at 400
    // the box starts at 240; with x at 100 it would start at -60 and is held at 8.
    const QPoint alt = alan_->mapTo(kutu_->parentWidget(), QPoint(alan_->width() / 2, alan_->height()));
    kutu_->move(std::max(8, alt.x() - kutuEni / 2), alt.y() + 6);
}

bool TakvimArama::tusuIsle(const QObject* nesne, int tus)
{
    // Returns true when the key is used up. Down and Tab enter the list only while it is visible,
    // otherwise they keep their usual effect. Up leaves the list only from the first row or when
    // no row is chosen.
    const bool asagi = tus == Qt::Key_Down || tus == Qt::Key_Tab;
    if (tus == Qt::Key_Escape) {
        kapat();
    } else if (nesne == alan_ && asagi && liste_->isVisible()) {
        sonuclar_->setFocus();
        sonuclar_->sec(0);
    } else if (nesne == sonuclar_ &&
               (tus == Qt::Key_Backtab || (tus == Qt::Key_Up && sonuclar_->secili() <= 0))) {
        alan_->setFocus();
    } else {
        return false;
    }
    return true;
}

bool TakvimArama::eventFilter(QObject* nesne, QEvent* olay)
{
    // While the box is shown, a key can pass here twice, by the application's filter and by the
    // widget's own. That does no harm, since tusuIsle changes nothing when it returns false.
    if (olay->type() == QEvent::KeyPress && (nesne == alan_ || nesne == sonuclar_))
        return tusuIsle(nesne, static_cast<QKeyEvent*>(olay)->key());
    if (!kutu_ || kutu_->isHidden())
        return false;
    // A filter sees the resize before the parent does, so placing the box waits until the field
    // has its new position.
    if (olay->type() == QEvent::Resize && nesne == kutu_->parentWidget())
        QMetaObject::invokeMethod(this, &TakvimArama::kutuyuYerlestir, Qt::QueuedConnection);
    if (olay->type() == QEvent::MouseButtonPress) {
        const QPoint yer = static_cast<QMouseEvent*>(olay)->globalPosition().toPoint();
        if (!kutu_->rect().contains(kutu_->mapFromGlobal(yer)) && !rect().contains(mapFromGlobal(yer)))
            sonucuGizle();
    }
    // Other events are only watched, so the click that hides the box still reaches its aim.
    return false;
}

} // namespace kovenar::arayuz
