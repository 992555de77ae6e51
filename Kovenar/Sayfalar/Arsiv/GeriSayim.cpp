/*
 * A label that rewrites its own text about once a second, from a coroutine the constructor starts,
 * until no time is left.
 */
#include "Kovenar/Sayfalar/Arsiv/GeriSayim.h"

namespace kovenar::arayuz {

GeriSayim::GeriSayim(SaatPortu& saat, qint64 bitis, const QString& onEk)
    : Etiket({}, yaziTipi(Yazi::dipnot), ikincilMetinRengi)
{
    kapsam_.baslat(say(saat, bitis, onEk));
}

Gorev<void> GeriSayim::say(SaatPortu& saat, qint64 bitis, QString onEk)
{
    for (;;) {
        const qint64 kalan = std::max<qint64>((bitis - saat.simdiMs()) / 1000, 0);
        // 135 seconds left read "2 dk 15 sn"; below 60 the minutes are dropped.
        const QString dakika = kalan < 60 ? QString() : u"%1 dk "_s.arg(kalan / 60);
        setText(onEk + u' ' + dakika + u"%1 sn sonra"_s.arg(kalan % 60));
        if (kalan == 0)
            co_return;
        co_await saat.bekle(1000);
    }
}

} // namespace kovenar::arayuz
