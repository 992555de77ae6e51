#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"
#include "KovenarUyap/UyapModulu.h"

// The portal module's place in the program.
namespace kovenar::hizmet::UyapKurulumu {

// What it needs of the card.
struct ImzaPortlari
{
    std::shared_ptr<uyap::AdaletEimzaPortu> adaletEimza;
    std::shared_ptr<uyap::PinKorumaPortu> pinKoruma;
    std::shared_ptr<uyap::BelgeImzaPortu> belgeImza;
    std::shared_ptr<uyap::UetsImzaPortu> uetsImza = nullptr;
};

// Where the module keeps what it has learned in the portals.
QString depoKlasoru(const QString& veriKlasoru);

// The module with its files in the program's data folder. Vault, clock and HTTP client must outlive it.
std::shared_ptr<uyap::UyapModulu> kur(const QString& veriKlasoru, KasaPortu& kasa, SaatPortu& saat,
                                      HTTPIstemciPortu& http, std::shared_ptr<uyap::WebOturumuFabrikasi> web,
                                      ImzaPortlari imza);

// Runs an operation with the card's PIN behind the PIN guard, and may ask the user for the PIN.
using PinIleCalistir = std::function<Gorev<void>(uyap::PinKorumaPortu::Islem)>;
// The user's log-in from the program's own window.
Gorev<void> baglan(std::shared_ptr<uyap::UyapModulu> modul, PinIleCalistir pinIle);

} // namespace kovenar::hizmet::UyapKurulumu
