#pragma once

#include "KovenarImza/Hizmet/AdaletEImzaIstemcisi.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Gives the lawyer-portal client the judiciary's signing application.
class AdaletEimzaBaglayicisi : public uyap::AdaletEimzaPortu
{
public:
    AdaletEimzaBaglayicisi(const imza::AdaletEImzaIstemcisi& istemci, QString uyapKoku)
        : istemci_(istemci)
        , uyapKoku_(std::move(uyapKoku))
    {}

    Gorev<uyap::AdaletEimzaOnKontrol> onKontrol() override;
    Gorev<uyap::AdaletGirisImzasi> girisImzala(KartPini pin, QString icerik, QString koken) override;

private:
    const imza::AdaletEImzaIstemcisi& istemci_;
    QString uyapKoku_;
};

} // namespace kovenar::hizmet
