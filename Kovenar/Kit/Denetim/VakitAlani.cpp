/*
 * Edits a day or a time and keeps two things apart: the text as typed and deger_, the last value
 * taken. Typing touches just the text. Leaving the field, Return, the arrow keys and the calendar
 * arrive at a value and hand it to al, which stores it, rewrites the text in full and emits
 * degisti if it is new. Text that is no value leaves deger_ as it was and is marked until goster
 * runs again.
 */
#include "Kovenar/Kit/Denetim/VakitAlani.h"

#include "Kovenar/Kit/Denetim/Alanlar.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"

#include <QApplication>
#include <QCalendarWidget>
#include <QKeyEvent>
#include <QMenu>
#include <QPushButton>
#include <QRegularExpression>
#include <QTimer>
#include <QWidgetAction>

namespace kovenar::arayuz {

namespace {

QString rakamlar(QString yazi)
{
    yazi.removeIf([](QChar im) { return !im.isDigit(); });
    return yazi;
}

QList<int> sayilar(const QString& yazi)
{
    static const QRegularExpression ayrac(u"\\D+"_s);
    QList<int> sonuc;
    for (const QString& sayi : yazi.split(ayrac, Qt::SkipEmptyParts))
        sonuc << sayi.toInt();
    return sonuc;
}

// Is something shown that was not typed? "103" may be 10:30 or 01:03, "3.2.2027" says all.
bool tamamlandi(const QString& yazilan, const QString& gosterilen)
{
    // Both must differ. "3.2.2027" and "03.02.2027" differ in digits but hold the same numbers;
    // "1030" and "10:30" differ in numbers but have the same digits. "103" against "10:30" differs
    // in both, so something was filled in.
    return rakamlar(yazilan) != rakamlar(gosterilen) && sayilar(yazilan) != sayilar(gosterilen);
}

// The press that has just brought the focus here does no more than that, nor do those that follow it at once.
class YalnizOdak : public QObject
{
public:
    explicit YalnizOdak(QPushButton* dugme)
        : QObject(dugme)
    {
        // Qt moves the focus before it delivers the press, so a filter installed during the focus
        // change still catches that press.
        dugme->installEventFilter(this);
        omur_.setSingleShot(true);
        connect(&omur_, &QTimer::timeout, this, &QObject::deleteLater);
        // The filter lives for one double-click interval, and every press it swallows starts the
        // interval anew. Then it deletes itself; as a child of the button it also goes with it.
        omur_.start(QApplication::doubleClickInterval());
    }

protected:
    bool eventFilter(QObject*, QEvent* olay) override
    {
        if (olay->type() != QEvent::MouseButtonPress && olay->type() != QEvent::MouseButtonDblClick)
            return false;
        omur_.start();
        return true;
    }

private:
    QTimer omur_;
};

} // namespace

VakitAlani::VakitAlani(Tur tur, const QString& ad, QString deger)
    : tur_(tur)
    , deger_(std::move(deger))
{
    setAccessibleName(ad);
    setFont(yaziTipi(Yazi::govde));
    setPlaceholderText(tur == Tur::gun ? u"gg.aa.yyyy"_s : u"ss:dd"_s);
    setFixedWidth(tur == Tur::gun ? 128 : 66);
    if (tur == Tur::gun) {
        setStyleSheet(u"QLineEdit { padding-right: 0; }"_s);
        auto* sec = addAction(simge(u"calendar"_s), TrailingPosition);
        sec->setText(u"Takvimden seç"_s);
        connect(sec, &QAction::triggered, this, &VakitAlani::takvimiAc);
    }
    setText(gosterim(deger_));
    connect(this, &QLineEdit::editingFinished, this, &VakitAlani::bitir);
}

// The same value again leaves half-typed text alone. degisti is not emitted, so a listener can
// hand the value back without a loop.
void VakitAlani::ayarla(const QString& deger)
{
    if (std::exchange(deger_, deger) != deger)
        goster();
}

QString VakitAlani::baslangic() const
{
    return tur_ == Tur::gun ? yerelGunAnahtari(QDateTime::currentMSecsSinceEpoch()) : u"09:00"_s;
}

std::optional<QString> VakitAlani::yazilan() const
{
    return tur_ == Tur::gun ? yazilanGun(text()) : yazilanSaat(text());
}

QString VakitAlani::gosterim(const QString& deger) const
{
    return tur_ == Tur::gun && !deger.isEmpty() ? gunTarihi(deger).toString(u"dd.MM.yyyy"_s) : deger;
}

void VakitAlani::goster()
{
    setText(gosterim(deger_));
    hataliGoster(this, false);
    Q_EMIT yarimKaldi(false);
}

void VakitAlani::al(const QString& deger)
{
    const bool yeni = std::exchange(deger_, deger) != deger;
    goster();
    // Last, when value, text and mark already agree, so a listener sees a settled field.
    if (yeni)
        Q_EMIT degisti(deger);
}

void VakitAlani::bitir()
{
    if (const auto deger = yazilan()) {
        // A click on a form's main button shows it first, as Return does.
        auto* odaktaki = qobject_cast<QPushButton*>(QApplication::focusWidget());
        // When the field loses the focus, focusWidget() is already the widget that gains it. The
        // comparison must come before al rewrites the text.
        if (odaktaki && odaktaki->isDefault() && tamamlandi(text(), gosterim(*deger)))
            new YalnizOdak(odaktaki);
        return al(*deger);
    }
    // Reached when the text did not parse: an empty field without a value is in order, one that
    // was emptied of its value is marked.
    if (text().isEmpty() && deger_.isEmpty())
        return goster();
    hataliGoster(this, true);
    Q_EMIT yarimKaldi(true);
}

void VakitAlani::adimla(int adim)
{
    const QString simdiki = yazilan().value_or(deger_.isEmpty() ? baslangic() : deger_);
    // A time moves by 15 minutes and wraps at midnight: 00:00 one step down is (0 - 15 + 1440) %
    // 1440 = 1425, which is 23:45. The added day keeps the remainder from going negative. A day
    // does not wrap; a step out of the valid range does nothing.
    if (tur_ == Tur::saat)
        al(dakikaSaati((saatDakikasi(simdiki) + 15 * adim + gununDakikasi) % gununDakikasi));
    else if (gunAnahtariGecerli(gunEkle(simdiki, adim)))
        al(gunEkle(simdiki, adim));
}

void VakitAlani::takvimiAc()
{
    auto* takvim = new QCalendarWidget;
    takvimBicimle(takvim);
    takvim->setDateRange(ilkGecerliGun, sonGecerliGun);
    takvim->setSelectedDate(gunTarihi(yazilan().value_or(deger_.isEmpty() ? baslangic() : deger_)));
    auto* acilir = new QMenu(this);
    // Closing deletes the menu, and with it the action and the calendar that the action owns.
    acilir->setAttribute(Qt::WA_DeleteOnClose);
    auto* yuva = new QWidgetAction(acilir);
    yuva->setDefaultWidget(takvim);
    acilir->addAction(yuva);
    // One signal answers a click, the other Return or a double-click. If both come for one day,
    // the second finds the value unchanged and emits no degisti.
    for (const auto secildi : {&QCalendarWidget::clicked, &QCalendarWidget::activated}) {
        connect(takvim, secildi, this, [this, acilir](QDate gun) {
            acilir->close();
            al(gunAnahtari(gun));
        });
    }
    acilir->popup(mapToGlobal(QPoint(0, height() + 2)));
    takvim->setFocus();
}

void VakitAlani::keyPressEvent(QKeyEvent* olay)
{
    const bool asagi = olay->key() == Qt::Key_Down;
    const bool ret = olay->key() == Qt::Key_Return || olay->key() == Qt::Key_Enter;
    const auto deger = yazilan();
    // This Return does not reach QLineEdit, so no returnPressed and no default button follows. al
    // has put the full text in place, so the next Return finds nothing to fill in and goes
    // through.
    if (ret && deger && tamamlandi(text(), gosterim(*deger)))
        al(*deger);
    else if (tur_ == Tur::gun && asagi && olay->modifiers() & Qt::AltModifier)
        takvimiAc();
    else if (asagi || olay->key() == Qt::Key_Up)
        adimla(asagi ? -1 : 1);
    else
        QLineEdit::keyPressEvent(olay);
}

// What is not shown must not stop a form.
void VakitAlani::hideEvent(QHideEvent* olay)
{
    // A spontaneous hide comes from the window system, as when minimising, and keeps the typed
    // text. Otherwise the text falls back to deger_ and the mark is cleared.
    if (!olay->spontaneous())
        goster();
}

} // namespace kovenar::arayuz
