#pragma once

#include "KovenarImza/HttpTasiyici.h"

#include <functional>

namespace kovenar::imza {

// Carries a call through the maker's server to the station with this identifier. No body means GET.
using BulutTasiyici = std::function<Gorev<HttpYanit>(
    QString istasyonId, QString yol, std::optional<QByteArray> govde, std::chrono::milliseconds sinir)>;

// One exchange with a station, by the road that its address names.
class IstasyonHatti
{
public:
    explicit IstasyonHatti(HttpTasiyici& tasiyici)
        : tasiyici_(tasiyici)
    {}

    void bulutTasiyiciAyarla(BulutTasiyici tasiyici) { bulutTasiyici_ = std::move(tasiyici); }
    // Throws HttpHatasi.
    Gorev<HttpYanit> gonder(QString adres, QString yol, std::optional<QByteArray> govde,
                            std::chrono::milliseconds sinir);

private:
    Gorev<HttpYanit> buluttan(QString istasyonId, QString yol, std::optional<QByteArray> govde,
                              std::chrono::milliseconds sinir);

    HttpTasiyici& tasiyici_;
    BulutTasiyici bulutTasiyici_;
};

} // namespace kovenar::imza
