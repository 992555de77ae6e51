#pragma once

#include "Kovenar/Model/BildirimGosterici.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Servisler/KaynakServisleri.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

namespace kovenar::arayuz {

// How many card owners' grants wait for the signed-in user's answer. The user is told when there are more.
class OrtakYetkiRozeti
{
public:
    OrtakYetkiRozeti(KullaniciTercihleri& tercihler, KaynakServisleri& servisler,
                     BildirimGosterici& gosterici, SaatPortu& saat);

    Gozlenen<int> bekleyen;

    // Stored as seen: no notification follows for it.
    void bekleyenAyarla(int sayi);
    // Watches for this user from now on; absent: for nobody.
    void izle(const std::optional<QString>& kullaniciId);

private:
    Gorev<void> izleyici();
    Gorev<void> denetle();

    KullaniciTercihleri& tercihler_;
    KaynakServisleri& servisler_;
    BildirimGosterici& gosterici_;
    SaatPortu& saat_;
    std::optional<QString> izlenen_;
    GorevKutusu gorev_;
};

} // namespace kovenar::arayuz
