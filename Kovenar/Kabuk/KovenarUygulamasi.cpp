/*
 * Puts the shell together: it builds the model, window, menu symbol, updater and quit handling and
 * joins them through callbacks. baslat() shows the window, starts the model and looks for
 * recovered documents; isle() takes the links and files to open. Links wait until the model has
 * components, and those it does not take wait for a sheet to close. When the program ends, gizle()
 * hides the windows and cuts the callbacks that could bring them back.
 */
#include "Kovenar/Kabuk/KovenarUygulamasi.h"

#include "Kovenar/Model/OturumAcilisi.h"
#include "Kovenar/Sayfalar/Ayarlar/GuncellemeSayfasi.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"
#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"

#include <QApplication>
#include <QDialog>

namespace kovenar::arayuz {

namespace {

// Together these limit the wait for an active window to about 2 seconds, 20 looks 100 ms apart;
// recovery then goes on without one.
constexpr int bakisAraligiMs = 100;
constexpr int enCokBakis = 20;

} // namespace

// ortam_ only refers to the objects named in it, and pencere_ is built from it. Members are
// initialised in the order of their declaration, so whatever the window uses while being built
// must be declared before it.
KovenarUygulamasi::KovenarUygulamasi(ArayuzKoku& kok, KullaniciTercihleri& tercihler)
    : kok_(kok)
    , guncelleyici_(tercihler, kok.saat())
    , model_(kok.uygulama(), tercihler, bildirimler_, kok.saat())
    , kaynakDeposu_(kok.kaynaklar())
    , ortakYetkiRozeti_(tercihler, kok.kaynaklar(), bildirimler_, kok.saat())
    , ortam_{model_,    kok.panel(),       kaynakDeposu_, guncelleyici_,
             tercihler, ortakYetkiRozeti_, modeller_,     kok.saat()}
    , pencere_(ortam_)
    , menuSimgesi_(model_)
    , temsilci_({.belgeleriKapat = BelgeEditoruPenceresi::tumunuKapat,
                 .gizle = [this] { gizle(); },
                 .durdur = [&kok] { return kok.uygulama().durdur(); },
                 .bitir =
                     [this](bool temiz) {
                         if (!temiz)
                             kok_.gunluk().uyari(u"kapanış 30 saniyede bitmedi; süreç sonlandırıldı"_s);
                         bitince(temiz);
                     },
                 .guncelle = [this](bool yenidenBaslat) { guncelleyici_.cikarkenKur(yenidenBaslat); },
                 .oturumSoruldu =
                     [&kok] {
                         // The copies are written before the answer is returned, as the session
                         // may end soon afterwards. Only a filing in progress gives a reason to
                         // wait.
                         BelgeEditoruPenceresi::kopyalariYaz();
                         return kok.uygulama().gonderimSuruyorMu() ? u"Evrak gönderiliyor"_s : QString();
                     }},
                kok.saat())
{
    // With one thread at most, the reading jobs given to this pool run one after another.
    kurtarmaOkuyucu_.setMaxThreadCount(1);
    const auto oneGetir = [this] { pencereyiGetir(pencere_.soruPenceresi(), Gelis::istendi); };
    model_.pencereyiOneGetir = oneGetir;
    model_.soruyuGetir = [this] { return pencereyiGetir(pencere_.soruPenceresi(), Gelis::beklenen); };
    model_.sayfacikAcik = [this] { return pencere_.sayfacikAcik(); };
    bildirimler_.oneGetir = oneGetir;
    bildirimler_.yenidenBaslatIstendi = [this] { guncelleyici_.simdiKur(); };
    bildirimler_.sorun = [&kok](const QString& neden) {
        kok.gunluk().uyari(u"sistem bildirimleri kullanılamıyor: "_s + neden);
    };
    connect(&model_, &UygulamaModeli::degisti, this, &KovenarUygulamasi::baglantilariAc);
    connect(&model_, &UygulamaModeli::kisiAyrildi, this, &KovenarUygulamasi::kisininIzleriniSil);
    connect(&pencere_, &AnaPencere::sayfacikKapandi, this, [this] {
        // Links the model did not take are queued again once the sheet has closed. Their list is
        // emptied before baglantilariAc(), which may add to it again.
        bekleyenAdresler_ += std::exchange(sayfaciginAdresleri_, {});
        baglantilariAc();
    });
    connect(&pencere_, &AnaPencere::cikisIstendi, this, [this] { cikisIste(true); });
    connect(&menuSimgesi_, &MenuCubuguSimgesi::cikisIstendi, &pencere_, &AnaPencere::cikmayiIste);
}

void KovenarUygulamasi::baslat(const AcilisIstegi& ilk)
{
    pencere_.show();
    oturumAcilisiniOnar();
    kapsam_.baslat(model_.baslat());
    kapsam_.baslat(OnizlenenEvrak::eskiKopyalariSil());
    taslakIzleyici_.emplace(ortam_, std::bind_front(&BelgeEditoruPenceresi::taslakGeldi, ortam_));
    kurtarilanlariAc();
    hesapAboneligi_ = model_.hesap.dinle([this] { kurtarilanlariAc(); });
    // The copies cannot be read before the keyring opens, and the account on the screen then stays the same.
    const auto hesapDurumu = [this] { return model_.bilesenDurumu(Bilesen::hesap).durum; };
    connect(&model_, &UygulamaModeli::degisti, this, [this, hesapDurumu, son = hesapDurumu()]() mutable {
        // son holds the state last seen. The model signals many kinds of change, so copies are
        // looked for only when the account's own state differs. An empty hesapAboneligi_ means
        // that gizle() has run, and then nothing more is opened.
        if (std::exchange(son, hesapDurumu()) != hesapDurumu() && hesapAboneligi_)
            kurtarilanlariAc();
    });
    // An empty request would only bring the window forward, and it has just been shown.
    if (!ilk.bos())
        isle(ilk);
}

void KovenarUygulamasi::kurtarilanlariAc()
{
    kurtarma_.degistir(kurtarilanlariGetir());
}

Gorev<void> KovenarUygulamasi::kurtarilanlariGetir()
{
    // Before a window that has just been shown has the keyboard, they would come up behind it.
    for (int kalan = enCokBakis; kalan > 0 && !QApplication::activeWindow(); --kalan)
        co_await kok_.saat().bekle(bakisAraligiMs);
    co_await BelgeEditoruPenceresi::kurtarilanlariAc(ortam_, kurtarmaOkuyucu_);
}

void KovenarUygulamasi::isle(const AcilisIstegi& istek)
{
    // Qt looks for it here when it activates a window.
    if (!istek.belirtec.isEmpty())
        qputenv("XDG_ACTIVATION_TOKEN", istek.belirtec.toUtf8());
    bekleyenAdresler_ += istek.adresler;
    baglantilariAc();
    for (const QString& dosya : istek.dosyalar) {
        // Files of another kind are passed over without a message.
        if (UdfDosyasi::udfMi(dosya))
            udfBelgesiniAc(ortam_, dosya, &pencere_);
    }
    // With nothing to open, the request still needs a visible effect, so the window comes forward.
    if (istek.bos())
        model_.pencereyiOneGetir();
}

void KovenarUygulamasi::guncellemeleriKur(const ProgramSurumu& surum)
{
    // Connected before kur(), so a request signalled during it already has its handler.
    connect(&guncelleyici_, &Guncelleyici::denetimIstendi, this, [this] {
        auto* sayfa = new GuncellemeSayfasi(guncelleyici_, &pencere_);
        // open() returns at once and the sheet is made anew for each request, so it has to delete
        // itself on closing.
        sayfa->setAttribute(Qt::WA_DeleteOnClose);
        sayfa->open();
    });
    guncelleyici_.kur(
        {.surum = surum,
         .programYolu = QCoreApplication::applicationFilePath(),
         .mesgul = [this] { return mesgul(); },
         .bildir = [this](const YerelBildirim& bildirim) { bildirimler_.goster(bildirim); },
         .uyar = [this](const QString& ileti) { kok_.gunluk().uyari(ileti); },
         .yenidenBaslat = [this](bool sor) { yenidenBaslat(sor); },
         .tebligatIzleniyor =
             [this] { return model_.bilesenDurumu(Bilesen::uets).durum == BaglantiDurumu::bagli; }});
}

void KovenarUygulamasi::yenidenBaslat(bool sor)
{
    // Open editor windows do not prevent a restart here, unlike in mesgul(): quitting goes through
    // temsilci_, which was given the means to close them.
    if (!kok_.uygulama().mesgulMu())
        return temsilci_.cikisIste(sor, true);
    // Nor by itself afterwards: the lawyer has yet to read how the filing ended.
    model_.hataIletisi.ata(
        u"Süren bir işlem olduğu için Kovenar yeniden başlatılmadı. İşlem bitince yeniden deneyin."_s);
    model_.pencereyiOneGetir();
}

// An open sheet may hold what was typed and not saved.
bool KovenarUygulamasi::mesgul() const
{
    // A dialog that was closed may linger among the top-level widgets, so only a visible one
    // counts.
    const auto acikSoru = [](const QWidget* p) { return p->isVisible() && qobject_cast<const QDialog*>(p); };
    return kok_.uygulama().mesgulMu() || !BelgeEditoruPenceresi::acikPencereler().isEmpty() ||
           std::ranges::any_of(QApplication::topLevelWidgets(), acikSoru);
}

void KovenarUygulamasi::baglantilariAc()
{
    // Only then is it known whether the wizard is shown, behind which a link must not act.
    if (model_.bilesenler->isEmpty())
        return;
    // The queue is emptied before the loop, so links that arrive while one is being opened join a
    // fresh list and do not disturb this one. A link the model does not take moves to
    // sayfaciginAdresleri_ for another try when a sheet closes.
    for (const QString& adres : std::exchange(bekleyenAdresler_, {})) {
        if (!model_.baglantiAc(QUrl(adres)))
            sayfaciginAdresleri_.append(adres);
    }
}

// Those outside the main window and the editor's, which look after their own.
void KovenarUygulamasi::kisininIzleriniSil()
{
    for (QWidget* pencere : QApplication::topLevelWidgets()) {
        // Rejected and not just hidden, so that the question ends as refused.
        if (auto* soru = qobject_cast<SoruPenceresi*>(pencere))
            soru->reject();
    }
    // Links held back for the person who left would otherwise be tried again under the next
    // account.
    sayfaciginAdresleri_.clear();
    YerelUdfBelgeleri::paylasilan(ortam_).birak(ortam_, BelgeEditoruPenceresi::kayitliDosyalar());
    kapsam_.baslat(OnizlenenEvrak::eskiKopyalariSil());
}

void KovenarUygulamasi::gizle()
{
    gizlenince();
    kapsam_.baslat(OnizlenenEvrak::eskiKopyalariSil());
    // Draft watching and recovery stop before the windows are hidden, as either could open a new
    // one. The empty hesapAboneligi_ also switches off the state check set up in baslat().
    taslakIzleyici_.reset();
    hesapAboneligi_.reset();
    kurtarma_.iptal();
    pencere_.cikisaHazirlan();
    pencere_.hide();
    menuSimgesi_.gizle();
    // Reaches the remaining top-level widgets as well, such as editor windows and questions.
    for (QWidget* pencere : QApplication::topLevelWidgets())
        pencere->hide();
    // Nothing comes back to the screen, and nobody can answer what is still asked.
    model_.pencereyiOneGetir = [] {};
    model_.soruyuGetir = [] { return true; };
    const auto pinsizBitir = [this] { model_.pinIsteginiKapat(false); };
    // A PIN request can still come up after this point, so each later change of the model closes
    // it; the direct call below deals with one that is already open.
    connect(&model_, &UygulamaModeli::degisti, this, pinsizBitir);
    pinsizBitir();
}

} // namespace kovenar::arayuz
