/*
 * Asks through an IzinSorusu whether the locally kept UYAP data should go too and returns the
 * answer; nothing is deleted here, so acting on true is left to the caller.
 */
#include "Kovenar/Sayfalar/Onay/SilinenHesapSorusu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Onay/IzinSorusu.h"

namespace kovenar::arayuz {

Gorev<bool> silinenHesabinVerileriniSor()
{
    SayfaTutucu<IzinSorusu> soru(
        new IzinSorusu(u"Hesabınız silinmiş görünüyor"_s,
                       dikey(0, {metin(u"Bu hesap sunucuda bulunamadı. Bu bilgisayarda saklanan UYAP "
                                       u"verileri (dosya, evrak, tebligat) de silinsin mi?"_s)}),
                       {u"Verileri sil"_s, u"Şimdi değil"_s}));
    co_return co_await soru->sor();
}

} // namespace kovenar::arayuz
