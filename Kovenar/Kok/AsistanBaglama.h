#pragma once

#include "Kovenar/Servisler/ArayuzKayitlari.h"

namespace kovenar::arayuz {

// Does what connects the assistant to this address: copies it and opens a page, opens an editor's link, or
// runs a tool. A failure is one of the outcomes.
Gorev<AsistanEylemSonucu> asistaniBagla(hizmet::KomutCalistiriciPortu& komutlar, SaatPortu& saat,
                                        AsistanTuru tur, QUrl mcpAdresi);

} // namespace kovenar::arayuz
