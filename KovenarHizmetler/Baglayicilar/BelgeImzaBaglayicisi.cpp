#include "KovenarHizmetler/Baglayicilar/BelgeImzaBaglayicisi.h"

#include "KovenarImza/Kart/MachOMimarisi.h"

namespace kovenar::hizmet {

Gorev<QByteArray> BelgeImzaBaglayicisi::imzala(QByteArray icerik, std::optional<KartPini> pin, Sahip imzaci)
{
    if (!imzaci && !pin && istasyonSahibi_)
        imzaci = istasyonSahibi_();
    const auto surucu = hizmet_.surucuAlgila().driver;
    const bool yerel = surucu && imza::MachOMimarisi::surucuUyumluMu(surucu->path);
    const auto imza = co_await hizmet_.udfImzala(
        std::move(icerik), {.acik = std::move(pin), .sakliKullan = true, .imzaci = std::move(imzaci)}, yerel);
    co_return imza.udf;
}

} // namespace kovenar::hizmet
