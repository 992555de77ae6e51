#pragma once

#include "KovenarImza/Kart/Surucu.h"

#include <QProcessEnvironment>

#include <functional>

namespace kovenar::imza {

// Where a system keeps the card makers' drivers.
struct SurucuTablosu
{
    struct Kitaplik
    {
        QString ad;
        QString brand;
    };
    QStringList klasorler;
    QList<Kitaplik> kitapliklar;
    // Two paths that differ only in letter case are two files.
    bool harfDuyarli = true;

    static const SurucuTablosu& macos();
    static const SurucuTablosu& linux_();
    static const SurucuTablosu& buSistem();

    // Equal for two paths of the same file.
    QString anahtar(const QString& yol) const { return harfDuyarli ? yol : yol.toLower(); }
};

// Finds the installed PKCS#11 drivers, afresh each time.
class SurucuKesfi
{
public:
    // Names a driver that goes before all others.
    static constexpr const char* ortamDegiskeni = "TZ_AGENT_PKCS11_LIB";

    std::function<bool(const QString&)> dosyaVarMi;
    std::function<QProcessEnvironment()> ortam;
    SurucuTablosu tablo = SurucuTablosu::buSistem();

    static SurucuKesfi sistem();

    QList<Surucu> suruculer() const;
    // The one that the variable names, when there is no such file.
    std::optional<QString> olmayan() const;
    static std::optional<Surucu> sirala(const QList<Surucu>& suruculer);
    // The order in which a card operation tries them, beginning with the one that worked last.
    QList<Surucu> denemeSirasi(const std::optional<Surucu>& hatirlanan) const;
};

} // namespace kovenar::imza
