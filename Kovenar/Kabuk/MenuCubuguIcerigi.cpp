/*
 * Fills the tray panel from the model: a headline on the connection, a row for each visible
 * component, then the buttons. A change in the model leads to goster(), which takes a small
 * snapshot, compares it with the last one and rebuilds the whole body only if they differ. The
 * buttons hide the panel and act on the model themselves; quitting is only signalled, so that the
 * owner can remove the panel first.
 */
#include "Kovenar/Kabuk/MenuCubuguIcerigi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QKeyEvent>
#include <QPainter>

namespace kovenar::arayuz {

MenuDugmesi::MenuDugmesi(const QString& baslik, const QString& simge, const QString& kisayol)
    : simge_(simge)
    , kisayol_(kisayol)
{
    setText(baslik);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    // Makes Qt repaint the row when the pointer enters or leaves, which the highlight in
    // paintEvent() depends on.
    setAttribute(Qt::WA_Hover);
    OdakHalkasi::iceriAl(this);
    OdakHalkasi::yaricapVer(this, 5);
}

void MenuDugmesi::paintEvent(QPaintEvent*)
{
    const bool dolu = isEnabled() && underMouse();
    // Disabled comes first: such a row stays pale under the pointer too, since dolu already
    // requires an enabled button.
    const auto ton = [&](Renk renk) { return !isEnabled() ? solukRenk : dolu ? beyazRenk : renk; };
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    if (dolu) {
        ressam.setPen(Qt::NoPen);
        ressam.setBrush(Tema::renk(sabitMarkaRengi));
        ressam.drawRoundedRect(rect(), 5, 5);
    }
    // In the usual height of 32 the icon starts at (32 - 16) / 2 = 8 and covers x 10 to 26; the
    // text begins at 36.
    simgeCiz(ressam, {10, (height() - 16) / 2.0}, 16, simge_, ton(ikincilMetinRengi));
    ressam.setFont(yaziTipi(Yazi::govde));
    ressam.setPen(Tema::renk(ton(metinRengi)));
    ressam.drawText(rect().adjusted(36, 0, -8, 0), Qt::AlignVCenter | Qt::AlignLeft, text());
    ressam.setFont(yaziTipi(Yazi::dipnot));
    ressam.setPen(Tema::renk(ton(ikincilMetinRengi)));
    ressam.drawText(rect().adjusted(36, 0, -10, 0), Qt::AlignVCenter | Qt::AlignRight, kisayol_);
}

MenuCubuguIcerigi::MenuCubuguIcerigi(UygulamaModeli& model)
    : model_(model)
    , bolge_(new Bolge)
{
    setFixedWidth(300);
    setAccessibleName(u"Kovenar"_s);
    setLayout(kenarli({1, 1, 1, 1}, dikey(0, {bolge_})));
    connect(&model, &UygulamaModeli::degisti, this, &MenuCubuguIcerigi::goster);
    goster();
}

void MenuCubuguIcerigi::goster()
{
    // Whatever the panel shows has to be reflected here, or a change in it alone would not redraw
    // anything. uyapMesgul appears in no row, but a change in it rebuilds the buttons, which ask
    // again whether connecting is possible.
    Gorunum yeni;
    for (const Bilesen bilesen : model_.gorunurBilesenler())
        yeni.bilesenler.append({bilesen, model_.bilesenDurumu(bilesen).durum});
    yeni.uyapMesgul = model_.mesgulBilesenler->contains(Bilesen::uyapAvukat);
    // gorunum_ is still empty on the constructor's call, and an empty optional equals no snapshot,
    // so the first body is built in any case.
    if (gorunum_ == yeni)
        return;
    // Stored before the rows are made, because bilesenSatirlari() reads from it.
    gorunum_ = yeni;
    const bool sorun = model_.sorunVar();
    auto* baslik =
        yatay(8, {new Logo(17), esnek(),
                  etiketMetni(sorun ? u"Kopukluk var"_s : u"Yolunda"_s, sorun ? hataRengi : basariYazisi, 10)
                      ->sarma()});
    bolge_->goster(dikey(0, {kenarli({16, 13, 16, 12}, baslik), ayirici(),
                             kenarli({16, 7, 16, 6}, static_cast<QBoxLayout*>(bilesenSatirlari())), ayirici(),
                             kenarli({6, 6, 6, 6}, static_cast<QBoxLayout*>(dugmeler()))}));
    // The width is fixed at 300, so only the height follows the number of rows.
    adjustSize();
}

QLayout* MenuCubuguIcerigi::bilesenSatirlari() const
{
    QList<Oge> satirlar;
    for (const auto& [bilesen, durum] : gorunum_->bilesenler) {
        const Renk renk = durum == BaglantiDurumu::kopuk ? hataRengi : ikincilMetinRengi;
        auto* satir = kutu(yatay(10, {durumNoktasi(durum), pay(metin(bilesenAdi(bilesen))->tekSatir()),
                                      metin(durumMetni(durum), Yazi::dipnot, renk)->sarma()}));
        satir->setFixedHeight(29);
        satir->setAccessibleName(bilesenAdi(bilesen) + u": "_s + durumMetni(durum));
        satirlar.append(satir);
    }
    return dikey(0, satirlar);
}

QLayout* MenuCubuguIcerigi::dugmeler()
{
    auto* ac = new MenuDugmesi(u"Kovenar'ı aç"_s, u"macwindow"_s);
    connect(ac, &QAbstractButton::clicked, this, [this] {
        // window() is the popup around this widget, not the widget itself; hiding only the
        // contents would leave an empty card.
        window()->hide();
        model_.pencereyiOneGetir();
    });
    // Stays null while the component isn't visible, and the list at the end then gets a null item
    // in its place.
    MenuDugmesi* baglan = nullptr;
    if (model_.gorunurBilesenler().contains(Bilesen::uyapAvukat)) {
        baglan = new MenuDugmesi(u"UYAP'a yeniden bağlan"_s, u"arrow.clockwise"_s);
        baglan->setEnabled(model_.uyapaBaglanilabilir());
        connect(baglan, &QAbstractButton::clicked, this, [this] {
            window()->hide();
            model_.pencereyiOneGetir(); // with the question for the PIN
            model_.bilesenYenidenBaglan(Bilesen::uyapAvukat);
        });
    }
    auto* cik = new MenuDugmesi(u"Kovenar'dan çık"_s, u"power"_s, u"Ctrl+Q"_s);
    connect(cik, &QAbstractButton::clicked, this, &MenuCubuguIcerigi::cikisIstendi);
    auto* cizgi = kutu(kenarli({4, 5, 4, 5}, dikey(0, {ayirici()})));
    return dikey(0, {ac, baglan ? Oge(baglan) : nullptr, cizgi, cik});
}

// The shortcut beside the quit button is only painted text; this handler is what makes Ctrl+Q
// work. Keys that a focused button leaves unused arrive here as well.
void MenuCubuguIcerigi::keyPressEvent(QKeyEvent* olay)
{
    if (olay->key() == Qt::Key_Escape)
        window()->hide();
    else if (olay->keyCombination() == (Qt::CTRL | Qt::Key_Q))
        Q_EMIT cikisIstendi();
    else
        QWidget::keyPressEvent(olay);
}

void MenuCubuguIcerigi::showEvent(QShowEvent* olay)
{
    QWidget::showEvent(olay);
    // Without the focus the panel would open deaf to Escape and Ctrl+Q.
    setFocus();
}

} // namespace kovenar::arayuz
