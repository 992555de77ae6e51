#pragma once

#include "KovenarImza/Kanal/OrtakAyar.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"

namespace kovenar::imza {

// A paired computer's request out of its envelope. For any thread.
struct MuhurluIstek
{
    OrtakCihazKaydi cihaz;
    JSONDegeri duz;    // an object
    qsizetype boy = 0; // of its text

    // Throws ORTAK_ESLESME_GECERSIZ and ORTAK_ZARF.
    static MuhurluIstek ac(const OrtakIleti& ileti, const OrtakIstasyonAyari& istasyon);
    // The whole body of the sealed answer.
    JsonDeger yanitla(const OrtakIcYanit& yanit, const QByteArray& nonce) const;
};

} // namespace kovenar::imza
