/*
 * Reads the account summary, the notification preference and the linked social accounts, and saves
 * the preference. The three readings sit in task boxes of their own, so one can be restarted or
 * cancelled without the others. Their results and error texts go into the shared state, whose
 * change signal redraws the sections.
 */
#include "Kovenar/Sayfalar/Hesap/HesabimModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"

namespace kovenar::arayuz {

namespace {

// Turns a thrown error into a value, so the readers below need no try block and can store success
// and failure the same way.
template <class T>
Gorev<Yukleme<T>> sonucu(Gorev<T> istek)
{
    try {
        co_return Yukleme<T>::hazir(co_await std::move(istek));
    } catch (...) {
        co_return Yukleme<T>::hata(yakalananHataMetni());
    }
}

} // namespace

PanelHesapOzeti::Kullanici HesabimModeli::kullanici() const
{
    const auto* ozet = durum().ozet.deger();
    return ozet ? ozet->kullanici : PanelHesapOzeti::Kullanici();
}

void HesabimModeli::yukle()
{
    ozet_.degistir(ozetiOku());
    tercihler_.degistir(tercihleriOku());
    sosyal_.degistir(sosyalHesaplariOku());
}

Gorev<void> HesabimModeli::ozetiYukle()
{
    ozet_.degistir(ozetiOku());
    co_await ozet_.bosalinca();
}

Gorev<void> HesabimModeli::ozetiOku()
{
    // The loading state is set only while there is no summary, so a refresh does not take away one
    // that is shown.
    if (!durum().ozet.deger())
        ata(&Durum::ozet, Yukleme<PanelHesapOzeti>::yukleniyor());
    const auto ozet = co_await sonucu(servisler.hesapOzeti());
    // A summary that is shown outlives a failed refresh.
    if (ozet.deger() || !durum().ozet.deger())
        ata(&Durum::ozet, ozet);
}

Gorev<void> HesabimModeli::tercihleriOku()
{
    const auto okunan = co_await sonucu(servisler.hesapTercihleri());
    const auto* tercihler = okunan.deger();
    // A failed reading also forgets the value known before, and the state's preference becomes
    // absent again.
    kayitliTercih_ = tercihler ? std::optional(tercihler->epostaBildirim) : std::nullopt;
    degistir([&](Durum& d) {
        d.epostaBildirim = kayitliTercih_;
        d.tercihHatasi = tercihler ? std::nullopt : std::optional(okunan.ileti());
    });
}

Gorev<void> HesabimModeli::sosyalHesaplariYukle()
{
    sosyal_.degistir(sosyalHesaplariOku());
    co_await sosyal_.bosalinca();
}

Gorev<void> HesabimModeli::sosyalHesaplariOku()
{
    if (!durum().sosyal.deger())
        ata(&Durum::sosyal, Yukleme<QList<SosyalBaglanti>>::yukleniyor());
    // Stored whatever the outcome: unlike with the summary, a failed refresh replaces the list by
    // its error.
    ata(&Durum::sosyal, co_await sonucu(servisler.sosyalHesaplar()));
}

void HesabimModeli::epostaBildiriminiKaydet(bool acik)
{
    // A reading that began before would bring the old value back.
    tercihler_.iptal();
    degistir([acik](Durum& d) {
        d.epostaBildirim = acik;
        d.tercihHatasi.reset();
    });
    kapsam_.baslat(tercihiIlet(acik));
}

Gorev<void> HesabimModeli::tercihiIlet(bool acik)
{
    // Tells overlapping saves apart. If save 1 turns the preference on and save 2 turns it off, a
    // failure of save 1 finds 1 != 2 and changes nothing. If save 2 fails after save 1 succeeded,
    // the state returns to `kayitliTercih_`, which is then on.
    const int kayit = ++sonKayit_;
    try {
        co_await servisler.hesapTercihleriKaydet(acik);
        kayitliTercih_ = acik;
    } catch (...) {
        if (kayit != sonKayit_)
            co_return;
        degistir([this](Durum& d) {
            d.epostaBildirim = kayitliTercih_;
            d.tercihHatasi = yakalananHataMetni();
        });
    }
}

} // namespace kovenar::arayuz
