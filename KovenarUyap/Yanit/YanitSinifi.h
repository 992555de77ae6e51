#pragma once

#include "KovenarUyap/Yanit/UyapHataSinifi.h"

// Reads the many shapes in which the lawyer portal answers. Pure functions, for any thread.
namespace kovenar::uyap::YanitSinifi {

// The message of a class code that has a fixed one.
QString sinifMesaji(const QString& kod);

// Nothing for an answer that is no error. `json` is absent when the body is no JSON.
std::optional<UyapHataSinifi> sinifla(int durum, const std::optional<UyapJSON>& json,
                                      const QString& metin = {}, const QString& icerikTuru = {});

// A page or answer that the portal gives to whoever is logged out.
bool oturumYokMu(const QString& metin, const std::optional<UyapJSON>& json);
inline bool oturumYokMu(const QString& metin)
{
    return oturumYokMu(metin, UyapJSON::ayristir(metin));
}
// The content of a write's answer is never taken for a logged-out page.
bool oturumDustuMu(int durum, const QString& metin, bool yazma, const std::optional<UyapJSON>& json);

// Classes an answer that should be a document; nothing when it may be one. A text is one when `dosyaAdi`
// names a text, whatever it speaks of; an object that reports an error never is.
std::optional<UyapHataSinifi> belgeSinifla(int durum, const QString& icerikTuru, const QString& dosyaAdi,
                                           const QByteArray& veri);

} // namespace kovenar::uyap::YanitSinifi
