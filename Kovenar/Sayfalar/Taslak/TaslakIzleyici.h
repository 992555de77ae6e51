#pragma once

#include "Kovenar/Sayfalar/Taslak/TaslakAcici.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

#include <QString>

namespace kovenar::arayuz {

struct ArayuzOrtami;

// Opens each draft that an assistant writes while the program runs, once. Without an account that has
// drafts it does nothing at all.
class TaslakIzleyici
{
public:
    // The environment outlives it.
    TaslakIzleyici(const ArayuzOrtami& ortam, TaslakAcici ac);

private:
    void hesabiIzle();
    Gorev<void> izle();
    Gorev<void> ac(QString id);

    const ArayuzOrtami& ortam_;
    const TaslakAcici ac_;
    std::optional<QString> hesapKimligi_;
    Abonelik abonelik_;
    GorevKutusu gorev_;
};

} // namespace kovenar::arayuz
