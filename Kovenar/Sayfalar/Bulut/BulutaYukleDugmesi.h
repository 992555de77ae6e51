#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Sayfalar/Arsiv/ArkaPlanIsDugmesi.h"
#include "Kovenar/Sayfalar/Bulut/BulutIzleyici.h"

namespace kovenar::arayuz {

inline const QString bulutAciklamasi =
    u"Dosya, evrak ve tebligatlarınız bilgisayarınız kapalıyken de web panelinden ve asistanlardan "
    u"okunabilir."_s;
// To be read before the first upload.
inline const QString bulutSifrelemesi =
    u"Veriler Kovenar sunucusunda şifreli saklanır; asistanların bilgisayarınız kapalıyken okuyabilmesi için "
    u"sunucu tarafında çözülür (uçtan uca şifreleme değildir)."_s;

// Nothing without a quota.
Oge kotaCubugu(const std::optional<BulutSunucuDurumu>& sunucu);

// "Buluta yükle" in a browser's heading, with the synchronisation's state and controls on its card.
class BulutaYukleDugmesi : public ArkaPlanIsDugmesi
{
    Q_OBJECT
public:
    explicit BulutaYukleDugmesi(const ArayuzOrtami& ortam);

private:
    Oge icerik();
    Oge ayrinti();
    Oge dugmeler();

    BulutIzleyici ozet_;
};

} // namespace kovenar::arayuz
