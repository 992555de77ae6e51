/*
 * Reads the cloud archive's status answer and sorts its errors by what the caller can do about
 * them. Reading is lenient: missing members become defaults or none, and only an identity without
 * an id is refused. An error keeps the server's status, code and message, from which `sinif`
 * derives the class on demand.
 */
#include "KovenarAlan/Bulut/BulutKayitlari.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QHash>

namespace kovenar {

std::optional<BulutSunucuDurumu::Kimlik> BulutSunucuDurumu::Kimlik::coz(const JSONDegeri& deger)
{
    const auto id = deger[u"kimlikId"].esnekMetin();
    if (!id)
        return std::nullopt;
    // A missing time and an unreadable one both end as none.
    const auto senkron = deger[u"sonSenkron"].metinDegeri();
    return Kimlik{
        .kimlikId = *id,
        .tcMaske = metinYaDaBos(deger[u"tcMaske"]),
        .ad = deger[u"ad"].metinDegeri(),
        .tur = deger[u"tur"].metinDegeri().value_or(u"avukat"_s),
        .gizli = bayrak(deger[u"gizli"]),
        .sonSenkron = senkron ? isoZamanCoz(*senkron) : std::nullopt,
    };
}

BulutSunucuDurumu BulutSunucuDurumu::coz(const JSONDegeri& yanit)
{
    return {
        .acik = bayrak(yanit[u"acik"]),
        .yapilandirildi = bayrak(yanit[u"yapilandirildi"]),
        .kotaBayt = yanit[u"kota"].tamsayiDegeri(),
        .kullanilanBayt = yanit[u"kullanim"][u"bayt"].tamsayiDegeri(),
        .kimlikler = nesneDizisi<Kimlik>(yanit[u"kimlikler"]),
    };
}

BulutHatasi::BulutHatasi(int httpDurumu, QString kodu, QString iletisi)
    : durum(httpDurumu)
    , kod(std::move(kodu))
    , ileti(std::move(iletisi))
    , ne_(description().toUtf8())
{}

BulutHatasi BulutHatasi::ag()
{
    return {0, u"AG"_s, u"Kovenar sunucusuna ulaşılamadı."_s};
}

BulutHatasi::Sinif BulutHatasi::sinif() const
{
    static const QHash<QString, Sinif> kodlar{
        {u"BULUT_KOTA"_s, Sinif::kota},
        {u"BULUT_YAPILANDIRILMADI"_s, Sinif::yapilandirilmadi},
        {u"BULUT_ORTAK_YETKI"_s, Sinif::ortakYetki},
        {u"BULUT_KIMLIK_YOK"_s, Sinif::kimlikYok},
        {u"BULUT_EVRAK_YOK"_s, Sinif::kayitYok},
        {u"BULUT_TEBLIGAT_YOK"_s, Sinif::kayitYok},
        {u"BULUT_TEBLIGAT_ACILMADI"_s, Sinif::kayitYok},
    };
    // A known code wins over the HTTP status: a 500 with "BULUT_KOTA" is `kota`, not `ag`, so it
    // isn't taken for something to retry.
    if (const auto bilinen = kodlar.constFind(kod); bilinen != kodlar.cend())
        return *bilinen;
    if (durum == 401)
        return Sinif::yetki;
    // Without a known code, 0, 429 and 503 are worth another try, while 400 or 404 is `gecersiz`.
    return durum == 0 || durum == 429 || durum >= 500 ? Sinif::ag : Sinif::gecersiz;
}

bool BulutHatasi::operator==(const BulutHatasi& diger) const
{
    // `ne_` is left out because it follows from `durum` and `kod`.
    return durum == diger.durum && kod == diger.kod && ileti == diger.ileti;
}

} // namespace kovenar
