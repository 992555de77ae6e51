#pragma once

#include "Kovenar/Kit/Parca/BolumMesaji.h"
#include "Kovenar/Model/DurumluModel.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <functional>

namespace kovenar::arayuz {

// Runs a section's server actions, one at a time. Keep it as the section's last member: the action goes with
// it, so what must be finished in any case is the service's to run.
class BolumIslemi : public DegisenModel
{
public:
    // `tazele` loads what the section shows, after an action whose outcome is uncertain.
    explicit BolumIslemi(std::function<void()> tazele)
        : tazele_(std::move(tazele))
    {}

    bool mesgul() const { return mesgul_; }
    const std::optional<BolumMesaji>& mesaj() const { return mesaj_; }
    void mesajAyarla(std::optional<BolumMesaji> mesaj);

    // The action's text, unless it is empty, or its error becomes the message. Dropped while another runs.
    void calistir(Gorev<QString> islem);

private:
    Gorev<void> yurut(Gorev<QString> islem);
    Gorev<void> yap(Gorev<QString> islem);

    const std::function<void()> tazele_;
    bool mesgul_ = false;
    std::optional<BolumMesaji> mesaj_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
