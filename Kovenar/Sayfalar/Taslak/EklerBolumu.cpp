/*
 * Lists a draft's attachments and opens one in a preview once its bytes match the digest in the
 * draft. A row's button starts onizle, which fetches the content, checks it in the background and
 * prepares the page. indiriliyor_ lets only one such run go on at a time, and hata_ holds its
 * failure for goster to show. The evidence list at the end shares the row layout but none of this
 * state.
 */
#include "Kovenar/Sayfalar/Taslak/EklerBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Belge/EvrakOnizlemesi.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiModeli.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::arayuz {

namespace {

// Bytes are returned only when their digest equals the one in the draft. Unreadable content and a
// mismatch both throw, and onizle then shows the message instead of a page.
QByteArray dogrulanmis(const TaslakEkIcerigi& icerik, const TaslakEki& ek)
{
    const auto veri = icerik.veri();
    if (!veri)
        throw KovenarHatasi(u"EK"_s, ek.ad + u" eki okunamadı."_s, 502);
    if (TaslakIcerikOzeti::sha256Hex(*veri) != ek.sha256)
        throw KovenarHatasi(u"EK"_s, ek.ad + u" eki onaylanan ekle aynı değil (özet uyuşmuyor); açılmadı."_s,
                            502);
    return *veri;
}

Etiket* ozetSatiri(const QString& yazi)
{
    return aciklama(yazi, Yazi::kucukKod)->ortadanKisalt()->secilebilir();
}

template <class T, class F>
QLayout* ayrilmis(const QList<T>& ogeler, const QString& yoksa, F satir)
{
    auto* sutun = dikey(7, {ogeler.isEmpty() ? aciklama(yoksa) : nullptr});
    for (const T& oge : ogeler) {
        // The divider goes before a row, once the column holds something, so it stands between
        // rows and not above the first.
        if (sutun->count())
            ekle(sutun, ayirici());
        ekle(sutun, satir(oge));
    }
    return sutun;
}

} // namespace

EklerBolumu::EklerBolumu(TaslakAyrintiModeli& model)
    : model_(model)
{
    connect(&model, &TaslakAyrintiModeli::degisti, this, &EklerBolumu::goster);
    goster();
}

void EklerBolumu::goster()
{
    const QList<TaslakEki>& ekler = model_.durum().taslak->ekler;
    // The base class must be named, because this class has a goster of its own that hides it.
    Bolge::goster(dikey(
        0, {taslakBolumu(u"paperclip"_s, u"Ekler (%1)"_s.arg(ekler.size()), {},
                         dikey(12, {ayrilmis(ekler, u"Ek yok."_s, std::bind_front(&EklerBolumu::satir, this)),
                                    hata_ ? notKutusu(NotKutusu::Tur::hata, *hata_) : nullptr}))}));
}

QLayout* EklerBolumu::satir(const TaslakEki& ek)
{
    // The button keeps a copy of the attachment, since the model's list may be replaced before the
    // press. While number 2 is loading, all buttons are off but only that of number 2 is shown as
    // busy.
    auto* goster = dugme(u"Önizle"_s, [this, ek] { kapsam_.baslat(onizle(ek)); },
                         {.simge = u"eye"_s, .etkin = !indiriliyor_, .mesgul = indiriliyor_ == ek.sira});
    goster->setAccessibleName(ek.ad + u" ekini önizle"_s);
    return yatay(10, {simgeGorunumu(u"doc"_s, 16, ikincilMetinRengi),
                      pay(dikey(2, {metin(ek.ad)->ortadanKisalt(), ozetSatiri(u"SHA-256 "_s + ek.sha256)})),
                      aciklama(ekBoyutuMetni(ek.bayt))->sarma(), goster});
}

// The attachment is taken by value: a reference could be dead after the first wait.
Gorev<void> EklerBolumu::onizle(TaslakEki ek)
{
    if (indiriliyor_)
        co_return;
    indiriliyor_ = ek.sira;
    hata_.reset();
    goster();
    std::shared_ptr<const OnizlenenEvrak> evrak;
    try {
        const TaslakEkIcerigi icerik = co_await model_.servisler.taslakEki(model_.id, ek.sira);
        // The preview is built from what the check returns, so nothing that failed it gets
        // further.
        const QByteArray veri = co_await arkaPlanda([icerik, ek] { return dogrulanmis(icerik, ek); });
        evrak = co_await OnizlenenEvrak::hazirla({ek.ad, ek.tur, veri}, ek.ad, model_.durum().taslak->baslik);
    } catch (const std::exception& hata) {
        hata_ = panelHataMetni(hata);
    }
    // Reset after success and failure, and before the page opens; otherwise the buttons would stay
    // off for as long as the page is awaited.
    indiriliyor_.reset();
    goster();
    // Still null after a failure, and then no page opens.
    if (evrak) {
        const SayfaTutucu sayfa(new EvrakOnizlemesi(this, evrak));
        co_await sayfa->sor();
    }
}

QLayout* kanitListesi(const QList<KanitSatiri>& satirlar)
{
    return ayrilmis(satirlar, u"Henüz kayıt yok."_s, [](const KanitSatiri& s) {
        // A missing value adds nothing, not even the dot: order 123 gives " · iş emri 123", no
        // order gives an empty string.
        const auto varsa = [](const QString& ad, const std::optional<QString>& deger) {
            return deger ? u" · %1 %2"_s.arg(ad, *deger) : QString();
        };
        return dikey(
            2, {metin(zamanYaDaTire(s.zaman) + u" · "_s + s.olayMetni() + varsa(u"iş emri"_s, s.isEmriNo),
                      Yazi::aciklama),
                ozetSatiri(u"kayıt "_s + s.kayitSha256 + varsa(u"belge"_s, s.belgeSha256))});
    });
}

} // namespace kovenar::arayuz
