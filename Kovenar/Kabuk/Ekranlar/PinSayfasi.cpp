/*
 * Asks for the e-signature PIN and hands it to the model together with the choice to remember it.
 * Sending does not close the sheet here: it listens to the model's change signal to keep the
 * button busy while the PIN is checked, and at the request's deadline it has the model close the
 * request.
 */
#include "Kovenar/Kabuk/Ekranlar.h"
#include "Kovenar/Kit/Kit.h"

#include <QTimer>

namespace kovenar::arayuz {

namespace {

class YalinPinSayfasi : public SayfaPenceresi
{
public:
    YalinPinSayfasi(const ArayuzOrtami& ortam, const PinIstegi& istek, QWidget* ust)
        : SayfaPenceresi(ust, 420)
        , model_(ortam.model)
        , pin_(parolaAlani(u"e-İmza PIN'i"_s))
        , hatirla_(onayKutusu(u"PIN'i bu bilgisayarda hatırla"_s, *ortam.model.pinHatirlaOnerisi))
    {
        const QString baslikMetni = u"e-İmza PIN'iniz gerekiyor"_s;
        setAccessibleName(baslikMetni);
        auto* gonder =
            birincilDugme(u"Devam"_s, [this] { model_.pinGonder(pin_->text(), hatirla_->isChecked()); });
        icerikAyarla(dikey(
            14,
            {dikey(6, {baslik(baslikMetni, Yazi::sayfacikBasligi), aciklama(istek.gerekce, Yazi::govde)}),
             satirHatasi(istek.hata.value_or(QString())), pin_, hatirla_,
             yatay(8, {esnek(), dugme(u"Vazgeç"_s, [this] { reject(); }, {.boy = Boy::buyuk}), gonder})}));
        // Sent once, whatever is pressed meanwhile.
        connect(&model_, &UygulamaModeli::degisti, gonder,
                [this, gonder] { gonder->mesgulAyarla(*model_.pinDogrulaniyor); });
        // The interval is the deadline minus now, held at 0 or more: a request already 500 ms late
        // is closed on the next turn of the event loop. With this as context the timer does
        // nothing once the sheet is gone.
        QTimer::singleShot(std::chrono::milliseconds(std::max(istek.bitis - ortam.saat.simdiMs(), qint64(0))),
                           this, [this] { model_.pinIsteginiKapat(true); });
        pin_->setFocus();
    }

private:
    UygulamaModeli& model_;
    QLineEdit* pin_;
    QCheckBox* hatirla_;
};

} // namespace

SayfaPenceresi* pinSayfasi(const ArayuzOrtami& ortam, const PinIstegi& istek, QWidget* ust)
{
    return new YalinPinSayfasi(ortam, istek, ust);
}

} // namespace kovenar::arayuz
