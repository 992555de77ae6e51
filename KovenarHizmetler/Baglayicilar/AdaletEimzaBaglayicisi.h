#pragma once

#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Gives the lawyer-portal client the judiciary's signing application.
class AdaletEimzaBaglayicisi : public uyap::AdaletEimzaPortu
{
public:
    using KartOku = std::function<Gorev<std::optional<imza::KartDurumu>>()>;

    // `kartOku`: ImzaHizmeti::kartDurumu, where the application's word for the card isn't enough.
    AdaletEimzaBaglayicisi(const imza::AdaletEImzaIstemcisi& istemci, QString uyapKoku, KartOku kartOku = {})
        : istemci_(istemci)
        , uyapKoku_(std::move(uyapKoku))
        , kartOku_(std::move(kartOku))
    {}

    Gorev<uyap::AdaletEimzaOnKontrol> onKontrol() override;
    Gorev<uyap::AdaletGirisImzasi> girisImzala(KartPini pin, QString icerik, QString koken) override;

private:
    const imza::AdaletEImzaIstemcisi& istemci_;
    QString uyapKoku_;
    KartOku kartOku_;
};

} // namespace kovenar::hizmet
