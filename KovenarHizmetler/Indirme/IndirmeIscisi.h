#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Indirme/IndirmePlani.h"

#include <QSet>

namespace kovenar::hizmet {

class ArsivHaritasi;
class YerelArsiv;

// Does a plan's jobs, one paced request at a time. It stores nothing: the archive's port does, as the answers
// pass through it.
class IndirmeIscisi
{
public:
    struct Ortam
    {
        YerelArsiv& arsiv;
        ArsivHaritasi& harita;
        SaatPortu& saat;
        std::function<qint64()> rastgele; // 0 to 1000
        UyapIstemciPortu* port = nullptr;
        // The case lists that were fetched again for their ids since the portal connected.
        QSet<QString> tazelenen = {};
    };

    IndirmeIscisi(Ortam& ortam, IndirmePlani& plan)
        : ortam_(ortam)
        , plan_(plan)
    {}

    Gorev<IndirmePlani::Sonuc> yap(IndirmePlani::Is is, qint64 damga);
    // How often the current job has been tried in vain.
    int yanitsiz() const { return yanitsiz_; }

    // Which documents of a list the folder has.
    static Gorev<IndirmePlani::Liste> ayir(YerelArsiv& arsiv, QString klasor,
                                           QList<ArsivKurallari::Belge> belgeler);
    // The same for the case's archived list, when that is not older than `enEski`.
    static Gorev<std::optional<IndirmePlani::Liste>>
    arsivdekiListe(YerelArsiv& arsiv, QString klasor, ArsivKurallari::Dosya dosya, qint64 enEski);

private:
    using Dosya = IndirmePlani::Dosya;
    using Sonuc = IndirmePlani::Sonuc;
    // Ends a job early.
    struct Kesildi
    {
        Sonuc sonuc;
    };

    Gorev<Sonuc> dene(IndirmePlani::Is is, qint64 damga);
    Gorev<Sonuc> dosyaListesiAl(QString listeAnahtari);
    // Nothing when a page behind the first fails.
    Gorev<std::optional<AvukatDosyaSayfasi>> dosyaSayfasiAl(JSONDegeri::Nesne govde, int sayfa,
                                                            QList<Dosya>& dosyalar);
    Gorev<IndirmePlani::Liste> evrakListesiAl(Dosya dosya, qint64 damga);
    Gorev<Sonuc::Tur> belgeAl(Dosya dosya, IndirmePlani::Evrak evrak, qint64 damga);
    Gorev<QString> canliDosyaId(Dosya dosya, qint64 damga);
    // Of the archived list that has the case; empty when none has it any more.
    Gorev<QString> grupAnahtari(Dosya dosya);
    // The body of a good answer.
    Gorev<JSONDegeri> uyapIstegi(UyapIslemi islem, JSONDegeri govde);
    // The "data" of one for a list: what is none has failed.
    Gorev<JSONDegeri> listeIstegi(UyapIslemi islem, JSONDegeri govde);
    Sonuc sonucaCevir(const ArsivKurallari::Sonuc& sonuc, const JSONDegeri& govde) const;

    Ortam& ortam_;
    IndirmePlani& plan_;
    int yanitsiz_ = 0;
};

} // namespace kovenar::hizmet
