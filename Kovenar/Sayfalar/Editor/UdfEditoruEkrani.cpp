/*
 * Builds the editor's start page: cards for a new or an existing document, the assistant's drafts
 * and the recently used files. The constructor sets up two empty areas, and taslaklariGoster() and
 * sonlariGoster() refill them whenever taslaklar_ or belgeler_ emits degisti(). Rows are therefore
 * short-lived: their handlers carry copies of the path or draft, and their menus belong to the
 * page. Work that waits for an answer or for the disk runs as a coroutine in kapsam_. Files picked
 * in the dialog, clicked in the list or dropped on the page all end in udfBelgesiniAc().
 */
#include "Kovenar/Sayfalar/Editor/UdfEditoruEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Parca/GecenSure.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Belge/DiskIsi.h"
#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Editor/EditorSorulari.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <QDropEvent>
#include <QFileInfo>
#include <QMenu>
#include <QMimeData>
#include <QPainter>
#include <QShortcut>

namespace kovenar::arayuz {

namespace {

constexpr qsizetype enCokTaslak = 20;
const QString yapilamadi = u"İşlem yapılamadı"_s;

// The dashed frame that marks the page as a drop target while files are dragged over it. It lies
// over the content and lets mouse events through to what is below.
class BirakmaCercevesi : public QWidget
{
public:
    explicit BirakmaCercevesi(QWidget* ust)
        : QWidget(ust)
    {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        hide();
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        QPen kalem(Tema::renk(markaRengi), 2, Qt::CustomDashLine, Qt::FlatCap);
        // Dash lengths count in pen widths: with a pen of 2, {3, 2} draws dashes of 6 and gaps of
        // 4. The flat cap keeps the dashes from growing into the gaps.
        kalem.setDashPattern({3, 2});
        ressam.setPen(kalem);
        ressam.drawRoundedRect(rect().adjusted(13, 13, -13, -13), 13, 13);
    }
};

// A card that runs the same action by click and by its standard key. The shortcut is a child of
// the row and so goes away with it.
QWidget* eylemKarti(const QString& simgeAdi, const QString& ad, const QString& altBaslik,
                    QKeySequence::StandardKey tus, const std::function<void()>& eylem)
{
    auto* ust = yatay(8, {pay(metin(ad, Yazi::baslik)->tekSatir()),
                          aciklama(QKeySequence(tus).toString(QKeySequence::NativeText))->sarma()});
    auto* icerik =
        yatay(12, {simgeKutusu(simgeAdi, 44), pay(dikey(3, {ust, aciklama(altBaslik)->tekSatir()}))});
    auto* satir = secilirSatir(ad, icerik, false, eylem, SecilirSatir::Tur::kart);
    icerik->setContentsMargins(16, 16, 16, 16);
    // The editors lie over the page: what is typed after it would go into the document in front.
    auto* kisayol = new QShortcut(tus, satir);
    kisayol->setContext(Qt::ApplicationShortcut);
    QObject::connect(kisayol, &QShortcut::activated, satir, eylem);
    return secimKarti({satir});
}

// A row whose menu opens from its "…" and by the right button. The menu is the page's: its commands may
// take the row away.
SecilirSatir* menuluSatir(QWidget* sayfa, const QString& simgeAdi, const QString& ad, Oge altSatir, Oge sag,
                          std::function<void()> ac, std::function<void(QMenu&)> doldur)
{
    // The menu is filled anew at each opening, so its entries fit the state at that moment, and it
    // deletes itself on closing. The button and the right click share this lambda and differ only
    // in the position they pass, which has to be in screen coordinates.
    const auto menuyuAc = [sayfa, doldur = std::move(doldur)](QPoint yer) {
        auto* menu = new QMenu(sayfa);
        menu->setAttribute(Qt::WA_DeleteOnClose);
        doldur(*menu);
        menu->popup(yer);
    };
    auto* nokta = simgeDugmesi(u"ellipsis"_s, ad + u": işlemler"_s);
    QObject::connect(nokta, &QToolButton::clicked, nokta,
                     [nokta, menuyuAc] { menuyuAc(nokta->mapToGlobal(nokta->rect().bottomLeft())); });
    auto* icerik = yatay(12, {simgeGorunumu(simgeAdi, 18),
                              pay(dikey(2, {metin(ad, Yazi::govdeOrta)->tekSatir(), altSatir})), sag, nokta});
    auto* satir = secilirSatir(ad, icerik, false, std::move(ac), SecilirSatir::Tur::kart);
    satir->setContextMenuPolicy(Qt::CustomContextMenu);
    QObject::connect(satir, &QWidget::customContextMenuRequested, satir,
                     [satir, menuyuAc](QPoint yer) { menuyuAc(satir->mapToGlobal(yer)); });
    return satir;
}

} // namespace

UdfEditoruEkrani::UdfEditoruEkrani(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , belgeler_(YerelUdfBelgeleri::paylasilan(ortam))
    , taslaklar_(ortam)
    , taslakBolumu_(new Bolge)
    , sonBolumu_(new Bolge)
{
    auto* ust =
        sayfaBasligi(u"Belge"_s, u"UDF Editörü"_s,
                     u"UYAP'ın UDF belgelerini açın, düzenleyin ve kaydedin. Asistanın yazdığı dilekçeler "
                     u"de burada açılır; yazarken değişiklikler canlı görünür."_s);
    auto* eylemler =
        yatay(14, {pay(eylemKarti(u"doc.badge.plus"_s, u"Yeni belge"_s, u"Boş A4 sayfa, Times New Roman 12"_s,
                                  QKeySequence::New, [this] { yeniBelge(); })),
                   pay(eylemKarti(u"folder"_s, u"UDF dosyası aç"_s, u"Bilgisayarınızdaki .udf belgeleri"_s,
                                  QKeySequence::Open, [this] { kapsam_.baslat(dosyaSec()); }))});
    setLayout(dikey(0, {pay(ekranGovdesi(920, {ust, eylemler, taslakBolumu_, sonBolumu_}))}));
    // Made after setLayout() has taken in the content, so it stands above it in the stacking
    // order. It is in no layout, which is why dragEnterEvent() has to give it its size.
    birakmaCercevesi_ = new BirakmaCercevesi(this);
    setAcceptDrops(true);
    connect(&taslaklar_, &TaslakListesiModeli::degisti, this, &UdfEditoruEkrani::taslaklariGoster);
    connect(&belgeler_, &YerelUdfBelgeleri::degisti, this, &UdfEditoruEkrani::sonlariGoster);
    // The signals only tell of later changes, so both areas are filled once by hand.
    taslaklariGoster();
    sonlariGoster();
}

void UdfEditoruEkrani::taslaklariGoster()
{
    // Without the right to drafts the whole section is hidden, its heading and button included.
    taslakBolumu_->setVisible(taslaklar_.taslakYetkisi());
    auto* yenile = dugme(u"Yenile"_s, [this] { taslaklar_.taslaklariYukle(); },
                         {.tur = DugmeTuru::yalin, .simge = u"arrow.clockwise"_s});
    taslakBolumu_->goster(dikey(
        10, {bolumBasligi(u"Asistanın yazdığı taslaklar"_s,
                          u"Asistana dilekçe yazdırdığınızda burada görünür. Açınca düzenleyebilir, UDF "
                          u"olarak kaydedebilirsiniz."_s,
                          yenile),
             taslakListesi()}));
}

QWidget* UdfEditoruEkrani::taslakListesi()
{
    // The error is checked first, then whether a list is there at all, so that "no drafts yet"
    // appears only for a list that did arrive and is empty.
    const auto& yukleme = taslaklar_.taslaklar();
    if (yukleme.durum() == Yukleme<QList<Taslak>>::Durum::hata)
        return satirHatasi(yukleme.ileti());
    if (!yukleme.deger())
        return yukleniyorSatiri(u"Taslaklar yükleniyor…"_s);
    if (yukleme.deger()->isEmpty())
        return aciklama(u"Henüz taslak yok. Asistanınıza “bana bir dilekçe yaz” demeniz yeterli."_s);
    QList<SecilirSatir*> satirlar;
    for (const Taslak& taslak : yukleme.deger()->mid(0, enCokTaslak))
        satirlar.append(taslakSatiri(taslak));
    // With 35 drafts on the server, 20 rows are shown and the line below names both numbers. The
    // total can also exceed the rows when the server sent only part of the drafts.
    const bool eksik = satirlar.size() < taslaklar_.toplam();
    return kutu(dikey(
        8, {secimKarti(satirlar),
            eksik ? yatay(8, {aciklama(u"En yeni %1 taslak gösteriliyor (toplam %2)."_s.arg(satirlar.size())
                                           .arg(taslaklar_.toplam())),
                              dugme(u"Diğerlerini göster"_s,
                                    [this] { ortam_.model.secilenSayfa.ata(Sayfa::onayKutusu); },
                                    {.tur = DugmeTuru::yalin}),
                              esnek()})
                  : nullptr}));
}

SecilirSatir* UdfEditoruEkrani::taslakSatiri(const Taslak& taslak)
{
    QStringList altBaslik{taslak.evrakTuru, taslak.dosya.birim, taslak.dosya.dosyaNo};
    // Empty parts go before the join: a type and a file number without a court give "type ·
    // number", with no separator left over.
    altBaslik.removeAll(QString());
    Oge isaret = nullptr;
    // A waiting draft shows its age, counted from the last update or else from its creation, and
    // nothing if it has neither time. Other states show their label instead.
    if (taslak.durum != TaslakDurumu::bekliyor)
        isaret = hapEtiket(etiket(taslak.durum), ikincilMetinRengi);
    else if (const auto an = taslak.guncelleme ? taslak.guncelleme : taslak.olusturma)
        isaret = aciklama(gecenSureMetni(andanMs(*an), ortam_.saat.simdi()))->sarma();
    auto* satir = menuluSatir(
        this, u"doc.text"_s, taslak.baslik, aciklama(altBaslik.join(u" · "))->ortadanKisalt(), isaret,
        [this, id = taslak.id] { taslaklar_.taslagiAc(id); },
        [this, taslak](QMenu& menu) {
            if (TaslakListesiModeli::silinebilirMi(taslak))
                menu.addAction(u"Sil…"_s, this, [this, taslak] { kapsam_.baslat(taslagiSil(taslak)); });
            else
                menu.addAction(u"UYAP'a gönderilen taslak silinmez"_s)->setEnabled(false);
        });
    satir->setAccessibleDescription(altBaslik.join(u" · "));
    return satir;
}

void UdfEditoruEkrani::sonlariGoster()
{
    QList<SecilirSatir*> satirlar;
    for (const QString& yol : belgeler_.sonlar())
        satirlar.append(belgeSatiri(yol));
    sonBolumu_->goster(dikey(
        10,
        {bolumBasligi(u"Son belgeler"_s, u"Açtığınız ya da kaydettiğiniz .udf dosyaları. Dosyayı bu sayfaya "
                                         u"sürükleyip de açabilirsiniz."_s),
         satirlar.isEmpty() ? Oge(aciklama(u"Henüz açılmış belge yok."_s)) : Oge(secimKarti(satirlar))}));
}

SecilirSatir* UdfEditoruEkrani::belgeSatiri(const QString& yol)
{
    const QFileInfo dosya(yol);
    // Shared by a click on the row and the menu's first entry, so both open the file in the same
    // way.
    const auto ac = [this, yol] { udfBelgesiniAc(ortam_, yol, this); };
    return menuluSatir(this, u"doc.richtext"_s, dosya.completeBaseName(),
                       aciklama(UdfDosyasi::kisaYol(dosya.path()))->ortadanKisalt(), nullptr, ac,
                       [this, yol, ac](QMenu& menu) {
                           menu.addAction(u"Aç"_s, this, ac);
                           oncekileriEkle(menu, yol);
                           menu.addAction(u"Dosya yöneticisinde göster"_s, [yol] { klasordeGoster(yol); });
                           menu.addSeparator();
                           // Takes only the entry off the list; the file on the disk is touched by
                           // the next command alone.
                           menu.addAction(u"Listeden çıkar"_s, this, [this, yol] { belgeler_.kaldir(yol); });
                           menu.addAction(u"Çöp kutusuna taşı…"_s, this,
                                          [this, yol] { kapsam_.baslat(copeTasi(yol)); });
                       });
}

void UdfEditoruEkrani::oncekileriEkle(QMenu& menu, const QString& yol)
{
    const QString ad = u"Önceki hâlini aç"_s;
    // Read from the disk each time the menu opens. Constructing OncekiHaller also removes expired
    // copies before the rest are listed.
    const auto haller = OncekiHaller(ortam_, ortam_.model.kullaniciId()).halleri(yol);
    // No copy adds no entry, a single one adds a plain command to the menu itself, and two or more
    // go into a submenu where their times tell them apart.
    QMenu* yeri = haller.size() > 1 ? menu.addMenu(ad) : &menu;
    for (const auto& hal : haller)
        yeri->addAction(yeri == &menu ? ad : istanbulTarihSaati(hal.zamanMs), this,
                        [this, yol, hal] { kapsam_.baslat(oncekiniAc(yol, hal)); });
}

Gorev<void> UdfEditoruEkrani::oncekiniAc(QString yol, OncekiHaller::Hal hal)
{
    const QString ad = QFileInfo(yol).completeBaseName();
    // A copy that cannot be opened now arrives as empty bytes. It then yields no document and ends
    // in the message below.
    const QByteArray udf = co_await OncekiHaller(ortam_, ortam_.model.kullaniciId()).oku(hal);
    if (const auto belge = uyap::UdfBelgeOkuyucu::okuUdf(udf))
        BelgeEditoruPenceresi::dosyaAc(ortam_, *belge, std::nullopt, ad + u" (önceki hâli)"_s, udf);
    else
        uyariGoster(this, ad + u" açılamadı"_s, u"Önceki hâli şu anda okunamıyor."_s);
}

void UdfEditoruEkrani::yeniBelge()
{
    BelgeEditoruPenceresi::dosyaAc(ortam_, uyap::UdfBelge::bos(), std::nullopt);
}

Gorev<void> UdfEditoruEkrani::dosyaSec()
{
    const QStringList yollar = co_await acilacakUdfleriSor(this, belgeler_.sonKlasor());
    // Several files may be chosen at once, and each is opened on its own.
    for (const QString& yol : yollar)
        udfBelgesiniAc(ortam_, yol, this);
}

Gorev<void> UdfEditoruEkrani::copeTasi(QString yol)
{
    const QString ad = QFileInfo(yol).fileName();
    const QString soru =
        u"Dosya çöp kutusuna taşınsın mı? %1 çöp kutusuna taşınır; oradan geri alabilirsiniz."_s.arg(ad);
    if (!co_await onayAl(this, soru, u"Çöp kutusuna taşı"_s))
        co_return;
    // The QFile is created inside the work and the path is copied into it, so nothing is shared
    // with the page while the disk is busy. An empty result means success; otherwise it is the
    // system's reason.
    const QString hata = co_await diskte(
        [yol] {
            QFile dosya(yol);
            return dosya.moveToTrash() ? QString() : dosya.errorString();
        },
        diskYanitiMs);
    if (hata.isEmpty())
        belgeler_.kaldir(yol);
    else
        uyariGoster(this, yapilamadi, ad + u" çöp kutusuna taşınamadı: "_s + hata);
}

// The draft is taken by value: while the question is open, polling may rebuild the rows and free
// the one that asked.
Gorev<void> UdfEditoruEkrani::taslagiSil(Taslak taslak)
{
    const QString soru =
        u"Taslak silinsin mi? “%1” kalıcı olarak silinir; geri alınamaz."_s.arg(taslak.baslik);
    if (!co_await onayAl(this, soru, u"Sil"_s))
        co_return;
    // Success needs no step here, as the model emits degisti() once the draft is out of its list
    // and the section is drawn again.
    if (const auto hata = co_await taslaklar_.taslagiSil(taslak.id))
        uyariGoster(this, yapilamadi, *hata);
}

void UdfEditoruEkrani::dragEnterEvent(QDragEnterEvent* olay)
{
    // One local file among the dragged items is enough, whatever its type; dropEvent() sorts out
    // which ones to open. Returning without accepting leaves the drag refused, and no frame
    // appears.
    if (!std::ranges::any_of(olay->mimeData()->urls(), &QUrl::isLocalFile))
        return;
    // Told of a move, the file manager would delete the file.
    olay->setDropAction(Qt::CopyAction);
    olay->accept();
    // Set at each drag, because the page may have been resized since the last one.
    birakmaCercevesi_->setGeometry(rect());
    birakmaCercevesi_->show();
}

void UdfEditoruEkrani::dragLeaveEvent(QDragLeaveEvent*)
{
    birakmaCercevesi_->hide();
}

void UdfEditoruEkrani::dropEvent(QDropEvent* olay)
{
    // A drop is not followed by a leave event, so the frame has to be hidden here too.
    birakmaCercevesi_->hide();
    olay->setDropAction(Qt::CopyAction);
    olay->accept();
    for (const QUrl& adres : olay->mimeData()->urls())
        if (const QString yol = adres.toLocalFile(); UdfDosyasi::udfMi(yol))
            udfBelgesiniAc(ortam_, yol, this);
}

} // namespace kovenar::arayuz
