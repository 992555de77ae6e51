#include "Kovenar/Sayfalar/Tebligat/TebligatEkranDurumu.h"

#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

// The service and the server don't say whose a list is. Two of one inbox have a notification in common.
template <class A, class B>
bool ayniKutu(const QList<A>& a, const QList<B>& b)
{
    QSet<QString> barkodlar;
    QHash<QString, QString> kimlikler;
    for (const A& t : a) {
        barkodlar.insert(TebligatKutusu::barkodAnahtari(t.barkod));
        kimlikler.insert(t.id, TebligatKutusu::barkodAnahtari(t.barkod));
    }
    return std::ranges::any_of(b, [&](const B& t) {
        const QString barkod = TebligatKutusu::barkodAnahtari(t.barkod);
        const auto ayni = kimlikler.constFind(t.id);
        return (!barkod.isEmpty() && barkodlar.contains(barkod)) ||
               (ayni != kimlikler.cend() && (barkod.isEmpty() || ayni->isEmpty()));
    });
}

} // namespace

TebligatKaynaklari::Birlesim TebligatKaynaklari::birlesim() const
{
    const bool canliVar = uetsBagli && canli;
    const QList<Tebligat> sunucudan = kayitli.deger() ? *kayitli.deger() : QList<Tebligat>();
    QList<UetsTebligati> uets = canliVar ? canli->tebligatlar : QList<UetsTebligati>();
    // An empty list has nothing in common with any; but the archive takes in none but its owner's.
    const bool sahibininBosu = uets.isEmpty() && yerel && yerel->tarih >= canliAni;
    if (yerel && (!canliVar || sahibininBosu || ayniKutu(uets, yerel->tebligatlar)))
        uets += yerel->tebligatlar;
    if (sunucudan.isEmpty() || ayniKutu(uets, sunucudan))
        return {TebligatKutusu::birlestir(uets, sunucudan), !canliVar && yerel};
    if (canliVar)
        return {TebligatKutusu::birlestir(uets, {}), false, false, true};
    // The account's own, and not those of whoever last logged in to UETS here.
    return {TebligatKutusu::birlestir({}, sunucudan), false, !uetsBagli};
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
