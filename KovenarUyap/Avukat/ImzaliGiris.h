#pragma once

#include "KovenarUyap/ImzaPortlari.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"

// The lawyer portal's log-in with a signature, in a page that has the portal open.
namespace kovenar::uyap::ImzaliGiris {

struct Sonuc
{
    enum class Tur { girildi, imzaReddedildi, oturumYok };

    Tur tur;
    // What the portal said to the signature.
    SayfaYaniti yanit;
};

// `girisYolu` is the path of the page on which the portal's own log-in would be. Throws SayfaHatasi when
// the signature gets no answer.
Gorev<Sonuc> yap(std::shared_ptr<WebOturumuPortu> sayfa, QString koken, QString girisYolu,
                 AdaletGirisImzasi imza);

Gorev<bool> oturumCereziVarMi(std::shared_ptr<WebOturumuPortu> sayfa);

} // namespace kovenar::uyap::ImzaliGiris
