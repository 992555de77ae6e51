/*
 * Lays out the status page: a summary, the notices that apply, and the component cards in two
 * columns. All content comes from goster, which hands bolge_ the current values together with a
 * function that builds the layout. It runs on the model's change signal, before and after a retry,
 * and at each full minute. The notice functions return null when they have nothing to say, and the
 * summary and the cards read the model directly.
 */
#include "Kovenar/Sayfalar/Durum/DurumEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Arsiv/TopluIndirmeDurumSatiri.h"
#include "Kovenar/Sayfalar/Bulut/BulutGostergeleri.h"
#include "Kovenar/Sayfalar/Durum/BilesenKarti.h"
#include "Kovenar/Sayfalar/Durum/OzelEkranlar.h"
#include "Kovenar/Sayfalar/Kart/SertifikaYonergesi.h"
#include "Kovenar/Sayfalar/Sihirbaz/SihirbazEkrani.h"

namespace kovenar::arayuz {

DurumEkrani::DurumEkrani(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , model_(ortam.model)
    , bolge_(new Bolge)
{
    // Filled before it is laid out: a hidden scrolling area keeps the size it was first given.
    goster();
    setLayout(dikey(0, {pay(ekranGovdesi(920, {bolge_, new TopluIndirmeDurumSatiri(ortam),
                                               new BulutDurumSatiri(ortam)}))}));
    connect(&model_, &UygulamaModeli::degisti, this, &DurumEkrani::goster);
    kapsam_.baslat(dakikalariIzle());
}

void DurumEkrani::goster()
{
    // These are the values the page depends on. The clock enters as whole minutes: 60'000 and
    // 119'999 ms both give 1, and 120'000 gives 2, so it differs once a minute and not at every
    // call.
    const std::tuple degerler(*model_.bilesenler, *model_.hesap, *model_.ozelDurum, *model_.sunucuHatasi,
                              *model_.eimza, *model_.mesgulBilesenler, *model_.atlananAdimlar, deneniyor_,
                              ortam_.saat.simdiMs() / 60'000);
    bolge_->goster(degerler, [this] {
        return dikey(24, {sayfaBasligi(u"Durum"_s, u"Bağlantılarınız"_s, ozetMetni()), sunucuYonergesi(),
                          sertifikaYonergesi(model_), baskaBilgisayarKarti(), kurulumKarti(), kartlar()});
    });
}

QString DurumEkrani::ozetMetni() const
{
    const auto gorunur = model_.gorunurBilesenler();
    const auto say = [&](BaglantiDurumu durum) {
        return std::ranges::count_if(gorunur,
                                     [&](Bilesen b) { return model_.bilesenDurumu(b).durum == durum; });
    };
    const auto kopuk = say(BaglantiDurumu::kopuk);
    const auto bagli = say(BaglantiDurumu::bagli);
    // Dropped connections come before anything else in the summary, however many others are
    // connected.
    if (kopuk == 1)
        return u"Bir bağlantı kopuk."_s;
    if (kopuk > 1)
        return u"%1 bağlantı kopuk."_s.arg(kopuk);
    // Needs every visible component connected and more than 30 days left on the certificate. With
    // 5 of 5 connected and exactly 30 days left, the count below is shown instead.
    if (bagli == gorunur.size() && model_.sertifikaKalanGun() > 30)
        return u"Her şey yolunda."_s;
    return u"%1 bileşenden %2 tanesi bağlı."_s.arg(gorunur.size()).arg(bagli);
}

QList<Bilesen> DurumEkrani::siraliBilesenler() const
{
    // A copy, so the model's own order stays as it is. The partition is stable: of A, B, C and D
    // with B and D dropped, it makes B, D, A, C.
    auto sirali = model_.gorunurBilesenler();
    // At start everything is about to change: cards that jump about would be in the way.
    if (model_.bilesenDurumu(Bilesen::hesap).durum != BaglantiDurumu::baglaniyor)
        std::ranges::stable_partition(
            sirali, [this](Bilesen b) { return model_.bilesenDurumu(b).durum == BaglantiDurumu::kopuk; });
    return sirali;
}

QBoxLayout* DurumEkrani::kartlar()
{
    const auto sirali = siraliBilesenler();
    // Read once, so that all cards measure their "last change" against the same moment.
    const auto simdi = ortam_.saat.simdi();
    QList<Oge> satirlar;
    for (qsizetype i = 0; i < sirali.size(); i += 2) {
        // With an odd number the last card is paired with an empty widget, which holds the second
        // column; otherwise the card would stretch across the page.
        QWidget* ikinci = i + 1 < sirali.size() ? bilesenKarti(model_, sirali[i + 1], simdi) : new QWidget;
        satirlar << yatay(14, {pay(bilesenKarti(model_, sirali[i], simdi)), pay(ikinci)});
    }
    return dikey(14, satirlar);
}

QWidget* DurumEkrani::sunucuYonergesi()
{
    const auto& hata = *model_.sunucuHatasi;
    if (!hata)
        return nullptr;
    const auto dene = [this] { kapsam_.baslat(yenidenDene()); };
    return yonergeKutusu(YonergeKutusu::Ton::hata, u"Diğer uygulamalar Kovenar'a ulaşamıyor"_s, hata->ileti,
                         {}, dugme(u"Yeniden dene"_s, dene, {.mesgul = deneniyor_}));
}

// goster runs on both sides of the wait: first to show the button as busy, then to free it and
// show what the retry brought.
Gorev<void> DurumEkrani::yenidenDene()
{
    deneniyor_ = true;
    goster();
    co_await model_.baslatmayiYenidenDene();
    deneniyor_ = false;
    goster();
}

// Covers the one special state for which ozelDurumEkrani returns null.
QWidget* DurumEkrani::baskaBilgisayarKarti()
{
    const auto& ozel = *model_.ozelDurum;
    if (!ozel || ozel->tur != OzelDurum::Tur::baskaBilgisayardaEtkin)
        return nullptr;
    return baskaBilgisayardaEtkinKarti(model_, ozel->metin);
}

QWidget* DurumEkrani::kurulumKarti()
{
    const auto adimlar = model_.atlananGecerliAdimlar();
    if (adimlar.isEmpty())
        return nullptr;
    QStringList metinler;
    for (const SihirbazAdimi adim : adimlar)
        metinler << adimAdi(adim);
    // The first step is copied into the lambda, because `adimlar` is gone by the time the button
    // is clicked.
    const auto surdur = [this, ilk = adimlar.first()] { model_.sihirbaziGoster(ilk); };
    return kartYuzeyi(yatay(14, {simgeGorunumu(u"list.bullet.clipboard"_s, 22, altinRengi),
                                 pay(dikey(4, {etiketMetni(u"Kurulum tamamlanmadı"_s, altinYazisi),
                                               metin(metinler.join(u" · "_s))})),
                                 dugme(u"Kurulumu sürdür"_s, surdur)}),
                      altinRengi);
}

// Keeps "4 dakika önce" true.
Gorev<void> DurumEkrani::dakikalariIzle()
{
    constexpr qint64 dakika = 60'000;
    for (;;) {
        // Waits for the next full minute, not a fixed 60 seconds: at 150'000 ms it waits 30'000.
        // That matches the division in goster, so each wake-up finds a new minute. On an exact
        // boundary it waits a whole minute, not zero.
        co_await ortam_.saat.bekle(dakika - ortam_.saat.simdiMs() % dakika);
        goster();
    }
}

} // namespace kovenar::arayuz
