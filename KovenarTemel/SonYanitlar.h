#pragma once

#include <QList>

#include <utility>

namespace kovenar {

// Remembers the last few answers: a document has thousands of runs and a handful of formats.
template <class Soru, class Yanit>
class SonYanitlar
{
public:
    template <class F>
    Yanit al(const Soru& soru, F yap)
    {
        for (const auto& [eski, yanit] : std::as_const(liste_))
            if (eski == soru)
                return yanit;
        if (liste_.size() == 16)
            liste_.removeFirst();
        liste_.append({soru, yap(soru)});
        return liste_.last().second;
    }

private:
    QList<std::pair<Soru, Yanit>> liste_;
};

} // namespace kovenar
