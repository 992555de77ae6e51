/*
 * Asks where to save, which files to open and what to do with unsaved changes, and shows warnings.
 * The questions are coroutines that go on when the user has answered; they take their strings by
 * value, since a reference might not outlive the wait. Both file questions settle the folder
 * before they build the dialog, and the two messages share one kind of page.
 */
#include "Kovenar/Sayfalar/Editor/EditorSorulari.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Sayfalar/Belge/DiskIsi.h"
#include "Kovenar/Sayfalar/Belge/DosyaSecimi.h"

#include <QApplication>
#include <QDir>
#include <QFileDialog>
#include <QFileInfo>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

constexpr int yenidenBakmaMs = 200;

// Filled after it is built, because the buttons passed to doldur need the pointer to the page they
// close.
class IletiSayfasi : public SayfaPenceresi
{
public:
    using SayfaPenceresi::SayfaPenceresi;

    void doldur(const QString& soru, const QString& ayrinti, const QList<Oge>& dugmeler)
    {
        setAccessibleName(soru);
        icerikAyarla(dikey(0, {baslik(soru, Yazi::bolmeBasligi), bosluk(8), aciklama(ayrinti, Yazi::govde),
                               bosluk(24), yatay(8, dugmeler)}));
    }
};

QFileDialog* udfSecici(QWidget* ust, const QString& baslik, const QString& dugme, const QString& klasor)
{
    auto* secici = new QFileDialog(ust->window(), baslik, klasor, u"UDF belgeleri (*.udf *.UDF)"_s);
    secici->setLabelText(QFileDialog::Accept, dugme);
    return secici;
}

// The dialog looks into it itself, and a share that hangs would hold the whole program.
Gorev<QString> acilanKlasor(QString klasor)
{
    const auto var = diskeSor([klasor] { return QFileInfo::exists(klasor); }, diskYanitiMs);
    // The answer is awaited only if it has come; a folder that is missing or doesn't answer in
    // time gives way to the home folder. An empty path is returned as it is.
    co_return klasor.isEmpty() || (var.cozuldu() && co_await var) ? klasor : QDir::homePath();
}

// The card may have taken its time. What she types elsewhere by now would become the file's name.
Gorev<void> geriGelinceyeKadar(QWidget* pencere)
{
    if (kullanimdaMi(pencere))
        co_return;
    QApplication::alert(pencere);
    const Bekleyis<void> geldi;
    // Lives in the coroutine across the wait, and stops looking when the coroutine ends.
    QTimer bakan;
    QObject::connect(&bakan, &QTimer::timeout, pencere, [geldi, pencere] {
        if (kullanimdaMi(pencere))
            geldi.coz();
    });
    bakan.start(yenidenBakmaMs);
    co_await geldi;
}

} // namespace

Gorev<std::optional<QString>> udfKayitYeriSor(QWidget* ust, QString baslik, QString oneri)
{
    co_await geriGelinceyeKadar(ust->window());
    const QFileInfo onerilen(oneri);
    // Only an absolute suggestion names a folder: "/a/b.udf" gives "/a" and the name "b.udf",
    // while "b.udf" alone gives an empty folder.
    const QString klasor = co_await acilanKlasor(onerilen.isAbsolute() ? onerilen.path() : QString());
    auto* secici = udfSecici(ust, baslik, u"Kaydet"_s, klasor);
    secici->setDefaultSuffix(u"udf"_s);
    co_return co_await kayitYeriSor(secici, onerilen.fileName(), u".udf"_s);
}

Gorev<QStringList> acilacakUdfleriSor(QWidget* ust, QString klasor)
{
    auto* secici = udfSecici(ust, u"UDF belgesi aç"_s, u"Aç"_s, co_await acilanKlasor(klasor));
    secici->setFileMode(QFileDialog::ExistingFiles);
    co_return co_await secilenDosyalar(secici);
}

Gorev<KapatmaKarari> kapatmadanSor(QWidget* ust, QString belgeAdi)
{
    auto* yeni = new IletiSayfasi(ust, 440);
    const SayfaTutucu<IletiSayfasi> sayfa(yeni);
    // Starts as vazgec, so a page closed without any of its buttons changes nothing. The handlers
    // share it with this coroutine.
    const auto karar = std::make_shared<KapatmaKarari>(KapatmaKarari::vazgec);
    const auto sec = [yeni, karar](KapatmaKarari secilen) {
        // The choice is written before accept() ends the question, as it is read right after.
        return [=] {
            *karar = secilen;
            yeni->accept();
        };
    };
    auto* kaydet = birincilDugme(u"Kaydet"_s, sec(KapatmaKarari::kaydet));
    sayfa->doldur(
        (belgeAdi.isEmpty() ? u"Belge"_s : belgeAdi) + u" kaydedilsin mi?"_s,
        u"Kaydetmezseniz değişiklikler kaybolur."_s,
        {dugme(u"Kaydetme"_s, sec(KapatmaKarari::kaydetme), {.tur = DugmeTuru::tehlike, .boy = Boy::buyuk}),
         esnek(), dugme(u"Vazgeç"_s, sec(KapatmaKarari::vazgec), {.boy = Boy::buyuk}), kaydet});
    // A key that was meant for the text must not press "Kaydetme".
    kaydet->setFocus();
    co_await sayfa->sor();
    co_return *karar;
}

void uyariGoster(QWidget* ust, const QString& baslik, const QString& metin)
{
    auto* sayfa = new IletiSayfasi(ust, 420);
    // Nobody waits for this page: open() returns at once, and the page deletes itself when it is
    // closed.
    sayfa->setAttribute(Qt::WA_DeleteOnClose);
    sayfa->doldur(baslik, metin, {esnek(), birincilDugme(u"Tamam"_s, [sayfa] { sayfa->accept(); })});
    sayfa->open();
}

} // namespace kovenar::arayuz
