#pragma once

#include "KovenarImza/Istasyon/OrtakIstasyonBaglantilari.h"
#include "KovenarImza/Istasyon/OrtakKayitPortu.h"
#include "KovenarImza/Kanal/OrtakAyarKaynagi.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"

namespace kovenar::imza {

// The computer that holds the card, serving the office's others. Making it starts nothing. Errors are
// KovenarHatasi; a change that could not be saved is in force all the same, and its error is thrown.
class OrtakIstasyon
{
public:
    OrtakIstasyon(OrtakAyarKaynagi& kaynak, OrtakIcCagriPortu& icCagri,
                  std::shared_ptr<OrtakKayitPortu> kayit, OrtakIstasyonBaglantilari b);
    OrtakIstasyon(const OrtakIstasyon&) = delete;
    OrtakIstasyon& operator=(const OrtakIstasyon&) = delete;
    ~OrtakIstasyon();

    // Not owned. Without one the station is reachable through the maker's server only.
    void kapiAyarla(OrtakAgKapisi* kapi) { kapi_ = kapi; }

    // For the owner. The body has "belirtec", "api" and perhaps "port" and "ad".
    Gorev<JSONDegeri> istasyonAc(JSONDegeri govde);
    // At start: an open station listens again.
    void istasyonuSurdur();
    // At the program's end: it stays open, but refuses every job that has not begun.
    void istasyonuDurdur();
    // Until the callers that were in have been answered.
    Gorev<void> yanitlariBekle();
    JSONDegeri istasyonKapat(bool cihazlariSil);
    JSONDegeri istasyonDurumu() const;
    JSONDegeri durumVeSira() const;
    JSONDegeri bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay);
    JSONDegeri eslesmeKoduUret();
    JSONDegeri cihazKaldir(const QString& cihazId);
    JSONDegeri siraDurumu() const;
    JSONDegeri siradanCikar(const QString& isId);
    Gorev<JSONDegeri> kayitlariOku(std::optional<qint64> sinir);

    // For other computers; every failure is an answer. When the caller is cancelled or gone, a job that still
    // waits never starts, and one that has started runs to its end.
    std::optional<OrtakAgYaniti> onDenetim(const QString& uzak) const;
    Gorev<OrtakAgYaniti> agIstegi(QString yontem, QString hedef, QByteArray govde, QString uzak);
    Gorev<OrtakAgYaniti> bulutIstegi(QString yol, QByteArray govde);

private:
    struct Parcalar;
    void kapiAc(qint64 port);

    OrtakAgKapisi* kapi_ = nullptr;
    std::unique_ptr<Parcalar> p_;
};

} // namespace kovenar::imza
