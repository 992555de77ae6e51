#pragma once

#include "KovenarAlan/Portal/VatandasKayitlari.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// The citizen portal, for the screens. Every task may throw a KovenarHatasi.
class VatandasKaynakPortu
{
public:
    virtual ~VatandasKaynakPortu() = default;

    virtual Gorev<VatandasOturumu> oturum() = 0;
    // Opens the log-in window and answers at once.
    virtual Gorev<VatandasOturumu> baglan() = 0;
    virtual Gorev<VatandasOturumu> cikis() = 0;
    virtual Gorev<VatandasDosyaListesi> dosyalar() = 0;
    // Asks the portal again.
    virtual Gorev<VatandasDosyaListesi> yenile() = 0;
    virtual Gorev<VatandasEvrakListesi> evraklar(QString dosyaId) = 0;
    virtual Gorev<VatandasBelgesi> evrak(QString dosyaId, QString evrakId, QString ad) = 0;
};

} // namespace kovenar
