#pragma once

#include "Kovenar/Servisler/ArayuzKayitlari.h"

class QWidget;

namespace kovenar::arayuz {

// What came of connecting the assistant with this name.
QWidget* asistanSonucuGorunumu(const AsistanEylemSonucu& sonuc, const QString& uygulamaAdi);

} // namespace kovenar::arayuz
