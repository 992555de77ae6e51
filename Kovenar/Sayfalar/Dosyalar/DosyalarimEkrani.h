#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Belge/EvrakOnizlemesi.h"

namespace kovenar::arayuz {

// The page of the case files. The account decides which portal's it shows.
class DosyalarimEkrani : public Bolge
{
    Q_OBJECT
public:
    DosyalarimEkrani(const ArayuzOrtami& ortam, EvrakOnizlemesi::EditordeAc editordeAc);

private:
    enum class Icerik { avukat, vatandas, kapali };
    void icerigiSec();

    const ArayuzOrtami ortam_;
    const EvrakOnizlemesi::EditordeAc editordeAc_;
    std::optional<Icerik> icerik_;
};

} // namespace kovenar::arayuz
