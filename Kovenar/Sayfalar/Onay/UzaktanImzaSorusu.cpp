/*
 * Words a remote signing request as an IzinSorusu and awaits the answer; the 60 seconds are mere
 * text here, as no timer is started.
 */
#include "Kovenar/Sayfalar/Onay/UzaktanImzaSorusu.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

// Both texts go into one arg() call, so a "%2" inside `isteyen` stays as it is.
UzaktanImzaSorusu::UzaktanImzaSorusu(const QString& isteyen, const QString& islem)
    : IzinSorusu(
          u"Uzaktan imza onayı"_s,
          dikey(12, {metin(u"%1 bulut üzerinden bu bilgisayardaki e-imzayla imza atmak istiyor: %2."_s.arg(
                         isteyen.isEmpty() ? u"Bir kullanıcı"_s : isteyen, islem)),
                     aciklama(u"60 saniye içinde onaylamazsanız işlem başlamaz."_s)}))
{}

Gorev<bool> uzaktanImzaOnayiIste(QString isteyen, QString islem)
{
    SayfaTutucu<UzaktanImzaSorusu> soru(new UzaktanImzaSorusu(isteyen, islem));
    co_return co_await soru->sor();
}

} // namespace kovenar::arayuz
