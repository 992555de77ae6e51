/*
 * Shows the shared signing page in its different roles. The page samples open the same page in the
 * ordinary scenario and differ in what they do to the preview port and in the texts they pass to
 * sirayla. The remote signing question stands apart: it is made directly, with no preview
 * environment.
 */
#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Onay/UzaktanImzaSorusu.h"

namespace kovenar::ornekler {

namespace {

// The inner lambda holds rol by reference, so it may run only while this call lasts.
QWidget* sayfa(const std::function<void(OnizlemeOrtakImza&)>& rol)
{
    return sayfaPenceresi(Sayfa::ortakImza, Senaryo::olagan,
                          [&](OnizlemeOrtami& o) { rol(o.kaynakServisleri.ortakImzaPortu); });
}

QWidget* istasyon()
{
    return sayfa([](OnizlemeOrtakImza& ortak) {
        // The role is set first, because the next line dereferences istasyon.
        ortak.istasyonYap();
        ortak.ortakDurum.istasyon->bulut = true;
    });
}

} // namespace

QList<Ornek> ortakOrnekleri()
{
    return {
        {u"ortak-kurulum"_s, {1000, 720}, [] { return sayfa([](auto&) {}); }},
        {u"ortak-istasyon"_s, {1440, 1240}, istasyon, sirayla({u"Eşleştirme kodu üret"_s})},
        {u"ortak-istemci"_s, {1440, 920}, [] { return sayfa(&OnizlemeOrtakImza::istemciYap); }},
        {u"ortak-sira"_s, {1000, 720}, istasyon, sirayla({u"İmza sırası"_s})},
        {u"ortak-yetkiler"_s, {1000, 900}, istasyon, sirayla({u"Yetkiler"_s})},
        {u"ortak-kayitlar"_s, {1000, 720}, istasyon, sirayla({u"İşlem kayıtları"_s, u"Kayıtları göster"_s})},
        {u"uzaktan-imza"_s,
         {},
         [] { return new UzaktanImzaSorusu(u"Av. Mert Karayel"_s, u"Evrak gönderimi"_s); }},
        {u"ortak-kapat"_s, enDar, istasyon, sirayla({u"İstasyonu kapat"_s})},
    };
}

} // namespace kovenar::ornekler
