/*
 * Draws the calendar page from its model and turns keys into model calls. Each degisti signal runs
 * goster, which compares the model with the members that remember what is on the screen and
 * rebuilds only the parts that differ. The body passes from loading or an error to the full
 * layout, and the strip, the view, the event window and the message are brought up to date after
 * that. User actions change the model alone and come back through the same signal.
 */
#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Takvim/BildirimKapsulu.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikPenceresi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimAyGorunumu.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimListeGorunumu.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimZamanIzgarasi.h"
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimKenarCubugu.h"
#include "Kovenar/Sayfalar/Takvim/Ust/TakvimUstCubugu.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QKeyEvent>

namespace kovenar::arayuz {

namespace {

// With the application's sidebar as a rail it fits the narrowest window.
constexpr int enDarSayfa = 950;

} // namespace

TakvimEkrani::TakvimEkrani(const ArayuzOrtami& ortam)
    : model_(ortam.panelServisleri, ortam.tercihler, ortam.modeller.al<TakvimBellegi>(), ortam.saat)
    , govde_(new Bolge)
    , bildirim_(new BildirimKapsulu(this))
{
    govde_->setMinimumWidth(enDarSayfa);
    setLayout(dikey(0, {pay(govde_)}));
    connect(&model_, &TakvimModeli::degisti, this, &TakvimEkrani::goster);
    // The server can be asked again.
    const auto baglilar = [&uygulama = ortam.model] {
        const auto bagli = [&](Bilesen b) {
            return uygulama.bilesenDurumu(b).durum == BaglantiDurumu::bagli;
        };
        return int(bagli(Bilesen::hesap)) + int(bagli(Bilesen::rele));
    };
    // Only a rise in the number of connected parts asks again, and only after a failure. From 1 to
    // 2 reloads a failed page; from 2 to 1 is merely remembered in onceki.
    connect(&ortam.model, &UygulamaModeli::degisti, this, [this, baglilar, onceki = baglilar()]() mutable {
        const int once = std::exchange(onceki, baglilar());
        if (once < onceki && model_.basarisiz())
            model_.baslat();
    });
    model_.baslat();
    // With calendars already in the memory, baslat sends no signal of its own before loading, so
    // the first drawing is asked for here.
    goster();
}

TakvimEkrani::~TakvimEkrani()
{
    // Its parts use the model, which would go before them.
    delete govde_;
}

void TakvimEkrani::goster()
{
    const auto& takvimler = model_.takvimler();
    // durum_ starts empty, so the first call builds something. The model never goes back once it
    // has a list, so takvimDuzeni runs once, and gorunum_ and gorunumTuru_ rely on that.
    if (std::exchange(durum_, takvimler.durum()) != takvimler.durum()) {
        QWidget* icerik = nullptr;
        if (takvimler.deger())
            icerik = takvimDuzeni();
        else if (takvimler.durum() == Yukleme<QList<Takvim>>::Durum::hata)
            icerik = ekranGovdesi(920, {sayfaBasligi(u"Panel"_s, u"Takvim"_s),
                                        panelHataGorunumu(takvimler.ileti(), [this] { model_.baslat(); })});
        else
            icerik = panelYukleniyor(u"Takvim yükleniyor…"_s);
        govde_->goster(dikey(0, {pay(icerik)}));
    }
    // The members used below are null until takvimDuzeni has run.
    if (!takvimler.deger())
        return;
    seridiGoster();
    gorunumuGoster();
    pencereyiGoster();
    bildirim_->goster(model_.bildirim().value_or(QString()));
}

QWidget* TakvimEkrani::takvimDuzeni()
{
    auto* sutun = dikey(0, {});
    auto* sag = zemin(kartRengi, sutun);
    serit_ = new Bolge;
    gorunumYuvasi_ = dikey(0, {});
    sutun->addWidget(new TakvimUstCubugu(model_, sag));
    sutun->addWidget(serit_);
    sutun->addWidget(ayirici());
    sutun->addLayout(gorunumYuvasi_, 1);
    // Hidden by hand, because seridiGoster returns early while there is neither an error nor a gap
    // to tell of.
    serit_->hide();
    return kutu(yatay(0, {takvimKenarCubugu(model_), dikAyirici(), pay(sag)}));
}

// What went wrong, and what is missing all the same.
void TakvimEkrani::seridiGoster()
{
    if (hata_ == model_.hata() && eksikler_ == model_.eksikler())
        return;
    hata_ = model_.hata();
    eksikler_ = model_.eksikler();
    QList<Oge> satirlar;
    if (hata_)
        satirlar.append(yatay(
            12, {pay(notKutusu(NotKutusu::Tur::hata, *hata_)),
                 dugme(u"Tekrar dene"_s, [this] { model_.yenidenDene(); }, {.tur = DugmeTuru::baglanti})}));
    if (!eksikler_.isEmpty())
        satirlar.append(notKutusu(NotKutusu::Tur::uyari, eksikler_));
    serit_->setVisible(!satirlar.isEmpty());
    serit_->goster(kenarli({16, 0, 16, 10}, dikey(8, satirlar)));
}

QWidget* TakvimEkrani::gorunumYap()
{
    if (model_.gorunum() == TakvimGorunumu::ay)
        return new KaydirmaAlani(new TakvimAyGorunumu(model_));
    if (model_.gorunum() == TakvimGorunumu::liste)
        return new KaydirmaAlani(new TakvimListeGorunumu(model_));
    return new TakvimZamanIzgarasi(model_);
}

void TakvimEkrani::gorunumuGoster()
{
    // Day and week share a view, which keeps its hour between them.
    const auto tur = model_.gorunum() == TakvimGorunumu::gun ? TakvimGorunumu::hafta : model_.gorunum();
    if (std::exchange(gorunumTuru_, tur) == tur)
        return;
    QWidget* eski = std::exchange(gorunum_, gorunumYap());
    const QWidget* odaktaki = window()->focusWidget();
    // Read before the old view is hidden, since Qt takes the focus from a widget that hides. A
    // focused control outside the old view, such as a button in the side column, keeps it.
    const bool odakAlir = !odaktaki || !odaktaki->focusPolicy() || (eski && eski->isAncestorOf(odaktaki));
    gorunumYuvasi_->addWidget(gorunum_);
    // Every view must hold at least one TakvimYuzeyi, or constLast has nothing to give.
    if (odakAlir)
        gorunum_->findChildren<TakvimYuzeyi*>().constLast()->setFocus();
    if (!eski)
        return;
    // The change may have been started from inside the old view, so it is deleted later and takes
    // no input until then.
    eski->hide();
    eski->setEnabled(false);
    eski->deleteLater();
}

void TakvimEkrani::pencereyiGoster()
{
    if (acilis_ == model_.pencere())
        return;
    acilis_ = model_.pencere();
    pencere_.reset();
    if (!acilis_)
        return;
    auto* pencere = new EtkinlikPenceresi(this, model_.servisler(), *acilis_, *model_.takvimler().deger());
    pencere_.emplace(pencere);
    connect(pencere, &EtkinlikPenceresi::degisti, &model_, &TakvimModeli::pencereyiKapat);
    connect(&pencere->model(), &EtkinlikModeli::eklenmisOlabilir, &model_, &TakvimModeli::yenidenDene);
    connect(pencere, &QDialog::rejected, &model_, [this, pencere] {
        // A request whose answer was lost may have changed the calendar all the same.
        if (!pencere->model().hata().isEmpty())
            model_.yenidenDene();
        // Comes last: the signal it sends brings pencereyiGoster back, which lets go of the window
        // read above.
        model_.pencereAc(std::nullopt);
    });
    pencere->open();
}

bool TakvimEkrani::kisayoluIsle(const QString& harf)
{
    // In the order of the views.
    const auto gorunum = QStringList{u"g"_s, u"h"_s, u"a"_s, u"l"_s}.indexOf(harf);
    // The index is cast straight to the enum, so the letters must keep its order.
    if (gorunum >= 0)
        model_.gorunumSec(TakvimGorunumu(gorunum));
    else if (harf == u"t")
        model_.buguneGit();
    else if (harf == u"n") {
        // Its title may be typed at once.
        GirdiBekcisi::harfKomuttu();
        model_.pencereAc(YeniEtkinlik{model_.odak()});
    } else {
        return false;
    }
    return true;
}

// A key reaches the window only when nothing has used it, so text fields keep their letters.
bool TakvimEkrani::eventFilter(QObject*, QEvent* olay)
{
    if (olay->type() == QEvent::WindowActivate)
        model_.geriDonuldu();
    if (olay->type() != QEvent::KeyPress || !isVisible() || !gorunum_ || model_.pencere())
        return false;
    const auto* tus = static_cast<QKeyEvent*>(olay);
    // A held key acts once. Shift is allowed, as the text is made lower case: both t and T go to
    // today.
    return !tus->isAutoRepeat() &&
           !(tus->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier)) &&
           kisayoluIsle(trKucuk(tus->text()));
}

void TakvimEkrani::showEvent(QShowEvent*)
{
    // The top window is known only once the page stands in it. Showing the page again adds no
    // second filter, because Qt keeps one for each object.
    window()->installEventFilter(this);
}

void TakvimEkrani::resizeEvent(QResizeEvent*)
{
    // It is a child of the page but in no layout, so it must be placed again here.
    bildirim_->yerlestir();
}

} // namespace kovenar::arayuz
