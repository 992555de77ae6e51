/*
 * One form serves for adding and for editing a calendar: ac fills it, and an empty id_ means a new
 * one. Input changes the members, and goster derives from them what is visible, enabled and
 * checked. Requests run through yurut, which notes acilisNo_ at the start and compares it at the
 * end, so that a late answer neither closes a box opened since nor writes its error there.
 */
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimDuzenleyici.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Model/Mesgulken.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QPainter>

namespace kovenar::arayuz {

namespace {

// In capitals, because goster compares with renk_.toUpper(). renkler_ follows this order index by
// index.
const QStringList palet{u"#8E1B36"_s, u"#B45309"_s, u"#1D4ED8"_s, u"#15803D"_s,
                        u"#0F766E"_s, u"#6D28D9"_s, u"#BE185D"_s, u"#4B5563"_s};

// The accessible name is also where paintEvent takes the colour from, so it must stay a colour
// code.
class RenkDugmesi : public QAbstractButton
{
public:
    explicit RenkDugmesi(const QString& renk)
    {
        setAccessibleName(renk);
        setCheckable(true);
        setFocusPolicy(Qt::StrongFocus);
        setFixedSize(25, 25);
        OdakHalkasi::yaricapVer(this, 12);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        // 25 - 2 * 3.5 = 18, and a radius of 9 makes that a full disc.
        dolguCiz(ressam, QRectF(rect()).adjusted(3.5, 3.5, -3.5, -3.5), hexRenk(accessibleName()), 9);
        if (!isChecked())
            return;
        ressam.setPen(QPen(Tema::renk(metinRengi), 2));
        ressam.setBrush(Qt::NoBrush);
        // The pen is 2 wide and the ellipse 1 inside the edge, so the ring just touches the edge
        // and is not cut.
        ressam.drawEllipse(QRectF(rect()).adjusted(1, 1, -1, -1));
    }
};

} // namespace

TakvimDuzenleyici::TakvimDuzenleyici(TakvimModeli& model)
    : model_(model)
    , ad_(metinAlani(u"Takvim adı"_s, {}, u"Takvim adı"_s))
    , hataSatiri_(satirHatasi({}))
    , uyari_(metin(u"Takvimdeki tüm etkinlikler de silinecek. Emin misiniz?"_s, Yazi::dipnot, hataRengi))
    , kaydet_(dugme({}, [this] { kaydet(); }, {.tur = DugmeTuru::birincil, .boy = Boy::kucuk}))
    , vazgec_(dugme(u"Vazgeç"_s, [this] { kapat(); }, {.boy = Boy::kucuk}))
    , sil_(dugme(u"Sil"_s, [this] { silmeyiSor(); }, {.tur = DugmeTuru::tehlike, .boy = Boy::kucuk}))
    , evetSil_(dugme(u"Evet, sil"_s, [this] { kapsam_.baslat(yurut(model_.takvimSil(*id_))); },
                     {.tur = DugmeTuru::tehlike, .boy = Boy::kucuk}))
{
    uzunlukSinirla(ad_, 60);
    connect(ad_, &QLineEdit::textChanged, this, &TakvimDuzenleyici::goster);
    // After an unclear answer Enter merely moves to "Vazgeç", so that adding again takes a
    // deliberate press of the button.
    connect(ad_, &QLineEdit::returnPressed, this,
            [this] { eklenmisOlabilir_ ? vazgec_->setFocus() : kaydet(); });
    // "Evet, sil" has a line of its own: the second half of a double click on "Sil" must not find it.
    auto* icerik = dikey(
        8, {ad_, paletSatiri(), hataSatiri_, yatay(6, {kaydet_, vazgec_, esnek(), sil_}), uyari_, evetSil_});
    setLayout(kenarli({0, 6, 0, 0}, dikey(0, {new KartYuzeyi(icerik, {}, {10, 10, 10, 10})})));
    hide();
}

QLayout* TakvimDuzenleyici::paletSatiri()
{
    QList<Oge> ogeler;
    for (const QString& renk : palet) {
        renkler_.append(new RenkDugmesi(renk));
        // A checkable button toggles itself on a click. goster then sets the checks from renk_, so
        // a click on the chosen colour does not leave it unchecked.
        connect(renkler_.last(), &QAbstractButton::clicked, this, [this, renk] {
            renk_ = renk;
            goster();
        });
        ogeler.append(renkler_.last());
    }
    return yatay(0, ogeler);
}

void TakvimDuzenleyici::yeniTakvim(qsizetype takvimSayisi)
{
    // Starts at the fifth colour and goes round: no calendars give index 4, five give (5 + 4) % 8
    // = 1.
    ac(std::nullopt, {}, palet[(takvimSayisi + 4) % palet.size()]);
}

void TakvimDuzenleyici::duzenle(const Takvim& takvim)
{
    ac(takvim.id, takvim.ad, takvim.renk);
}

void TakvimDuzenleyici::ac(std::optional<QString> id, const QString& ad, const QString& renk)
{
    // From here on, running requests belong to an earlier opening. mesgul_ is not reset, so saving
    // and deleting stay disabled until such a request ends.
    ++acilisNo_;
    id_ = std::move(id);
    renk_ = renk;
    hata_.clear();
    silOnay_ = false;
    eklenmisOlabilir_ = false;
    // A longer name of the server's is cut only when it is edited.
    const QSignalBlocker sessiz(ad_);
    ad_->setText(ad);
    // Needed here because the blocked textChanged does not call it.
    goster();
    show();
    ad_->setFocus();
}

void TakvimDuzenleyici::kapat()
{
    ++acilisNo_;
    // Asked before hide(), because Qt moves the focus out of a widget that gets hidden.
    if (isAncestorOf(window()->focusWidget()))
        Q_EMIT odagiBirakti();
    hide();
}

bool TakvimDuzenleyici::kaydedilir() const
{
    return !mesgul_ && !kenarBosluksuz(ad_->text()).isEmpty();
}

void TakvimDuzenleyici::kaydet()
{
    // Enter in the name field comes here without the button, so its condition is tested again.
    if (kaydedilir())
        kapsam_.baslat(yurut(id_ ? model_.takvimKaydet(id_, ad_->text(), renk_) : yeniyiKaydet()));
}

Gorev<void> TakvimDuzenleyici::yeniyiKaydet()
{
    const int no = acilisNo_;
    try {
        co_await model_.takvimKaydet(std::nullopt, ad_->text(), renk_);
    } catch (const std::exception& hata) {
        // A clear failure passes on unchanged. An unclear one is replaced by the advice to look at
        // the list first.
        if (!belirsizMi(hata))
            throw;
        eklenmisOlabilir_ = no == acilisNo_;
        throw KovenarHatasi(u"BELIRSIZ"_s,
                            u"Takvim eklenmiş olabilir. Listede görünmüyorsa yeniden ekleyin."_s, 502);
    }
}

void TakvimDuzenleyici::silmeyiSor()
{
    // goster is about to hide "Sil", which was just pressed. Moving the focus first puts the
    // keyboard on the choice that deletes nothing.
    vazgec_->setFocus();
    silOnay_ = true;
    goster();
}

Gorev<void> TakvimDuzenleyici::yurut(Gorev<void> islem)
{
    const int no = acilisNo_;
    // The pressed button is disabled during the request and could not keep the focus.
    ad_->setFocus();
    hata_.clear();
    const auto mesgul = [this](bool simdi) {
        mesgul_ = simdi;
        // The question stays while the deletion runs and goes when it ends, so after a failure
        // "Sil" has to be pressed again.
        silOnay_ = silOnay_ && simdi;
        goster();
    };
    const auto hata = [this, no] {
        // Once the box was closed or reopened, the error no longer belongs in it and goes to the
        // page's notices.
        if (no == acilisNo_)
            hata_ = yakalananHataMetni();
        else
            model_.bildir(yakalananHataMetni());
    };
    if (co_await mesgulken(std::move(islem), mesgul, hata, [this] { model_.baslat(); }) && no == acilisNo_)
        kapat();
}

void TakvimDuzenleyici::goster()
{
    // A colour outside the palette checks no button, yet renk_ keeps it and it is saved as it was.
    // setChecked emits no clicked, so this does not call goster again.
    for (qsizetype sira = 0; sira < palet.size(); ++sira)
        renkler_[sira]->setChecked(renk_.toUpper() == palet[sira]);
    hataSatiri_->ayarla(hata_);
    kaydet_->yaziAyarla(id_ ? u"Kaydet"_s : eklenmisOlabilir_ ? u"Yeniden ekle"_s : u"Ekle"_s);
    kaydet_->setEnabled(kaydedilir());
    sil_->setVisible(id_ && !silOnay_);
    sil_->setEnabled(!mesgul_);
    uyari_->setVisible(silOnay_);
    evetSil_->setVisible(silOnay_);
    evetSil_->setEnabled(!mesgul_);
}

} // namespace kovenar::arayuz
