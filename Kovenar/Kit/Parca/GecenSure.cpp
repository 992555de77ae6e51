/*
 * Turns the distance between two instants into a rough Turkish phrase by trying units from the
 * year down to the minute.
 */
#include "Kovenar/Kit/Parca/GecenSure.h"

namespace kovenar::arayuz {

QString gecenSureMetni(SaatPortu::An an, SaatPortu::An simdi)
{
    struct Birim
    {
        std::chrono::minutes boy;
        QString tek, cok;
    };
    using namespace std::chrono;
    static const Birim birimler[] = {
        {days(365), u"geçen yıl"_s, u"yıl"_s},   {days(30), u"geçen ay"_s, u"ay"_s},
        {days(7), u"geçen hafta"_s, u"hafta"_s}, {days(1), u"dün"_s, u"gün"_s},
        {hours(1), u"1 saat önce"_s, u"saat"_s}, {minutes(1), u"1 dakika önce"_s, u"dakika"_s},
    };
    for (const Birim& birim : birimler) {
        // Counts whole units: 45 days give 0 years, then 1 month, hence the singular phrase. A
        // future `an` never exceeds 0 and ends as "şimdi".
        const auto sayi = (simdi - an) / birim.boy;
        if (sayi > 0)
            return sayi == 1 ? birim.tek : u"%1 %2 önce"_s.arg(sayi).arg(birim.cok);
    }
    return u"şimdi"_s;
}

} // namespace kovenar::arayuz
