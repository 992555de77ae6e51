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

QList<IndirmePlani::Dosya> kapsamDosyalari(IndirmeKapsami kapsam, const Listeler& listeler)
{
    QList<IndirmePlani::Dosya> adaylar;
    for (const QString& durum : listeDurumlari(kapsam)) {
        for (const auto& [anahtar, dosyalar] : listeler.asKeyValueRange()) {
            if (const QStringList alanlar = anahtar.split(u'|'); alanlar.size() >= 3 && alanlar[1] == durum)
                adaylar += dosyalar;
        }
    }
    IndirmePlani tekil;
    tekil.dosyaEkle(adaylar);
    return tekil.dosyalar;
}

} // namespace kovenar::hizmet::IndirmeKuyrugu
