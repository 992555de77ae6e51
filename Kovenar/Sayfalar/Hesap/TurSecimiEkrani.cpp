/*
 * Shows a card on which the user picks the kind of account, and sends the choice to the server.
 * `devam` starts the saving, or says that nothing is picked; `kaydet` keeps the button busy during
 * the request and a waiting time after it, and then shows a message if the card is still there.
 */
#include "Kovenar/Sayfalar/Hesap/TurSecimiEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Parca/HesapTuruSecici.h"

namespace kovenar::arayuz {

namespace {

// How long a successful save waits for the screen to be taken away before the user is told that
// something is missing.
constexpr qint64 haberSuresi = 3000;

} // namespace

TurSecimiEkrani::TurSecimiEkrani(const ArayuzOrtami& ortam)
    : KartYuzeyi(new QVBoxLayout, {}, {28, 28, 28, 28})
    , servisler_(ortam.panelServisleri)
    , saat_(ortam.saat)
    , secici_(new HesapTuruSecici({}, true))
    , hata_(satirHatasi({}))
    , dugme_(genis(birincilDugme(u"Devam"_s, [this] { devam(); })))
{
    ekle(static_cast<QBoxLayout*>(layout()),
         dikey(16, {dikey(6, {baslik(u"Hesap türünüzü seçin"_s, Yazi::sayfacikBasligi),
                              aciklama(u"Kovenar ekranları ve asistanınızın araçları buna göre düzenlenir. "
                                       "Sonradan Hesabım'dan değiştirebilirsiniz."_s,
                                       Yazi::govde)}),
                    secici_, hata_, dugme_}));
}

void TurSecimiEkrani::devam()
{
    if (const auto tur = secici_->secili())
        kapsam_.baslat(kaydet(*tur));
    else
        hata_->ayarla(HesapTuruSecici::secilmediMetni());
}

Gorev<void> TurSecimiEkrani::kaydet(HesapTuru tur)
{
    hata_->ayarla({});
    dugme_->mesgulAyarla(true);
    try {
        co_await servisler_.hesapTuruDegistir(tur);
        // This screen goes with the account's next state.
        co_await saat_.bekle(haberSuresi);
        // Reached when the request succeeded but the screen is still there after the wait.
        // Pressing the button again simply sends the same kind once more.
        hata_->ayarla(u"Hesap türünüz kaydedildi, ama hesap bilgileriniz okunamadı. İnternet bağlantınızı "
                      u"kontrol edip yeniden “Devam”a basın."_s);
    } catch (const std::exception& hata) {
        hata_->ayarla(panelHataMetni(hata));
    }
    // Both the failed request and the wait that ran out end here, so the user can try again.
    dugme_->mesgulAyarla(false);
}

} // namespace kovenar::arayuz
