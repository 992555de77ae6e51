#pragma once

#include "KovenarImza/Istasyon/IstasyonOrtami.h"

#include <QSet>

#include <deque>

namespace kovenar::imza {

// Accepts a sealed request once, near its time, and notes when its computer was last heard from.
class TekrarDenetimi
{
public:
    explicit TekrarDenetimi(const IstasyonOrtami& ortam)
        : ortam_(ortam)
    {}
    // Throws ORTAK_SAAT and ORTAK_TEKRAR.
    void zamanVeTekrarDenetle(const IstasyonIstegi& istek, const JSONDegeri& zaman);
    void cihazGoruldu(const IstasyonIstegi& istek);

private:
    const IstasyonOrtami& ortam_;
    QSet<QString> gorulen_;
    std::deque<std::pair<qint64, QString>> gorulmeSirasi_;
    QHash<QString, qint64> sonYazim_;
};

} // namespace kovenar::imza
