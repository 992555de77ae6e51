#pragma once

#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <QString>

#include <memory>

namespace kovenar::hizmet {

// What the sleep guard needs of the desktop.
class UykuPortu
{
public:
    // The computer stays awake while this lives.
    using Kilit = std::shared_ptr<void>;

    virtual ~UykuPortu() = default;
    // The user's stored setting.
    virtual bool uyanikTut() const = 0;
    virtual void uyanikTutYaz(bool acik) = 0;
    // Null when the system gives none.
    virtual Gorev<Kilit> kilitAl(QString neden) = 0;
};

// Keeps the computer awake while its station is open and the user wants it.
class UykuEngeli
{
public:
    // Without a port the setting lives in memory and nothing is ever held.
    explicit UykuEngeli(UykuPortu* sistem)
        : sistem_(sistem)
    {}

    bool uyanikTut() const { return sistem_ ? sistem_->uyanikTut() : bellekAyari_; }
    void uyanikTutAyarla(bool acik);
    void istasyonAcikAyarla(bool acik);
    bool tutuluyor() const { return kilit_ != nullptr; }
    // Until the system has answered what it was asked.
    Gorev<void> yanitiBekle() { co_await soru_.al(); }

private:
    bool isteniyor() const { return istasyonAcik_ && uyanikTut(); }
    void guncelle();
    Gorev<void> al();

    UykuPortu* sistem_;
    bool bellekAyari_ = true;
    bool istasyonAcik_ = false;
    UykuPortu::Kilit kilit_;
    SeriKilit soru_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
