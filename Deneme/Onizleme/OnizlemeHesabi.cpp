#include "Deneme/Onizleme/OnizlemeHesabi.h"

#include "KovenarTemel/Gorev/Bekleyis.h"

namespace kovenar::ornekler {

Gorev<void> OnizlemeHesabi::ulas() const
{
    const Bekleyis<void> sira;
    anaDongude([sira] { sira.coz(); });
    co_await sira;
    if (kopuk)
        throw KovenarHatasi(u"AG"_s, {}, 502);
}

Gorev<PanelHesapOzeti> OnizlemeHesabi::ozet()
{
    co_await ulas();
    const HesapGorunumu hesap = gorunum();
    PanelHesapOzeti ozet;
    ozet.kullanici = {hesap.kullaniciId, hesap.ad, hesap.eposta, hesap.kaynakBaglami().hesapTuru};
    co_return ozet;
}

Gorev<HesapTercihleri> OnizlemeHesabi::tercihler()
{
    co_await ulas();
    co_return tercih_;
}

Gorev<QList<SosyalBaglanti>> OnizlemeHesabi::sosyalHesaplar()
{
    co_await ulas();
    co_return sosyal_;
}

Gorev<void> OnizlemeHesabi::iste(QString istek, QString sifre)
{
    istekler << istek;
    co_await ulas();
    if (sifre == yanlisSifre)
        throw KovenarHatasi(u"SIFRE_HATALI"_s, u"Şifre hatalı."_s, 403);
}

Gorev<void> OnizlemeHesabi::adDegistir(QString ad)
{
    co_await iste(u"ad "_s + ad);
    HesapGorunumu hesap = gorunum();
    hesap.ad = ad;
    uygulama_.girisYap(hesap);
}

Gorev<void> OnizlemeHesabi::tercihKaydet(bool acik)
{
    co_await iste(u"tercih"_s);
    tercih_.epostaBildirim = acik;
}

Gorev<void> OnizlemeHesabi::sosyalKaldir(QString saglayici)
{
    co_await iste(u"kaldir "_s + saglayici);
    sosyal_.removeIf([&](const SosyalBaglanti& baglanti) { return baglanti.saglayici == saglayici; });
}

Gorev<void> OnizlemeHesabi::epostaDegistir(QString yeni, QString sifre)
{
    co_await iste(u"eposta "_s + yeni, sifre);
    bekleyenEposta_ = yeni;
}

Gorev<void> OnizlemeHesabi::epostaDogrula(QString girilen)
{
    co_await iste(u"kod "_s + girilen);
    if (girilen != kod)
        throw KovenarHatasi(u"KOD_HATALI"_s, u"Kod hatalı."_s, 400);
    HesapGorunumu hesap = gorunum();
    hesap.eposta = bekleyenEposta_;
    uygulama_.girisYap(hesap);
}

Gorev<void> OnizlemeHesabi::sil(QString sifre, QString onay)
{
    co_await iste(u"sil "_s + onay, sifre);
    co_await uygulama_.cikisYap();
}

} // namespace kovenar::ornekler
