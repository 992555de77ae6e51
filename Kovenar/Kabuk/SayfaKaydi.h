#pragma once

#include "Kovenar/Kabuk/ArayuzOrtami.h"
#include "Kovenar/Kabuk/Sayfa.h"

#include <functional>

class QWidget;

namespace kovenar::arayuz {

// Puts a page into the main window. It stands in the header of the page's screen, below the class:
//     class TakvimEkrani : public QWidget { Q_OBJECT public: explicit TakvimEkrani(const ArayuzOrtami&); };
//     inline const SayfaKaydi takvimKaydi = SayfaKaydi::ekran<TakvimEkrani>(Sayfa::takvim);
// In the header, because the library's moc code includes every header with a Q_OBJECT and is always linked;
// a source file that nobody refers to is not. A page without an entry is offered nowhere.
class SayfaKaydi
{
public:
    using Fabrika = std::function<QWidget*(const ArayuzOrtami&)>;

    SayfaKaydi(Sayfa sayfa, Fabrika fabrika);
    template <class Ekran>
    static SayfaKaydi ekran(Sayfa sayfa)
    {
        return {sayfa, [](const ArayuzOrtami& ortam) -> QWidget* { return new Ekran(ortam); }};
    }

    static bool varMi(Sayfa sayfa);
    // A new widget for the page.
    static QWidget* olustur(Sayfa sayfa, const ArayuzOrtami& ortam);
};

} // namespace kovenar::arayuz
