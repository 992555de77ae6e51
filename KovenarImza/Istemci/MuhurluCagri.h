#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/HttpTasiyici.h"

namespace kovenar::imza {

// What the station answered to a forwarded call, its refusals included.
struct OrtakTasimaSonucu
{
    int kod = 200;
    JSONDegeri json;

    std::optional<QString> hataKodu() const { return json[u"code"].metinDegeri(); }
    bool operator==(const OrtakTasimaSonucu&) const = default;
};

// One forwarded call with all that sealing it and opening its answer need: a value, for any thread.
struct MuhurluCagri
{
    QString cihazId;
    QByteArray anahtar;
    QString id;
    QString yol;
    QString method;
    JSONDegeri govde;
    std::optional<QString> belirtec;
    bool arkaPlan = false;
    // It signs, writes or pays: an answer that does not say how it ended is no plain failure.
    bool etkili = false;
    bool buluttan = false;

    QByteArray muhurle(qint64 zaman, const QByteArray& nonce) const;
    // Throws BELIRSIZ, and for a call without effect the errors of OrtakKripto::ac.
    OrtakTasimaSonucu ac(const HttpYanit& yanit) const;

    static KovenarHatasi belirsiz();
};

} // namespace kovenar::imza
