#pragma once

#include "Kovenar/Model/Sayfa.h"

#include <QUrl>

#include <variant>

namespace kovenar::arayuz {

struct TaslakBaglantisi
{
    QString kimlik;
    bool operator==(const TaslakBaglantisi&) const = default;
};
// An assistant's request for consent.
struct OnayBaglantisi
{
    QString kimlik;
    bool operator==(const OnayBaglantisi&) const = default;
};
// The browser is done with linking this computer.
struct BaglandiBaglantisi
{
    bool operator==(const BaglandiBaglantisi&) const = default;
};
using DerinBaglanti = std::variant<Sayfa, TaslakBaglantisi, OnayBaglantisi, BaglandiBaglantisi>;

// What a link of the program asks for; nothing for any other address. Every web page can open such a link, so
// it may only select, show and fetch.
std::optional<DerinBaglanti> derinBaglantiCoz(const QUrl& adres);

} // namespace kovenar::arayuz
