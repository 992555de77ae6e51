/*
 * Lists the Google and Apple sign-ins of the account and removes one on request. goster builds the
 * list anew from the model's state, with a way to retry a failed load. A removal runs through
 * islem_, then loads the list again, and its text becomes the section's message.
 */
#include "Kovenar/Sayfalar/Hesap/BagliHesaplarBolumu.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

BagliHesaplarBolumu::BagliHesaplarBolumu(HesabimModeli& model)
    : IslemliBolum(model, u"Bağlı hesaplar"_s, u"Google veya Apple ile giriş"_s)
{
    basla({bolge_, mesaj_});
}

void BagliHesaplarBolumu::goster()
{
    const auto yenidenDene = [this] { sorular_.baslat(model_.sosyalHesaplariYukle()); };
    bolge_->goster(
        dikey(0, {yuklemeGorunumu(model_.durum().sosyal, u"Yükleniyor…"_s, yenidenDene,
                                  [this](const auto& baglantilar) { return liste(baglantilar); })}));
}

QWidget* BagliHesaplarBolumu::liste(const QList<SosyalBaglanti>& baglantilar)
{
    if (baglantilar.isEmpty())
        return aciklama(u"Bağlı Google ya da Apple hesabı yok."_s, Yazi::govde);
    QList<Oge> satirlar;
    for (const SosyalBaglanti& baglanti : baglantilar) {
        // The link is copied into the action, since the list it comes from belongs to the model
        // and is replaced by the next load.
        auto* kaldir = dugme(u"Kaldır"_s, [this, baglanti] { islem_.calistir(baglantiyiKaldir(baglanti)); },
                             {.boy = Boy::kucuk, .etkin = !islem_.mesgul()});
        kaldir->setAccessibleName(baglanti.saglayiciAdi() + u" bağlantısını kaldır"_s);
        // An address hidden by Apple is named as such instead of shown; without any address the
        // text is empty.
        const QString adres = baglanti.eposta && baglanti.gizliEposta ? u"Gizli Apple adresi"_s
                                                                      : baglanti.eposta.value_or(QString());
        satirlar << yatay(10, {simgeGorunumu(u"person.crop.circle"_s, 16, ikincilMetinRengi),
                               metin(baglanti.saglayiciAdi(), Yazi::govdeOrta)->sarma(),
                               pay(aciklama(adres, Yazi::govde)->ortadanKisalt()), kaldir});
    }
    return satirKarti(satirlar);
}

Gorev<QString> BagliHesaplarBolumu::baglantiyiKaldir(SosyalBaglanti baglanti)
{
    co_await model_.servisler.sosyalHesabiKaldir(baglanti.saglayici);
    // Awaited before the text is returned, so that success is reported with the new list in place.
    co_await model_.sosyalHesaplariYukle();
    co_return baglanti.saglayiciAdi() + u" bağlantısı kaldırıldı."_s;
}

} // namespace kovenar::arayuz
