#pragma once

#include "Kovenar/Kit/Parca/BolumMesaji.h"
#include "Kovenar/Model/DurumluModel.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

// Runs a section's server actions, one at a time. Keep it as the section's last member: the action goes with
// it, so what must be finished in any case is the service's to run.
class BolumIslemi : public DegisenModel
{
public:
    bool mesgul() const { return mesgul_; }
    const std::optional<BolumMesaji>& mesaj() const { return mesaj_; }
    void mesajAyarla(std::optional<BolumMesaji> mesaj);

    // The action's text, unless it is empty, or its error becomes the message. Dropped while another runs.
    void calistir(Gorev<QString> islem);

private:
    Gorev<void> yurut(Gorev<QString> islem);
    Gorev<void> yap(Gorev<QString> islem);

    bool mesgul_ = false;
    std::optional<BolumMesaji> mesaj_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
