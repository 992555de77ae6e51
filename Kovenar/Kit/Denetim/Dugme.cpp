/*
 * Builds push, symbol and filter buttons from a text, a look and an action. A busy Dugme is
 * disabled under a spinner, and gets back its former enabled state and the keyboard focus when the
 * wait ends. Return reaches a main button through an event filter on its window, which sees the
 * key once no inner control has used it. The factories return buttons without a parent, so the
 * caller has to place them.
 */
#include "Kovenar/Kit/Denetim/Dugme.h"

#include "Kovenar/Kit/Denetim/Bekleme.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Yazi.h"

#include <QDialog>
#include <QKeyEvent>
#include <QPointer>
#include <QStyleOptionButton>
#include <QStylePainter>

namespace kovenar::arayuz {

namespace {

// The constructor indexes both tables with the enum's value, so their order must follow DugmeTuru
// and Boy.
constexpr const char* turAdlari[] = {"duz", "birincil", "tehlike", "yalin", "baglanti"};
constexpr const char* boyAdlari[] = {"kucuk", "olagan", "buyuk"};

QFont dugmeTipi(const DugmeBicimi& bicim)
{
    if (bicim.boy == Boy::kucuk)
        return yaziTipi(Yazi::aciklamaOrta);
    const bool kalin = bicim.boy == Boy::buyuk && bicim.tur == DugmeTuru::birincil;
    return yaziTipi(kalin ? Yazi::baslik : Yazi::govdeOrta);
}

Renk simgeRengi(DugmeTuru tur)
{
    switch (tur) {
    case DugmeTuru::birincil:
        return beyazRenk;
    case DugmeTuru::tehlike:
        return hataRengi;
    case DugmeTuru::baglanti:
        return markaRengi;
    default:
        return ikincilMetinRengi;
    }
}

// Presses a window's main button when Return reaches the window unused. Dialogs do that by themselves.
class ReturnDinleyici : public QObject
{
public:
    explicit ReturnDinleyici(QPushButton* dugme)
        : QObject(dugme)
        , dugme_(dugme)
    {
        dugme->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override
    {
        // A button may be built before it has a parent, so its window is looked up when it is
        // shown. Each later Show looks again, in case it has moved to another window.
        if (nesne == dugme_ && olay->type() == QEvent::Show)
            pencereyeBagla();
        if (nesne != pencere_ || olay->type() != QEvent::KeyPress)
            return false;
        const auto* tus = static_cast<QKeyEvent*>(olay);
        const bool ret = tus->key() == Qt::Key_Return || tus->key() == Qt::Key_Enter;
        // Auto-repeat is left out so that a held key presses once. Enter on the number pad carries
        // KeypadModifier and still counts, while Ctrl+Return passes on.
        if (!ret || tus->isAutoRepeat() || tus->modifiers() & ~Qt::KeypadModifier || !dugme_->isVisible() ||
            !dugme_->isEnabled())
            return false;
        dugme_->click();
        return true;
    }

private:
    void pencereyeBagla()
    {
        QWidget* pencere = dugme_->window();
        if (qobject_cast<QDialog*>(pencere)) {
            dugme_->setDefault(true);
            return;
        }
        if (pencere == pencere_)
            return;
        if (pencere_)
            pencere_->removeEventFilter(this);
        pencere_ = pencere;
        pencere->installEventFilter(this);
    }

    QPushButton* dugme_;
    QPointer<QWidget> pencere_;
};

} // namespace

Dugme::Dugme(const QString& yazi, const DugmeBicimi& bicim)
    : QPushButton(dugmeYazisi(yazi))
{
    setProperty("tur", QString::fromLatin1(turAdlari[int(bicim.tur)]));
    setProperty("boy", QString::fromLatin1(boyAdlari[int(bicim.boy)]));
    setFont(dugmeTipi(bicim));
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    // A focused button answers Return itself; otherwise the window's main button would.
    setAutoDefault(true);
    if (!bicim.simge.isEmpty()) {
        setIcon(::kovenar::arayuz::simge(bicim.simge, simgeRengi(bicim.tur)));
        // Wider than high: the rest is the gap to the text.
        setIconSize({19, 15});
    }
    // Must come before mesgulAyarla, which saves the enabled state: a button built with etkin
    // false and mesgul true stays disabled after the wait.
    setEnabled(bicim.etkin);
    mesgulAyarla(bicim.mesgul);
}

void Dugme::yaziAyarla(const QString& yazi)
{
    setText(dugmeYazisi(yazi));
}

void Dugme::mesgulAyarla(bool mesgul)
{
    // The spinner's pointer doubles as the busy flag. A repeated call stops here; it would
    // otherwise save the disabled state of the wait as the one to restore.
    if (mesgul == bool(bekleme_))
        return;
    if (mesgul) {
        mesguldenOnceEtkin_ = isEnabled();
        bekleme_ = bekleme();
        bekleme_->setParent(this);
        // No resize comes with the new child, so the spinner is centred by hand; the handler
        // ignores its argument, so null will do.
        resizeEvent(nullptr);
        bekleme_->show();
        setEnabled(false);
    } else {
        delete std::exchange(bekleme_, nullptr);
        setEnabled(mesguldenOnceEtkin_);
    }
    update();
}

// A disabled control passes the focus on, and the next Return would press another button.
bool Dugme::focusNextPrevChild(bool sonraki)
{
    if (isEnabled() || !parentWidget())
        return QPushButton::focusNextPrevChild(sonraki);
    // The parent holds the focus during the wait, and odakBekler_ notes that it is owed back.
    // Returning true tells Qt that the focus has been moved.
    odakBekler_ = true;
    parentWidget()->setFocus(Qt::OtherFocusReason);
    return true;
}

void Dugme::changeEvent(QEvent* olay)
{
    QPushButton::changeEvent(olay);
    // The flag is cleared only once the button is enabled again, and the focus returns only if the
    // parent still has it, so a user who has moved on is not pulled back.
    if (olay->type() == QEvent::EnabledChange && isEnabled() && std::exchange(odakBekler_, false) &&
        parentWidget()->hasFocus())
        setFocus(Qt::OtherFocusReason);
}

void Dugme::resizeEvent(QResizeEvent*)
{
    if (bekleme_)
        bekleme_->move((width() - bekleme_->width()) / 2, (height() - bekleme_->height()) / 2);
}

void Dugme::paintEvent(QPaintEvent*)
{
    QStyleOptionButton secenek;
    initStyleOption(&secenek);
    // Only the painted option loses text and icon. The button keeps both, so its size hint does
    // not change.
    if (bekleme_) {
        secenek.text.clear();
        secenek.icon = {};
    }
    QStylePainter(this).drawControl(QStyle::CE_PushButton, secenek);
}

Dugme* dugme(const QString& yazi, std::function<void()> eylem, const DugmeBicimi& bicim)
{
    auto* yeni = new Dugme(yazi, bicim);
    // An empty function is not connected, since calling it on a click would throw.
    if (eylem)
        QObject::connect(yeni, &QPushButton::clicked, yeni, std::move(eylem));
    return yeni;
}

Dugme* birincilDugme(const QString& yazi, std::function<void()> eylem, DugmeBicimi bicim)
{
    bicim.tur = DugmeTuru::birincil;
    bicim.boy = Boy::buyuk;
    auto* yeni = dugme(yazi, std::move(eylem), bicim);
    returnIleBasilsin(yeni);
    return yeni;
}

Dugme* kasitliDugme(const QString& yazi, std::function<void()> eylem, DugmeBicimi bicim)
{
    bicim.boy = Boy::buyuk;
    auto* yeni = dugme(yazi, std::move(eylem), bicim);
    // The constructor turned this on; with it a focused button would answer Return.
    yeni->setAutoDefault(false);
    yeni->setAccessibleDescription(u"Boşluk tuşuyla basılır"_s);
    return yeni;
}

void returnIleBasilsin(QPushButton* dugme)
{
    new ReturnDinleyici(dugme);
}

QToolButton* simgeDugmesi(const QString& simgeAdi, const QString& ad, std::function<void()> eylem, Renk renk)
{
    auto* yeni = new QToolButton;
    yeni->setIcon(simge(simgeAdi, renk));
    yeni->setIconSize({16, 16});
    yeni->setFixedSize(28, 28);
    yeni->setAccessibleName(ad);
    yeni->setFocusPolicy(Qt::StrongFocus);
    ipucuVer(yeni, ad);
    if (eylem)
        QObject::connect(yeni, &QToolButton::clicked, yeni, std::move(eylem));
    return yeni;
}

QPushButton* suzgecDugmesi(const QString& yazi, bool secili, std::function<void(bool)> degisti)
{
    auto* yeni = new QPushButton(dugmeYazisi(yazi));
    yeni->setProperty("tur", u"suzgec"_s);
    yeni->setCheckable(true);
    yeni->setChecked(secili);
    yeni->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    const auto yaz = [yeni](bool acik) {
        yeni->setFont(yaziTipi(acik ? Yazi::aciklamaKalin : Yazi::aciklama));
    };
    // setChecked ran before the connection, so the first font is set here and degisti is not told
    // of the initial state.
    yaz(secili);
    QObject::connect(yeni, &QPushButton::toggled, yeni, [yaz, degisti = std::move(degisti)](bool acik) {
        yaz(acik);
        if (degisti)
            degisti(acik);
    });
    return yeni;
}

} // namespace kovenar::arayuz
