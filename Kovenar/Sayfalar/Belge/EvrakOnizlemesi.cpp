/*
 * Shows a document in a page over the window, with buttons to save it, edit a copy or open it
 * elsewhere. icerik() picks the richest view that the document's data allows, and the constructor
 * sets it between a header and the button row. Saving and opening run as tasks in kapsam_, with
 * the disk work in the background, and report through the two messages in the button row. The
 * document is shared and constant, so background work can hold on to it without copying it whole.
 */
#include "Kovenar/Sayfalar/Belge/EvrakOnizlemesi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/ErisimOlaylari.h"
#include "Kovenar/Sayfalar/Belge/DosyaSecimi.h"
#include "Kovenar/Sayfalar/Belge/HizliBakis.h"
#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"
#include "Kovenar/Sayfalar/Belge/SayfaMetni.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/BoyutMetni.h"

#include <QFileDialog>
#include <QStandardPaths>

namespace kovenar::arayuz {

namespace {

const QString indirmeOnerisi = u" İndirip ilgili uygulamada açabilirsiniz."_s;

QSize sayfacikBoyutu(const QWidget* ust)
{
    constexpr QSize olagan(860, 760), enAz(720, 560);
    // A window of 1000 by 900 leaves 936 by 828, which is cut to 860 by 760. One of 700 by 500
    // leaves 636 by 428, which is raised to 720 by 560: the minimum is applied last and wins even
    // over the window's own size.
    return ust ? (ust->window()->size() - QSize(64, 72)).boundedTo(olagan).expandedTo(enAz) : olagan;
}

// An unsigned document gets no mark. Any state other than `yok` and `gecerli` is shown as a
// signature that could not be verified, so a state added later would be too.
QWidget* imzaIsareti(UdfImzasi imza)
{
    if (imza == UdfImzasi::yok)
        return nullptr;
    const bool gecerli = imza == UdfImzasi::gecerli;
    const QString yazi = gecerli ? u"e-İmzalı"_s : u"İmza doğrulanamadı"_s;
    return kutu(yatay(5, {simgeGorunumu(gecerli ? u"signature"_s : u"exclamationmark.triangle"_s, 14),
                          metin(yazi, Yazi::dipnotOrta, gecerli ? markaRengi : hataRengi)->sarma()}));
}

QWidget* uyariKutusu(const QString& uyari)
{
    return uyari.isEmpty() ? nullptr : notKutusu(NotKutusu::Tur::uyari, uyari + indirmeOnerisi);
}

// The text can be selected and copied but not changed. An empty text gets a sentence in its place,
// so that the page does not look as if it failed to load.
QWidget* duzMetinSayfasi(const QString& yazi, const QString& uyari)
{
    auto* alan = uzunMetinAlani(u"Evrak metni"_s,
                                yazi.isEmpty() ? u"Bu UDF belgesinde okunabilir metin yok."_s : yazi);
    alan->setReadOnly(true);
    alan->setTextInteractionFlags(Qt::TextSelectableByMouse | Qt::TextSelectableByKeyboard);
    alan->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    alan->document()->setDocumentMargin(32);
    return zemin(ikincilZeminRengi, kenarli({42, 24, 42, 24}, dikey(12, {uyariKutusu(uyari), pay(alan)})));
}

QWidget* sayfalar(const OnizlenenEvrak& evrak)
{
    auto* bakis = new HizliBakis(evrak.sayfalar);
    // Asked once, when the page is built; a screen reader started later does not add the text to
    // an open page. Without a reader or a warning the viewer is returned bare.
    const bool okunacak = ekranOkunuyor();
    if (evrak.uyari.isEmpty() && !okunacak)
        return bakis;
    QWidget* uyari = uyariKutusu(evrak.uyari);
    QWidget* alan = zemin(
        ikincilZeminRengi,
        dikey(0, {uyari ? Oge(kenarli({24, 12, 24, 0}, dikey(0, {uyari}))) : Oge(nullptr), pay(bakis)}));
    // The constructor gives the focus to whatever icerik() returns. Here that is only a frame, so
    // it passes the focus on to the viewer.
    alan->setFocusProxy(bakis);
    if (okunacak)
        new SayfaMetni(bakis, alan);
    return alan;
}

} // namespace

// The button row is built from hata_ and kaydedildi_ in the initializer list, so the class must
// declare both before dugmeler_. The buttons for working on the document appear only when the
// caller passes editordeAc.
EvrakOnizlemesi::EvrakOnizlemesi(QWidget* ust, std::shared_ptr<const OnizlenenEvrak> evrak,
                                 const std::optional<EditordeAc>& editordeAc)
    : SayfaPenceresi(ust, sayfacikBoyutu(ust).width())
    , evrak_(std::move(evrak))
    , hata_(satirHatasi({}))
    , kaydedildi_(new SatirIletisi(SatirIletisi::Tur::bilgi, {}))
    , dugmeler_(yatay(8, {pay(dikey(0, {esnek(), hata_, kaydedildi_, esnek()})),
                          dugme(u"Kapat"_s, [this] { reject(); }, {.boy = Boy::buyuk})}))
{
    setAccessibleName(evrak_->baslik);
    if (editordeAc)
        calismaDugmeleri(*editordeAc);
    // Added after the other buttons, so that the main action ends the row whichever of them are
    // there.
    auto* indir =
        birincilDugme(u"İndir"_s, [this] { kapsam_.baslat(kaydet()); }, {.simge = u"arrow.down.circle"_s});
    indir->setShortcut(QKeySequence::Save);
    ekle(dugmeler_, indir);
    constexpr QMargins kenar(18, 12, 18, 12);
    QWidget* sayfalar = icerik();
    QWidget* orta = kutu(dikey(0, {pay(genis(sayfalar))}));
    // The height is fixed so that the page keeps its size whatever the document: at the usual 760
    // the content gets 630.
    orta->setFixedHeight(sayfacikBoyutu(ust).height() - 130);
    auto* sutun = dikey(
        0, {kenarli(kenar, dikey(0, {ustSatir()})), ayirici(), orta, ayirici(), kenarli(kenar, dugmeler_)});
    icerikAyarla(sutun);
    // From edge to edge, inside the card's border.
    sutun->setContentsMargins(1, 1, 1, 1);
    sayfalar->setFocus();
}

void EvrakOnizlemesi::calismaDugmeleri(const EditordeAc& editordeAc)
{
    if (evrak_->udfBelge) {
        // Takes its own copy of the callback, as the parameter is a reference that is gone by the
        // time of the click. The preview closes first, so the editor does not open beneath it.
        const auto duzenle = [this, editordeAc] {
            accept();
            editordeAc(*evrak_);
        };
        auto* editor = dugme(u"Editörde düzenle"_s, duzenle, {.boy = Boy::buyuk});
        ipucuVer(editor, u"Evrakın bir kopyasını UDF Editörü'nde açar (e-imza kopyaya taşınmaz)"_s);
        ekle(dugmeler_, editor);
    }
    ekle(dugmeler_, dugme(u"Varsayılan uygulamada aç"_s, [this] { kapsam_.baslat(uygulamadaAc()); },
                          {.boy = Boy::buyuk}));
}

QLayout* EvrakOnizlemesi::ustSatir() const
{
    const QString alt = evrak_->altBaslik.isEmpty() ? evrak_->belge.ad : evrak_->altBaslik;
    return yatay(12, {pay(dikey(2, {baslik(evrak_->baslik, Yazi::kaynakBasligi)->tekSatir(),
                                    aciklama(alt, Yazi::dipnot)->tekSatir()})),
                      imzaIsareti(evrak_->imza),
                      aciklama(boyutMetni(evrak_->belge.veri.size()), Yazi::dipnot)->sarma()});
}

// The order matters: a laid-out UDF document comes first, then text, then pages, and last a
// message. A text that is present but empty still counts as text and gets the sentence from
// duzMetinSayfasi. The last branch gives the document's warning as the reason, if it has one.
QWidget* EvrakOnizlemesi::icerik() const
{
    if (evrak_->udfBelge) {
        auto* sayfa = new UdfSayfaGorunumu(*evrak_->udfBelge);
        sayfa->gercekBoyaSigdir();
        return sayfa;
    }
    if (const auto& yazi = evrak_->udfMetni ? evrak_->udfMetni : evrak_->duzMetin)
        return duzMetinSayfasi(*yazi, evrak_->uyari);
    if (evrak_->sayfalar)
        return sayfalar(*evrak_);
    const QString neden = evrak_->uyari.isEmpty() ? u"Bu evrak türü burada gösterilemiyor."_s : evrak_->uyari;
    return ortaMesaj(u"doc.questionmark"_s, u"Önizleme yok"_s, neden + indirmeOnerisi);
}

Gorev<void> EvrakOnizlemesi::uygulamadaAc()
{
    try {
        // The copy is written once for each preview and opened again on later clicks. If writing
        // fails, kopya_ stays empty and the next click tries again. The task holds the shared
        // document, which therefore lives until the writing is done.
        if (kopya_.isEmpty())
            kopya_ = co_await arkaPlanda([evrak = evrak_] { return evrak->kopyaYaz(); });
        belgeyiAc(kopya_);
    } catch (const KovenarHatasi& hata) {
        hata_->ayarla(hata.ileti);
    }
}

Gorev<void> EvrakOnizlemesi::kaydet()
{
    const QString klasor = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);
    auto* secici = new QFileDialog(this, u"Evrakı kaydet"_s, klasor);
    const auto yol = co_await kayitYeriSor(secici, evrak_->dosyaAdi());
    if (!yol)
        co_return;
    // Cleared only once a place has been chosen: giving up in the dialog leaves the last result on
    // view, while a new attempt does not stand beside an old message.
    hata_->ayarla({});
    kaydedildi_->ayarla({});
    try {
        // The task gets its own copies of the data and the path. The success message and the
        // folder come after it, so they appear only when the file has been written.
        co_await arkaPlanda([veri = evrak_->belge.veri, yol] { AtomikYazici::belgeYaz(veri, *yol); });
        kaydedildi_->ayarla(u"Evrak kaydedildi."_s);
        klasordeGoster(*yol);
    } catch (const std::system_error&) {
        hata_->ayarla(u"Evrak kaydedilemedi."_s);
    }
}

} // namespace kovenar::arayuz
