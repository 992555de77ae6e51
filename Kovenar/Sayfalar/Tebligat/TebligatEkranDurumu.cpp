#include "Kovenar/Sayfalar/Tebligat/TebligatEkranDurumu.h"

#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

template <class T>
QSet<QString> barkodlari(const QList<T>& tebligatlar)
{
    QSet<QString> barkodlar;
    for (const T& t : tebligatlar)
        barkodlar.insert(TebligatKutusu::barkodAnahtari(t.barkod));
    barkodlar.remove(QString());
    return barkodlar;
}

} // namespace

TebligatKaynaklari::Birlesim TebligatKaynaklari::birlesim() const
{
    const bool canliVar = uetsBagli && canli;
    QList<UetsTebligati> uets = canliVar ? canli->tebligatlar : QList<UetsTebligati>();
    if (konuk)
        return {TebligatKutusu::birlestir(uets, {}), false, false, kayitliVar()};
    QList<Tebligat> sunucudan = kayitli.deger() ? *kayitli.deger() : QList<Tebligat>();
    // Without a session the account's own come before the copies of whoever connected last.
    const auto hesabin = barkodlari(sunucudan);
    const auto yereldekiler = yerel ? yerel->tebligatlar : QList<UetsTebligati>();
    if (!canliVar && hesabin.intersects(baskalarinin) && !hesabin.intersects(barkodlari(yereldekiler)))
        return {TebligatKutusu::birlestir({}, sunucudan), false, !uetsBagli, false};
    uets += yereldekiler;
    const auto ayrilan = sunucudan.removeIf(
        [&](const Tebligat& t) { return baskalarinin.contains(TebligatKutusu::barkodAnahtari(t.barkod)); });
    auto satirlar = TebligatKutusu::birlestir(uets, sunucudan);
    if (canliVar)
        TebligatKutusu::gidenleriIsaretle(satirlar, *canli);
    return {satirlar, !canliVar && yerel, !uetsBagli && !yerel && !sunucudan.isEmpty(),
            ayrilan > 0 && sunucudan.isEmpty()};
}

std::optional<QString> TebligatKaynaklari::canliSayiMetni() const
{
    return uetsBagli && canli ? TebligatKutusu::toplamNotu(canli->toplam, canli->tebligatlar.size())
                              : std::nullopt;
}

QString TebligatKaynaklari::cevrimdisiMetni() const
{
    return u"Bağlantı yok — %1 itibarıyla bu bilgisayarda saklanan veriler (TC %2)"_s.arg(
        istanbulTarihSaati(yerel->tarih), yerel->tcMaske);
}

} // namespace kovenar::arayuz
