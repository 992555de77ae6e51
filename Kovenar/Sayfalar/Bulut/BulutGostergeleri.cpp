/*
 * Draws two small views of the cloud synchronisation: a badge for one identity and a status row
 * with a button. Each has its own BulutIzleyici, whose changes lead to `yenile`; the badge also
 * follows the active folder of its kind in `kimligiIzle`. Both hide themselves and return before
 * drawing when there is nothing to tell.
 */
#include "Kovenar/Sayfalar/Bulut/BulutGostergeleri.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Gorev/SiraVer.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

// Without a parent it would open as a window; its layout will show it.
void gorunurOlsun(QWidget* parca, bool gorunur)
{
    if (parca->parentWidget() || !gorunur)
        parca->setVisible(gorunur);
}

} // namespace

BulutRozeti::BulutRozeti(const ArayuzOrtami& ortam, hizmet::ArsivTuru tur)
    : tur_(tur)
    , ozet_(ortam, [this] { yenile(); })
{
    hide();
    ipucuVer(this, u"Bu kimliğin verileri Kovenar bulut arşivine yükleniyor."_s);
    if (ozet_.arsiv)
        kapsam_.baslat(kimligiIzle());
}

Gorev<void> BulutRozeti::kimligiIzle()
{
    co_await siraVer();
    auto akis = ozet_.arsiv->arsiv.degisiklikAkisi();
    do {
        const auto klasor = co_await ozet_.arsiv->arsiv.etkinKlasor(tur_);
        // Redraws only for another folder. While none is active, the first round compares empty
        // with empty and leaves the badge hidden.
        if (std::exchange(klasor_, klasor) != klasor)
            yenile();
    } while (co_await akis.sonraki());
}

void BulutRozeti::yenile()
{
    const auto kimlik = ozet_.acik() && klasor_ ? ozet_->kimlikOzeti({*klasor_, tur_}) : std::nullopt;
    gorunurOlsun(this, kimlik.has_value());
    if (!kimlik)
        return;
    const QString senkron = kimlik->sonSenkron ? u"son senkron "_s + istanbulTarihSaati(*kimlik->sonSenkron)
                                               : u"senkron bekliyor"_s;
    // A running upload comes before an error, and an error before the time of the last
    // synchronisation.
    const QString yazi = ozet_.yukleniyor() ? u"yükleniyor…"_s : kimlik->hata.value_or(senkron);
    goster(yatay(6, {kimlik->kimlikId ? hapEtiket(u"Bulutta"_s, markaRengi) : nullptr,
                     pay(aciklama(yazi, Yazi::dipnot)->tekSatir())}));
}

BulutDurumSatiri::BulutDurumSatiri(const ArayuzOrtami& ortam)
    : ozet_(ortam, [this] { yenile(); })
{
    yenile();
}

void BulutDurumSatiri::yenile()
{
    // The return below also keeps `eylem`, which uses the archive without a check, from being
    // called while uploading is off.
    gorunurOlsun(this, ozet_.acik());
    if (!ozet_.acik())
        return;
    auto* yazilar = dikey(4, {etiketMetni(u"Bulut arşiv"_s, altinYazisi), metin(ozet_.metin())});
    goster(dikey(0, {kartYuzeyi(yatay(14, {simgeGorunumu(u"icloud.and.arrow.up"_s, 22, altinRengi),
                                           pay(yazilar), eylem()}))}));
}

Oge BulutDurumSatiri::eylem()
{
    using enum hizmet::BulutOzeti::Durum;
    auto* bulut = &ozet_.arsiv->bulut;
    if (ozet_.yukleniyor())
        return dugme(u"Duraklat"_s, [bulut] { bulut->duraklat(); });
    // All three halted states go on through the same call; the states left over get no button.
    if (ozet_->durum == duraklatildi || ozet_->durum == agBekliyor || ozet_->durum == kotaDoldu)
        return dugme(u"Devam"_s, [bulut] { bulut->devamEt(); });
    return nullptr;
}

} // namespace kovenar::arayuz
