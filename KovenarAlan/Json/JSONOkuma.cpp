/*
 * Reads loosely typed JSON values as texts, flags, lists and dates. Values of an unexpected kind
 * give an absent or empty result instead of an error. The two date texts share one path: tarih
 * finds the milliseconds, and bicimli formats them or puts a dash.
 */
#include "KovenarAlan/Json/JSONOkuma.h"

#include "KovenarTemel/Metin/SayiMetni.h"
#include "KovenarTemel/Zaman/KaynakTarihi.h"

#include <cmath>

namespace kovenar {

std::optional<QString> duzMetin(const JSONDegeri& deger)
{
    // Doubles take a path of their own; integers get their JSON text from esnekMetin.
    if (deger.tur() == JSONDegeri::Tur::sayi)
        return ondalikliMetin(*deger.sayiDegeri());
    std::optional<QString> metin = deger.esnekMetin();
    if (metin && metin->isEmpty())
        return std::nullopt;
    return metin;
}

QString metinYaDaBos(const JSONDegeri& deger)
{
    return deger.metinDegeri().value_or(QString());
}

bool bayrak(const JSONDegeri& deger)
{
    return deger.mantiksalDegeri().value_or(false);
}

std::optional<JSONDegeri> uyeVarsa(const JSONDegeri& deger, QStringView anahtar)
{
    const JSONDegeri* uye = deger.uye(anahtar);
    return uye ? std::optional(*uye) : std::nullopt;
}

std::optional<JSONDegeri> nullDegilse(const JSONDegeri& deger)
{
    return deger.nullMu() ? std::nullopt : std::optional(deger);
}

QStringList metinDizisi(const JSONDegeri& deger)
{
    QStringList metinler;
    for (const JSONDegeri& oge : deger.dizi()) {
        if (const auto metin = oge.metinDegeri())
            metinler.append(*metin);
    }
    return metinler;
}

std::optional<qint64> tarih(const JSONDegeri& deger)
{
    if (const auto metin = deger.metinDegeri())
        return KaynakTarihi::coz(*metin);
    // Missing numbers become 0 and so end as no date, as does 0.5 after rounding down.
    const double ms = std::floor(deger.sayiDegeri().value_or(0));
    // The negated comparison also turns away NaN, which would pass a plain >= test.
    if (ms == 0 || !(std::abs(ms) < 9e18))
        return std::nullopt;
    return qint64(ms);
}

static QString bicimli(const JSONDegeri& deger, const QString& bicim)
{
    const auto ms = tarih(deger);
    return ms ? KaynakTarihi::bicimle(*ms, bicim) : u"—"_s;
}

QString kisaTarihMetni(const JSONDegeri& deger)
{
    return bicimli(deger, u"dd.MM.yyyy"_s);
}

QString tarihMetni(const JSONDegeri& deger)
{
    return bicimli(deger, u"dd.MM.yyyy HH:mm"_s);
}

} // namespace kovenar
