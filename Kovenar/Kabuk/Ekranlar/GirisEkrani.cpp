/*
 * Builds a plain message saying that nobody is signed in, with the caller's text as explanation
 * and no button.
 */
#include "Kovenar/Kabuk/Ekranlar.h"
#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

QWidget* girisEkrani(const ArayuzOrtami&, const QString& aciklamaMetni)
{
    return ortaMesaj(u"person.crop.circle"_s, u"Giriş yapılmadı"_s, aciklamaMetni);
}

} // namespace kovenar::arayuz
