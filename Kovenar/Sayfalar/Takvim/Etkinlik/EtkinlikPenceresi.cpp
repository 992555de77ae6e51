/*
 * Shows the event editor and swaps its body to follow the model's state: a read-only summary, a
 * loading note, an error with a retry, or the form above its footer. The model announces its
 * changes, and goster() rebuilds the body only when the state differs from the one last shown, so
 * edits within the form leave its fields in place. In the form state, a scroll area fits the
 * fields to the height that the window and the footer leave.
 */
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikPenceresi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikAlanlari.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikAltligi.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"

#include <QEvent>

namespace kovenar::arayuz {

namespace {

using Durum = EtkinlikModeli::Durum;

constexpr int pencereEni = 572;
// What the sheet needs beside its fields and its footer, with a little of the window around it.
constexpr int cerceveBoyu = 130;

// As high as its content, as far as the window has room for it above the footer.
class SigdiranAlan : public KaydirmaAlani
{
public:
    SigdiranAlan(QWidget* icerik, QWidget* altlik, const QWidget* pencere)
        : KaydirmaAlani(icerik)
        , altlik_(altlik)
        , pencere_(pencere)
    {
        altlik->installEventFilter(this);
        sigdir();
    }

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override
    {
        // The footer is watched too, because a change in its height changes the room left for the
        // fields.
        if ((nesne == widget() || nesne == altlik_) &&
            (olay->type() == QEvent::LayoutRequest || olay->type() == QEvent::Show))
            sigdir();
        return KaydirmaAlani::eventFilter(nesne, olay);
    }

private:
    void sigdir()
    {
        // With a window 800 high and a footer of 60, 800 - 130 - 60 = 610 remain: fields of 700
        // are cut to 610 and scroll, fields of 400 keep 400. In a low window the limit stays at
        // 250.
        const int kalan = pencere_->height() - cerceveBoyu - boyu(altlik_);
        setFixedHeight(std::min(boyu(widget()), std::max(250, kalan)));
    }
    static int boyu(const QWidget* parca)
    {
        // Wrapped text has no fixed height, so it is asked for its height at 572 - 48 = 524
        // pixels.
        return parca->hasHeightForWidth() ? parca->heightForWidth(pencereEni - 48)
                                          : parca->sizeHint().height();
    }

    QWidget* altlik_;
    const QWidget* pencere_;
};

QLayout* saltOzet(const TakvimOrnegi& o)
{
    const QString neden = o.tatilMi() ? u"Tatiller takvimi otomatiktir; düzenlenemez. Dinî bayramlar yalnız "
                                        "resmî kaynaktan doğrulanınca eklenecek."_s
                                      : u"Bu etkinlik düzenlenemez."_s;
    return dikey(10, {aciklama(saltTarihSatiri(o), Yazi::govde),
                      aciklamaVarsa(o.konum.value_or(QString()), Yazi::govde),
                      metin(neden, Yazi::dipnot, solukYazisi)});
}

} // namespace

EtkinlikPenceresi::EtkinlikPenceresi(QWidget* ust, PanelServisleri& servisler, EtkinlikAcilisi acilis,
                                     QList<Takvim> takvimler)
    : SayfaPenceresi(ust, pencereEni)
    , model_(servisler, std::move(acilis), std::move(takvimler))
    , kapat_(simgeDugmesi(u"xmark"_s, u"Kapat"_s, [this] { reject(); }))
    , icerik_(new Bolge)
{
    // In the salt state ornek() must not be null, here as in goster().
    const QString ad = model_.durum() == Durum::salt ? model_.ornek()->baslik
                       : model_.ornek()              ? u"Etkinliği düzenle"_s
                                                     : u"Yeni etkinlik"_s;
    setAccessibleName(ad);
    icerikAyarla(
        dikey(14, {yatay(8, {pay(baslik(ad, Yazi::bolmeBasligi)->satirSiniri(4)), ustte(kapat_)}), icerik_}));
    connect(&model_, &EtkinlikModeli::degisti, this, &EtkinlikPenceresi::goster);
    connect(&model_, &EtkinlikModeli::bitti, this, &EtkinlikPenceresi::degisti);
    goster();
}

EtkinlikPenceresi::~EtkinlikPenceresi()
{
    // The fields use the model, which would go before them.
    hide();
    delete icerik_;
}

void EtkinlikPenceresi::reject()
{
    // Disabling the close button is not enough, as the footer calls this as well.
    if (!model_.mesgul())
        SayfaPenceresi::reject();
}

void EtkinlikPenceresi::goster()
{
    kapat_->setEnabled(!model_.mesgul());
    // Stores the new state and compares the former one. gosterilen_ starts empty, which equals no
    // state, so the constructor's call builds the first body.
    if (std::exchange(gosterilen_, model_.durum()) == model_.durum())
        return;
    switch (model_.durum()) {
    case Durum::salt:
        return icerik_->goster(saltOzet(*model_.ornek()));
    case Durum::yukleniyor:
        return icerik_->goster(dikey(0, {panelYukleniyor(u"Yükleniyor…"_s)}));
    case Durum::yuklenemedi:
        return icerik_->goster(
            dikey(0, {panelHataGorunumu(model_.hata(), [this] { model_.yenidenYukle(); })}));
    case Durum::form:
        return formuGoster();
    }
}

void EtkinlikPenceresi::formuGoster()
{
    // The footer must exist before the scroll area, whose constructor watches and measures it.
    auto* alanlar = new EtkinlikAlanlari(model_);
    auto* altlik = new EtkinlikAltligi(model_, [this] { reject(); });
    icerik_->goster(dikey(8, {new SigdiranAlan(alanlar, altlik, parentWidget()), altlik}));
    alanlar->basligaOdaklan();
}

} // namespace kovenar::arayuz
