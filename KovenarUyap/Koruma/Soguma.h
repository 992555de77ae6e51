#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <optional>

namespace kovenar::uyap {

// The rest that the portal gets after an answer which says that it has had enough.
struct Soguma
{
    // The stored form.
    struct Kayit
    {
        std::optional<QString> kod;
        qint64 bitis = 0;
        qint64 baslangic = 0;
        std::optional<qint64> robotSeri;
        std::optional<qint64> robotSon;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"kod", x.kod);
            alan(u"bitis", x.bitis);
            alan(u"baslangic", x.baslangic);
            alan(u"robotSeri", x.robotSeri);
            alan(u"robotSon", x.robotSon);
        }
        bool operator==(const Kayit&) const = default;
    };

    std::optional<QString> kod;
    qint64 bitis = 0;
    qint64 baslangic = 0;
    // Robot checks in a row: each doubles the rest.
    qint64 robotSeri = 0;
    qint64 robotSon = 0;

    Soguma() = default;
    explicit Soguma(const std::optional<Kayit>& kayit);
    Kayit kayit() const;

    static bool sogutur(const QString& kod);
    // Starts or extends the rest that this code asks for; answers whether anything changed.
    bool uygula(const QString& kod, qint64 simdi);
    // Forgets a rest that is over, or longer than any can be (the clock was set back).
    bool aktifMi(qint64 simdi);

    bool operator==(const Soguma&) const = default;
};

} // namespace kovenar::uyap
