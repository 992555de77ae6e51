#include "KovenarAltyapi/Kurallar/KokenKurallari.h"

#include "KovenarAlan/Ayarlar.h"

namespace kovenar::altyapi {

KokenKurallari::KokenKurallari(int port, const QStringList& ekKokenler)
    : anaHost(u"127.0.0.1:%1"_s.arg(port))
    , izinliHostlar{anaHost, u"localhost:%1"_s.arg(port)}
    , corsKokenleri{Ayarlar::varsayilanWebKoku, Ayarlar::varsayilanApiKoku}
{
    corsKokenleri += ekKokenler;
}

} // namespace kovenar::altyapi
