#include "Kovenar/Sayfalar/Onay/EslesmeOnayPenceresi.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

QLayout* soruMetni(const EslesmeTalebi& talep)
{
    // The code, which the user compares, is the last paragraph.
    const QString ileti = talep.ileti();
    const auto kodYeri = ileti.lastIndexOf(u"\n\n");
    return dikey(12, {metin(ileti.first(kodYeri)), metin(ileti.sliced(kodYeri + 2), Yazi::sayfacikBasligi),
                      aciklama(talep.ayrinti())});
}

} // namespace

EslesmeSorusu::EslesmeSorusu(const EslesmeTalebi& talep)
    : IzinSorusu(talep.baslik(), soruMetni(talep))
{
    // Qt adds the program's name to it.
    setWindowTitle(talep.baslik().section(u" — "_s, 1));
}

Gorev<bool> EslesmeOnayPenceresi::onayIste(EslesmeTalebi talep)
{
    SayfaTutucu<EslesmeSorusu> soru(new EslesmeSorusu(talep));
    co_return co_await soru->sor();
}

} // namespace kovenar::arayuz
