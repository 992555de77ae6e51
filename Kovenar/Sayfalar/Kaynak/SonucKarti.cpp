/*
 * Builds one selectable row for each hit and lets the keyboard walk through them. A click and a
 * key both end in the signal secildi with the row's id; the mark of the selected row changes only
 * when the owner calls seciliAyarla(). kimlikler_ and satirlar_ run in parallel, so an index in
 * one is valid in the other.
 */
#include "Kovenar/Sayfalar/Kaynak/SonucKarti.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarAlan/Kaynak/VurguluMetin.h"

#include <QAction>
#include <QKeyEvent>

namespace kovenar::arayuz {

SonucKarti::SonucKarti(const QList<Satir>& satirlar, const QString& kopyaYazisi)
{
    for (const Satir& satir : satirlar) {
        kimlikler_ << satir.id;
        satirlar_ << satirYap(satir, kopyaYazisi);
    }
    setLayout(dikey(0, {secimKarti(satirlar_)}));
}

SecilirSatir* SonucKarti::satirYap(const Satir& satir, const QString& kopyaYazisi)
{
    auto* benzerlik = satir.benzerlik ? hapEtiket(*satir.benzerlik, ikincilMetinRengi) : nullptr;
    auto* icerik =
        dikey(4, {yatay(10, {pay(metin(satir.baslik, Yazi::govdeOrta, markaRengi)), ustte(benzerlik)}),
                  aciklamaVarsa(satir.altSatir, Yazi::dipnot),
                  satir.ozet.isEmpty() ? nullptr : vurguluOzet(satir.ozet, 3)});
    // Joins title and second line as two sentences: "A" and "B" give "A. B", and so do "A." and
    // "B".
    const QString ad = satir.baslik + (satir.baslik.endsWith(u'.') ? u" "_s : u". "_s) + satir.altSatir;
    auto* yeni = secilirSatir(
        ad, icerik, false, [this, id = satir.id] { Q_EMIT secildi(id); }, SecilirSatir::Tur::kart);
    QString ozet;
    for (const auto& parca : VurguluMetin::coz(satir.ozet).parcalar)
        ozet += parca.metin;
    yeni->setAccessibleDescription(ozet);
    if (benzerlik) {
        ipucuVer(benzerlik, u"Anlamsal benzerlik"_s);
        // The label has to take the mouse itself, or its tooltip would not appear.
        benzerlik->setAttribute(Qt::WA_TransparentForMouseEvents, false);
    }
    yeni->addAction(kopyaYazisi, [baslik = satir.baslik] { panoyaYaz(baslik); });
    yeni->setContextMenuPolicy(Qt::ActionsContextMenu);
    yeni->installEventFilter(this);
    return yeni;
}

void SonucKarti::seciliAyarla(const std::optional<QString>& id)
{
    // An id without a value equals none of the rows, which clears the mark everywhere.
    for (qsizetype i = 0; i < satirlar_.size(); ++i)
        satirlar_[i]->seciliAyarla(id == kimlikler_[i]);
}

bool SonucKarti::eventFilter(QObject* nesne, QEvent* olay)
{
    if (olay->type() != QEvent::KeyPress)
        return false;
    // The cast holds because satirYap() installs this filter on the rows alone.
    const qsizetype sira = satirlar_.indexOf(static_cast<SecilirSatir*>(nesne));
    switch (static_cast<QKeyEvent*>(olay)->key()) {
    case Qt::Key_Up:
        git(sira - 1);
        return true;
    case Qt::Key_Down:
        git(sira + 1);
        return true;
    case Qt::Key_Home:
        git(0);
        return true;
    case Qt::Key_End:
        git(satirlar_.size() - 1);
        return true;
    default:
        return false;
    }
}

void SonucKarti::git(qsizetype sira)
{
    // Outside the list value() gives null, so Up on the first row and Down on the last go nowhere,
    // though the key still counts as handled.
    auto* satir = satirlar_.value(sira);
    if (!satir)
        return;
    satir->setFocus(Qt::TabFocusReason);
    for (QWidget* ust = parentWidget(); ust; ust = ust->parentWidget()) {
        if (auto* alan = qobject_cast<QScrollArea*>(ust))
            alan->ensureWidgetVisible(satir, 0, 24);
    }
    Q_EMIT secildi(kimlikler_[sira]);
}

} // namespace kovenar::arayuz
