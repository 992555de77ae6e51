/*
 * Shows the questions that ask the user to accept a pairing or to choose a certificate or card.
 * They are built from sample values alone, with no preview environment. Their size is left as an
 * invalid QSize, so no size is requested here.
 */
#include "Ornekler.h"

#include "Kovenar/Sayfalar/Onay/EslesmeOnayPenceresi.h"
#include "Kovenar/Sayfalar/Onay/SertifikaSecimPenceresi.h"

namespace kovenar::ornekler {

QList<Ornek> soruOrnekleri()
{
    return {
        {u"eslesme-panel"_s,
         {},
         [] {
             return new EslesmeSorusu({EslesmeTuru::tarayici, u"418207"_s, u"https://panel.ornek.example"_s,
                                       u"Firefox, Windows 11"_s});
         }},
        {u"eslesme-uygulama"_s,
         {},
         [] {
             // Unlike the browser pairing above, this one leaves the third value empty.
             return new EslesmeSorusu({EslesmeTuru::uygulama, u"418207"_s, {}, u"Büro asistanı"_s});
         }},
        {u"sertifika-secimi"_s,
         {},
         [] {
             imza::SertifikaOgesi ilk;
             ilk.cn = u"ELİF ŞAHİNOĞLU"_s;
             ilk.issuer = u"Örnek Nitelikli Elektronik Sertifika Hizmet Sağlayıcısı S4"_s;
             // Copied so that both entries bear the same name and only the issuer tells them
             // apart.
             auto ikinci = ilk;
             ikinci.issuer = u"Başka Sağlayıcı"_s;
             return new SertifikaSorusu(QList<imza::SertifikaOgesi>{ilk, ikinci});
         }},
        {u"kart-secimi"_s,
         {},
         [] {
             return new SertifikaSorusu(
                 QList<KartHedefi>{{.ad = u"ELİF ŞAHİNOĞLU"_s}, {.ad = u"DENİZ ÖRNEK"_s}});
         }},
    };
}

} // namespace kovenar::ornekler
