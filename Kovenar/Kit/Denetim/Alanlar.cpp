/*
 * Builds the form controls of the kit: free functions configure Qt fields and return them without
 * a parent, while the classes add drawing or state. `alanOlustur` gives the fields a shared font
 * and an accessible name, and dynamic properties such as `hatali` steer their look.
 * `IstegeBagliTarih` swaps its content between a button and a date field; the user's changes go
 * through `kullaniciSecti`, which emits `degisti`, while `ayarla` changes the value without that
 * signal.
 */
#include "Kovenar/Kit/Denetim/Alanlar.h"

#include "Kovenar/Kit/Denetim/Dugme.h"
#include "Kovenar/Kit/Denetim/VakitAlani.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QAction>
#include <QApplication>
#include <QBoxLayout>
#include <QCalendarWidget>
#include <QLayout>
#include <QPainter>
#include <QStylePainter>
#include <QWheelEvent>

namespace kovenar::arayuz {

namespace {

// Style rules that depend on a dynamic property are matched when a widget is polished, so a
// changed property shows only after this.
void yenidenBicimle(QWidget* parca)
{
    parca->style()->unpolish(parca);
    parca->style()->polish(parca);
}

template <class A>
A* alanOlustur(A* alan, const QString& ad)
{
    alan->setAccessibleName(ad);
    alan->setFont(yaziTipi(Yazi::govde));
    return alan;
}

} // namespace

QLineEdit* metinAlani(const QString& ad, const QString& deger, const QString& yer)
{
    auto* alan = alanOlustur(new QLineEdit(deger), ad);
    alan->setPlaceholderText(yer);
    alan->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    return alan;
}

QLineEdit* aramaAlani(const QString& yer, const QString& deger)
{
    auto* alan = metinAlani(yer, deger, yer);
    alan->setProperty("simgeli", true);
    alan->addAction(simge(u"magnifyingglass"_s), QLineEdit::LeadingPosition);
    auto* temizle = alan->addAction(simge(u"xmark"_s), QLineEdit::TrailingPosition);
    temizle->setText(u"Temizle"_s);
    // `textChanged` reports only later changes, so the starting state is set by hand.
    temizle->setVisible(!deger.isEmpty());
    QObject::connect(temizle, &QAction::triggered, alan, &QLineEdit::clear);
    QObject::connect(alan, &QLineEdit::textChanged, temizle,
                     [temizle](const QString& metin) { temizle->setVisible(!metin.isEmpty()); });
    return alan;
}

QLineEdit* parolaAlani(const QString& ad, const QString& yer)
{
    auto* alan = metinAlani(ad, {}, yer);
    alan->setEchoMode(QLineEdit::Password);
    alan->setInputMethodHints(Qt::ImhHiddenText | Qt::ImhSensitiveData | Qt::ImhNoPredictiveText |
                              Qt::ImhNoAutoUppercase);
    return alan;
}

bool parolaSoruluyor()
{
    return std::ranges::any_of(QApplication::topLevelWidgets(), [](const QWidget* pencere) {
        // A window remembers its `focusWidget()` even while it isn't active. Any echo mode but
        // `Normal` counts, so a field that shows nothing at all does too.
        const auto* alan = qobject_cast<const QLineEdit*>(pencere->focusWidget());
        return pencere->isVisible() && alan && alan->isVisible() && alan->echoMode() != QLineEdit::Normal;
    });
}

QPlainTextEdit* uzunMetinAlani(const QString& ad, const QString& deger, const QString& yer)
{
    auto* alan = alanOlustur(new QPlainTextEdit(deger), ad);
    alan->setProperty("tur", u"girdi"_s);
    alan->setPlaceholderText(yer);
    alan->setTabChangesFocus(true);
    return alan;
}

void uzunlukSinirla(QLineEdit* alan, int sinir)
{
    // `setText` fires this handler again, but the cut text fits and the second pass returns at
    // once. It also moves the cursor to the end, hence the restore: with a limit of 5, an X typed
    // after the b of "abcde" gives "abXcde" with the cursor at 3, which becomes "abXcd" with the
    // cursor still at 3.
    QObject::connect(alan, &QLineEdit::textChanged, alan, [alan, sinir](const QString& metin) {
        if (gorunurUzunluk(metin) <= sinir)
            return;
        const int yer = alan->cursorPosition();
        alan->setText(ilkGorunur(metin, sinir).toString());
        alan->setCursorPosition(yer);
    });
}

void hataliGoster(QWidget* alan, bool hatali)
{
    // A property that was never set reads as false, so unmarking an unmarked field, like repeating
    // any state, skips the polishing.
    if (alan->property("hatali").toBool() == hatali)
        return;
    alan->setProperty("hatali", hatali);
    yenidenBicimle(alan);
}

void takvimBicimle(QCalendarWidget* takvim)
{
    takvim->setFont(yaziTipi(Yazi::aciklama));
    takvim->setFirstDayOfWeek(Qt::Monday);
    takvim->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    takvim->setHorizontalHeaderFormat(QCalendarWidget::ShortDayNames);
    takvim->setLocale(QLocale(QLocale::Turkish, QLocale::Turkey));
    // The weekend is no error.
    for (const auto gun : {Qt::Saturday, Qt::Sunday})
        takvim->setWeekdayTextFormat(gun, {});
    // These are object names from inside Qt, so a button that isn't found is skipped.
    if (auto* onceki = takvim->findChild<QToolButton*>(u"qt_calendar_prevmonth"_s))
        onceki->setIcon(simge(u"chevron.left"_s));
    if (auto* sonraki = takvim->findChild<QToolButton*>(u"qt_calendar_nextmonth"_s))
        sonraki->setIcon(simge(u"chevron.right"_s));
}

Secici::Secici(const QString& ad, const QStringList& yazilar, int secili)
{
    alanOlustur(this, ad);
    // Screen readers take the chosen text for the name.
    setAccessibleDescription(ad);
    addItems(yazilar);
    // Adding items to an empty combo box selects the first one; -1 undoes that, so this must
    // follow `addItems`.
    setCurrentIndex(secili);
    setMaxVisibleItems(16);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    // Leaves out the wheel, which by default would give a combo box the focus.
    setFocusPolicy(Qt::StrongFocus);
}

void Secici::paintEvent(QPaintEvent*)
{
    QStylePainter ressam(this);
    QStyleOptionComboBox secenek;
    initStyleOption(&secenek);
    const int en =
        style()->subControlRect(QStyle::CC_ComboBox, &secenek, QStyle::SC_ComboBoxEditField, this).width();
    // The drawn text is shortened to the room of the edit field, and the full text becomes the
    // tooltip only if the two differ.
    const QString tam =
        std::exchange(secenek.currentText, fontMetrics().elidedText(secenek.currentText, Qt::ElideRight, en));
    ipucuVer(this, secenek.currentText == tam ? QString() : tam);
    ressam.drawComplexControl(QStyle::CC_ComboBox, secenek);
    ressam.drawControl(QStyle::CE_ComboBoxLabel, secenek);
    // The style sheet takes the arrow away.
    simgeCiz(ressam, {width() - 24.0, (height() - 14) / 2.0}, 14, u"chevron.down"_s,
             isEnabled() ? ikincilMetinRengi : solukRenk);
}

void Secici::wheelEvent(QWheelEvent* olay)
{
    // Scrolling a page must not change a value on the way.
    olay->ignore();
}

Secici* secici(const QString& ad, const QStringList& yazilar, int secili, std::function<void(int)> secildi)
{
    auto* yeni = new Secici(ad, yazilar, secili);
    // `activated` isn't sent when code sets the index, unlike `currentIndexChanged`.
    if (secildi)
        QObject::connect(yeni, &QComboBox::activated, yeni, std::move(secildi));
    return yeni;
}

QWidget* alanEtiketi(const QString& yazi)
{
    return metin(yazi, Yazi::dipnotOrta, ikincilMetinRengi);
}

QWidget* formAlani(const QString& etiket, QWidget* alan, const QString& ipucu)
{
    return kutu(dikey(5, {metin(etiket, Yazi::aciklamaOrta), alan, aciklamaVarsa(ipucu, Yazi::dipnot)}));
}

EtiketliAlan::EtiketliAlan(const QString& baslik, const QString& metin, const QString& yer,
                           std::optional<int> sinir)
    : alan_(metinAlani(baslik, metin, yer))
{
    if (sinir)
        uzunlukSinirla(alan_, *sinir);
    setLayout(dikey(4, {alanEtiketi(baslik), alan_}));
}

IstegeBagliTarih::IstegeBagliTarih(QString baslik, QString deger)
    : baslik_(std::move(baslik))
    , deger_(std::move(deger))
    , bolge_(new Bolge)
{
    setLayout(dikey(4, {alanEtiketi(baslik_), bolge_}));
    goster();
}

void IstegeBagliTarih::ayarla(const QString& deger)
{
    if (deger == deger_)
        return;
    deger_ = deger;
    goster();
}

void IstegeBagliTarih::kullaniciSecti(const QString& deger)
{
    if (deger == deger_)
        return;
    // Only a switch between empty and set rebuilds the content. From "2024-03-05" to "2024-03-06"
    // the date field stays, since it may be the sender of this very change and the user may still
    // be typing in it.
    const bool yeniDuzen = deger.isEmpty() != deger_.isEmpty();
    deger_ = deger;
    if (yeniDuzen)
        goster();
    Q_EMIT degisti(deger_);
}

void IstegeBagliTarih::goster()
{
    // Worked out at the click, not when the button is made, so a form left open past midnight
    // picks the new day.
    const auto bugun = [] { return yerelGunAnahtari(QDateTime::currentMSecsSinceEpoch()); };
    if (deger_.isEmpty()) {
        auto* sec = dugme(u"Seç"_s, [this, bugun] { kullaniciSecti(bugun()); }, {.boy = Boy::kucuk});
        sec->setAccessibleName(baslik_ + u" seç"_s);
        bolge_->goster(yatay(0, {sec}));
        return;
    }
    // A value with a time, such as "2024-03-05 14:30", is cut to its day; text that isn't a valid
    // day shows today.
    const QString gun = deger_.trimmed().left(10);
    auto* alan = new VakitAlani(VakitAlani::Tur::gun, baslik_, gunAnahtariGecerli(gun) ? gun : bugun());
    connect(alan, &VakitAlani::degisti, this, &IstegeBagliTarih::kullaniciSecti);
    // An emptied field means no date rather than a half-typed one, so it goes the same way as the
    // clear button.
    connect(alan, &VakitAlani::yarimKaldi, this, [this, alan](bool yarim) {
        if (alan->text().isEmpty())
            kullaniciSecti({});
        else
            Q_EMIT yarimKaldi(yarim);
    });
    auto* temizle = simgeDugmesi(u"xmark.circle.fill"_s, u"Temizle"_s, [this] { kullaniciSecti({}); });
    temizle->setAccessibleName(baslik_ + u" temizle"_s);
    bolge_->goster(yatay(4, {alan, temizle}));
    // The button that was pressed has gone.
    if (bolge_->hasFocus())
        alan->setFocus(Qt::TabFocusReason);
}

} // namespace kovenar::arayuz
