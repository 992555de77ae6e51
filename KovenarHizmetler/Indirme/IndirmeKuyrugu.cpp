#include "KovenarHizmetler/Indirme/IndirmeKuyrugu.h"

#include "KovenarAlan/Portal/YargiTuru.h"

namespace kovenar::hizmet::IndirmeKuyrugu {

Listeler listeleriOku(const JSONDegeri& kayit)
{
    Listeler listeler;
    for (const auto& [anahtar, liste] : kayit.nesne())
        listeler.insert(anahtar, IndirmePlani::Dosya::listeden(liste[u"satirlar"]));
    return listeler;
}

QStringList listeAnahtarlari(IndirmeKapsami kapsam)
{
    QStringList anahtarlar;
    for (const QString& durum : listeDurumlari(kapsam)) {
        for (const YargiTuru tur : butunDegerler<YargiTuru>()) {
            for (const YargiBirimi& birim : YargiBirimTablosu::birimler(tur))
                anahtarlar << ArsivKurallari::listeAnahtari(yargiTuruKodu(tur), durum == "acik"_L1,
                                                            birim.kod);
        }
    }
    return anahtarlar;
}

Secim kapsamDosyalari(IndirmeKapsami kapsam, const Listeler& listeler)
{
    QList<IndirmePlani::Dosya> adaylar;
    QStringList butunBirimleriOlanlar;
    for (const QString& durum : listeDurumlari(kapsam)) {
        for (const auto& [anahtar, dosyalar] : listeler.asKeyValueRange()) {
            const QStringList alanlar = anahtar.split(u'|');
            if (alanlar.size() < 3 || alanlar[1] != durum)
                continue;
            adaylar += dosyalar;
            if (alanlar[2] == "tum"_L1)
                butunBirimleriOlanlar << anahtar.section(u'|', 0, 1);
        }
    }
    IndirmePlani tekil;
    tekil.dosyaEkle(adaylar);
    QStringList eksikler = listeAnahtarlari(kapsam);
    eksikler.removeIf([&](const QString& anahtar) {
        return listeler.contains(anahtar) || butunBirimleriOlanlar.contains(anahtar.section(u'|', 0, 1));
    });
    return {tekil.dosyalar, eksikler};
}

IndirmePlani plan(const QString& klasor, IndirmeKapsami kapsam, const Listeler& listeler)
{
    const Secim secim = kapsamDosyalari(kapsam, listeler);
    return {.klasor = klasor,
            .dosyalar = secim.dosyalar,
            .taranacak = secim.eksikListeler.isEmpty() ? std::nullopt : std::optional(secim.eksikListeler),
            .kapsam = kapsam};
}

} // namespace kovenar::hizmet::IndirmeKuyrugu
