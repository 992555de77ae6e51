#pragma once

#include "KovenarImza/Istasyon/IstasyonOrtami.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <map>

namespace kovenar::imza {

// Who sits at a paired computer, and what the card's owner lets them do. The server's keys are kept for
// twelve hours, and beyond that while the server cannot be reached.
class YetkiDenetimi
{
public:
    explicit YetkiDenetimi(const IstasyonOrtami& ortam)
        : ortam_(ortam)
    {}

    // `api` is the server that the station is, or is about to be, opened with.
    Gorev<YetkiBelirteci::Yuk> belirteciDogrula(QString belirtec, QString api);
    // Names the user in `istek`, or throws.
    Gorev<void> yetkiDenetle(IstasyonIstegi& istek, UcSinifi sinif);
    // Whether the card's owner lets the user do anything from there.
    Gorev<bool> hakkiVar(IstasyonIstegi istek);

private:
    using Anahtarlar = QList<YetkiBelirteci::AcikAnahtar>;

    Gorev<YetkiBelirteci::Yuk> sahibinYetkisi(QString belirtec);
    Gorev<Anahtarlar> dogrulamaAnahtarlari(QString sunucu, bool zorla);
    Gorev<void> anahtarIndir(QString sunucu);
    void sakla(const QString& sunucu, const Anahtarlar& anahtarlar);
    KovenarHatasi sunucuYok(const QString& sunucu) const;

    const IstasyonOrtami& ortam_;
    std::map<QString, std::vector<Bekleyis<Anahtarlar>>> anahtarCekiliyor_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::imza
