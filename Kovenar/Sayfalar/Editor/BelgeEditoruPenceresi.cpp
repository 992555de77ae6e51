/*
 * Opens, places and closes the editor windows for drafts, files, signed files and recovered texts,
 * and keeps at most one window for a file or a draft that is already open. The static functions
 * look through the open windows first and create a new one when none fits; each window then owns
 * its model and deletes itself in the end. Whatever arrives unasked comes forward by
 * kendiligindenAc, which holds back while a PIN, a password or a text is being typed. A close
 * request runs through kapatmayiDene, which waits for saving, asks if need be and ends in kapat or
 * in kapanisBitti(false). Coroutines compare the account again after waiting, because another
 * person may have signed in meanwhile.
 */
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"

#include "Kovenar/Kit/Denetim/Alanlar.h"
#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Sayfalar/Belge/DiskIsi.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "Kovenar/Sayfalar/Editor/BelgeDugmeleri.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoru.h"
#include "Kovenar/Sayfalar/Editor/EditorSorulari.h"
#include "Kovenar/Sayfalar/Editor/OncekiHaller.h"
#include "Kovenar/Sayfalar/Editor/TaslakGonderimi.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"
#include "Kovenar/Sayfalar/Taslak/UdfGonderPenceresi.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <QApplication>
#include <QBoxLayout>
#include <QCloseEvent>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QPointer>
#include <QScreen>
#include <QShortcut>

namespace kovenar::arayuz {

using namespace uyap;
using Kayit = BelgeEditoruModeli::KayitDurumu;

namespace {

// The preference under which kapat stores the geometry and yerlestir finds it again.
const QString yerAnahtari = u"KovenarBelgeEditoru"_s;
// Offset of a new window from the one opened before it, so that both title bars stay in view.
constexpr QPoint basamak{24, 24};
// Pixels by which a restored window may reach below the usable screen before it is centred again.
constexpr int enCokAltta = 16;
// A server that takes longer must not hold a window, or the program's end.
constexpr qint64 kapanisKaydiMs = 10'000;
// Pause between two looks at the file by dosyayiIzle.
constexpr qint64 dosyaBakisiMs = 10'000;
// How long pinDegisti waits for a new PIN question before the text gets the keyboard back.
constexpr int pinSonrasiMs = 50;
constexpr int yenidenBakmaMs = 300;

// One counter for two orders: a window draws a number when it is created (sira_) and a new one at
// each activation (etkinlik_). A larger number is the later event.
quint64 sonSira = 0;

// Throws std::system_error.
OkunanUdf okunan(const QString& yol)
{
    return {UdfDosyasi::oku(yol), UdfDosyasi::gercekYol(yol)};
}

} // namespace

// The view and the recovery copy hold on to *model_, so the class must declare model_ before them.
// Nobody has to keep the pointer to a new window: it goes by deleteLater in kapat, or together
// with the application model.
BelgeEditoruPenceresi::BelgeEditoruPenceresi(const ArayuzOrtami& ortam,
                                             std::unique_ptr<BelgeEditoruModeli> model, Gelis gelis)
    : ortam_(ortam)
    , model_(std::move(model))
    , gorunum_(std::make_unique<BelgeEditoru>(ortam, *model_))
    , kurtarma_(ortam, *model_)
    , kullaniciId_(ortam.model.kullaniciId())
    , hesapIzi_(ortam.model.hesap.dinle([this] { hesapDegisti(); }))
    , pinIzi_(ortam.model.pinIstegi.dinle([this] { pinDegisti(); }))
    , sira_(++sonSira)
{
    model_->yerSor = [this](QString baslik, QString oneri) { return udfKayitYeriSor(this, baslik, oneri); };
    model_->eksikSor = [this](const QStringList& yitenler) {
        return onayAl(this,
                      u"Kovenar bu dosyadaki şunları saklayamıyor: %1. İmzalanan ve gönderilen belgede "
                      u"bunlar yer almaz."_s.arg(yitenler.join(u", "_s)),
                      u"Devam et"_s);
    };
    // The window itself doesn't count as another one. oneGetir returns its window, so the result
    // is true exactly when a different one has the file.
    model_->baskasindaAcik = [this](const QString& gercekYol) {
        auto* diger = dosyaninPenceresi(gercekYol);
        return diger && diger != this && diger->oneGetir();
    };
    // Compares with the owner of this window, which stays the same when somebody else signs in.
    model_->sahibindeMi = [this] { return kullaniciId_ == ortam_.model.kullaniciId(); };
    setLayout(dikey(0, {pay(gorunum_.get())}));
    // The shortcut goes through closeEvent, and so through the same questions as the button in the
    // frame.
    connect(new QShortcut(QKeySequence::Close, this), &QShortcut::activated, this, &QWidget::close);
    connect(model_.get(), &BelgeEditoruModeli::degisti, this, &BelgeEditoruPenceresi::basligiGoster);
    connect(model_.get(), &BelgeEditoruModeli::degisti, this, &BelgeEditoruPenceresi::imzaDegisti);
    // A finished save can be what a window of an absent owner was waiting for, so the account is
    // checked after model changes too. Queued, because hesapDegisti may close the window or alter
    // the model, which must not happen inside the model's own signal.
    connect(model_.get(), &BelgeEditoruModeli::degisti, this, &BelgeEditoruPenceresi::hesapDegisti,
            Qt::QueuedConnection);
    connect(model_.get(), &BelgeEditoruModeli::metniGitti, this, &BelgeEditoruPenceresi::oncekiniSakla);
    // Deleted at once, not by deleteLater: the window must not go on using an application model
    // that is gone.
    connect(&ortam.model, &QObject::destroyed, this, [this] { delete this; });
    basligiGoster();
    yerlestir();
    gorunum_->setFocus();
    // What the user asked for comes forward immediately; anything else has to find a moment when
    // nothing is being typed.
    gelis == Gelis::istendi ? void(oneGetir()) : kendiligindenAc(gelis);
    izleme_.degistir(dosyayiIzle());
}

// Asks Qt for the windows instead of keeping a list. A closed one exists until its deferred
// deletion, hence the test of kapandi_. Qt promises no order, so they are sorted by creation, and
// the last is the newest; yerlestir and tumunuKapat rely on that.
QList<BelgeEditoruPenceresi*> BelgeEditoruPenceresi::acikPencereler()
{
    QList<BelgeEditoruPenceresi*> sonuc;
    for (QWidget* aday : QApplication::topLevelWidgets())
        if (auto* pencere = qobject_cast<BelgeEditoruPenceresi*>(aday); pencere && !pencere->kapandi_)
            sonuc.append(pencere);
    std::ranges::sort(sonuc, {}, &BelgeEditoruPenceresi::sira_);
    return sonuc;
}

// Of several windows that wait for the card, the one activated last is meant: with etkinlik_ 5 and
// 9 it is the one with 9. Null when none waits.
BelgeEditoruPenceresi* BelgeEditoruPenceresi::kartiIsteyen()
{
    auto bekleyenler = acikPencereler();
    bekleyenler.removeIf([](const auto* pencere) { return !pencere->kartBekler(); });
    const auto isteyen = std::ranges::max_element(bekleyenler, {}, &BelgeEditoruPenceresi::etkinlik_);
    return isteyen == bekleyenler.end() ? nullptr : *isteyen;
}

// Compares with dosya(), which for the copy of a signed file is that signed file. So belgeAc finds
// the window of a signed file as well.
BelgeEditoruPenceresi* BelgeEditoruPenceresi::dosyaninPenceresi(const QString& gercekYol)
{
    for (auto* pencere : acikPencereler())
        if (pencere->model_->dosya().ayniMi(gercekYol))
            return pencere;
    return nullptr;
}

BelgeEditoruPenceresi* BelgeEditoruPenceresi::taslaginPenceresi(const QString& id)
{
    for (auto* pencere : acikPencereler())
        if (const auto& taslak = pencere->model_->taslak(); taslak && taslak->id == id)
            return pencere;
    return nullptr;
}

// Without `yol` no open window is looked for, so recovered texts and preview copies get a new
// window each time. If the file is already open, `belge` and `gelis` are dropped, and that window
// looks at the file itself.
BelgeEditoruPenceresi* BelgeEditoruPenceresi::dosyaAc(const ArayuzOrtami& ortam, const UdfBelge& belge,
                                                      const std::optional<QString>& yol,
                                                      const QString& baslik, const OkunanUdf& okunan,
                                                      Gelis gelis)
{
    if (auto* acik = yol ? dosyaninPenceresi(okunan.gercekYol) : nullptr)
        return acik->yenidenAc();
    return new BelgeEditoruPenceresi(
        ortam, std::make_unique<BelgeEditoruModeli>(ortam, belge, yol, baslik, okunan), gelis);
}

// For signed files: the window gets an editable copy, and what is changed there goes to a new
// file.
BelgeEditoruPenceresi* BelgeEditoruPenceresi::belgeAc(const ArayuzOrtami& ortam, const UdfBelge& belge,
                                                      const QString& yol, const OkunanUdf& okunan,
                                                      Gelis gelis)
{
    if (auto* acik = dosyaninPenceresi(okunan.gercekYol))
        return acik->yenidenAc();
    return new BelgeEditoruPenceresi(
        ortam, BelgeEditoruModeli::duzenlenebilirKopya(ortam, belge, yol, okunan), gelis);
}

BelgeEditoruPenceresi* BelgeEditoruPenceresi::taslakAc(const ArayuzOrtami& ortam, const Taslak& taslak,
                                                       BelgeEditoruModeli::TaslakBildirimi bildir)
{
    // It was on its way from the server, and she may type elsewhere by now.
    const bool bekliyor = kullanimdaMi(QApplication::activeWindow()) && !GirdiBekcisi::yazilanPencere();
    // Counts as asked for only if one of our windows is active and nobody is typing in it.
    const Gelis gelis = bekliyor ? Gelis::istendi : Gelis::beklenen;
    // An open window keeps its own version of the draft; the one passed here is not loaded into
    // it.
    if (auto* acik = taslaginPenceresi(taslak.id))
        return acik->oneGetir(gelis);
    return new BelgeEditoruPenceresi(
        ortam, std::make_unique<BelgeEditoruModeli>(ortam, taslak, std::move(bildir)), gelis);
}

// For a draft that comes unasked. If it is open already, nothing happens, and its window isn't
// brought forward either.
void BelgeEditoruPenceresi::taslakGeldi(const ArayuzOrtami& ortam, const Taslak& taslak,
                                        BelgeEditoruModeli::TaslakBildirimi bildir)
{
    if (!taslaginPenceresi(taslak.id))
        new BelgeEditoruPenceresi(ortam,
                                  std::make_unique<BelgeEditoruModeli>(ortam, taslak, std::move(bildir)),
                                  Gelis::kendiliginden);
}

// Takes `ortam` by value because the coroutine's frame must own it across the waits; `okuyucu` is
// a reference and has to outlive the reading.
Gorev<void> BelgeEditoruPenceresi::kurtarilanlariAc(ArayuzOrtami ortam, QThreadPool& okuyucu)
{
    const QString kullaniciId = ortam.model.kullaniciId();
    YerelUdfBelgeleri::paylasilan(ortam).sahipAyarla(kullaniciId);
    // Copies that belong to open windows are named here, so that they aren't taken for leftovers
    // and opened twice.
    QStringList tutulanlar;
    for (const auto* acik : acikPencereler())
        tutulanlar.append(acik->kurtarma_.dosyaAdi());
    const auto kalanlar = co_await KurtarmaKopyasi::kalanlar(ortam, tutulanlar, okuyucu);
    // These texts belong to the account that was there at the start; another one must not see
    // them.
    if (ortam.model.kullaniciId() != kullaniciId)
        co_return;
    for (const auto& kalan : kalanlar) {
        // Behind the main window, which has just opened, nobody would find it.
        auto* pencere = dosyaAc(ortam, kalan.belge, std::nullopt, kalan.baslik, {}, Gelis::beklenen);
        // The new window takes over the copy that it was opened from, instead of leaving it behind
        // as a leftover.
        pencere->kurtarma_.devral(kalan);
        pencere->model_->bildirimAyarla(
            u"Kaydedilmeden kapanan bu belge kurtarıldı."_s +
            (kalan.gonderimDenendi
                 ? u" Göndermiş olabilirsiniz; yeniden göndermeden önce UYAP'tan kontrol edin."_s
                 : QString()));
    }
    co_await birakilanlariAc(ortam);
}

// Files that hold all that their windows hold. Drafts, texts without a place and signed files that
// have no copy of their own yet have no yol() and are left out, as is a file whose window still
// needs its recovery copy.
QStringList BelgeEditoruPenceresi::kayitliDosyalar()
{
    QStringList yollar;
    for (const auto* pencere : acikPencereler()) {
        if (pencere->model_->yol() && !pencere->kurtarma_.gerekli())
            yollar.append(*pencere->model_->yol());
    }
    return yollar;
}

Gorev<void> BelgeEditoruPenceresi::birakilanlariAc(ArayuzOrtami ortam)
{
    const QString kullaniciId = ortam.model.kullaniciId();
    auto& belgeler = YerelUdfBelgeleri::paylasilan(ortam);
    const auto yollar = co_await belgeler.geriGetir(ortam);
    if (!yollar)
        co_return;
    // A file that can't be read leaves `udf` empty and doesn't stop the others. One that is open
    // by now is skipped without being brought forward.
    for (const QString& yol : *yollar) {
        OkunanUdf udf;
        try {
            udf = co_await diskte([yol] { return okunan(yol); });
        } catch (const std::system_error&) {
        }
        // Checked after every read, since the account may change during any of them.
        if (ortam.model.kullaniciId() != kullaniciId)
            co_return;
        const auto belge =
            dosyaninPenceresi(udf.gercekYol) ? std::nullopt : UdfBelgeOkuyucu::okuUdf(udf.veri);
        if (belge)
            dosyaAc(ortam, *belge, yol, {}, udf, Gelis::beklenen);
    }
    // Reached only when the whole list has been gone through; a change of account returns before
    // it.
    belgeler.geriGeldi(ortam);
}

BelgeEditoruPenceresi* BelgeEditoruPenceresi::oneGetir(Gelis gelis)
{
    // It came by itself, with no focus in its text.
    if (gelis == Gelis::istendi)
        metneDon();
    pencereyiGetir(this, gelis);
    return this;
}

// What is typed for a PIN or a password must find no text here, wherever the window system puts the keyboard.
// Behind a text that is being typed it would stay unseen, so it comes forward after that.
void BelgeEditoruPenceresi::kendiligindenAc(Gelis gelis)
{
    // The repeated tries end here: once the window is closed, closing or already in front.
    if (kapandi_ || kapanis_.dolu() || isActiveWindow())
        return;
    // Saving on the way doesn't end a document's text; leaving its window does.
    const bool yaziyor = GirdiBekcisi::yazilanPencere() ||
                         (isVisible() && qobject_cast<BelgeEditoruPenceresi*>(QApplication::activeWindow()));
    // A hidden window may appear behind a text that is being typed, but not during a PIN or
    // password question. Example: she types elsewhere, so the new window is shown and the timer
    // set; now that it is visible it waits, looking every 300 ms, and comes forward once more when
    // the typing has stopped.
    const bool bekler = *ortam_.model.pinIstegi || parolaSoruluyor() || (isVisible() && yaziyor);
    if (!bekler) {
        // The constructor gave the focus to the text. It moves to the window itself before the
        // first show, so that stray keys don't end up in the document.
        if (!isVisible())
            setFocus(Qt::OtherFocusReason);
        oneGetir(gelis);
    }
    if (bekler || yaziyor)
        QTimer::singleShot(yenidenBakmaMs, this, [this, gelis] { kendiligindenAc(gelis); });
}

void BelgeEditoruPenceresi::yerlestir()
{
    // With nothing stored, restoreGeometry fails on the empty bytes and the default size is used:
    // a usable screen of 1920x1040 gives 1840x980, cut to 980x980.
    const QByteArray kayitli = ortam_.tercihler.metin(yerAnahtari).value_or(QString()).toLatin1();
    const QRect ekran = screen()->availableGeometry();
    if (!restoreGeometry(QByteArray::fromBase64(kayitli)))
        ortayaYerlestir(this, (ekran.size() - QSize(80, 60)).boundedTo({980, 1000}));
    // Stored on a larger screen, it would have its lower buttons out of reach.
    const QScreen* yeri = QGuiApplication::screenAt(geometry().center());
    // With the usable bottom at 1039, a window that ends at 1055 stays and one that ends at 1056
    // is centred. If the window's centre is on no screen, the test is skipped.
    if (!isMaximized() && yeri && geometry().bottom() > yeri->availableGeometry().bottom() + enCokAltta)
        ortayaYerlestir(this, size());
    // This window is in the list already, as the last one; so fewer than two means that it is
    // alone, and size() - 2 is its predecessor.
    const auto digerleri = acikPencereler();
    if (digerleri.size() < 2)
        return;
    const QPoint yer = digerleri[digerleri.size() - 2]->pos() + basamak;
    // At least four fifths of the size must fit at the new place; otherwise the window stays where
    // it is.
    if (!ekran.contains(QRect(yer, size() * 0.8)))
        return;
    // Example: at (924, 124) on a screen that ends at (1919, 1039), 996x916 are left, less 8x40
    // for the frame: a window of 980x1000 becomes 980x876.
    move(yer);
    // With room for the frame.
    resize(size().boundedTo(QRect(yer, ekran.bottomRight()).size() - QSize(8, 40)));
    // Remembered so that kapat can tell a place given here from one that the user chose. Otherwise
    // every cascaded window would push the stored place further down.
    basamakYeri_ = {pos(), size()};
}

void BelgeEditoruPenceresi::basligiGoster()
{
    const auto& dosya = model_->dosya().yol();
    QString ad = dosya ? QFileInfo(*dosya).fileName() : model_->baslik();
    // Qt keeps "[*]" for itself.
    setWindowTitle(ad.isEmpty() ? u"Adsız belge"_s : ad.replace(u"[*]"_s, u"[*][*]"_s));
    setWindowFilePath(dosya.value_or(QString()));
}

// One person's documents don't stay open for the next. What only this window has stays until it is saved or
// another account comes; then it waits on the disk for its owner.
void BelgeEditoruPenceresi::hesapDegisti()
{
    // A window opened while nobody was signed in belongs to the first account that comes.
    const QString simdiki = ortam_.model.kullaniciId();
    if (kullaniciId_.isEmpty())
        kurtarma_.sahipAyarla(kullaniciId_ = simdiki);
    if (kapandi_ || simdiki == kullaniciId_)
        return;
    // What keeps the window open: text that needs its recovery copy, or a local document that is
    // being filed.
    const bool bekler = kurtarma_.gerekli() || (model_->yerelMi() && gonderiyor());
    // Closes when nothing keeps it, or when another account is there and the copy could be
    // written. If that writing fails, the window stays, since the text exists nowhere else. With
    // nobody signed in it stays too, and a draft is cut off from its account.
    if (!bekler || (!simdiki.isEmpty() && kurtarma_.hemenYaz()))
        kapat();
    else if (!model_->yerelMi())
        model_->taslaktanAyir();
}

// The filing sheet may be missing, so it is tested. TaslakGonderimi is not: one must be among the
// children whenever this is called.
bool BelgeEditoruPenceresi::gonderiyor() const
{
    const auto* gonderim = findChild<UdfGonderPenceresi*>();
    return (gonderim && gonderim->gonderiyor()) || findChild<TaslakGonderimi*>()->gonderiyor();
}

bool BelgeEditoruPenceresi::kartBekler() const
{
    return model_->kartBekler() || gonderiyor();
}

// Takes the keyboard back only if it was parked on the window itself; a field that the user has
// chosen keeps it.
void BelgeEditoruPenceresi::metneDon()
{
    if (focusWidget() == this)
        gorunum_->setFocus();
}

// From the click on "İmzala" the text takes nothing: the PIN may be typed before its question has come.
void BelgeEditoruPenceresi::imzaDegisti()
{
    // The signal comes with every change of the model; the exchange lets only the start and the
    // end of a signature through.
    const bool imzalaniyor = model_->imzalaniyor();
    if (std::exchange(imzalaniyordu_, imzalaniyor) == imzalaniyor)
        return;
    // Told that it was wrong, she may type the PIN again at once.
    const bool pinGelebilir = model_->pinReddedildi() && !GirdiBekcisi::yazilanPencere();
    // At the start the focus is parked on the window. At the end it returns to the text, unless
    // the PIN was refused and nobody is typing: then it stays parked, so that a PIN typed again
    // doesn't land in the document.
    imzalaniyor || pinGelebilir ? setFocus(Qt::OtherFocusReason) : metneDon();
}

// The card may take its time after the PIN, and she may go on typing.
void BelgeEditoruPenceresi::pinDegisti()
{
    // Goes on only when the question has disappeared while the card is still needed, that is,
    // after an answer.
    if (*ortam_.model.pinIstegi || !kartBekler())
        return;
    // Not before the question that follows a wrong PIN.
    QTimer::singleShot(pinSonrasiMs, this, [this] {
        // Tested again, because the next question may have come, or the signature ended, during
        // the pause.
        if (!*ortam_.model.pinIstegi && kartBekler())
            metneDon();
    });
}

// What a sheet is about, or the card, stays as it is.
void BelgeEditoruPenceresi::dosyayaBak()
{
    // A look can replace the text, so it is not begun while that text is being signed or filed or
    // a sheet is open. A look that still runs isn't restarted.
    if (!dosyayaBakis_.dolu() && !model_->imzalaniyor() && !gonderiyor() && !findChild<SayfaPenceresi*>())
        dosyayaBakis_.degistir(model_->dosyayaBak());
}

// She may stay in front of it while a colleague writes.
Gorev<void> BelgeEditoruPenceresi::dosyayiIzle()
{
    for (;;) {
        co_await ortam_.saat.bekle(dosyaBakisiMs);
        // What is being typed is about to be saved; and whatever kept it from that may have gone.
        if (model_->yol() && model_->kayit() == Kayit::hata && !model_->dosyaYok())
            model_->baslat(model_->kendiligindenKaydet());
        else if (model_->kayit() != Kayit::degisti)
            dosyayaBak();
    }
}

BelgeEditoruPenceresi* BelgeEditoruPenceresi::yenidenAc()
{
    dosyayaBak();
    return oneGetir();
}

bool BelgeEditoruPenceresi::event(QEvent* olay)
{
    if (olay->type() == QEvent::WindowActivate) {
        // By this number kartiIsteyen finds the window that was used last.
        etkinlik_ = ++sonSira;
        dosyayaBak();
    }
    return QWidget::event(olay);
}

// While the text takes nothing, Tab doesn't lead there either.
bool BelgeEditoruPenceresi::focusNextPrevChild(bool ileri)
{
    // Focus on the window itself means that it is parked. Tab then leads to the buttons; during a
    // signature it is swallowed, so that the PIN isn't typed into a control.
    auto* dugmeler = findChild<BelgeDugmeleri*>();
    if (focusWidget() != this || !dugmeler->isVisible())
        return QWidget::focusNextPrevChild(ileri);
    // The PIN's question is on its way.
    if (!model_->imzalaniyor())
        dugmeler->setFocus(Qt::TabFocusReason);
    return true;
}

void BelgeEditoruPenceresi::closeEvent(QCloseEvent* olay)
{
    // Qt never closes the window itself: kapat does, after the coroutine has decided. A second
    // click while that runs changes nothing.
    olay->ignore();
    if (gonderiyor())
        model_->bildirimAyarla(u"Gönderim sürüyor; bitince pencereyi kapatabilirsiniz."_s);
    else if (!kapanis_.dolu())
        kapanis_.degistir(kapatmayiDene(true));
}

// Saves until nothing is left to save. `hatadanSonraDa` allows one try after an earlier error.
// Texts without a place aren't waited for, unless a save is running.
Gorev<void> BelgeEditoruPenceresi::kaydiBekle(bool hatadanSonraDa)
{
    // The user may type on meanwhile.
    while ((model_->yeriVar() || model_->kayit() == Kayit::kaydediliyor) && !model_->saltOkunur() &&
           model_->kayit() != Kayit::kaydedildi) {
        // Starting in hata with the flag set, the exchange clears it and one save is tried; if
        // that fails too, the next round stops here. A conflict stops it as well, since only the
        // user can decide which version wins.
        const bool bekler = model_->kayit() == Kayit::hata
                                ? !std::exchange(hatadanSonraDa, false)
                                : model_->kayit() == Kayit::degisti && model_->catismaVar();
        if (bekler ||
            !co_await sinirla(kayitlar_, ortam_.saat, model_->kendiligindenKaydet(), kapanisKaydiMs))
            co_return;
        hatadanSonraDa = false;
    }
}

Gorev<void> BelgeEditoruPenceresi::kapatmayiDene(bool sor)
{
    // Without `sor` nobody is asked and the window closes in any case, so the recovery copy is
    // written before the wait for the save.
    if (!sor) {
        // Now: the system may not wait for a slow server, nor the text stay as it is.
        hide();
        kurtarma_.hemenYaz();
    }
    co_await kaydiBekle(!sor || model_->yerelMi());
    bool kapanir = !sor || model_->kayit() == Kayit::kaydedildi;
    if (!kapanir) {
        const KapatmaKarari karar = co_await kapatmadanSor(oneGetir(), model_->baslik());
        // A running save may have finished while the question was open; then no new place is asked
        // for.
        if (karar == KapatmaKarari::kaydet && model_->kayit() != Kayit::kaydedildi)
            co_await kayitlar_.yurut(model_->farkliKaydet());
        // Giving up the question or the choice of a place leaves the document unsaved, and the
        // window stays.
        kapanir = karar == KapatmaKarari::kaydetme ||
                  (karar == KapatmaKarari::kaydet && model_->kayit() == Kayit::kaydedildi);
    }
    // She has saved the text or given it up, so the copy has no more use. After a close without
    // questions it isn't removed here: kurtarilanlariAc can offer it at the next start.
    if (kapanir && sor)
        kurtarma_.sil();
    if (kapanir)
        kapat();
    else
        Q_EMIT kapanisBitti(false);
}

// Stored under the owner of the window, who may no longer be the one signed in.
void BelgeEditoruPenceresi::oncekiniSakla(const QString& yol, const QByteArray& udf) const
{
    if (!udf.isEmpty())
        OncekiHaller(ortam_, kullaniciId_).sakla(yol, udf);
}

void BelgeEditoruPenceresi::kapat()
{
    // Set first, so that whoever hears kapanisBitti no longer finds this window in acikPencereler.
    kapandi_ = true;
    const BelgeDosyasi& dosya = model_->dosya();
    oncekiniSakla(dosya.yol().value_or(QString()), dosya.oncekisi());
    if (QRect(pos(), size()) != basamakYeri_)
        ortam_.tercihler.yaz(yerAnahtari, QString::fromLatin1(saveGeometry().toBase64()));
    hide();
    // Deferred, because the caller is often a coroutine or a slot of this very window, and the
    // signal below still needs it.
    deleteLater();
    Q_EMIT kapanisBitti(true);
}

// Nothing would be left on the screen to say whether the court has the document.
Gorev<bool> BelgeEditoruPenceresi::gonderimeRagmenCikilir()
{
    const auto acik = acikPencereler();
    // Only the first filing window is brought forward; one consent covers all of them.
    const auto gonderen = std::ranges::find_if(acik, &BelgeEditoruPenceresi::gonderiyor);
    if (gonderen == acik.end())
        co_return true;
    co_return co_await onayAl((*gonderen)->oneGetir(),
                              u"Gönderim sürerken çıkılsın mı? Evrak UYAP'a ulaşmayabilir; sonucu UYAP'ta "
                              u"kendiniz kontrol etmeniz gerekir."_s,
                              u"Yine de çık"_s);
}

// True when every window has closed. One refusal ends it with false, and those closed before stay
// closed.
Gorev<bool> BelgeEditoruPenceresi::tumunuKapat(bool sor)
{
    if (!sor) {
        // Side by side, so that their waits don't add up.
        for (auto* pencere : acikPencereler())
            pencere->kapanis_.degistir(pencere->kapatmayiDene(false));
    } else if (!co_await gonderimeRagmenCikilir()) {
        co_return false;
    }
    // The list is fetched again each round, as windows may open or close during the wait. The
    // newest goes first.
    for (auto acik = acikPencereler(); !acik.isEmpty(); acik = acikPencereler()) {
        BelgeEditoruPenceresi* pencere = acik.last();
        const Bekleyis<bool> kapandi;
        // Connected before the closing starts, since that may finish without ever waiting. A
        // closing that already runs is waited for, not begun anew.
        connect(pencere, &BelgeEditoruPenceresi::kapanisBitti, [kapandi](bool sonuc) { kapandi.coz(sonuc); });
        if (!pencere->kapanis_.dolu())
            pencere->kapanis_.degistir(pencere->kapatmayiDene(sor));
        if (!co_await kapandi)
            co_return false;
    }
    co_return true;
}

// Writes at once and waits for no save.
void BelgeEditoruPenceresi::kopyalariYaz()
{
    for (auto* pencere : acikPencereler())
        pencere->kurtarma_.hemenYaz();
}

namespace {

// `ust` is a QPointer because that widget may be gone by the time the disk has answered.
Gorev<void> belgeyiAc(ArayuzOrtami ortam, QString yol, QPointer<QWidget> ust)
{
    const QFileInfo dosya(yol);
    const QString kullaniciId = ortam.model.kullaniciId();
    auto& belgeler = YerelUdfBelgeleri::paylasilan(ortam);
    QElapsedTimer sure;
    sure.start();
    OkunanUdf udf;
    bool ulasildi = true, onizlemeden = false;
    QString neden = u"Dosya okunabilir bir UDF belgesi değil."_s;
    try {
        // Both results are assigned together, so after an error `udf` is still empty and the
        // parsing below leads to the message.
        std::tie(udf, onizlemeden) = co_await diskte(
            [yol] { return std::pair(okunan(yol), OnizlenenEvrak::kopyaMi(yol)); }, diskYanitiMs);
    } catch (const std::system_error& hata) {
        // A missing file is a definite answer, and its entry is dropped below. Any other error,
        // such as a denied access, may pass, so the entry stays in the list.
        ulasildi = hata.code() == std::errc::no_such_file_or_directory;
        neden = UdfDosyasi::hataMetni(hata);
    }
    // If nobody was signed in at the start, an account that comes meanwhile doesn't stop the
    // opening.
    if (!kullaniciId.isEmpty() && ortam.model.kullaniciId() != kullaniciId)
        co_return;
    // She may type elsewhere by now.
    const Gelis gelis = sure.elapsed() > 2 * diskYanitiMs ? Gelis::beklenen : Gelis::istendi;
    const auto belge = UdfBelgeOkuyucu::okuUdf(udf.veri);
    if (!belge) {
        // Also true for a file that was read but is no UDF document.
        if (ulasildi)
            belgeler.kaldir(dosya.absoluteFilePath());
        ortam.model.pencereyiOneGetir();
        uyariGoster(ust, dosya.fileName() + u" açılamadı"_s, neden);
        co_return;
    }
    // A preview copy is opened without its path, so saving asks for a place. It isn't put in the
    // list, nor does its folder become the last one used.
    if (onizlemeden) {
        BelgeEditoruPenceresi::dosyaAc(ortam, *belge, std::nullopt, dosya.completeBaseName(), udf, gelis);
        co_return;
    }
    belgeler.sonKlasoruKaydet(dosya.absolutePath());
    belgeler.ekle(dosya.absoluteFilePath());
    // Any signature result but `yok` leads to the editable copy; the file is written in place only
    // when no signature was found.
    if (UdfDosyasi::imza(udf.veri) != UdfImzasi::yok)
        BelgeEditoruPenceresi::belgeAc(ortam, *belge, dosya.absoluteFilePath(), udf, gelis);
    else
        BelgeEditoruPenceresi::dosyaAc(ortam, *belge, dosya.absoluteFilePath(), {}, udf, gelis);
}

} // namespace

// Returns at once. The task belongs to the shared list of documents, not to the calling widget,
// and so survives it.
void udfBelgesiniAc(const ArayuzOrtami& ortam, const QString& yol, QWidget* ust)
{
    YerelUdfBelgeleri::paylasilan(ortam).baslat(belgeyiAc(ortam, yol, ust));
}

} // namespace kovenar::arayuz
