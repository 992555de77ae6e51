#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

namespace kovenar::arayuz {

// The way back from the browser after a sign-in elsewhere: a page on this computer that takes one answer.
class DonusDinleyicisi
{
public:
    using Alanlar = QMap<QString, QString>;

    // Throws DinlemeHatasi.
    explicit DonusDinleyicisi(QString yol);

    // "http://127.0.0.1:…", without the path.
    QString kok() const;
    // Goes out with the request and must come back with the answer. It carries the port, for a web page
    // that hands the answer on.
    const QString& durum() const { return durum_; }

    // The first answer's fields; nothing when it belongs to no request of ours.
    Gorev<std::optional<Alanlar>> yanit();

private:
    Gorev<HTTPYaniti> isle(HTTPIstegi istek);

    QString yol_;
    QString durum_;
    Bekleyis<std::optional<Alanlar>> yanit_;
    HTTPSunucusu sunucu_;
};

} // namespace kovenar::arayuz
