/*
 * Lays out the editor window and joins its parts to the model. The model's degisti leads to
 * goster, which shows or hides the toolbar and rebuilds the bar for a conflict or notice. Clicks
 * and shortcuts start tasks in the model; the bars put the focus back in the page first where
 * their buttons may vanish. Sending freezes the text in a copy, opens a sheet on it, and gives the
 * sheet guncelMi to ask whether that copy is still what the window shows. For a draft,
 * taslakGonderimi_ can take the place of everything else.
 */
#include "Kovenar/Sayfalar/Editor/BelgeEditoru.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Editor/BelgeBasligi.h"
#include "Kovenar/Sayfalar/Editor/BelgeDugmeleri.h"
#include "Kovenar/Sayfalar/Editor/BicimCubugu.h"
#include "Kovenar/Sayfalar/Editor/BulmaCubugu.h"
#include "Kovenar/Sayfalar/Editor/DuzenlenebilirSayfa.h"
#include "Kovenar/Sayfalar/Editor/TaslakGonderimi.h"
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"
#include "Kovenar/Sayfalar/Taslak/UdfGonderPenceresi.h"
#include "Kovenar/Sayfalar/Udf/DilekceBasligi.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QShortcut>

namespace kovenar::arayuz {

namespace {

// From 1200 up the buttons stand in the toolbar row, below that in the header, and below 900 they
// fold as well: 1000 gives the header unfolded, 800 the header folded.
constexpr int genisPencere = 1200;
constexpr int darPencere = 900;

QLayout* cubuk(const QString& simgeAdi, const QString& ileti, const QList<Oge>& dugmeler)
{
    auto* satir =
        yatay(10, QList<Oge>{simgeGorunumu(simgeAdi, 16, markaRengi), pay(metin(ileti, Yazi::aciklama))} +
                      dugmeler);
    auto* serit = zemin(secimRengi, kenarli({18, 8, 14, 8}, satir));
    haberOlsun(serit);
    return dikey(0, {serit, ayirici()});
}

} // namespace

// The order of the members in the class matters here: the toolbar row takes sayfa_ and dugmeler_,
// so both must be built before it.
BelgeEditoru::BelgeEditoru(const ArayuzOrtami& ortam, BelgeEditoruModeli& model)
    : ortam_(ortam)
    , model_(model)
    , sayfa_(new DuzenlenebilirSayfa(model))
    , dugmeler_(new BelgeDugmeleri(model,
                                   [this] {
                                       // A click while the last sending still runs starts no
                                       // second one.
                                       if (gonderim_.bos())
                                           gonderim_.baslat(gonder());
                                   }))
    , baslikSatiri_(kenarli({18, 10, 14, 10}, yatay(12, {pay(new BelgeBasligi(model))})))
    , aracSatiri_(
          kenarli({14, 6, 14, 6}, yatay(6, {new BicimCubugu(*sayfa_->alan(), sayfa_), esnek(), dugmeler_})))
    , araclar_(kutu(dikey(0, {zemin(kartRengi, aracSatiri_), ayirici()})))
    , cubuk_(new Bolge)
    , taslakCubugu_(new Bolge)
    , taslakGonderimi_(new TaslakGonderimi(ortam, model))
{
    auto* bulma = new BulmaCubugu(*sayfa_->alan(), sayfa_);
    auto* yazim = kutu(dikey(0, {zemin(kartRengi, baslikSatiri_), ayirici(), araclar_, cubuk_, bulma,
                                 pay(zemin(ikincilZeminRengi, dikey(0, {pay(sayfa_)}))), taslakCubugu_}));
    setLayout(dikey(0, {pay(yazim), pay(taslakGonderimi_)}));
    taslakGonderimi_->hide();
    YazimDenetimi::paylasilan()->tercihlerAyarla(ortam.tercihler);
    connect(taslakGonderimi_, &TaslakGonderimi::gorunurlukDegisti, this, [this, yazim](bool gorunur) {
        // What is typed for the approval must never reach the text.
        yazim->setVisible(!gorunur);
        yazim->setEnabled(!gorunur);
        taslakGonderimi_->setVisible(gorunur);
        // The proxy has to be set before setFocus, which follows it to the part that is now
        // visible.
        setFocusProxy(gorunur ? static_cast<QWidget*>(taslakGonderimi_) : sayfa_);
        setFocus(Qt::OtherFocusReason);
    });
    setMinimumSize(720, 520);
    bulma->hide();
    // A shortcut belongs to the window by default, so these work wherever the focus is in it.
    const auto kisayol = [this](const QKeySequence& tus, auto islem) {
        connect(new QShortcut(tus, this), &QShortcut::activated, this, islem);
    };
    kisayol(QKeySequence::Save, [this] { model_.baslat(model_.kaydet(false)); });
    kisayol(QKeySequence::Find, [bulma] { bulma->ac(); });
    kisayol(Qt::CTRL | Qt::Key_H, [bulma] { bulma->ac(); });
    kisayol(QKeySequence::FindNext, [bulma] { bulma->sonraki(); });
    kisayol(QKeySequence::FindPrevious, [bulma] { bulma->onceki(); });
    setFocusProxy(sayfa_);
    connect(&model, &BelgeEditoruModeli::degisti, this, &BelgeEditoru::goster);
    goster();
}

void BelgeEditoru::resizeEvent(QResizeEvent*)
{
    QBoxLayout* satir = width() < genisPencere ? baslikSatiri_ : aracSatiri_;
    if (satir->indexOf(dugmeler_) < 0) {
        satir->addWidget(dugmeler_, 0, Qt::AlignVCenter);
        // Moving to the other row gives the buttons a new parent, and Qt hides a widget when its
        // parent changes. They are shown again by the rule that goster uses.
        dugmeler_->setVisible(!model_.saltOkunur());
    }
    dugmeler_->katla(width() < darPencere);
}

void BelgeEditoru::goster()
{
    araclar_->setVisible(!model_.saltOkunur());
    dugmeler_->setVisible(!model_.saltOkunur());
    // A conflict hides a notice; there is one bar for both.
    const bool cubukVar = model_.catismaVar() || !model_.bildirim().isEmpty();
    if (cubukVar)
        cubuk_->goster(model_.catismaVar() ? catismaCubugu() : bildirimCubugu());
    else if (cubuk_->isAncestorOf(window()->focusWidget()))
        sayfa_->setFocus(Qt::OtherFocusReason);
    // Hidden last: the focus, if it was in the bar, has moved to the page by now.
    cubuk_->setVisible(cubukVar);
    // taslakCubugu reads the draft unchecked, so it is built only while there is one.
    if (const auto& taslak = model_.taslak())
        taslakCubugu_->goster(taslak->durum, [this] { return taslakCubugu(); });
    taslakCubugu_->setVisible(!model_.yerelMi());
}

QLayout* BelgeEditoru::taslakCubugu()
{
    const TaslakDurumu durum = model_.taslak()->durum;
    const QString yazi = durum == TaslakDurumu::bekliyor
                             ? u"Bu taslak siz onaylayıp göndermeden UYAP'a gitmez."_s
                             : etiket(durum);
    // Without leave for the UYAP page the button promises approval alone.
    const QString ad = ortam_.model.sayfaIzinliMi(Sayfa::uyap) ? u"Onay ve gönderim…"_s : u"Onay…"_s;
    auto* gonderim = dugme(ad, [this] { taslakGonderimi_->ac(); }, {.simge = u"arrow.up.doc"_s});
    // In the text Tab is a part of it.
    gonderim->setShortcut(Qt::ALT | Qt::Key_O);
    ipucuVer(gonderim, gonderim->shortcut().toString(QKeySequence::NativeText));
    auto* satir = yatay(10, {pay(aciklama(yazi)), gonderim});
    return dikey(0, {ayirici(), zemin(kartRengi, kenarli({18, 8, 14, 8}, satir))});
}

// She goes on typing, whatever the bar says next.
void BelgeEditoru::cubuktanBaslat(Gorev<void> gorev)
{
    sayfa_->setFocus(Qt::OtherFocusReason);
    model_.baslat(std::move(gorev));
}

QLayout* BelgeEditoru::catismaCubugu()
{
    // Both choices wait while a save is running, since its result may change what there is to
    // choose.
    const bool etkin = model_.kayit() != BelgeEditoruModeli::KayitDurumu::kaydediliyor;
    // A draft that has been closed takes no more changes: ours can only go to a file.
    const auto benimkini = [this] {
        if (model_.saltOkunur())
            cubuktanBaslat(model_.farkliKaydet());
        else
            cubuktanBaslat(model_.kaydet(true));
    };
    return cubuk(u"arrow.triangle.2.circlepath"_s,
                 model_.yerelMi()
                     ? u"Siz yazarken bu dosyayı başkası da değiştirdi. Hangisinin kalacağını seçene "
                       u"kadar belge kaydedilmez, imzalanmaz ve gönderilmez."_s
                     : u"Taslak siz düzenlerken başka bir yerden (ör. asistan) değiştirildi."_s,
                 {dugme(u"Onların sürümünü yükle"_s,
                        [this] {
                            // The focus goes first: loading changes the model and with it the bar
                            // that holds this button.
                            sayfa_->setFocus(Qt::OtherFocusReason);
                            model_.onlarinkiniYukle();
                        },
                        {.boy = Boy::kucuk, .etkin = etkin}),
                  dugme(model_.saltOkunur() ? u"Benimkini dosyaya kaydet…"_s : u"Benimkini kaydet"_s,
                        benimkini, {.tur = DugmeTuru::birincil, .boy = Boy::kucuk, .etkin = etkin})});
}

QLayout* BelgeEditoru::bildirimCubugu()
{
    // The button's words follow geriVerildi(), so a second click undoes the first.
    const BelgeDosyasi* oteki = model_.oteki();
    return cubuk(u"sparkles"_s, model_.bildirim(),
                 {oteki ? dugme(oteki->geriVerildi() ? u"Yazdıklarım orada da kalsın"_s
                                                     : u"Orada önceki hâline döndür"_s,
                                [this] { cubuktanBaslat(model_.otekiniCevir()); }, {.boy = Boy::kucuk})
                        : nullptr,
                  dugme(u"Tamam"_s, [this] { model_.bildirimAyarla({}); }, {.boy = Boy::kucuk})});
}

Gorev<void> BelgeEditoru::gonder()
{
    // Comes before the copy below is taken, as it may load a newer text from the disk.
    if (!co_await model_.eksiksizMi())
        co_return;
    const uyap::UdfBelge belge = model_.belge();
    const QString duzMetin = UdfMetinCozucu::duzMetin(belge.bloklar);
    const DilekceBasligi dilekce = dilekceBasligiOku(duzMetin);
    // The sheet keeps the keyboard from the text: what it has checked is what is filed.
    const SayfaTutucu sayfa(new UdfGonderPenceresi(
        ortam_, this,
        {.baslik = model_.baslik().isEmpty() ? u"Dilekce"_s : model_.baslik(),
         .metin = duzMetin,
         .dosya = {.birim = dilekce.birim, .dosyaNo = dilekce.dosyaNo, .yargiTuru = dilekce.yargiTuru},
         .icerikXml =
             [this, belge] {
                 // Sent when the sheet asks for the contents, which may be long after it opened.
                 Q_EMIT model_.gonderilecek();
                 return uyap::UdfXmlYazici::yaz(belge).toUtf8();
             },
         .guncelMi = [this, belge] { return guncelMi(belge); }}));
    co_await sayfa->sor();
}

// The sheet may have been open for long.
Gorev<bool> BelgeEditoru::guncelMi(uyap::UdfBelge okunan)
{
    // eksiksizMi may load somebody else's text, and then it returns false; so a match found before
    // it is not relied on after such a load.
    co_return model_.belge() == okunan&& co_await model_.eksiksizMi();
}

} // namespace kovenar::arayuz
