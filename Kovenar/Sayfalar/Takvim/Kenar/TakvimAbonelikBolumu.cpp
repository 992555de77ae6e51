/*
 * Shows the state of the calendar subscription and lets the user create, replace or close it. The
 * coroutines change durum_, adres_ and mesgul_, and goster builds the rows anew from these. yukle
 * turns its errors into a state, while those of olustur and kapat pass to yurut, which runs both,
 * disables their buttons meanwhile and reports through bildir_. adres_ is filled only from the
 * answer to creating, not by loading.
 */
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimAbonelikBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/Mesgulken.h"
#include "Kovenar/Model/VeriyoluCagrisi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QPainter>

namespace kovenar::arayuz {

namespace {

// The label is painted by hand, but still set with setText, so that screen readers get a name for
// the button.
class Acici : public QAbstractButton
{
public:
    Acici()
    {
        setText(u"Telefon takvimine bağla"_s);
        setCheckable(true);
        setFocusPolicy(Qt::StrongFocus);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        setFixedHeight(24);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        simgeCiz(ressam, {0, 4}, 16, u"iphone"_s, ikincilMetinRengi);
        satirCiz(ressam, rect().adjusted(22, 0, -16, 0), text(), yaziTipi(Yazi::aciklamaOrta), metinRengi);
        simgeCiz(ressam, {width() - 14.0, 5}, 14, isChecked() ? u"chevron.down"_s : u"chevron.right"_s,
                 ikincilMetinRengi);
    }
};

QWidget* notYazisi(const QString& yazi)
{
    return aciklama(yazi, Yazi::dipnot);
}

QString abonelikMetni(const TakvimAboneligi& durum)
{
    const QString esitleme =
        durum.sonErisim ? u"son eşitleme "_s + istanbulTarihSaati(*durum.sonErisim) : u"henüz eşitlenmedi"_s;
    return u"Bağlantı açık · "_s + esitleme +
           u". Adresi yeniden görmek için yeni bağlantı oluşturun (eskisi geçersiz olur)."_s;
}

// The address is secret: the toolkit would print one that it cannot open, and everybody on the computer reads
// the command line of a program that is started with it. False when the desktop opens nothing.
Gorev<bool> masaustundeAc(QUrl adres)
{
    auto cagri = QDBusMessage::createMethodCall(u"org.freedesktop.portal.Desktop"_s,
                                                u"/org/freedesktop/portal/desktop"_s,
                                                u"org.freedesktop.portal.OpenURI"_s, u"OpenURI"_s);
    // OpenURI takes the parent window, the address and a map of options, in this order.
    cagri << QString() << adres.toString(QUrl::FullyEncoded) << QVariantMap();
    const auto yanit = co_await veriyolundaCagir(QDBusConnection::sessionBus(), cagri);
    co_return yanit.type() == QDBusMessage::ReplyMessage;
}

} // namespace

TakvimAbonelikBolumu::TakvimAbonelikBolumu(PanelServisleri& servisler,
                                           std::function<void(const QString&)> bildir)
    : servisler_(servisler)
    , bildir_(std::move(bildir))
    , acici_(new Acici)
    , icerik_(new Bolge)
{
    setLayout(dikey(0, {new KartYuzeyi(dikey(6, {acici_, icerik_}), {}, {10, 8, 10, 8})}));
    // Hidden to match the button, which starts unchecked; from here on toggled keeps the two in
    // step.
    icerik_->hide();
    connect(acici_, &QAbstractButton::toggled, icerik_, &QWidget::setVisible);
    // Loading begins at once, not at the first unfolding. kapsam_ is declared last and so is
    // destroyed first, before the members that its tasks use.
    kapsam_.baslat(yukle());
}

Gorev<void> TakvimAbonelikBolumu::yukle()
{
    durum_ = Yukleme<TakvimAboneligi>::yukleniyor();
    goster();
    try {
        durum_ = Yukleme<TakvimAboneligi>::hazir(co_await servisler_.abonelikGetir());
    } catch (const std::exception& hata) {
        durum_ = Yukleme<TakvimAboneligi>::hata(panelHataMetni(hata));
    }
    // Reached after success and failure alike: the catch stores the error in durum_, and
    // durumSatirlari shows it with a button to try again.
    goster();
}

Gorev<void> TakvimAbonelikBolumu::olustur()
{
    // Her other computer may have made one since, and the phone there would lose it.
    if (const auto* bilinen = durum_.deger(); !bilinen || !bilinen->var) {
        // If a subscription turns up here, the method ends with that one shown. The button then
        // offers a new link, so a further press is a deliberate replacement.
        durum_ = Yukleme<TakvimAboneligi>::hazir(co_await servisler_.abonelikGetir());
        if (durum_.deger()->var)
            co_return;
    }
    // A failed request throws before the assignment, so durum_ keeps what was known.
    durum_ = Yukleme<TakvimAboneligi>::hazir(co_await servisler_.abonelikOlustur());
    adres_ = durum_.deger()->adres;
    // Unfolds the section in case it was folded during the wait, so that the new address is seen.
    acici_->setChecked(true);
}

Gorev<void> TakvimAbonelikBolumu::kapat()
{
    co_await servisler_.abonelikSil();
    durum_ = Yukleme<TakvimAboneligi>::hazir({});
    // The address has ended with the subscription; left in place, its box would go on offering it.
    adres_.reset();
    bildir_(u"Abonelik bağlantısı kapatıldı; telefonlardaki abonelik artık güncellenmez."_s);
}

Gorev<void> TakvimAbonelikBolumu::yurut(Gorev<void> islem)
{
    // olustur and kapat do not redraw. Their result appears when this callback calls goster.
    const auto mesgul = [this](bool simdi) {
        mesgul_ = simdi;
        goster();
    };
    // The address that is shown may have ended.
    const auto tazele = [this] {
        adres_.reset();
        kapsam_.baslat(yukle());
    };
    co_await mesgulken(
        std::move(islem), mesgul, [this] { bildir_(yakalananHataMetni()); }, tazele);
}

Gorev<void> TakvimAbonelikBolumu::takvimdeAc()
{
    const QUrl adres(adres_ ? adres_->webcal : QString(), QUrl::StrictMode);
    // The order matters: && stops at the first failure, so an address that does not parse or has
    // another scheme is not handed to the desktop.
    const bool acildi = adres.isValid() && adres.scheme() == u"webcal" && co_await masaustundeAc(adres);
    if (!acildi)
        bildir_(u"Takvim uygulaması açılamadı; adresi kopyalayıp uygulamanıza yapıştırın."_s);
}

void TakvimAbonelikBolumu::goster()
{
    // The rows are replaced at each call. What must last longer belongs in the members, not in a
    // widget of these rows.
    icerik_->goster(dikey(8, {notYazisi(u"iPhone, Outlook ve Google Takvim'e abone olun; Kovenar'daki "
                                        "değişiklikler oraya da düşer (salt okunur)."_s),
                              durumSatirlari()}));
}

QLayout* TakvimAbonelikBolumu::durumSatirlari()
{
    const TakvimAboneligi* durum = durum_.deger();
    // Making an address ends the one that may exist: that is offered only when it is known.
    if (durum_.durum() == Yukleme<TakvimAboneligi>::Durum::hata)
        return dikey(8, {metin(durum_.ileti(), Yazi::dipnot, hataRengi),
                         dugme(u"Yeniden dene"_s, [this] { kapsam_.baslat(yukle()); }, {.boy = Boy::kucuk})});
    // Failure was dealt with above, so a missing value means here that the answer is still
    // awaited.
    if (!durum)
        return dikey(0, {yukleniyorSatiri(u"Yükleniyor…"_s)});
    auto* olusturan =
        dugme(durum->var ? u"Yeni bağlantı oluştur"_s : u"Bağlantı oluştur"_s,
              [this] { kapsam_.baslat(yurut(olustur())); }, {.boy = Boy::kucuk, .etkin = !mesgul_});
    // Offered only while a subscription exists; otherwise there is nothing to close.
    auto* kapatan = durum->var ? dugme(u"Kapat"_s, [this] { kapsam_.baslat(yurut(kapat())); },
                                       {.tur = DugmeTuru::tehlike, .boy = Boy::kucuk, .etkin = !mesgul_})
                               : nullptr;
    // With adres_ set, its box takes the place of the status note. With only var set, the note
    // tells that seeing an address again takes a new link. With neither, the button to create one
    // is left.
    return dikey(8, {adres_ ? adresKutusu() : nullptr,
                     !adres_ && durum->var ? notYazisi(abonelikMetni(*durum)) : nullptr, olusturan, kapatan});
}

// Needs adres_ to be set, as it is dereferenced without a check. durumSatirlari calls it only
// then.
QLayout* TakvimAbonelikBolumu::adresKutusu()
{
    // The https form is for copying by hand; the button above opens the webcal form through
    // takvimdeAc.
    auto* adres = kopyalanabilirMetin(adres_->https, true);
    adres->setAccessibleName(u"Abonelik adresi"_s);
    return dikey(
        8, {genis(dugme(u"Takvim uygulamasında aç"_s, [this] { kapsam_.baslat(takvimdeAc()); },
                        {.tur = DugmeTuru::birincil, .boy = Boy::kucuk})),
            adres,
            notYazisi(u"Google Takvim: Diğer takvimler → URL ile → adresi yapıştırın (Google güncellemeyi "
                      "birkaç saatte bir yapar)."_s),
            notYazisi(u"iPhone'da hatırlatma bildirimi için abonelik ayarında “Uyarıları kaldır” kapalı "
                      "olmalı."_s),
            metin(u"Bu adres gizlidir; bilen herkes takviminizi görür. Paylaşmayın. Bu sayfadan ayrılınca "
                  "tekrar gösterilmez."_s,
                  Yazi::dipnot, uyariYazisi)});
}

} // namespace kovenar::arayuz
