#include "Kovenar/Sayfalar/Tebligat/TebligatEkranDurumu.h"

#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

TebligatKaynaklari::Birlesim TebligatKaynaklari::birlesim() const
{
    const bool canliVar = uetsBagli && canli;
    QList<UetsTebligati> uets = canliVar ? canli->tebligatlar : QList<UetsTebligati>();
    if (konuk)
        return {TebligatKutusu::birlestir(uets, {}), false, false, kayitliVar()};
    if (yerel)
        uets += yerel->tebligatlar;
    auto satirlar = TebligatKutusu::birlestir(uets, kayitli.deger() ? *kayitli.deger() : QList<Tebligat>());
    if (canliVar)
        TebligatKutusu::gidenleriIsaretle(satirlar, *canli);
    return {satirlar, !canliVar && yerel, !uetsBagli && !yerel && kayitliVar()};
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
