#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QMap>

#include <memory>

namespace kovenar {

class KartPini;

enum class KimlikTuru { tarayici, uygulama, rele };
template <>
inline constexpr auto enumAdlari<KimlikTuru> = adlar(u"tarayici", u"uygulama", u"rele");

// The callers that fall under the assistants' scope rules.
constexpr bool mcpKapsami(KimlikTuru tur)
{
    return tur != KimlikTuru::tarayici;
}

// The classes into which the scope rules sort every route.
enum class UcSinifi { cihaz, imza, yazma, sorgu, yasak };
template <>
inline constexpr auto enumAdlari<UcSinifi> = adlar(u"cihaz", u"imza", u"yazma", u"sorgu", u"yasak");

// Who asks the local API for what, whichever road the request came by.
struct IstekBaglami
{
    QString yontem;
    QString yol;
    QMap<QString, QString> sorgu;
    KimlikTuru kimlik = KimlikTuru::tarayici;
    bool arkaPlan = false;
    std::optional<QString> ortakBelirtec;
    std::optional<QString> origin;
    // Set only by the station's own calls, never from a request.
    bool ortakIc = false;
    // The PIN in the body, when it was bound to the card that was in before the request had to wait.
    std::shared_ptr<const KartPini> pin = {};

    bool mcpKapsami() const { return kovenar::mcpKapsami(kimlik); }
    bool operator==(const IstekBaglami&) const = default;
};

struct YerelYanit
{
    int durum = 200;
    std::optional<JSONDegeri> govde;

    static YerelYanit tamam(JSONDegeri govde) { return {200, std::move(govde)}; }
    // {"ok": false, "error": ileti, "code": kod} with the extra members over them.
    static YerelYanit hata(int durum, const std::optional<QString>& kod, const QString& ileti,
                           const JSONDegeri::Nesne& ek = {});

    bool operator==(const YerelYanit&) const = default;
};

} // namespace kovenar
