/*
 * Builds the calendar's side bar from top to bottom: the button for a new event, the small month,
 * the calendars, the subscription and the shortcuts. The parts are joined through the model, not
 * with each other. The lambdas hold it by reference, so it must outlive the bar.
 */
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimKenarCubugu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/Kenar/MiniAyIzgarasi.h"
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimAbonelikBolumu.h"
#include "Kovenar/Sayfalar/Takvim/Kenar/TakvimListesiBolumu.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

namespace kovenar::arayuz {

namespace {

QLayout* takvimMiniAy(TakvimModeli& model)
{
    auto* izgara = new MiniAyIzgarasi(model);
    auto* ad = metin(aralikBasligi(izgara->ay(), TakvimGorunumu::ay), Yazi::aciklamaOrta)->tekSatir();
    // The arrows turn the month in the model and do not touch the label, which reads ay() again
    // after a layout. With ad as context, the connection ends with the label.
    QObject::connect(izgara, &TakvimYuzeyi::yerlesti, ad,
                     [ad, izgara] { ad->setText(aralikBasligi(izgara->ay(), TakvimGorunumu::ay)); });
    auto* onceki = simgeDugmesi(u"chevron.left"_s, u"Önceki ay"_s, [&model] { model.kucukAyiKaydir(-1); });
    auto* sonraki = simgeDugmesi(u"chevron.right"_s, u"Sonraki ay"_s, [&model] { model.kucukAyiKaydir(1); });
    return dikey(4, {yatay(2, {pay(ad), onceki, sonraki}), izgara});
}

} // namespace

QWidget* takvimKenarCubugu(TakvimModeli& model)
{
    auto* yeni = dugme(u"Yeni etkinlik"_s, [&model] { model.yeniEtkinlikAc(); },
                       {.tur = DugmeTuru::birincil, .boy = Boy::buyuk, .simge = u"plus"_s});
    ipucuVer(yeni, u"Yeni etkinlik (N)"_s);
    auto* abonelik =
        new TakvimAbonelikBolumu(model.servisler(), [&model](const QString& ileti) { model.bildir(ileti); });
    auto* ipucu = metin(u"Kısayollar: ← → gezin · T bugün · G gün · H hafta · A ay · L liste · N yeni.\n"
                        "Saatler Türkiye saatidir."_s,
                        Yazi::dipnot, solukYazisi);
    // The stretch at the end takes the spare height, so the parts stay together at the top.
    auto* sutun = dikey(18, {genis(yeni), takvimMiniAy(model), new TakvimListesiBolumu(model), abonelik,
                             ipucu, pay(esnek())});
    auto* cubuk = new KaydirmaAlani(kutu(kenarli({14, 14, 14, 14}, sutun)));
    // The margins take 2 * 14 of it, which leaves at most 232 for the content.
    cubuk->setFixedWidth(260);
    return cubuk;
}

} // namespace kovenar::arayuz
