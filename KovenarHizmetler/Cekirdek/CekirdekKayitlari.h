#pragma once

#include "KovenarAlan/Hesap/HesapKayitlari.h"
#include "KovenarAlan/Hesap/McpOnayIstegi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/UygulamaKimligi.h"
#include "KovenarHizmetler/Cekirdek/EskiArac.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

#include <variant>

// What the composition root gives the agent core, and what the core tells the interface.
namespace kovenar::hizmet {

struct CekirdekYapilandirmasi
{
    altyapi::UygulamaKimligi kimlik;
    QString cihazAd;
    int port = 7373;
    QString gunlukKlasoru;
    int eskiAracPortu = EskiArac::varsayilanPort;
};

// Module ports that this computer does not have are absent.
struct CekirdekPortlari
{
    UyapIstemciPortu* uyap = nullptr;
    ImzaPortu* imza = nullptr;
    UetsPortu* uets = nullptr;
    VatandasPortu* vatandas = nullptr;
    OnayPortu* onay = nullptr;
    BildirimPortu& bildirim;
    KasaPortu& kasa;
    AyarlarPortu& ayarlar;
    GunlukPortu& gunluk;
    SaatPortu& saat;
    HTTPIstemciPortu& http;
};

// A state that blocks normal use and that the interface shows over its whole window.
struct OzelDurum
{
    enum class Tur { eskiAracCalisiyor, guncellemeGerekli, baskaBilgisayardaEtkin, baglantiKaldirildi };
    Tur tur = Tur::eskiAracCalisiyor;
    // The older agent's name, or the lowest version that the server accepts.
    QString metin;
    bool operator==(const OzelDurum&) const = default;
};

namespace cekirdek_olayi {
struct OzelDurumDegisti
{
    std::optional<OzelDurum> durum;
    bool operator==(const OzelDurumDegisti&) const = default;
};
struct HesapDegisti
{
    std::optional<HesapBilgisi> hesap;
    bool operator==(const HesapDegisti&) const = default;
};
struct McpOnayIstendi
{
    McpOnayIstegi istek;
    bool operator==(const McpOnayIstendi&) const = default;
};
} // namespace cekirdek_olayi
using CekirdekOlayi = std::variant<cekirdek_olayi::OzelDurumDegisti, cekirdek_olayi::HesapDegisti,
                                   cekirdek_olayi::McpOnayIstendi>;

} // namespace kovenar::hizmet
