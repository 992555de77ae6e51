#include "Deneme/Onizleme/OnizlemePanelServisleri.h"

namespace kovenar::ornekler {

OnizlemePanelServisleri::OnizlemePanelServisleri(OnizlemeServisleri& uygulama, SaatPortu& saat)
    : hesap(uygulama, saat)
    , takvim(saat)
    , taslaklar(saat)
    , tebligatlar(saat)
    , uygulama_(uygulama)
    , saat_(saat)
{}

void OnizlemePanelServisleri::senaryoAyarla(PanelSenaryosu senaryo)
{
    senaryo_ = senaryo;
    takvim.yol = [this](QString) { return saat_.bekle(0); };
    taslaklar.gecikmeMs = 0;
    taslaklar.adimYolu = [this] { return bekle(700); };
    tebligatlar.uyapBagli = true;
    if (senaryo != PanelSenaryosu::bos)
        return;
    for (const Taslak& taslak : taslaklar.defter.liste(50).taslaklar)
        taslaklar.defter.sil(taslak.id);
    takvim.defter.etkinlikler.clear();
    tebligatlar.kutu.clear();
    tebligatlar.kayitlilar.clear();
}

Gorev<void> OnizlemePanelServisleri::bekle(qint64 ms)
{
    co_await saat_.bekle(senaryo_ == PanelSenaryosu::yavas ? 8 * ms : ms);
    if (senaryo_ == PanelSenaryosu::hata) {
        throw KovenarHatasi(u"HTTP_503"_s,
                            u"Kovenar sunucusuna şu an ulaşılamıyor. Lütfen biraz sonra tekrar deneyin."_s,
                            503);
    }
}

GirisSonucu OnizlemePanelServisleri::girisYap()
{
    uygulama_.girisYap();
    return GirisTamam{};
}

Gorev<GirisSonucu> OnizlemePanelServisleri::epostaIleGirisYap(QString eposta, QString sifre)
{
    co_await bekle(600);
    if (sifre == yanlisSifre)
        throw KovenarHatasi(u"GIRIS_HATALI"_s, u"E-posta ya da şifre hatalı."_s, 401);
    if (eposta.startsWith(u"yeni"))
        co_return DogrulamaGerekli{eposta};
    co_return girisYap();
}

Gorev<SosyalGirdi> OnizlemePanelServisleri::saglayicidaOnayAl(SosyalGirdi::Saglayici saglayici)
{
    co_await saat_.bekle(4000);
    co_return SosyalGirdi{.saglayici = saglayici, .jeton = u"ornek"_s, .nonce = u"ornek"_s};
}

Gorev<GirisSonucu> OnizlemePanelServisleri::sosyalGirisYap(SosyalGirdi)
{
    co_await bekle(350);
    co_return girisYap();
}

Gorev<GirisSonucu> OnizlemePanelServisleri::kayitOl(KayitGirdisi girdi)
{
    co_await bekle(600);
    co_return DogrulamaGerekli{girdi.eposta};
}

Gorev<void> OnizlemePanelServisleri::kayitDogrula(QString, QString kod)
{
    co_await bekle(500);
    OnizlemeHesabi::koduDenetle(kod);
    girisYap();
}

Gorev<UetsOturumu> OnizlemePanelServisleri::uetsBaglan()
{
    const UetsOturumu oturum =
        co_await sonra(400, tebligatlar.oturumDegistir(u"pencere"_s, {UetsOturumu::Durum::baglaniyor}));
    if (senaryo_)
        kapsam_.baslat(uetsGirisiniBitir());
    co_return oturum;
}

// As the user would in the portal's window.
Gorev<void> OnizlemePanelServisleri::uetsGirisiniBitir()
{
    co_await saat_.bekle(4000);
    tebligatlar.oturum = {UetsOturumu::Durum::bagli};
}

Gorev<void> OnizlemePanelServisleri::hesapTuruDegistir(HesapTuru tur)
{
    co_await bekle(300);
    uygulama_.hesapTuruDegistir(tur);
}

} // namespace kovenar::ornekler
