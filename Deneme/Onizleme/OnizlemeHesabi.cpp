/*
 * Plays the server's side of one account in memory. Reads wait in ulas and then return the kept
 * state; changes go through iste, which notes the request first and then waits in ulas too. The
 * name and address are not stored here but in uygulama_, which gets the altered account back
 * through girisYap. A change of address takes two calls: epostaDegistir keeps the new one, and
 * epostaDogrula puts it into the account.
 */
#include "Deneme/Onizleme/OnizlemeHesabi.h"

#include "KovenarTemel/Gorev/Bekleyis.h"

namespace kovenar::ornekler {

namespace {

// The 64-bit type matters: 40 * gunMs is 3,456,000,000, too much for a 32-bit int.
constexpr qint64 gunMs = 86'400'000;

void sifreyiDenetle(const QString& girilen, const QString& ileti = u"Şifre hatalı."_s)
{
    if (girilen != OnizlemeHesabi::sifre)
        throw KovenarHatasi(u"SIFRE_HATALI"_s, ileti, 401);
}

} // namespace

OnizlemeHesabi::OnizlemeHesabi(OnizlemeServisleri& uygulama, SaatPortu& saat)
    : uygulama_(uygulama)
    , saat_(saat)
    , sosyal_{{u"google"_s, OnizlemeServisleri::ornekHesap().eposta, false, saat.simdiMs() - 40 * gunMs}}
{}

void OnizlemeHesabi::koduDenetle(const QString& girilen)
{
    if (girilen != kod)
        throw KovenarHatasi(u"KOD_HATALI"_s, u"Kod hatalı ya da süresi dolmuş."_s, 400);
}

Gorev<void> OnizlemeHesabi::ulas() const
{
    const Bekleyis<void> sira;
    // The copy in the lambda releases the same wait that is awaited below, so the caller is
    // suspended before it gets an answer.
    anaDongude([sira] { sira.coz(); });
    co_await sira;
    // Tested after the wait, so a change of kopuk in the meantime counts.
    if (kopuk)
        throw KovenarHatasi(u"AG"_s, {}, 502);
}

Gorev<PanelHesapOzeti> OnizlemeHesabi::ozet()
{
    co_await ulas();
    const HesapGorunumu hesap = gorunum();
    PanelHesapOzeti ozet;
    ozet.kullanici = {hesap.kullaniciId, hesap.ad, hesap.eposta, hesap.kaynakBaglami().hesapTuru};
    ozet.cihaz = {u"c1"_s, hesap.cihazAd, saat_.simdiMs() - 12 * gunMs};
    // A 24th of a day, 3,600,000 ms, puts this use one hour ago.
    ozet.mcp = {PanelHesapOzeti::Mcp::Erisim{true, u"aktif"_s},
                {{u"Masaüstü asistanı"_s, saat_.simdiMs() - gunMs / 24}}};
    ozet.webAdresi = uygulama_.webAdresi().toString();
    ozet.mcpAdresi = uygulama_.mcpAdresi().toString();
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

Gorev<void> OnizlemeHesabi::iste(QString istek)
{
    // Noted before the wait, so requests that fail are listed as well.
    istekler << istek;
    co_await ulas();
}

Gorev<void> OnizlemeHesabi::adDegistir(QString ad)
{
    co_await iste(u"ad "_s + ad);
    // Read after the wait, so that a change made to the account meanwhile is not overwritten.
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

Gorev<void> OnizlemeHesabi::sifreDegistir(QString eski, QString yeni)
{
    co_await iste(u"sifre "_s + yeni);
    // The new password is only noted in istekler; later checks still compare with the constant.
    sifreyiDenetle(eski, u"Mevcut şifre hatalı."_s);
}

Gorev<void> OnizlemeHesabi::epostaDegistir(QString yeni, QString girilen)
{
    co_await iste(u"eposta "_s + yeni);
    sifreyiDenetle(girilen);
    bekleyenEposta_ = yeni;
}

Gorev<void> OnizlemeHesabi::epostaDogrula(QString girilen)
{
    co_await iste(u"kod "_s + girilen);
    koduDenetle(girilen);
    HesapGorunumu hesap = gorunum();
    hesap.eposta = bekleyenEposta_;
    uygulama_.girisYap(hesap);
}

Gorev<void> OnizlemeHesabi::sil(QString girilen, QString onay)
{
    co_await iste(u"sil "_s + onay);
    // A wrong password throws here, before the sign-out.
    sifreyiDenetle(girilen);
    co_await uygulama_.cikisYap();
}

} // namespace kovenar::ornekler
