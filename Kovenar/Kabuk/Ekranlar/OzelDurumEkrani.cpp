/*
 * Chooses the screen that replaces the pages in a state that stops normal use: an older tool is
 * running, an update is required, or this computer was removed from the account. The text in
 * durum.metin is the tool's name in the first case and the lowest accepted version in the second.
 * The update screen alone has no button.
 */
#include "Kovenar/Kabuk/Ekranlar.h"
#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

Gorev<void> yenidenDene(UygulamaModeli& model, Dugme* dugme)
{
    dugme->mesgulAyarla(true);
    co_await model.baslatmayiYenidenDene();
    dugme->mesgulAyarla(false);
}

QWidget* eskiAracEkrani(UygulamaModeli& model, const QString& ad)
{
    // Made without an action, since the handler connected below needs the button itself.
    auto* eylem = birincilDugme(u"Yeniden dene"_s, {});
    // Ends with the button.
    auto kapsam = std::make_shared<GorevKapsami>();
    // The button is also the context object, so the connection and the scope it captures go with
    // it; yenidenDene() uses the button again after its await.
    QObject::connect(eylem, &Dugme::clicked, eylem,
                     [kapsam, &model, eylem] { kapsam->baslat(yenidenDene(model, eylem)); });
    return ortaMesaj(u"exclamationmark.triangle"_s, u"Eski Kovenar Aracı çalışıyor"_s,
                     u"Bu bilgisayarda "_s + ad +
                         u" açık. Yerini bu uygulama aldı; ikisi aynı UYAP oturumunu kullanamaz."_s,
                     eylem);
}

} // namespace

QWidget* ozelDurumEkrani(const ArayuzOrtami& ortam, const OzelDurum& durum)
{
    auto& model = ortam.model;
    if (durum.tur == OzelDurum::Tur::eskiAracCalisiyor)
        return eskiAracEkrani(model, durum.metin);
    if (durum.tur == OzelDurum::Tur::guncellemeGerekli)
        return ortaMesaj(u"arrow.down.circle"_s, u"Güncelleme gerekli"_s,
                         u"Kovenar'ın bu sürümü ("_s + uygulamaSurumu() +
                             u") artık desteklenmiyor. UYAP ve e-imza işlemleri için en az "_s + durum.metin +
                             u" sürümü gerekiyor."_s);
    // Reached for every remaining tur, so a new kind of state needs its own branch above.
    return ortaMesaj(
        u"laptopcomputer.slash"_s, u"Bu bilgisayarın bağlantısı kaldırıldı"_s,
        u"Bu bilgisayar Kovenar hesabınızdan kaldırıldı. Kullanmaya devam etmek için yeniden giriş yapın."_s,
        birincilDugme(u"Hesabımla giriş yap"_s, [&model] { model.bilesenYenidenBaglan(Bilesen::hesap); }));
}

} // namespace kovenar::arayuz
