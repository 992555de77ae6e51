#pragma once

#include "Kovenar/Sayfalar/Onay/IzinSorusu.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"

namespace kovenar::arayuz {

// May a browser panel or an application pair with this computer?
class EslesmeSorusu : public IzinSorusu
{
    Q_OBJECT
public:
    explicit EslesmeSorusu(const EslesmeTalebi& talep);
};

class EslesmeOnayPenceresi : public OnayPortu
{
public:
    Gorev<bool> onayIste(EslesmeTalebi talep) override;
};

} // namespace kovenar::arayuz
