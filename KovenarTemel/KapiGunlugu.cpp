#include "KovenarTemel/KapiGunlugu.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QHash>

#include <mutex>

namespace kovenar {

namespace {

// Routes are few; what names them by mistake must not pile up.
constexpr qsizetype enCokKapi = 1'000;

struct Kapilar
{
    std::mutex kilit;
    std::function<void(const QString&)> dinleyici;
    QHash<QString, QString> sonlar;
};

Kapilar& kapilar()
{
    static Kapilar tek;
    return tek;
}

} // namespace

void kapidaOlan(const QString& kapi, const QString& olan)
{
    Kapilar& k = kapilar();
    const std::lock_guard kilit(k.kilit);
    if (!k.dinleyici || k.sonlar.value(kapi) == olan)
        return;
    if (k.sonlar.size() >= enCokKapi)
        k.sonlar.clear();
    k.sonlar.insert(kapi, olan);
    k.dinleyici(kapi + u": "_s + olan);
}

void kapilariDinle(std::function<void(const QString&)> dinleyici)
{
    Kapilar& k = kapilar();
    const std::lock_guard kilit(k.kilit);
    k.dinleyici = std::move(dinleyici);
    k.sonlar.clear();
}

} // namespace kovenar
