#include "Kovenar/Sayfalar/Hesap/HesabimModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"

namespace kovenar::arayuz {

namespace {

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
    kapsam_.baslat(ozetiYukle());
    kapsam_.baslat(tercihleriYukle());
    kapsam_.baslat(sosyalHesaplariYukle());
}

Gorev<void> HesabimModeli::ozetiYukle()
{
    const int istek = ++ozetIstegi_;
    if (!durum().ozet.deger())
        ata(&Durum::ozet, Yukleme<PanelHesapOzeti>::yukleniyor());
    const auto ozet = co_await sonucu(servisler.hesapOzeti());
    // A summary that is shown outlives a failed refresh.
    if (istek == ozetIstegi_ && (ozet.deger() || !durum().ozet.deger()))
        ata(&Durum::ozet, ozet);
}

Gorev<void> HesabimModeli::tercihleriYukle()
{
    const int istek = ++tercihIstegi_;
    const auto okunan = co_await sonucu(servisler.hesapTercihleri());
    if (istek != tercihIstegi_)
        co_return;
    const auto* tercihler = okunan.deger();
    kayitliTercih_ = tercihler ? std::optional(tercihler->epostaBildirim) : std::nullopt;
    degistir([&](Durum& d) {
        d.epostaBildirim = kayitliTercih_;
        d.tercihHatasi = tercihler ? std::nullopt : std::optional(okunan.ileti());
    });
}

Gorev<void> HesabimModeli::sosyalHesaplariYukle()
{
    const int istek = ++sosyalIstegi_;
    if (!durum().sosyal.deger())
        ata(&Durum::sosyal, Yukleme<QList<SosyalBaglanti>>::yukleniyor());
    const auto sosyal = co_await sonucu(servisler.sosyalHesaplar());
    if (istek == sosyalIstegi_)
        ata(&Durum::sosyal, sosyal);
}

void HesabimModeli::epostaBildiriminiKaydet(bool acik)
{
    degistir([acik](Durum& d) {
        d.epostaBildirim = acik;
        d.tercihHatasi.reset();
    });
    kapsam_.baslat(tercihiIlet(acik));
}

Gorev<void> HesabimModeli::tercihiIlet(bool acik)
{
    const int istek = ++tercihIstegi_;
    try {
        co_await servisler.hesapTercihleriKaydet(acik);
        kayitliTercih_ = acik;
    } catch (...) {
        if (istek != tercihIstegi_)
            co_return;
        degistir([this](Durum& d) {
            d.epostaBildirim = kayitliTercih_;
            d.tercihHatasi = yakalananHataMetni();
        });
    }
}

} // namespace kovenar::arayuz
