#pragma once

#include "Deneme/Sunucu/DenemeHesaplari.h"
#include "Deneme/Sunucu/SunucuBolumu.h"

namespace kovenar::deneme {

// The server's paths under "/hesap": what the owner changes of one account, and its deletion.
class HesapAyarlariBolumu final : public SunucuBolumu
{
public:
    explicit HesapAyarlariBolumu(DenemeHesabi& hesap);

    std::optional<Cevap> isle(const HTTPIstegi& istek, const JSONDegeri& govde) override;

private:
    std::optional<Cevap> degistir(const QString& islem, const JSONDegeri& govde);
    Cevap sifreyleDegistir(const QString& islem, const JSONDegeri& govde);

    DenemeHesabi& hesap_;
    bool epostaBildirim_ = false;
    JSONDegeri::Dizi sosyal_;
    QString bekleyenEposta_;
};

} // namespace kovenar::deneme
