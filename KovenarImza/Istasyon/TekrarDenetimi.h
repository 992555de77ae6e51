#pragma once

#include "KovenarImza/Istasyon/IstasyonOrtami.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <QSet>

#include <deque>

namespace kovenar::imza {

// Accepts a sealed request once, near its time, and notes when its computer was last heard from. What has
// signed or written is in the log, so that it is known again after a restart.
class TekrarDenetimi
{
public:
    explicit TekrarDenetimi(const IstasyonOrtami& ortam)
        : ortam_(ortam)
    {}
    // Before the first request.
    Gorev<void> kayittanOgren();
    // Throws ORTAK_SAAT and ORTAK_TEKRAR.
    void zamanVeTekrarDenetle(const IstasyonIstegi& istek, const JSONDegeri& zaman);
    // Nothing was done: it may come again under its identifier.
    void unut(const IstasyonIstegi& istek);
    void cihazGoruldu(const IstasyonIstegi& istek);

private:
    void goruldu(const QString& anahtar);

    const IstasyonOrtami& ortam_;
    SeriKilit okuma_;
    bool okundu_ = false;
    QSet<QString> gorulen_;
    std::deque<std::pair<qint64, QString>> gorulmeSirasi_;
    QHash<QString, qint64> sonYazim_;
};

} // namespace kovenar::imza
