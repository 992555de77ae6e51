/*
 * Lists the user's calendars as tick boxes, with an editor below them for adding or changing one.
 * A tick goes to the model, whose degisti signal calls goster, and that hands the current list and
 * a way to build its rows to satirlar_. The holidays' box stands outside satirlar_, so it is made
 * once and takes its state from the model only then.
 */
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimListesiBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimDuzenleyici.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QStyleOptionButton>
#include <QStylePainter>

namespace kovenar::arayuz {

namespace {

// A tick box with the calendar's colour before a name that may be cut short.
class TakvimKutucugu : public QCheckBox
{
public:
    TakvimKutucugu(QString ad, QString renk, bool secili)
        : ad_(std::move(ad))
        , renk_(std::move(renk))
    {
        setChecked(secili);
        setAccessibleName(ad_ + u" görünsün"_s);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        setFixedHeight(28);
        ipucuVer(this, ad_);
    }

protected:
    // The whole row takes the click. The name is painted by hand and never given to QCheckBox as
    // its text, so the usual hit area would leave it out.
    bool hitButton(const QPoint& yer) const override { return rect().contains(yer); }
    void paintEvent(QPaintEvent*) override
    {
        QStylePainter ressam(this);
        QStyleOptionButton kutucuk;
        initStyleOption(&kutucuk);
        ressam.drawControl(QStyle::CE_CheckBox, kutucuk);
        ressam.setRenderHint(QPainter::Antialiasing);
        // With a height of 28 the square starts at 28 / 2 - 5 = 9 and is 10 high, which leaves 9
        // above and below. It ends at x = 36, and the name begins at 43.
        dolguCiz(ressam, QRect(26, height() / 2 - 5, 10, 10), hexNoktaRengi(renk_), 2);
        satirCiz(ressam, rect().adjusted(43, 0, 0, 0), ad_, yaziTipi(Yazi::aciklama), metinRengi);
    }

private:
    QString ad_, renk_;
};

} // namespace

TakvimListesiBolumu::TakvimListesiBolumu(TakvimModeli& model)
    : model_(model)
    , satirlar_(new Bolge)
    , duzenleyici_(new TakvimDuzenleyici(model))
{
    auto* ekleyen = simgeDugmesi(u"plus"_s, u"Takvim ekle"_s,
                                 [this] { duzenleyici_->yeniTakvim(model_.takvimler().deger()->size()); });
    auto* tatil =
        new TakvimKutucugu(u"Tatiller ve adli tatil"_s, TakvimModeli::notrRenk, model.tatilGoster());
    tatil->setAccessibleName(u"Tatiller görünsün"_s);
    connect(tatil, &QCheckBox::toggled, &model, &TakvimModeli::tatilGosterAyarla);
    setLayout(
        dikey(4, {yatay(0, {pay(etiketMetni(u"Takvimler"_s)), ekleyen}), satirlar_, tatil, duzenleyici_}));
    connect(duzenleyici_, &TakvimDuzenleyici::odagiBirakti, ekleyen, qOverload<>(&QWidget::setFocus));
    connect(&model, &TakvimModeli::degisti, this, &TakvimListesiBolumu::goster);
    goster();
}

QLayout* TakvimListesiBolumu::satir(const Takvim& takvim)
{
    auto* kutucuk = new TakvimKutucugu(takvim.ad, takvim.renk, takvim.gorunur);
    // Connected once the box has its state, so building a row flips nothing. The new state isn't
    // passed on, because the model flips the wish it holds.
    connect(kutucuk, &QCheckBox::toggled, this, [this, id = takvim.id] { model_.gorunurlukDegistir(id); });
    auto* duzenle =
        simgeDugmesi(u"pencil"_s, u"Düzenle"_s, [this, takvim] { duzenleyici_->duzenle(takvim); });
    duzenle->setAccessibleName(takvim.ad + u" düzenle"_s);
    return yatay(4, {pay(kutucuk), duzenle});
}

void TakvimListesiBolumu::goster()
{
    const auto* takvimler = model_.takvimler().deger();
    if (!takvimler)
        return;
    satirlar_->goster(*takvimler, [&] {
        QList<Oge> satirlar;
        for (const Takvim& takvim : *takvimler)
            satirlar.append(satir(takvim));
        return dikey(4, satirlar);
    });
}

} // namespace kovenar::arayuz
