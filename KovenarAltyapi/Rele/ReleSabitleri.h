#pragma once

#include "KovenarAltyapi/Rele/ReleCerceveleri.h"

#include <QUrl>

// The relay's limits and rules.
namespace kovenar::altyapi::ReleSabitleri {

constexpr qint64 kalpAraligi = 25'000;
constexpr qint64 sessizlikSiniri = 55'000;
constexpr qint64 istekZamanAsimi = 90'000;
constexpr int enUzunBekleme = 60;
constexpr qint64 baglantiZamanAsimi = 15'000;
constexpr int enCokBaglanmaTuru = 5;
constexpr qint64 yanitSiniri = 8'388'608;
constexpr qint64 ortakYanitSiniri = 20'971'520;
constexpr qint64 mesajSiniri = 21'037'056;
constexpr std::size_t esZamanliIstek = 2;

// The socket's address under a server root; none for a root without scheme or host, and for plain
// "http" to anything but this computer.
std::optional<QUrl> adres(const QString& sunucuKoku);
// Seconds before the next reconnection; `rastgele` from [0, 1).
int bekleme(int deneme, double rastgele);
ReleDurumu kapanisDurumu(std::optional<int> httpDurumu, bool sunucuKapatti,
                         const std::optional<QString>& neden, bool yenidenDene);
bool cihazKaldirildiMi(std::optional<KapatKodu> kod, const QString& neden);
// The HTTP status of a refused opening. Qt 6.4 tells it only inside its error text.
std::optional<int> acilisDurumu(const QString& hataMetni);

} // namespace kovenar::altyapi::ReleSabitleri
