/*
 * Turns a request body into a JSON object or array, or into the error to answer with. `durumuCoz`
 * starts from the state in which the body arrived and hands real bytes to `coz`. The limit for a
 * path and its refusal are kept beside them.
 */
#include "KovenarAltyapi/Kurallar/GovdeKurallari.h"

namespace kovenar::altyapi {

qint64 GovdeSiniri::sinir(const QString& yol)
{
    return yol.startsWith("/eslesme/"_L1) ? eslesme : varsayilan;
}

KovenarHatasi GovdeSiniri::buyukHatasi(qint64 sinir)
{
    return {u"GOVDE_BUYUK"_s, u"İstek çok büyük (en fazla %1 MB)."_s.arg(sinir / 1'048'576), 413};
}

namespace {

KovenarHatasi bozuk(const QString& ileti)
{
    return {u"GOVDE_BOZUK"_s, ileti, 400};
}

bool yalnizBosluk(QByteArrayView veri)
{
    // Longer bodies skip this test, so a huge one isn't decoded just to be trimmed: 5000 spaces go
    // on to the parser.
    constexpr qsizetype olasi = 4'096;
    return veri.size() <= olasi && QString::fromUtf8(veri).trimmed().isEmpty();
}

} // namespace

GovdeCozucu::Sonuc GovdeCozucu::coz(const QByteArray& veri)
{
    QByteArrayView metin(veri);
    // A UTF-8 byte order mark isn't part of the JSON text; the view steps over its three bytes
    // without copying.
    if (metin.startsWith("\xEF\xBB\xBF"))
        metin = metin.sliced(3);
    // An empty or blank body counts as an empty object, not as an error.
    if (yalnizBosluk(metin))
        return JSONDegeri(JSONDegeri::Nesne{});
    auto deger = JSONDegeri::ayristir(metin);
    // Broken characters are repaired, not refused.
    if (!deger)
        deger = JSONDegeri::ayristir(QString::fromUtf8(metin).toUtf8());
    if (!deger)
        return bozuk(u"İstek gövdesi okunamadı (bozuk veri). Sayfayı yenileyip tekrar deneyin."_s);
    // A lone value such as `5` is refused below even when it parses.
    if (deger->diziDegeri() || deger->nesneDegeri())
        return *deger;
    return bozuk(u"İstek gövdesi beklenen biçimde değil. Sayfayı yenileyip tekrar deneyin."_s);
}

GovdeCozucu::Sonuc GovdeCozucu::durumuCoz(const GovdeDurumu& durum)
{
    switch (durum.tur) {
    case GovdeDurumu::Tur::yarim:
        return KovenarHatasi(u"GOVDE_YARIM"_s, u"İstek yarıda kesildi."_s, 400);
    case GovdeDurumu::Tur::buyuk:
        return GovdeSiniri::buyukHatasi(GovdeSiniri::varsayilan);
    case GovdeDurumu::Tur::veri:
        return coz(durum.bayt);
    // No body gives the same empty object as a blank one.
    case GovdeDurumu::Tur::yok:
        break;
    }
    return JSONDegeri(JSONDegeri::Nesne{});
}

} // namespace kovenar::altyapi
