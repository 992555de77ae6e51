#include "KovenarUyap/Motor/SayfaKoprusu.h"

namespace kovenar::uyap {

void SayfaKoprusu::hazir(const QString& adres)
{
    if (dinleyici_)
        dinleyici_->betikHazir(QUrl(adres));
}

void SayfaKoprusu::yanit(int no, const QString& parca, bool son)
{
    if (dinleyici_)
        dinleyici_->yanitGeldi(no, parca, son);
}

void SayfaKoprusu::yakala(const QString& metin)
{
    if (dinleyici_)
        dinleyici_->yakalandi(metin);
}

} // namespace kovenar::uyap
