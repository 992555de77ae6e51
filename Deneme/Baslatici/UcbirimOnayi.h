#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"

#include <QSocketNotifier>

namespace kovenar::deneme {

// Asks about pairing on the terminal, where there is no screen.
class UcbirimOnayi : public OnayPortu
{
public:
    UcbirimOnayi();
    Gorev<bool> onayIste(EslesmeTalebi talep) override;

private:
    QSocketNotifier giris_;
    std::optional<Bekleyis<bool>> bekleyen_;
};

} // namespace kovenar::deneme
