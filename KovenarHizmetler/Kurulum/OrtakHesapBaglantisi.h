#pragma once

#include "KovenarAltyapi/Istemciler/BaglantiIstemcisi.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

namespace kovenar::hizmet {

class OrtakImzaModulu;
class UygulamaCekirdegi;

// Gives the shared signature what it needs of the account: permission tokens, the road through the maker's
// server in both directions, and word of who is signed in.
class OrtakHesapBaglantisi
{
public:
    OrtakHesapBaglantisi(OrtakImzaModulu& ortak, UygulamaCekirdegi& cekirdek, KasaPortu& kasa,
                         SaatPortu& saat);

private:
    altyapi::BaglantiIstemcisi baglanti_;
    Abonelik hesapAboneligi_;
};

} // namespace kovenar::hizmet
