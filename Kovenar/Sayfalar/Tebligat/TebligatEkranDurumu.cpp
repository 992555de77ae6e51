/*
 * Merges the live inbox, the archive's copy and the server's list into the rows of one page, and
 * words two notes about them. birlesim() first settles whose lists they are, then joins those that
 * may stand together, and its flags tell where the rows came from. Shared barcodes are what ties a
 * list to a person.
 */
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
    // Rows without a barcode share the empty key, which would make unrelated lists seem to
    // overlap.
    barkodlar.remove(QString());
    return barkodlar;
}

} // namespace

TebligatKaynaklari::Birlesim TebligatKaynaklari::birlesim() const
{
    const bool canliVar = uetsBagli && canli;
    QList<UetsTebligati> uets = canliVar ? canli->tebligatlar : QList<UetsTebligati>();
    if (arsiv.konuk || (canliVar && arsivEski))
        return {TebligatKutusu::birlestir(uets, {}), false, false, arsiv.konuk && kayitliVar()};
    const auto& [konuk, baskalarinin, yerel] = arsiv;
    QList<Tebligat> sunucudan = kayitli.deger() ? *kayitli.deger() : QList<Tebligat>();
    if (yerel)
        uets += yerel->tebligatlar;
    // The account's list is another lawyer's when her inbox knows some of it, and this one nothing.
    const auto hesabin = barkodlari(sunucudan);
    const bool baskasinin = hesabin.intersects(baskalarinin) && !hesabin.intersects(barkodlari(uets));
    // Without a session the account's own come before the copies of whoever connected last.
    if (baskasinin && !uetsBagli)
        return {TebligatKutusu::birlestir({}, sunucudan), false, true, false};
    // If others know B, a server list of A and B loses only B when `uets` knows A, and both when
    // it knows neither.
    const auto ayrilan = sunucudan.removeIf([&](const Tebligat& t) {
        return baskasinin || baskalarinin.contains(TebligatKutusu::barkodAnahtari(t.barkod));
    });
    auto satirlar = TebligatKutusu::birlestir(uets, sunucudan);
    if (canliVar)
        TebligatKutusu::gidenleriIsaretle(satirlar, *canli);
    else
        TebligatKutusu::acilanlariIsaretle(satirlar);
    // The last flag needs all of the server's rows gone: 2 of 5 removed leave it false.
    return {satirlar, !canliVar && yerel, !uetsBagli && !yerel && !sunucudan.isEmpty(),
            ayrilan > 0 && sunucudan.isEmpty()};
}

std::optional<QString> TebligatKaynaklari::canliSayiMetni() const
{
    return uetsBagli && canli ? TebligatKutusu::toplamNotu(canli->toplam, canli->tebligatlar.size())
                              : std::nullopt;
}

// Needs `arsiv.yerel`, which a result of birlesim() with `yerelden` set implies.
QString TebligatKaynaklari::cevrimdisiMetni() const
{
    return u"Bağlantı yok — %1 itibarıyla bu bilgisayarda saklanan veriler (TC %2)"_s.arg(
        istanbulTarihSaati(arsiv.yerel->tarih), arsiv.yerel->tcMaske);
}

} // namespace kovenar::arayuz
