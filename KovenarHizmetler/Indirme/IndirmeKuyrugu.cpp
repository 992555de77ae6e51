#include "KovenarHizmetler/Indirme/IndirmeKuyrugu.h"

#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "KovenarAlan/Portal/YargiTuru.h"

namespace kovenar::hizmet::IndirmeKuyrugu {

namespace {

// Whether the archive has every page of this unit's list.
bool listeTam(const Listeler& listeler, const QStringList& alanlar, const QString& birim)
{
    for (qint64 no = 1; no <= AvukatDosyaKurallari::azamiSayfa; ++no) {
        const auto sayfa =
            listeler.constFind(ArsivKurallari::listeAnahtari(alanlar[0], alanlar[1] == "acik"_L1, birim, no));
        if (sayfa == listeler.cend() || !sayfa->dolu)
            return sayfa != listeler.cend();
    }
    return true;
}

} // namespace

Listeler listeleriOku(const JSONDegeri& kayit)
{
    Listeler listeler;
    for (const auto& [anahtar, liste] : kayit.nesne())
        listeler.insert(anahtar, {IndirmePlani::Dosya::listeden(liste[u"satirlar"]),
                                  AvukatDosyaAyristirici::satirSayisi(liste[u"satirlar"]) >=
                                      AvukatDosyaKurallari::sayfaBoyutu});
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
    for (const QString& durum : listeDurumlari(kapsam)) {
        for (const auto& [anahtar, sayfa] : listeler.asKeyValueRange()) {
            if (const QStringList alanlar = anahtar.split(u'|'); alanlar.size() >= 3 && alanlar[1] == durum)
                adaylar += sayfa.dosyalar;
        }
    }
    IndirmePlani tekil;
    tekil.dosyaEkle(adaylar);
    QStringList eksikler = listeAnahtarlari(kapsam);
    eksikler.removeIf([&](const QString& anahtar) {
        const QStringList alanlar = anahtar.split(u'|');
        return listeTam(listeler, alanlar, alanlar[2]) || listeTam(listeler, alanlar, {});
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
