#include "Kovenar/Kabuk/AnaPencere.h"

#include "Kovenar/Kabuk/KenarCubugu.h"
#include "Kovenar/Kabuk/PencereSayfaciklari.h"
#include "Kovenar/Kabuk/SayfaIcerigi.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Pencere/Tepsi.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Sayfalar/Durum/OzelEkranlar.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Hesap/TurSecimiEkrani.h"
#include "Kovenar/Sayfalar/Sihirbaz/SihirbazEkrani.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDialog>
#include <QKeyEvent>
#include <QMenuBar>

namespace kovenar::arayuz {

namespace {

constexpr QSize enAzBoyut{1000, 720};

} // namespace

AnaPencere::AnaPencere(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , kenar_(new KenarCubugu(ortam))
    , yuva_(new QWidget)
    , sayfaAdi_(metin({}))
    , sayfaciklar_(new PencereSayfaciklari(ortam, this))
{
    setWindowTitle(u"Kovenar"_s);
    ekrandaTut(this, enAzBoyut);
    ortayaYerlestir(this, {1240, 820});
    yuva_->setLayout(dikey(0, {}));
    auto* govde = new QHBoxLayout;
    govde->setSpacing(0);
    govde->setContentsMargins({});
    govde->addWidget(kenar_);
    govde->addWidget(yuva_, 1);
    setCentralWidget(zemin(zeminRengi, govde));
    centralWidget()->installEventFilter(this);
    sayfaAdi_->setParent(this);
    sayfaAdi_->hide();
    kenar_->hide();
    komutlariKur();

    auto& model = ortam_.model;
    connect(&model, &UygulamaModeli::degisti, this, &AnaPencere::goster);
    connect(&model, &UygulamaModeli::kisiAyrildi, this, &AnaPencere::kisiAyrildi);
    hesapAboneligi_ = model.hesap.dinle([this] { hesapDegisti(); });
    hesapDegisti();
}

QWidget* AnaPencere::soruPenceresi()
{
    QWidget* belge = *ortam_.model.pinIstegi ? BelgeEditoruPenceresi::kartiIsteyen() : nullptr;
    return belge ? belge : this;
}

bool AnaPencere::sayfacikAcik() const
{
    const auto sayfaciklar = findChildren<QDialog*>(Qt::FindDirectChildrenOnly);
    return std::ranges::any_of(sayfaciklar, &QWidget::isVisible);
}

AnaPencere::Icerik AnaPencere::gereken() const
{
    using Tur = Icerik::Tur;
    const auto& model = ortam_.model;
    const auto& ozel = *model.ozelDurum;
    if (model.bilesenler->isEmpty())
        return {Tur::bos, {}, {}};
    if (ozel && ozel->tur != OzelDurum::Tur::baskaBilgisayardaEtkin)
        return {Tur::ozelDurum, ozel, {}};
    if (*model.sihirbazGorunur)
        return {Tur::sihirbaz, {}, {}};
    const Sayfa sayfa = *model.secilenSayfa;
    // The settings stay within reach of an account whose kind this version doesn't know.
    const bool tursuz = *model.hesap && !(*model.hesap)->hesapTuru && sayfa != Sayfa::ayarlar;
    return {tursuz ? Tur::turSecimi : Tur::sayfa, {}, sayfa};
}

void AnaPencere::goster()
{
    yetkileriIzle();
    const Icerik yeni = gereken();
    git_->setEnabled(yeni.sayfali());
    if (const auto sayfalar = ortam_.model.izinliSayfalar(); sayfalar != komutlar_) {
        komutlar_ = sayfalar;
        git_->clear();
        for (const Sayfa sayfa : sayfalar)
            git_->addAction(sayfaBilgisi(sayfa).baslik, this,
                            [this, sayfa] { ortam_.model.secilenSayfa.ata(sayfa); });
    }
    if (icerik_ == yeni || !isVisible())
        return;
    // A page that goes takes its sheet along, with what was typed there.
    if (icerik_ && icerik_->sayfali() && sayfacikAcik())
        return;
    // The keyboard stays where it can; what goes must not leave it to the next control.
    if (!yeni.sayfali() || !kenar_->isAncestorOf(focusWidget())) {
        centralWidget()->setFocus(Qt::OtherFocusReason);
        istenmedenGeldi_ = GirdiBekcisi::yazilanPencere();
    }
    icerigiBirak();
    icerik_ = yeni;
    setWindowTitle(yeni.sayfali() ? sayfaBilgisi(yeni.sayfa).baslik : u"Kovenar"_s);
    sayfaAdi_->setText(windowTitle());
    if (yeni.sayfali())
        haberVer(sayfaAdi_);
    kenar_->setVisible(yeni.sayfali());
    gosterilen_ = olustur(yeni);
    if (gosterilen_)
        yuva_->layout()->addWidget(gosterilen_);
    genisligePaylastir();
}

QWidget* AnaPencere::olustur(const Icerik& icerik) const
{
    switch (icerik.tur) {
    case Icerik::Tur::bos:
        break;
    case Icerik::Tur::ozelDurum:
        return ozelDurumEkrani(ortam_, *icerik.ozelDurum);
    case Icerik::Tur::sihirbaz:
        return new SihirbazEkrani(ortam_);
    case Icerik::Tur::sayfa:
        return new SayfaIcerigi(ortam_, icerik.sayfa);
    case Icerik::Tur::turSecimi: {
        auto* secim = new TurSecimiEkrani(ortam_);
        secim->setMaximumWidth(560);
        return new KaydirmaAlani(kutu(kenarli(
            {32, 40, 32, 40}, dikey(0, {esnek(), yatay(0, {esnek(), pay(secim, 1000), esnek()}), esnek()}))));
    }
    }
    return nullptr;
}

void AnaPencere::icerigiBirak()
{
    icerik_.reset();
    if (!gosterilen_)
        return;
    yuva_->layout()->removeWidget(gosterilen_);
    gosterilen_->hide();
    // The change may come from a button inside.
    gosterilen_->deleteLater();
    gosterilen_ = nullptr;
}

void AnaPencere::hesapDegisti()
{
    const auto& hesap = *ortam_.model.hesap;
    ortam_.kaynakDeposu.hesapAyarla(hesap ? hesap->kaynakBaglami() : KaynakHesapBaglami());
}

// Nothing of one person may show to the next. The page goes first: it uses the models.
void AnaPencere::kisiAyrildi()
{
    AvukatDosyaOnbellegi::paylasilan().temizle();
    // At once: what it finishes would come up on the next one's screen.
    ortam_.modeller.al<GorevKapsami>().birak();
    auto modeller = ortam_.modeller.birak();
    if (gosterilen_)
        connect(gosterilen_, &QObject::destroyed, this, [modeller] {});
    icerigiBirak();
}

void AnaPencere::yetkileriIzle()
{
    // Before the agent has said who is signed in, nobody is: that must not count as "no grants".
    const auto& model = ortam_.model;
    if (model.bilesenler->isEmpty() ||
        model.bilesenDurumu(Bilesen::hesap).durum == BaglantiDurumu::baglaniyor)
        return;
    const auto& hesap = *model.hesap;
    const bool izlenir = hesap && ortam_.kaynakDeposu.hesap().uyapVar();
    ortam_.ortakYetkiRozeti.izle(izlenir ? std::optional(hesap->kullaniciId) : std::nullopt);
}

void AnaPencere::cikmayiIste()
{
    // What was typed in a sheet would be gone: it stays, as when its window is closed.
    const auto pencereler = QApplication::topLevelWidgets();
    const auto acik = std::ranges::find_if(
        pencereler, [](auto* p) { return p->isVisible() && qobject_cast<SayfaPenceresi*>(p); });
    if (acik == pencereler.end())
        Q_EMIT cikisIstendi();
    else
        pencereyiGetir(*acik, Gelis::istendi);
}

void AnaPencere::komutlariKur()
{
    auto* kovenar = menuBar()->addMenu(u"&Kovenar"_s);
    auto* cik = kovenar->addAction(u"Kovenar'dan çık"_s, this, &AnaPencere::cikmayiIste);
    // Plain window managers have no key of their own for it.
    cik->setShortcut(Qt::CTRL | Qt::Key_Q);
    // From a document's window too.
    cik->setShortcutContext(Qt::ApplicationShortcut);
    git_ = menuBar()->addMenu(u"&Git"_s);
    git_->setEnabled(false);
}

void AnaPencere::genisligePaylastir()
{
    const int sayfaEni = gosterilen_ ? gosterilen_->minimumSizeHint().width() : 0;
    kenar_->darAyarla(width() < KenarCubugu::genislik + sayfaEni);
}

bool AnaPencere::event(QEvent* olay)
{
    // Otherwise the focus goes to the first control when a sheet closes, and the next Return presses that.
    if (olay->type() == QEvent::WindowActivate && !focusWidget())
        centralWidget()->setFocus(Qt::ActiveWindowFocusReason);
    // A page may need more room than it did before, for instance after signing in.
    if (olay->type() == QEvent::LayoutRequest)
        genisligePaylastir();
    if (olay->type() == QEvent::WindowUnblocked) {
        const auto kapandi = [this] {
            goster();
            if (!sayfacikAcik())
                Q_EMIT sayfacikKapandi();
        };
        QMetaObject::invokeMethod(this, kapandi, Qt::QueuedConnection);
    }
    return QMainWindow::event(olay);
}

// The rest of a password must press nothing on a page that has taken the field's place.
bool AnaPencere::eventFilter(QObject*, QEvent* olay)
{
    if (olay->type() == QEvent::FocusOut)
        istenmedenGeldi_ = false;
    if (!istenmedenGeldi_ || olay->type() != QEvent::KeyPress)
        return false;
    const int tus = static_cast<QKeyEvent*>(olay)->key();
    return tus != Qt::Key_Tab && tus != Qt::Key_Backtab;
}

void AnaPencere::closeEvent(QCloseEvent* olay)
{
    if (cikiyor_) {
        olay->accept();
        return;
    }
    olay->ignore();
    // Without a tray a hidden window looks like a program that has ended.
    if (tepsiVar())
        hide();
    else
        showMinimized();
}

void AnaPencere::showEvent(QShowEvent* olay)
{
    QMainWindow::showEvent(olay);
    goster();
    // A prompt comes after its window.
    QMetaObject::invokeMethod(sayfaciklar_, &PencereSayfaciklari::denetle, Qt::QueuedConnection);
}

void AnaPencere::hideEvent(QHideEvent* olay)
{
    QMainWindow::hideEvent(olay);
    // Minimising is the window system's doing, and keeps the page.
    if (!olay->spontaneous())
        icerigiBirak();
}

void AnaPencere::resizeEvent(QResizeEvent* olay)
{
    QMainWindow::resizeEvent(olay);
    genisligePaylastir();
}

} // namespace kovenar::arayuz
