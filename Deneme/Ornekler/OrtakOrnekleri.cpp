#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Onay/UzaktanImzaSorusu.h"

#include <QAbstractButton>
#include <QCoreApplication>

namespace kovenar::ornekler {

namespace {

QWidget* sayfa(const std::function<void(OnizlemeOrtakImza&)>& rol)
{
    return sayfaPenceresi(Sayfa::ortakImza, Senaryo::olagan,
                          [&](OnizlemeOrtami& o) { rol(o.kaynakServisleri.ortakImzaPortu); });
}

QWidget* istasyon()
{
    return sayfa([](OnizlemeOrtakImza& ortak) {
        ortak.istasyonYap();
        ortak.ortakDurum.istasyon->bulut = true;
    });
}

// Presses these tabs and buttons, one after the other.
auto bas(const QStringList& yazilar)
{
    return [yazilar](QWidget* pencere) {
        for (const QString& yazi : yazilar) {
            for (int i = 0; i < 10; ++i)
                QCoreApplication::processEvents();
            for (auto* dugme : pencere->findChildren<QAbstractButton*>()) {
                if (dugme->text() == yazi && dugme->isVisible())
                    dugme->click();
            }
        }
    };
}

} // namespace

QList<Ornek> ortakOrnekleri()
{
    return {
        {u"ortak-kurulum"_s, {1000, 720}, [] { return sayfa([](auto&) {}); }},
        {u"ortak-istasyon"_s, {1440, 1240}, istasyon, bas({u"Eşleştirme kodu üret"_s})},
        {u"ortak-istemci"_s, {1440, 900}, [] { return sayfa(&OnizlemeOrtakImza::istemciYap); }},
        {u"ortak-sira"_s, {1000, 720}, istasyon, bas({u"İmza sırası"_s})},
        {u"ortak-yetkiler"_s, {1000, 900}, istasyon, bas({u"Yetkiler"_s})},
        {u"ortak-kayitlar"_s, {1000, 720}, istasyon, bas({u"İşlem kayıtları"_s, u"Kayıtları göster"_s})},
        {u"uzaktan-imza"_s,
         {},
         [] { return new UzaktanImzaSorusu(u"Av. Mert Karayel"_s, u"Evrak gönderimi"_s); }},
    };
}

} // namespace kovenar::ornekler
