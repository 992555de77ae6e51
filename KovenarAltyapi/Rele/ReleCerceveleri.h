#pragma once

#include "KovenarAlan/Bilesen.h"

#include <variant>

// The frames of the relay: one JSON object in one text message each.
namespace kovenar::altyapi {

enum class KapatKodu { baskaCihaz, cihazKaldirildi, cikis };

} // namespace kovenar::altyapi

template <>
inline constexpr auto kovenar::enumAdlari<kovenar::altyapi::KapatKodu> =
    kovenar::adlar(u"BASKA_CIHAZ", u"CIHAZ_KALDIRILDI", u"CIKIS");

namespace kovenar::altyapi {

namespace cerceve {

// `veri` is the whole received object.
struct Istek
{
    JSONDegeri veri;
    bool operator==(const Istek&) const = default;
};
struct Ortak
{
    JSONDegeri veri;
    bool operator==(const Ortak&) const = default;
};
struct Kapat
{
    QString neden;
    std::optional<KapatKodu> kod;
    bool operator==(const Kapat&) const = default;
};
struct Ping
{
    bool operator==(const Ping&) const = default;
};
struct Pong
{
    bool operator==(const Pong&) const = default;
};
struct Yanit
{
    QString id;
    int durum = 200;
    std::optional<JSONDegeri> govde;
    bool operator==(const Yanit&) const = default;
};
struct Merhaba
{
    QString surum;
    QString platform;
    QString uygulama;
    bool operator==(const Merhaba&) const = default;
};

} // namespace cerceve

using GelenCerceve =
    std::variant<cerceve::Istek, cerceve::Ortak, cerceve::Kapat, cerceve::Ping, cerceve::Pong>;
using GidenCerceve = std::variant<cerceve::Yanit, cerceve::Merhaba, cerceve::Ping, cerceve::Pong>;

std::optional<GelenCerceve> cerceveCoz(const QString& metin);
QByteArray cerceveYaz(const GidenCerceve& cerceve);

// The identifier that ties an answer to its request; nothing when the frame has no usable one.
std::optional<QString> cerceveKimligi(const JSONDegeri& cerceve);

} // namespace kovenar::altyapi
