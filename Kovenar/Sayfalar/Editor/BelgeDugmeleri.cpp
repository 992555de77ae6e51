/*
 * Builds the row of buttons for a document and keeps it in step with the model. Clicks start the
 * model's tasks, except for sending, which is handed in by the owner. goster derives visibility
 * and enabling from the model and katli_, and runs on each degisti and after katla. The folded
 * menu has no actions of its own: it clicks the hidden buttons, whose text and enabled state it
 * copies.
 */
#include "Kovenar/Sayfalar/Editor/BelgeDugmeleri.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"

#include <QMenu>

namespace kovenar::arayuz {

namespace {

Dugme* belgeDugmesi(const QString& yazi, const DugmeBicimi& bicim, const QString& ipucu,
                    std::function<void()> eylem)
{
    auto* yeni = dugme(yazi, std::move(eylem), bicim);
    ipucuVer(yeni, ipucu);
    // Typing goes on in the page after a click.
    yeni->setFocusPolicy(Qt::TabFocus);
    return yeni;
}

} // namespace

BelgeDugmeleri::BelgeDugmeleri(BelgeEditoruModeli& model, std::function<void()> gonder)
    : model_(model)
{
    farkli_ = belgeDugmesi(u"Farklı kaydet…"_s, {.tur = DugmeTuru::yalin},
                           u"Belgeyi başka bir ada ya da klasöre .udf olarak kaydeder"_s,
                           [this] { model_.baslat(model_.farkliKaydet()); });
    imzala_ = belgeDugmesi(u"İmzala"_s, {.tur = DugmeTuru::yalin, .simge = u"signature"_s},
                           u"Belgeyi e-imzanızla imzalayıp imzalı .udf olarak kaydeder (PIN Kovenar "
                           u"penceresinde sorulur). UYAP'a gönderilmez."_s,
                           [this] { model_.baslat(model_.imzala()); });
    gonder_ = belgeDugmesi(u"UYAP'a gönder"_s, {.tur = DugmeTuru::yalin, .simge = u"arrow.up.doc"_s},
                           u"Belgeyi e-imzanızla imzalayıp seçtiğiniz UYAP dosyasına evrak olarak gönderir; "
                           u"iş emri numarasını gösterir."_s,
                           std::move(gonder));
    kaydet_ = belgeDugmesi(u"Kaydet"_s, {.simge = u"square.and.arrow.down"_s},
                           u"Değişiklikler kendiliğinden kaydedilir (Ctrl+S)"_s,
                           [this] { model_.baslat(model_.kaydet(false)); });
    imzalaniyor_ = kutu(kenarli({8, 0, 8, 0}, yatay(6, {bekleme(14), aciklama(u"İmzalanıyor…"_s)->sarma()})));
    menu_ = menuDugmesi();
    setLayout(yatay(6, {farkli_, imzala_, imzalaniyor_, gonder_, menu_, kaydet_}));
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    connect(&model, &BelgeEditoruModeli::degisti, this, &BelgeDugmeleri::goster);
    // No signal has come yet, so the first state is set by hand.
    goster();
}

QWidget* BelgeDugmeleri::menuDugmesi()
{
    auto* yeni = simgeDugmesi(u"ellipsis"_s, u"Diğer işlemler"_s);
    auto* menu = new QMenu(yeni);
    // Filled anew at each opening, so that texts and enabled states are those of the moment.
    connect(menu, &QMenu::aboutToShow, this, [this, menu] {
        menu->clear();
        // Sending needs gonderilir() and saving elsewhere yerelMi(), as in goster; signing has no
        // condition. Hidden buttons stay enabled, so click() still works on them.
        for (Dugme* asil : {farkli_, imzala_, gonder_})
            if (asil == gonder_ ? model_.gonderilir() : asil == imzala_ || model_.yerelMi())
                menu->addAction(asil->text(), asil, &Dugme::click)->setEnabled(asil->isEnabled());
    });
    yeni->setMenu(menu);
    yeni->setPopupMode(QToolButton::InstantPopup);
    yeni->setFocusPolicy(Qt::TabFocus);
    return yeni;
}

void BelgeDugmeleri::katla(bool katli)
{
    katli_ = katli;
    // A hidden button can't take the focus, so the menu stands in for it while folded.
    setFocusProxy(katli ? menu_ : imzala_);
    goster();
}

void BelgeDugmeleri::goster()
{
    farkli_->setVisible(!katli_ && model_.yerelMi());
    imzala_->setVisible(!katli_ && !model_.imzalaniyor());
    // Shown when folded, too, where the sign button can't tell that signing is going on.
    imzalaniyor_->setVisible(model_.imzalaniyor());
    gonder_->setVisible(!katli_ && model_.gonderilir());
    menu_->setVisible(katli_);
    imzala_->setEnabled(!model_.imzalaniyor());
    gonder_->setEnabled(!model_.imzalaniyor());
    // No second save can be clicked while one is on its way.
    kaydet_->setEnabled(model_.kaydedilir() &&
                        model_.kayit() != BelgeEditoruModeli::KayitDurumu::kaydediliyor);
}

} // namespace kovenar::arayuz
