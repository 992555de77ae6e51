/*
 * Holds the panel calls that need more than forwarding: signing in, registering, the portal
 * session and local sending. senaryoAyarla switches on server-like behaviour, and from then on
 * bekle is where delays are stretched and failures thrown. Successful sign-ins all end in the
 * private girisYap, which passes them to uygulama_.
 */
#include "Deneme/Onizleme/OnizlemePanelServisleri.h"

#include "Deneme/Sunucu/Takvim/OrnekTakvim.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"

namespace kovenar::ornekler {

namespace {

// The first events are about the cases of the sample drafts, and a holiday is near in every season.
void takvimiDoldur(deneme::TakvimDefteri& defter, const QString& bugun)
{
    // The number after each title is the day counted from bugun, so 0 is today and 1 is tomorrow.
    const QList<deneme::EtkinlikSatiri> satirlar{
        {u"durusmalar"_s, u"Duruşma — 2026/418"_s, 1, u"10:30"_s, 30, u"uyap"_s, u"Ankara Adliyesi B Blok"_s,
         u"2026/418"_s},
        {u"kisisel"_s, u"Müvekkil görüşmesi"_s, 0, u"14:00"_s, 60, u"elle"_s, u"Büro"_s},
        {u"buro"_s, u"Haftalık büro toplantısı"_s, 2, u"09:00"_s, 45},
        {u"durusmalar"_s, u"Keşif — 2026/77"_s, 4, u"11:00"_s, 120, u"uyap"_s, u"İzmir, Bornova"_s,
         u"2026/77"_s},
        {u"kisisel"_s, u"Cevap süresi son gün"_s, 3, u"17:00"_s, 30, u"asistan"_s, {}, u"2026/418"_s},
    };
    // Overwrites events that the book already has, so their number does not grow. Rows beyond the
    // book's size are left out, and events beyond the rows stay as they are.
    for (qsizetype i = 0; i < std::min(satirlar.size(), defter.etkinlikler.size()); ++i)
        defter.etkinlikler[i] = etkinlikYap(satirlar[i], bugun, i + 1);
    defter.ekTatiller = {deneme::tatil(u"tatil-1"_s, u"Resmî tatil (örnek)"_s, gunEkle(bugun, 9))};
}

} // namespace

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
    // This and adimYolu below capture this object, so it must stay at the same address while they
    // are in use.
    takvim.yol = [this](QString) { return saat_.bekle(0); };
    taslaklar.gecikmeMs = 0;
    // Gives each step of a sending the scenario's pace and failures, in place of the fixed delay
    // set to 0 above.
    taslaklar.adimYolu = [this] { return bekle(700); };
    tebligatlar.uyapBagli = true;
    takvimiDoldur(takvim.defter, yerelGunAnahtari(saat_.simdiMs()));
    if (senaryo != PanelSenaryosu::bos)
        return;
    // Comes after takvimiDoldur, which would otherwise put events back. The extra holiday stays,
    // as only the events are cleared.
    taslaklar.defter.temizle();
    takvim.defter.etkinlikler.clear();
    tebligatlar.kutu.clear();
    tebligatlar.kayitlilar.clear();
}

Gorev<void> OnizlemePanelServisleri::bekle(qint64 ms)
{
    // The slow scenario turns 600 ms into 4800 ms.
    co_await saat_.bekle(senaryo_ == PanelSenaryosu::yavas ? 8 * ms : ms);
    // Thrown after the wait, as a server's failure would arrive.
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
    // Checked before the address, so a "yeni" address with this password fails and does not reach
    // verification.
    if (sifre == yanlisSifre)
        throw KovenarHatasi(u"GIRIS_HATALI"_s, u"E-posta ya da şifre hatalı."_s, 401);
    if (eposta.startsWith(u"yeni"))
        co_return DogrulamaGerekli{eposta};
    co_return girisYap();
}

Gorev<SosyalGirdi> OnizlemePanelServisleri::saglayicidaOnayAl(SosyalGirdi::Saglayici saglayici)
{
    // Uses the clock directly, so the scenario neither stretches this wait nor makes it fail.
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
    // Registering does not sign in; that happens in kayitDogrula, once the code is right.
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
    // The caller gets the connecting state at once or after the wait, and does not wait for the
    // sign-in itself.
    const UetsOturumu oturum =
        co_await sonra(400, tebligatlar.oturumDegistir(u"pencere"_s, {UetsOturumu::Durum::baglaniyor}));
    // Without a scenario the session stays in the connecting state until it is changed from
    // outside.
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

Gorev<GonderimSonucu> OnizlemePanelServisleri::yerelBelgeGonder(QByteArray, QString ad, TaslakDosyasi dosya,
                                                                QString turKodu, GonderimOnayi,
                                                                AdimBildirimi adim)
{
    // The sending is finished before the wait below, so in the failing scenario the error can
    // follow a sending that has gone through.
    const GonderimSonucu sonuc = co_await taslaklar.yerelGonder(ad, dosya, turKodu, adim);
    if (senaryo_)
        co_await bekle(600);
    co_return sonuc;
}

Gorev<void> OnizlemePanelServisleri::hesapTuruDegistir(HesapTuru tur)
{
    co_await bekle(300);
    uygulama_.hesapTuruDegistir(tur);
}

} // namespace kovenar::ornekler
