#pragma once

#include "Deneme/Sunucu/SunucuBolumu.h"
#include "Deneme/Sunucu/Takvim/TakvimDefteri.h"

namespace kovenar::deneme {

// The server's paths under "/takvim".
class TakvimBolumu : public SunucuBolumu
{
public:
    // Every request that changes something becomes a line of the file.
    TakvimBolumu(const SaatPortu& saat, QString gunlukDosyasi)
        : defter(saat)
        , gunlukDosyasi_(std::move(gunlukDosyasi))
    {}

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;

    TakvimDefteri defter;

private:
    Cevap takvimYolu(const HTTPIstegi& istek, const JSONDegeri& govde, const QString& id);
    Cevap etkinlikYolu(const HTTPIstegi& istek, const JSONDegeri& govde, const QString& id);
    Cevap abonelikYolu(const HTTPIstegi& istek);
    Cevap aralikYolu(const HTTPIstegi& istek) const;

    QString gunlukDosyasi_;
};

} // namespace kovenar::deneme
