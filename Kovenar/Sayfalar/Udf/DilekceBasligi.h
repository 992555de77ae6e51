#pragma once

#include <QString>

namespace kovenar::arayuz {

// What a petition says of where it goes. A guess, for fields that the lawyer checks.
struct DilekceBasligi
{
    QString birim;
    QString dosyaNo;
    QString yargiTuru; // "hukuk", "ceza" or "idari"
    bool operator==(const DilekceBasligi&) const = default;
};

DilekceBasligi dilekceBasligiOku(const QString& metin);
QString yargiTuruTahminEt(const QString& birim);

} // namespace kovenar::arayuz
