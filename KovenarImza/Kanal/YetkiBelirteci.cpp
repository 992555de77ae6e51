/*
 * Verifies a signed permission token and gives back its payload. The payload has to be read before
 * it is verified, because it names the key; until the signature holds, nothing else in it is used.
 * Format, key, signature, fields and expiry are checked in that order, and the error's code tells
 * the caller which kind of failure it was.
 */
#include "KovenarImza/Kanal/YetkiBelirteci.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarTemel/Kripto/Egri25519.h"
#include "KovenarTemel/Metin/Base64.h"

#include <algorithm>

namespace kovenar::imza::YetkiBelirteci {

namespace {

bool imzasiTutuyor(QStringView yuk, QStringView imzaMetni, const AcikAnahtar& anahtar)
{
    const auto imza = base64UrlCoz(imzaMetni);
    const auto spki = base64Coz(anahtar.acik);
    try {
        // The signature covers the payload's Base64 text as it came, not the decoded JSON, so the
        // text must reach this point unchanged.
        return imza && spki && ed25519Dogrula(OrtakKripto::imzaAnahtariCoz(*spki), yuk.toLatin1(), *imza);
    } catch (const KovenarHatasi&) {
        // A public key that cannot be decoded counts as a signature that does not hold, so the
        // caller gets the ordinary 401.
        return false;
    }
}

std::optional<Yuk> yukCoz(const JSONDegeri& deger)
{
    Yuk yuk;
    const auto exp = deger[u"exp"].sayiDegeri();
    // One required field that does not read rejects the whole payload; no half-filled Yuk gets
    // out.
    if (!exp || !kesinOku(deger[u"v"], yuk.v) || !kesinOku(deger[u"kid"], yuk.kid) ||
        !kesinOku(deger[u"tid"], yuk.tid) || !kesinOku(deger[u"uid"], yuk.uid) ||
        !kesinOku(deger[u"ad"], yuk.ad) || !kesinOku(deger[u"sahip"], yuk.sahip) ||
        !kesinOku(deger[u"yetki"], yuk.yetki))
        return std::nullopt;
    yuk.exp = *exp;
    return yuk;
}

} // namespace

Yuk dogrula(const QString& belirtec, const QList<AcikAnahtar>& anahtarlar, qint64 simdiMs)
{
    const qsizetype nokta = belirtec.indexOf(u'.');
    // Exactly one dot, with text on both sides: ".b", "a." and "a.b.c" all fail here.
    if (nokta < 1 || nokta == belirtec.size() - 1 || belirtec.lastIndexOf(u'.') != nokta)
        throw KovenarHatasi(u"ORTAK_BELIRTEC_YOK"_s, u"Yetki belirteci yok."_s, 401);
    const auto nesne = yukuOku(belirtec);
    if (!nesne)
        throw KovenarHatasi(u"ORTAK_BELIRTEC"_s, u"Yetki belirteci okunamadı."_s, 401);
    const auto kid = (*nesne)[u"kid"].metinDegeri();
    // A missing "kid" and one that is not in the list end the same way, with a code of their own
    // that sets them apart from a bad signature.
    const auto anahtar = kid ? std::ranges::find(anahtarlar, *kid, &AcikAnahtar::kid) : anahtarlar.end();
    if (anahtar == anahtarlar.end())
        throw KovenarHatasi(anahtarBilinmiyorKodu, u"Yetki belirteci doğrulanamadı (anahtar bilinmiyor)."_s,
                            401);
    const QStringView metin = belirtec;
    const auto yuk =
        imzasiTutuyor(metin.first(nokta), metin.sliced(nokta + 1), *anahtar) ? yukCoz(*nesne) : std::nullopt;
    if (!yuk || yuk->v != 1)
        throw KovenarHatasi(u"ORTAK_BELIRTEC"_s, u"Yetki belirteci geçersiz."_s, 401);
    // exp is in seconds and the clock in milliseconds: 1700000000 is compared as 1700000000000.
    // The token still holds at that very millisecond and has expired one later.
    if (yuk->exp <= 0 || yuk->exp * 1000 < double(simdiMs))
        throw KovenarHatasi(sureDolduKodu, u"Yetki belirtecinin süresi doldu."_s, 401);
    return *yuk;
}

std::optional<JSONDegeri> yukuOku(const QString& belirtec)
{
    // Without a dot indexOf gives -1, and left(-1) is the whole text, which is then read as the
    // payload.
    const auto veri = base64UrlCoz(QStringView(belirtec).left(belirtec.indexOf(u'.')));
    const auto yuk = veri ? JSONDegeri::ayristir(*veri) : std::nullopt;
    return yuk && yuk->nesneDegeri() ? yuk : std::nullopt;
}

} // namespace kovenar::imza::YetkiBelirteci
