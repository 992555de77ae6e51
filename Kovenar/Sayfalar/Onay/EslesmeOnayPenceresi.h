#pragma once

#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"

namespace kovenar::arayuz {

// May a browser panel or an application pair with this computer? Only a deliberate press approves: Return
// refuses, wherever the focus is.
class EslesmeSorusu : public SoruPenceresi
{
    Q_OBJECT
public:
    explicit EslesmeSorusu(const EslesmeTalebi& talep);

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;
};

class EslesmeOnayPenceresi : public OnayPortu
{
public:
    Gorev<bool> onayIste(EslesmeTalebi talep) override;
};

} // namespace kovenar::arayuz
