#pragma once

#include "KovenarUyap/UyapHatasi.h"

namespace kovenar::uyap {

// What is known about automatic log-ins, so that neither the card nor the account suffers from them.
struct OtoBaglanDurumu
{
    // The stored form.
    struct Kayit
    {
        // The user disconnected: nothing connects by itself until the user does.
        bool elleKesildi = false;
        qint64 ardisikHata = 0;
        qint64 sonDeneme = 0;
        qint64 sonrakiDeneme = 0;
        std::optional<QString> sonHataKodu;
        qint64 sonHataZamani = 0;
        // Times of the last 24 hours' attempts.
        QList<qint64> denemeler;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"elleKesildi", x.elleKesildi);
            alan(u"ardisikHata", x.ardisikHata);
            alan(u"sonDeneme", x.sonDeneme);
            alan(u"sonrakiDeneme", x.sonrakiDeneme);
            alan(u"sonHataKodu", x.sonHataKodu);
            alan(u"sonHataZamani", x.sonHataZamani);
            alan(u"denemeler", x.denemeler);
        }
        bool operator==(const Kayit&) const = default;
    };

    Kayit d;
    // A reason on this computer: no PIN, no card, no signing application.
    std::optional<QString> yerelEngel;

    // After the clock was set back nothing lies in the future, nor a wait longer than any can be. Answers
    // whether anything changed.
    bool saateUy(qint64 simdi);
    // Too soon, or too many attempts in a day.
    bool bekliyor(qint64 simdi) const;
    void denemeBasladi(qint64 simdi);
    void basarili(qint64 simdi);
    void basarisiz(const UyapHatasi& hata, qint64 simdi);
    UyapJSON durumJSON(qint64 simdi) const;

    bool operator==(const OtoBaglanDurumu&) const = default;
};

} // namespace kovenar::uyap
