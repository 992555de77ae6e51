/*
 * Draws the case list and, under the open case, its documents. Both widgets hold no data of their
 * own: goster reads the model, makes the number of rows fit, fills them anew and restores the tab
 * order. Clicks and search texts go to the model, and the page is expected to call goster after a
 * change. One EvrakListesiGorunumu serves all cases and is moved below the row that is open.
 */
#include "Kovenar/Sayfalar/Dosyalar/DosyaListesi.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

// A case with fewer documents needs no search.
constexpr qsizetype aramaEsigi = 9;

// Rows are kept and reused: going from 12 to 9 takes away the last three, and the caller then
// fills all nine with the current data.
template <class S, class F>
void satirSayisiniAyarla(QList<S*>& satirlar, qsizetype adet, QBoxLayout* sutun, F yap)
{
    while (satirlar.size() > adet) {
        S* fazla = satirlar.takeLast();
        sutun->removeWidget(fazla);
        // Deletion waits for the event loop, so the row has to be hidden now or it would stay
        // visible until then.
        fazla->hide();
        // The change may come from its own click.
        fazla->deleteLater();
    }
    while (satirlar.size() < adet)
        sutun->addWidget(satirlar.emplaceBack(yap()));
}

void aramayiGoster(QLineEdit* alan, const QString& metin)
{
    // Setting the same text would move the cursor to the end while someone types in the middle.
    if (alan->text() != metin)
        alan->setText(metin);
}

// Gives back the second widget, so that calls can be chained and std::accumulate can run over the
// rows.
QWidget* ardindan(QWidget* onceki, QWidget* sonraki)
{
    QWidget::setTabOrder(onceki, sonraki);
    return sonraki;
}

} // namespace

EvrakListesiGorunumu::EvrakListesiGorunumu(DosyaTarayiciModeli& model)
    : model_(model)
    , durum_(new Bolge)
    , arama_(aramaAlani(u"Evrak türü, ad ya da tarih ara"_s))
    , eksik_(aciklama({}, Yazi::dipnot))
    , sutun_(dikey(0, {}))
    , alt_(new SayfaAltBilgisi(u"evrak"_s, [&model] { model.dahaFazlaEvrak(); }))
{
    arama_->setAccessibleName(u"Evraklarda ara"_s);
    arama_->setFixedWidth(300);
    connect(arama_, &QLineEdit::textChanged, &model, [&model](const QString& metin) {
        // A text that goster has taken from the model doesn't go back to it, which would start
        // another round.
        if (metin != model.evrakSuzgeci())
            model.evrakSuzgecAyarla(metin);
    });
    setLayout(kenarli({34, 0, 12, 12}, dikey(0, {icKutu(dikey(8, {durum_, arama_, eksik_, sutun_, alt_}))})));
}

void EvrakListesiGorunumu::goster()
{
    const auto yukleme = model_.gorunenEvraklar();
    const auto evraklar = yukleme.deger() ? *yukleme.deger() : SatirKesiti<EvrakSatiri>();
    // `toplam` is 0 after an error, while loading and for a case without documents; the lines
    // below tell these three apart.
    durum_->setVisible(evraklar.toplam == 0);
    if (yukleme.durum() == decltype(yukleme)::Durum::hata)
        durum_->goster(dikey(0, {satirHatasi(yukleme.ileti())}));
    else if (evraklar.toplam == 0)
        durum_->goster(dikey(0, {yukleme.deger() ? aciklama(u"Bu dosyada görüntülenebilir evrak yok."_s)
                                                 : yukleniyorSatiri(u"Evraklar getiriliyor…"_s)}));
    // Counts all documents and not the matches, otherwise the field would vanish as soon as a
    // search leaves fewer than nine.
    arama_->setVisible(evraklar.toplam >= aramaEsigi);
    aramayiGoster(arama_, model_.evrakSuzgeci());
    const QString kaynak = evraklar.saklanan ? model_.saklananMetni(*evraklar.saklanan) : QString();
    // Either part may be empty; trimming takes away the line break that would then be left over.
    eksik_->setText(QStringList{kaynak, model_.evrakEksigi()}.join(u'\n').trimmed());
    eksik_->setVisible(!eksik_->text().isEmpty());

    satirSayisiniAyarla(satirlar_, evraklar.gosterilen.size(), sutun_, [this] {
        auto* satir = new EvrakDugmesi;
        connect(satir, &QAbstractButton::clicked, this,
                [this, satir] { model_.evrakAc(QString(satir->satir().id)); });
        // The row is asked for its id at the click, as it may show another document by then.
        return satir;
    });
    for (qsizetype i = 0; i < satirlar_.size(); ++i) {
        const EvrakSatiri& satir = evraklar.gosterilen[i];
        satirlar_[i]->ayarla(satir, model_.acilanEvrak() == satir.id, model_.mesgul());
    }
    alt_->setVisible(evraklar.toplam > 0);
    alt_->ayarla(satirlar_.size(), evraklar.uyan, u"Aramaya uyan evrak yok."_s);
}

QWidget* EvrakListesiGorunumu::sirala(QWidget* onceki)
{
    onceki = std::accumulate(satirlar_.begin(), satirlar_.end(), ardindan(onceki, arama_), ardindan);
    return ardindan(onceki, alt_->findChild<Dugme*>());
}

DosyaListesi::DosyaListesi(DosyaTarayiciModeli& model, const QString& aramaIpucu, Oge yani)
    : model_(model)
    , arama_(aramaAlani(aramaIpucu))
    , sutun_(dikey(0, {}))
    , cerceve_(new KartYuzeyi(sutun_, {}, {1, 1, 1, 1}))
    , evraklar_(new EvrakListesiGorunumu(model))
    , alt_(new SayfaAltBilgisi(u"dosya"_s, [&model] { model.dahaFazlaDosya(); }))
{
    arama_->setAccessibleName(u"Dosyalarda ara"_s);
    arama_->setFixedWidth(240);
    // It is in no layout until a case is opened; without a parent it would be a window of its own.
    evraklar_->setParent(cerceve_);
    connect(arama_, &QLineEdit::textChanged, &model, [&model](const QString& metin) {
        if (metin != model.suzgec())
            model.suzgecAyarla(metin);
    });
    setLayout(dikey(12, {yatay(12, {arama_, pay(yani)}), genis(cerceve_), alt_}));
}

void DosyaListesi::goster()
{
    const auto dosyalar = model_.gorunenDosyalar();
    aramayiGoster(arama_, model_.suzgec());
    // Taken out first, so that a row's index is also its place in the layout. The third row has
    // index 2, and its documents then go in at 3.
    sutun_->removeWidget(evraklar_);
    satirSayisiniAyarla(satirlar_, dosyalar.gosterilen.size(), sutun_, [this] {
        // True for the first row only; as rows are removed from the end, it stays the first one.
        auto* satir = new DosyaDugmesi(satirlar_.isEmpty());
        connect(satir, &QAbstractButton::clicked, this,
                [this, satir] { model_.dosyaAcKapa(QString(satir->satir().id)); });
        return satir;
    });
    const QWidget* acik = nullptr;
    for (qsizetype i = 0; i < satirlar_.size(); ++i) {
        // The first match wins, for there is one document view and it can stand under one row
        // only.
        const bool bu = !acik && model_.acikDosya() == dosyalar.gosterilen[i].id;
        satirlar_[i]->ayarla(dosyalar.gosterilen[i], bu);
        if (bu) {
            acik = satirlar_[i];
            sutun_->insertWidget(int(i) + 1, evraklar_);
            evraklar_->goster();
        }
    }
    // The open case may be missing from the rows, for instance when the search leaves it out; its
    // documents are hidden with it.
    evraklar_->setVisible(acik);
    cerceve_->setVisible(!satirlar_.isEmpty());
    alt_->ayarla(satirlar_.size(), dosyalar.uyan, model_.bulunamadiMetni());
    sirala(acik);
}

void DosyaListesi::aramayaGec()
{
    arama_->setFocus(Qt::OtherFocusReason);
}

// Rows that are made later would otherwise come last in their window.
void DosyaListesi::sirala(const QWidget* acik)
{
    // The order is search, selection box if there is one, then the rows, with the documents right
    // behind the open one, and last the button below the list.
    QWidget* onceki = arama_;
    if (auto* secici = findChild<QComboBox*>())
        onceki = ardindan(onceki, secici);
    for (DosyaDugmesi* satir : std::as_const(satirlar_)) {
        onceki = ardindan(onceki, satir);
        if (satir == acik)
            onceki = evraklar_->sirala(onceki);
    }
    ardindan(onceki, alt_->findChild<Dugme*>());
}

} // namespace kovenar::arayuz
