/*
 * Fills an archive's folder with made-up cases and documents, so that benchmarks can start from a
 * large one. The service is first told whose archive it is and asked for the folder; after that
 * the files are sealed with the given key and written directly, without the service. Each case
 * gets a list, and each document in it gets a file and a record. The index of all cases comes
 * last. The key must be the one that the service itself uses, or it cannot read them.
 */
#include "DoluArsiv.h"
#include "Bekle.h"

#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarTemel/Kripto/AesGcm.h"

#include <QFile>

namespace kovenar::olcum {

using namespace hizmet;
using Nesne = JSONDegeri::Nesne;

namespace {

constexpr int dosyaninEvraki = 20;

// Gives the same person at each call, so that every filled archive has the same owner.
Gorev<std::optional<ArsivKimligi>> avukat()
{
    co_return ArsivKimligi::tc(u"10000000146"_s, {}, ArsivTuru::avukat);
}

// Writes past the archive, which would wait for the disk each time.
struct Yazici
{
    void koy(const QString& ad, const QByteArray& veri) const
    {
        QFile dosya(klasor + u'/' + ad);
        if (dosya.open(QIODevice::WriteOnly))
            dosya.write(aesGcmMuhurle(anahtar, veri));
    }
    // Names and keys come from the archive's own rules, applied to the list that is written here,
    // so the service finds each document where it looks for it.
    void doldur(const ArsivKurallari::Dosya& dosya) const
    {
        const JSONDegeri liste = evrakListesi(dosyaninEvraki);
        koy(ArsivAdi::evrakListesi(ArsivTuru::avukat, dosya.anahtar()),
            JSONDegeri(Nesne{{u"satirlar"_s, liste}}).veri());
        for (const auto& belge :
             ArsivKurallari::belgeAnahtarlari(dosya, ArsivKurallari::evrakKimlikleri(liste))) {
            koy(ArsivAdi::belge(ArsivTuru::avukat, belge.anahtar), "%PDF");
            koy(ArsivAdi::belge(ArsivTuru::avukat, belge.anahtar) + u".meta"_s, "{}");
        }
    }

    QString klasor;
    QByteArray anahtar;
};

} // namespace

// Ids count from 0 and the numbers of the unit from 1. An `adet` of 0 gives a list without rows.
JSONDegeri evrakListesi(int adet)
{
    JSONDegeri::Dizi satirlar;
    for (int i = 0; i < adet; ++i)
        satirlar.append(Nesne{{u"evrakId"_s, i}, {u"tur"_s, u"Karar"_s}, {u"birimEvrakNo"_s, i + 1}});
    return Nesne{{u"tumEvraklar"_s, satirlar}};
}

void arsiviDoldur(YerelArsivHizmeti& servis, const QByteArray& anahtar, qint64 evrak)
{
    // The source has to be registered and marked as connected before cozumle is called, as the
    // folder's name comes from the person it gives.
    servis.cozucu.kaynakKaydet(ArsivTuru::avukat, avukat);
    servis.cozucu.bagliIsaretle(ArsivTuru::avukat, true);
    const Yazici yazici{servis.arsiv.kok() + u'/' + *bekle(servis.cozucu.cozumle(ArsivTuru::avukat)),
                        anahtar};
    JSONDegeri::Dizi satirlar;
    // Whole cases only: 1,010 documents make 50 cases with 1,000, and fewer than 20 make none.
    for (qint64 i = 0; i < evrak / dosyaninEvraki; ++i) {
        // Only the number differs between cases, which is enough to give each its own key.
        const ArsivKurallari::Dosya dosya{u"1053"_s, u"Ankara 4. Asliye Hukuk Mahkemesi"_s,
                                          u"2024/%1"_s.arg(i)};
        satirlar.append(Nesne{{u"dosyaId"_s, i},
                              {u"birimId"_s, dosya.birimId},
                              {u"birimAdi"_s, dosya.birimAdi},
                              {u"dosyaNo"_s, dosya.dosyaNo}});
        yazici.doldur(dosya);
    }
    // Written even when there are no cases, so an empty archive has its index too.
    yazici.koy(ArsivAdi::dosyalar,
               JSONDegeri(Nesne{{u"1|acik|0920"_s, Nesne{{u"satirlar"_s, satirlar}}}}).veri());
}

} // namespace kovenar::olcum
