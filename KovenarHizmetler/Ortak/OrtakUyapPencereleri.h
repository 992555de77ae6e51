#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarHizmetler/Ortak/OrtakUyapPenceresi.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <QStringList>

namespace kovenar::hizmet {

using OrtakGirisImzasi = uyap::AdaletGirisImzasi;

// The portal windows of a client computer. The station's card signs their log-in, and the station, which
// keeps the lawyer's sessions within the portal's limit, is told which of them are open.
class OrtakUyapPencereleri
{
public:
    struct Ortam
    {
        SaatPortu& saat;
        HTTPIstemciPortu& http;
        std::shared_ptr<uyap::WebOturumuFabrikasi> web;
        QString uyapKoku;
        // The two calls to the station; they throw KovenarHatasi.
        std::function<Gorev<OrtakGirisImzasi>(QString pencereId, QString belirtec)> imzaIste;
        std::function<Gorev<JSONDegeri>(QStringList acik)> bildir;
    };
    static constexpr int sinir = 5;

    explicit OrtakUyapPencereleri(Ortam ortam);

    // Throws OrtakPencereHatasi, and what `imzaIste` throws.
    Gorev<JSONDegeri> ac(QString belirtec);
    Gorev<JSONDegeri> durum();
    Gorev<void> kapat(QString pencereId);
    // Also the one that is being opened. Neither portal nor station can hold it up for long.
    Gorev<void> tumunuKapat();

private:
    using Pencere = std::shared_ptr<OrtakUyapPenceresi>;

    Gorev<JSONDegeri> acIc(QString belirtec);
    Gorev<Pencere> girisliPencere(QString id, QString belirtec);
    Gorev<void> olaylariIzle(Pencere pencere);
    Gorev<void> kapatVeBildir(Pencere pencere);
    Gorev<void> sonlandir(Pencere pencere);
    void unut(const Pencere& pencere);
    Gorev<void> kalpAt();
    // The station's reply, or null.
    Gorev<JSONDegeri> bildir();
    Gorev<void> sessizceBildir();

    Ortam ortam_;
    std::vector<Pencere> pencereler_; // the oldest first
    bool aciliyor_ = false;
    // Not among them yet, but the station has to count it.
    std::optional<QString> girisYapan_;
    GorevTutamaci acma_;
    // An older list must not reach the station after a newer one.
    SeriKilit bildirimSirasi_;
    GorevKutusu kalp_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
