#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QString>

namespace kovenar::hizmet {

class ModulKurulumu;
class OnayGonderimi;
class UygulamaCekirdegi;
struct CekirdekPortlari;

// The server has deleted the account: signs this computer out, ends its part in the office's shared signature
// and deletes what it keeps of the portals. A step that fails is logged, and the others are still taken.
// False when something of the portals is still in the data folder afterwards.
Gorev<bool> silinenHesabiUnut(UygulamaCekirdegi& cekirdek, const CekirdekPortlari& portlar,
                              ModulKurulumu& moduller, OnayGonderimi& gonderim, QString veriKlasoru);

} // namespace kovenar::hizmet
