#include "Kovenar/Sayfalar/Tebligat/TebligatEkranDurumu.h"

#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

QList<TebligatSatiri> TebligatKaynaklari::tumSatirlar() const
{
    if (yerelGosteriliyor())
        return TebligatKutusu::birlestir(yerel->tebligatlar, {});
    return TebligatKutusu::birlestir(uetsBagli && canli ? std::optional(canli->tebligatlar) : std::nullopt,
                                     kayitli.deger() ? *kayitli.deger() : QList<Tebligat>());
}

std::optional<QString> TebligatKaynaklari::canliSayiMetni() const
{
    return uetsBagli && canli ? TebligatKutusu::toplamNotu(canli->toplam, canli->tebligatlar.size())
                              : std::nullopt;
}

std::optional<QString> TebligatKaynaklari::cevrimdisiMetni() const
{
    if (!yerelGosteriliyor())
        return std::nullopt;
    return u"Bağlantı yok — %1 itibarıyla bu bilgisayarda saklanan veriler (TC %2)"_s.arg(
        istanbulTarihSaati(yerel->tarih), yerel->tcMaske);
}

bool TebligatKaynaklari::kayitliGosteriliyor() const
{
    return !uetsBagli && !yerel && kayitliVar();
}

} // namespace kovenar::arayuz
