#pragma once

#include "Deneme/Sunucu/HesabaOzel.h"
#include "Deneme/Sunucu/MevzuatBolumu.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::deneme {

class DenemeSunucusu;

// Adds research, the account's settings and its connections to a server.
class KisiselBolumler
{
public:
    KisiselBolumler(DenemeSunucusu& sunucu, const SaatPortu& saat);

private:
    MevzuatBolumu mevzuat_;
    HesabaOzel ictihat_, ayarlar_, baglantilar_;
};

} // namespace kovenar::deneme
