#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

// The second road to a station: through the maker's server.
namespace kovenar::imza {

namespace OrtakBulutAdresi {
inline const QString onek = u"bulut:"_s;
QString adres(const QString& istasyonId);
// By the prefix alone.
bool bulutMu(const QString& adres);
std::optional<QString> kimlikCikar(const QString& adres);
} // namespace OrtakBulutAdresi

namespace OrtakUzakKurallari {

// The server stops waiting for the station a little before the client does, and the client then tells its
// user to check. So a job starts well before that, or never.
constexpr std::chrono::milliseconds cagriSiniri = std::chrono::seconds(125);
constexpr std::chrono::milliseconds baslamaSiniri = std::chrono::seconds(110);

KovenarHatasi uzakYetkiHatasi();
KovenarHatasi uzakPencereYok();
KovenarHatasi uzakRedHatasi();
QString uzakImzaMetni(const QString& kullanici, const QString& is);

// True only for a yes in time. The question has ended when this returns.
Gorev<bool> onayIste(SaatPortu& saat, Gorev<bool> soru, std::chrono::milliseconds sure);

// The station's answer as it came, or the server's own refusal in the station's form. Throws HttpHatasi when
// the call may have reached the station.
QByteArray bulutYanitiCoz(int durum, QByteArray govde);

} // namespace OrtakUzakKurallari

} // namespace kovenar::imza
