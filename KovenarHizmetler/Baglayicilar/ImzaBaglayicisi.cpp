/*
 * Puts the signing service behind the local API's port: requests are dispatched by operation and
 * their results turned into JSON, while the card's state goes out as a stream of events. Each
 * stream has its own kartiIzle loop, started in kapsam_, which looks at the card, writes what
 * differs from its last look and then waits for a change or for the interval to pass. The loop
 * ends when it finds its reader gone.
 */
#include "KovenarHizmetler/Baglayicilar/ImzaBaglayicisi.h"

namespace kovenar::hizmet {

using namespace imza;

namespace {

// Goes out through the same YerelYanit::tamam as a real result, so the refusal is told by ok and
// code in the body.
JSONDegeri yapilmadi(const QString& ileti)
{
    return JSONDegeri::Nesne{{u"ok"_s, false},
                             {u"notImplemented"_s, true},
                             {u"error"_s, ileti},
                             {u"code"_s, u"NOT_IMPLEMENTED"_s}};
}

constexpr qint64 uygulamaAraligi = 3'000;
// After a change, and then the last one again and again: a driver may not know a card in its first moments.
constexpr qint64 bakisAraliklari[] = {5'000, 25'000, 60'000};

// Without a ready card, bagli becomes kopuk and kopuk stays so, while kapali or no earlier state
// gives kapali.
BaglantiDurumu kartDurumu(bool hazir, std::optional<BaglantiDurumu> onceki)
{
    if (hazir)
        return BaglantiDurumu::bagli;
    // A card that was never there is no lost one.
    return onceki.value_or(BaglantiDurumu::kapali) == BaglantiDurumu::kapali ? BaglantiDurumu::kapali
                                                                             : BaglantiDurumu::kopuk;
}

} // namespace

Gorev<YerelYanit> ImzaBaglayicisi::isle(ImzaIslemi islem, JSONDegeri govde, IstekBaglami)
{
    co_return YerelYanit::tamam(co_await karttaIsle(islem, std::move(govde)));
}

Gorev<JSONDegeri> ImzaBaglayicisi::karttaIsle(ImzaIslemi islem, JSONDegeri govde)
{
    switch (islem) {
    case ImzaIslemi::surucuAlgila:
        co_return hizmet_.surucuAlgila().jsonDegeri();
    case ImzaIslemi::onKontrol:
        co_return (co_await hizmet_.onKontrol()).jsonDegeri();
    case ImzaIslemi::surucuKesfet:
        co_return hizmet_.surucuKesfet().jsonDegeri();
    case ImzaIslemi::sertifikalar:
        co_return (co_await hizmet_.sertifikalar(istekOku<PinGovdesi>(govde).pin)).jsonDegeri();
    case ImzaIslemi::imzala:
        co_return (co_await hizmet_.imzala(istekOku<SerbestImzaIstegi>(govde))).jsonDegeri();
    case ImzaIslemi::cades:
        co_return (co_await hizmet_.cades(istekOku<CadesIstegi>(govde))).jsonDegeri();
    case ImzaIslemi::xades:
        co_return yapilmadi(u"XAdES bu sürümde yok (K-E3)."_s);
    case ImzaIslemi::pinDurum:
        co_return (co_await hizmet_.pinDurum()).jsonDegeri();
    case ImzaIslemi::pinKartDurum:
        co_return (co_await hizmet_.pinKartDurum()).jsonDegeri();
    case ImzaIslemi::pinKaydet:
        co_return (co_await hizmet_.pinKaydet(istekOku<PinGovdesi>(govde).pin)).jsonDegeri();
    case ImzaIslemi::pinSil:
        co_return (co_await hizmet_.pinSil()).jsonDegeri();
    default:
        co_return yapilmadi(u"Bu uç bu sürümde yok."_s);
    }
}

Gorev<SaglikAlanlari> ImzaBaglayicisi::saglikAlanlari()
{
    const JSONDegeri esign = hizmet_.saglik().jsonDegeri();
    co_return SaglikAlanlari{
        {u"esign"_s, JSONDegeri::Nesne{{u"ready"_s, esign[u"ready"]}, {u"driver"_s, esign[u"driver"]}}}};
}

Akis<BilesenOlayi> ImzaBaglayicisi::durumAkisi()
{
    const AkisYazari<BilesenOlayi> yazar;
    auto akis = yazar.akis();
    kapsam_.baslat(kartiIzle(yazar));
    return akis;
}

Gorev<void> ImzaBaglayicisi::kartiIzle(AkisYazari<BilesenOlayi> yazar)
{
    std::optional<BaglantiDurumu> son;
    QString kart;
    QString metin;
    for (std::size_t bakis = 0; !yazar.okuyucuGitti();) {
        const auto durum = co_await hizmet_.kartDurumu();
        // A look without a result writes nothing and leaves the last state standing, so it isn't
        // taken for a removed card.
        if (durum) {
            const auto yeni = kartDurumu(durum->hazir(), son);
            // Exchanged between two looks.
            if (const QString onceki = std::exchange(kart, hizmet_.pinKoruma().sonKart());
                durum->hazir() && son == BaglantiDurumu::bagli && onceki != kart) {
                // Both looks say bagli, so a comparison of states would miss the new card. With
                // son set back to kapali the test below sees a difference, and the reader gets
                // kapali and then bagli. yeni was worked out before this and stays bagli.
                son = BaglantiDurumu::kapali;
                yazar.yaz({Bilesen::eimza, *son, {}, true});
            }
            // A new text is an event even when the state is the same.
            if (son != yeni || metin != durum->metin)
                yazar.yaz({Bilesen::eimza, yeni, durum->metin});
            son = yeni;
            metin = durum->metin;
        }
        // A new card at once: its driver may take seconds, and she wants to sign.
        const bool kesin = durum && !durum->uygulamadan;
        const bool degisti =
            co_await hizmet_.kartDegisimiBekle(kesin ? bakisAraliklari[bakis] : uygulamaAraligi);
        // With no change the waits are 5'000, 25'000, 60'000 and then 60'000 again, as the index
        // stops at the last entry. A change starts again at 5'000.
        bakis = degisti ? 0 : std::min(bakis + 1, std::size(bakisAraliklari) - 1);
    }
}

Gorev<void> ImzaBaglayicisi::kayitliPiniSil()
{
    co_await hizmet_.pinSil();
}

} // namespace kovenar::hizmet
