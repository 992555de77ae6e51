/*
 * Builds the settings section of the cloud archive and redraws it whole in `yenile`. Three things
 * lead there: a changed summary in `ozet_`, local identities that `yereliIzle` has read again, and
 * the start or end of a deletion in `sil`. `bulutSatirlari` merges what the computer, the
 * synchronisation and the server know into one list of rows. The class uses `ozet_.arsiv` without
 * a check, so it may be built only where an archive exists, as `bulutArsivBolumu` does.
 */
#include "Kovenar/Sayfalar/Bulut/BulutArsivBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Bulut/BulutaYukleDugmesi.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

using hizmet::ArsivTuru;

namespace {

BulutSatiri senkronSatiri(const hizmet::BulutKimlikOzeti& k)
{
    const QString senkron =
        k.sonSenkron ? u"Son senkron "_s + istanbulTarihSaati(*k.sonSenkron) : u"Senkron bekliyor"_s;
    // An error takes the place of the usual text, which is the last synchronisation and the number
    // of documents.
    return {k.tcMaske, k.ad, k.kimlik.tur, k.kimlikId,
            k.hata.value_or(u"%1 · %2 belge bulutta"_s.arg(senkron).arg(k.belgeSayisi))};
}

BulutSatiri sunucuSatiri(const BulutSunucuDurumu::Kimlik& k)
{
    // Every kind other than "vatandas" is shown as a lawyer's.
    return {k.tcMaske, k.ad, k.tur == u"vatandas" ? ArsivTuru::vatandas : ArsivTuru::avukat, k.kimlikId,
            u"Yalnız bulutta"_s +
                (k.sonSenkron ? u" · son senkron "_s + istanbulTarihSaati(*k.sonSenkron) : QString())};
}

} // namespace

QList<BulutSatiri> bulutSatirlari(const QList<hizmet::ArsivKimlikBilgisi>& yerel,
                                  const hizmet::BulutOzeti& ozet)
{
    const QString bulutDisi =
        ozet.acik ? u"Bulutta değil · bu kimlikle UYAP'a bağlanınca yüklenir"_s : u"Bulutta değil"_s;
    QList<BulutSatiri> satirlar;
    // What a local identity matches is taken out of here, so that the loop after it adds only
    // entries that have no row yet.
    auto kalanlar = ozet.kimlikler;
    for (const auto& k : yerel) {
        for (const ArsivTuru tur : {ArsivTuru::avukat, ArsivTuru::vatandas}) {
            const auto bulutta = ozet.kimlikOzeti({k.klasor, tur});
            if (bulutta) {
                kalanlar.removeOne(*bulutta);
                satirlar.append({k.tcMaske, k.ad, tur, bulutta->kimlikId, senkronSatiri(*bulutta).durum});
            } else if (tur == ArsivTuru::avukat) {
                // Only the lawyer's kind gets a row while it is not in the cloud. An identity with
                // neither kind there has one row, not two; with only the citizen's kind there it
                // has two.
                satirlar.append({k.tcMaske, k.ad, tur, {}, bulutDisi});
            }
        }
    }
    for (const auto& k : std::as_const(kalanlar)) {
        // Deleted here and there.
        if (k.kimlikId || !k.tcMaske.isEmpty())
            satirlar << senkronSatiri(k);
    }
    for (const auto& k : ozet.sunucu.value_or(BulutSunucuDurumu()).kimlikler) {
        // Rows are matched by their cloud id, so a local row without one does not stand in for a
        // server entry. A row that is found takes over nothing but a missing name.
        const auto satir = std::ranges::find(satirlar, std::optional(k.kimlikId), &BulutSatiri::kimlikId);
        if (satir == satirlar.end())
            satirlar << sunucuSatiri(k);
        else if (!satir->ad)
            satir->ad = k.ad;
    }
    return satirlar;
}

QWidget* bulutArsivBolumu(const ArayuzOrtami& ortam)
{
    return ortam.kaynakDeposu.servisler().arsiv() ? new BulutArsivBolumu(ortam) : nullptr;
}

BulutArsivBolumu::BulutArsivBolumu(const ArayuzOrtami& ortam)
    : ozet_(ortam, [this] { yenile(); })
{
    // Drawn at once, still without local identities; `yereliIzle` draws again when it has read
    // them.
    yenile();
    kapsam_.baslat(yereliIzle());
}

void BulutArsivBolumu::yenile()
{
    auto* bulut = &ozet_.arsiv->bulut;
    // `sunucuSoruldu_` keeps the availability of the last redraw, so the server is asked when it
    // turns from false to true and not at each redraw. After true, false, true it is asked a
    // second time.
    if (!std::exchange(sunucuSoruldu_, ozet_->kullanilabilir()) && ozet_->kullanilabilir())
        bulut->durumYenile();
    const QString ad = u"Buluta yükle"_s;
    auto* secim = anahtar(ad, ozet_.acik(), [bulut](bool acik) { bulut->acikAyarla(acik); });
    secim->setEnabled(ozet_->kullanilabilir());
    QList<Oge> satirlar{ayarSatiri(ad, {}, secim)};
    if (ozet_->kullanilabilir())
        satirlar << durumSatirlari();
    else
        satirlar << dikey(4, {yatay(6, {simgeGorunumu(u"lock"_s, 14, metinRengi), pay(metin(ozet_.metin()))}),
                              aciklama(bulutAciklamasi)});
    goster(dikey(10, {baslik(u"Bulut arşiv"_s), satirKarti(satirlar)}));
}

QList<Oge> BulutArsivBolumu::durumSatirlari()
{
    QList<Oge> satirlar{
        dikey(10, {ayarSatiri(u"Durum"_s, ozet_.metin(), nullptr), kotaCubugu(ozet_->sunucu)})};
    for (const BulutSatiri& satir : bulutSatirlari(yerel_, *ozet_))
        satirlar << kimlikSatiri(satir);
    if (hata_)
        satirlar << satirHatasi(*hata_);
    return satirlar << aciklama(
               bulutAciklamasi + u' ' + bulutSifrelemesi +
               u" Başka bir e-imzayla bağlanınca buluttaki önceki veriler gizlenir, silinmez; silme yalnız "
               u"“Buluttan sil” ile olur."_s);
}

Oge BulutArsivBolumu::kimlikSatiri(const BulutSatiri& satir)
{
    const QString tc = u"TC "_s + satir.tcMaske;
    const bool vatandas = satir.tur == ArsivTuru::vatandas;
    QList<Oge> ust{metin(tc, Yazi::kucukKod)->sarma()};
    if (satir.ad && !satir.ad->isEmpty())
        ust << metin(*satir.ad)->tekSatir();
    if (vatandas)
        ust << hapEtiket(u"Vatandaş"_s, ikincilMetinRengi);
    // Stays null for a row without a cloud id, so `sil` gets only rows that have one.
    QWidget* silme = nullptr;
    if (satir.kimlikId) {
        ust << hapEtiket(u"Bulutta"_s, markaRengi);
        // The row is copied into the button, because the list it comes from is gone when the
        // button is pressed. `silinenler_` keeps the button busy through redraws during the
        // deletion.
        silme = dugme(
            u"Buluttan sil…"_s, [this, satir] { kapsam_.baslat(sil(satir)); },
            {.tur = DugmeTuru::tehlike, .boy = Boy::kucuk, .mesgul = silinenler_.contains(*satir.kimlikId)});
        // Without the number the delete buttons would all sound alike, and the same number can
        // stand in a lawyer's and a citizen's row.
        silme->setAccessibleName(u"Buluttan sil… "_s + tc + (vatandas ? u", vatandaş"_s : QString()));
    }
    return yatay(16, {pay(dikey(2, {yatay(6, ust << esnek()), aciklama(satir.durum, Yazi::dipnot)})), silme});
}

Gorev<void> BulutArsivBolumu::yereliIzle()
{
    // Taken before the first read, so that the stream already stands if the archive changes
    // meanwhile. The loop reads once before it waits for any change.
    auto akis = ozet_.arsiv->arsiv.degisiklikAkisi();
    do {
        yerel_ = co_await ozet_.arsiv->arsiv.kimlikler();
        yenile();
    } while (co_await akis.sonraki());
}

// Takes the row by value: the coroutine goes on after the button's call has returned.
Gorev<void> BulutArsivBolumu::sil(BulutSatiri satir)
{
    const QString soru = u"Bu kimliğin buluttaki verileri silinsin mi? TC %1 için buluttaki dosya, evrak ve "
                         u"tebligat kayıtları "
                         u"kalıcı olarak silinir. Bu bilgisayardaki veriler silinmez."_s.arg(satir.tcMaske);
    if (!co_await onayAl(this, soru, u"Buluttan sil"_s))
        co_return;
    // Until the question is answered with yes, nothing changes. Then the old error goes and the id
    // is noted before the redraw, so that the button shows as busy during the wait.
    hata_.reset();
    silinenler_ << *satir.kimlikId;
    yenile();
    try {
        co_await ozet_.arsiv->bulut.kimlikSil(*satir.kimlikId);
    } catch (const BulutHatasi& hata) {
        hata_ = hata.ileti.isEmpty() ? u"Silinemedi."_s : hata.ileti;
    }
    // Reached after success and after a BulutHatasi alike, so a failed deletion can be tried again
    // from the same button.
    silinenler_.remove(*satir.kimlikId);
    yenile();
}

} // namespace kovenar::arayuz
