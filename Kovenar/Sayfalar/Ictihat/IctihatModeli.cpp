/*
 * Holds the state of the decision search and runs its requests against the source port. ara()
 * checks the criteria and gonder() awaits the answer; a refused search and a failed one both end
 * in basarisiz(). yanitlanan_ keeps the question behind the answer on show, which decides whether
 * a later failure makes that answer stale.
 */
#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"

#include "Kovenar/Model/YakalananHata.h"

namespace kovenar::arayuz {

bool IctihatDurumu::daireliMerciSecili() const
{
    return std::ranges::any_of(merciler, [this](const Merci& merci) {
        return merci.daireli && filtre.merciler.contains(merci.anahtar);
    });
}

void IctihatModeli::baslat()
{
    // The flags are set only after a successful load, so a later call tries a failed one again.
    // While dolu() holds, no second load is started.
    if (!mercilerYuklendi_ && !merciler_.dolu())
        merciler_.degistir(mercileriYukle());
    if (!gecmisYuklendi_ && !gecmis_.dolu())
        gecmis_.degistir(gecmisiYukle());
}

Gorev<void> IctihatModeli::mercileriYukle()
{
    ata(&Durum::merciHatasi, {});
    try {
        ata(&Durum::merciler, co_await kaynak_.merciler());
        mercilerYuklendi_ = true;
    } catch (...) {
        ata(&Durum::merciHatasi, yakalananHata(u"Mahkeme listesi yüklenemedi."_s).ileti);
    }
}

Gorev<void> IctihatModeli::gecmisiYukle()
{
    try {
        const auto kayitlar = co_await kaynak_.aramaGecmisi();
        ata(&Durum::gecmis, AramaGecmisiKaydi::sonSorgular(kayitlar, u"ictihat"));
        gecmisYuklendi_ = true;
    } catch (...) {
        // The page does without it, and asks again next time.
    }
}

void IctihatModeli::ara(int sayfa)
{
    // Comes before the checks, so that an older search is not left under way behind a date error
    // or an emptied question.
    arama_.iptal();
    const IctihatAramaIstegi istek{.sorgu = durum().sorgu,
                                   .kip = durum().kip,
                                   .siralama = durum().siralama,
                                   .sayfa = sayfa,
                                   .filtre = durum().filtre};
    const auto tarihHatasi =
        yarimlar_.isEmpty() ? istek.filtre.tarihHatasi() : std::optional(u"Tarihleri kontrol edin."_s);
    if (tarihHatasi)
        return basarisiz(istek, {u"TARIH"_s, *tarihHatasi, 400});
    const bool gider = !istek.bosMu();
    // A real question keeps the old answer on show while it loads and clears the error. An empty
    // one sends nothing and drops the answer instead.
    degistir([&](Durum& d) {
        d.yukleniyor = gider;
        if (gider)
            d.hata.reset();
        else
            d.yanit.reset();
    });
    if (gider)
        arama_.degistir(gonder(istek));
}

Gorev<void> IctihatModeli::gonder(IctihatAramaIstegi istek)
{
    try {
        const IctihatYaniti yanit = co_await kaynak_.ictihatAra(istek);
        yanitlanan_ = istek;
        degistir([&](Durum& d) {
            d.yanit = yanit;
            d.yanitEski = false;
            d.yukleniyor = false;
        });
        // The server may just have come back.
        baslat();
    } catch (...) {
        basarisiz(istek, yakalananHata(u"Arama yapılamadı."_s));
    }
}

void IctihatModeli::basarisiz(const IctihatAramaIstegi& istek, const KovenarHatasi& hata)
{
    // The page number is left out of the comparison. If page 1 was answered and page 2 of the same
    // question fails, the copy gets page 1 again, equals yanitlanan_, and the answer on show does
    // not count as stale.
    IctihatAramaIstegi ayniSayfa = istek;
    ayniSayfa.sayfa = yanitlanan_.sayfa;
    degistir([&](Durum& d) {
        d.hata = hata;
        d.yanitEski = !yarimlar_.isEmpty() || ayniSayfa != yanitlanan_;
        d.yukleniyor = false;
    });
}

void IctihatModeli::sirala(IctihatSiralamasi siralama)
{
    if (siralama == durum().siralama)
        return;
    ata(&Durum::siralama, siralama);
    if (durum().yanit)
        ara();
}

void IctihatModeli::merciSec(const QString& anahtar, bool secili)
{
    // Removing first keeps the key from standing in the filter twice when it is selected again.
    degistir([&](Durum& d) {
        d.filtre.merciler.removeAll(anahtar);
        if (secili)
            d.filtre.merciler << anahtar;
    });
}

void IctihatModeli::yarimAyarla(const QString& alan, bool yarim)
{
    if (yarim)
        yarimlar_.insert(alan);
    else
        yarimlar_.remove(alan);
}

void IctihatModeli::sonucSec(const QString& id)
{
    ata(&Durum::seciliSonuc, id);
    Isabetler isabetler;
    if (const auto& yanit = durum().yanit) {
        for (const IctihatSonucu& sonuc : yanit->sonuclar)
            isabetler.ekle(sonuc.ozet);
    }
    ayrinti.ac({KaynakRef::Tur::karar, id}, isabetler);
}

} // namespace kovenar::arayuz
