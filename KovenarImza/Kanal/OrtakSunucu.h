#pragma once

#include "KovenarAlan/Ayarlar.h"

#include <functional>

namespace kovenar::imza {

QString sonEgikCizgileriSil(QString metin);

// Which of the maker's servers may vouch for a user. There are two families: "kv", the product's own, and
// "tz", the sibling product's; an office's identifier may name its family by a prefix.
struct OrtakSunucu
{
    // An environment variable's value, empty when it is not set.
    std::function<QString(const char*)> ortam = [](const char* ad) { return qEnvironmentVariable(ad); };
    // The product's own server, as the settings have it.
    std::function<QString()> urunKoku = [] { return Ayarlar::varsayilanApiKoku; };

    QStringList izinliAdresler() const;
    bool izinli(const QString& kok) const;
    QString marka(const QString& kok) const;
    // The server of an office; `ayarli` unless the office belongs to the other family.
    QString adres(const QString& buro, const QString& ayarli) const;

    static std::optional<QString> buroMarkasi(const QString& buro);
    static bool ayniBuroMu(const std::optional<QString>& a, const std::optional<QString>& b);
};

} // namespace kovenar::imza
