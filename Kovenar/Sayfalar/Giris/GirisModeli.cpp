/*
 * Runs the sign-in card: password sign-in, registration, the mailed code, a password reset and
 * sign-in through the browser. Input is checked first, and what is missing goes into the state as
 * a message and a field. Server operations then pass through calistir and yurut, which keep mesgul
 * up to date and turn an exception into a message; calistir does not look at mesgul itself, so its
 * callers must. Sign-in results meet in sonucuIsle, which either finishes or moves on to the code.
 * Waits for the browser run beside this, tracked by provider, and join the same path once the
 * provider has answered.
 */
#include "Kovenar/Sayfalar/Giris/GirisModeli.h"

#include "Kovenar/Kit/Denetim/YalnizRakamlar.h"
#include "Kovenar/Kit/Parca/HesapTuruSecici.h"
#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Model/Mesgulken.h"
#include "KovenarAlan/Hesap/SifreKurali.h"

namespace kovenar::arayuz {

namespace {

constexpr int kodUzunlugu = 6;
constexpr int yeniKodSuresi = 60;

} // namespace

GirisModeli::GirisModeli(const ArayuzOrtami& ortam, Mod baslangic)
    : ortam_(ortam)
    , abonelik_(ortam.model.hesap.dinle([this] { hesapDegisti(); }))
{
    ata(&Durum::mod, baslangic);
}

// A page that was left open in the browser must not put another account in this one's place.
void GirisModeli::hesapDegisti()
{
    // Signing out changes the account too, and then a sign-in under way may go on.
    if (!*ortam_.model.hesap)
        return;
    bekleyenSosyal_.reset();
    for (const GorevTutamaci& giris : std::as_const(tarayicidakiler_))
        giris.iptalEt();
}

void GirisModeli::kartAcildi(const QObject* kart, Mod baslangic)
{
    // Recorded before the early return, so that hataGoster knows of the new card even when the old
    // state is kept.
    kart_ = kart;
    if (durum().mesgul || !durum().tarayicida.isEmpty() || bekleyenSosyal_)
        return;
    form = {};
    degistir([&](Durum& d) { moduAc(d, baslangic); });
}

void GirisModeli::kartKapandi(const QObject* kart)
{
    // The next one may be there already.
    if (kart_ != kart)
        return;
    kart_ = nullptr;
    // The model outlives the card, so the password is taken out by hand; the other fields stay.
    form.sifre.clear();
}

void GirisModeli::hataGoster(const QString& ileti)
{
    ata(&Durum::hata, ileti);
    // Without a card nobody would see the state's message, so the application's own gets it as
    // well.
    if (!kart_)
        ortam_.model.hataIletisi.ata(ileti);
}

QString GirisModeli::ornekEposta(std::optional<HesapTuru> tur)
{
    return tur.value_or(HesapTuru::avukat) == HesapTuru::avukat ? u"ad.soyad@buro.example"_s
                                                                : u"ad.soyad@eposta.example"_s;
}

QString GirisModeli::kodSuz(const QString& metin)
{
    return yalnizRakamlar(metin, kodUzunlugu);
}

QString GirisModeli::gecersizEpostaMetni()
{
    return u"Geçerli bir e-posta adresi girin (ör. "_s + ornekEposta(HesapTuru::avukat) + u")."_s;
}

bool GirisModeli::kodTamam() const
{
    // Counts code points, not UTF-16 units.
    return form.kod.toUcs4().size() == kodUzunlugu;
}

// Works on the state it is handed, so that callers can add changes of their own within the same
// degistir. The countdown, mesgul and the open browser pages are left as they are.
void GirisModeli::moduAc(Durum& durum, Mod mod)
{
    form.kod.clear();
    durum.mod = mod;
    durum.hata.reset();
    durum.bilgi.reset();
    durum.hataliAlan.reset();
}

void GirisModeli::moduDegistir(Mod mod)
{
    degistir([&](Durum& d) { moduAc(d, mod); });
}

// Also clears the previous message when nothing is missing. True means that the caller must stop.
bool GirisModeli::eksikleriGoster(const std::optional<Eksik>& eksik)
{
    degistir([&](Durum& d) {
        d.hata = eksik ? std::optional(eksik->ileti) : std::nullopt;
        d.hataliAlan = eksik ? std::optional(eksik->alan) : std::nullopt;
    });
    return eksik.has_value();
}

// The first gap found wins, from the address downwards. In kayit with no kind chosen and the
// password "abc", the password check is skipped and hesabiDenetle reports the kind; once that is
// chosen, "abc" is reported.
std::optional<GirisModeli::Eksik> GirisModeli::formuDenetle() const
{
    if (!SifreKurali::epostaGecerli(eposta()))
        return Eksik{Alan::eposta, gecersizEpostaMetni()};
    if (durum().mod == Mod::giris && form.sifre.isEmpty())
        return Eksik{Alan::sifre, u"Şifrenizi girin."_s};
    if (durum().mod != Mod::kayit)
        return std::nullopt;
    // The kind of account is asked for before a better password.
    if (const auto ileti = form.tur ? SifreKurali::denetle(form.sifre) : std::nullopt)
        return Eksik{Alan::sifre, *ileti};
    return hesabiDenetle();
}

std::optional<GirisModeli::Eksik> GirisModeli::hesabiDenetle() const
{
    if (!form.tur)
        return Eksik{Alan::tur, HesapTuruSecici::secilmediMetni()};
    if (!form.onay)
        return Eksik{Alan::onay,
                     u"Devam etmek için Kullanım Koşulları'nı ve KVKK Aydınlatma Metni'ni onaylayın."_s};
    return std::nullopt;
}

void GirisModeli::gonder()
{
    // While busy the check is not even run, so the message shown stays as it is.
    if (durum().mesgul || eksikleriGoster(formuDenetle()))
        return;
    switch (durum().mod) {
    case Mod::giris:
        calistir(girisYap(ortam_.panelServisleri.epostaIleGirisYap(eposta(), form.sifre)));
        break;
    case Mod::kayit:
        // formuDenetle has let this through only with a kind chosen, so form.tur holds a value
        // here.
        calistir(girisYap(ortam_.panelServisleri.kayitOl({.ad = form.ad.trimmed(),
                                                          .eposta = eposta(),
                                                          .sifre = form.sifre,
                                                          .hesapTuru = *form.tur,
                                                          .onay = form.onay,
                                                          .acikRiza = form.acikRiza})));
        break;
    case Mod::unuttum:
        calistir(sifirlamaIste());
        break;
    // These two modes have their own ways to send, kodDogrula and sosyalOnayla.
    case Mod::kod:
    case Mod::sosyalOnay:
        break;
    }
}

void GirisModeli::kodDogrula()
{
    const auto eksik =
        kodTamam() ? std::nullopt : std::optional(Eksik{Alan::kod, u"6 haneli kodun tamamını girin."_s});
    if (durum().mesgul || eksikleriGoster(eksik))
        return;
    calistir(ortam_.panelServisleri.kayitDogrula(eposta(), form.kod));
}

void GirisModeli::koduYenidenGonder()
{
    if (!durum().mesgul && !durum().geriSayim)
        calistir(yeniKodIste());
}

void GirisModeli::calistir(Gorev<void> islem)
{
    kapsam_.baslat(yurut(std::move(islem)));
}

Gorev<void> GirisModeli::yurut(Gorev<void> islem)
{
    const auto mesgul = [this](bool simdi) { ata(&Durum::mesgul, simdi); };
    // Nothing of the server's is shown yet.
    co_await mesgulken(
        std::move(islem), mesgul, [this] { hataGoster(yakalananHataMetni()); }, [] {});
}

Gorev<void> GirisModeli::girisYap(Gorev<GirisSonucu> giris)
{
    sonucuIsle(co_await std::move(giris));
}

Gorev<void> GirisModeli::sifirlamaIste()
{
    co_await ortam_.panelServisleri.sifreSifirlamaIste(eposta());
    degistir([](Durum& d) {
        d.bilgi =
            u"Bu adresle kayıtlı bir hesap varsa şifre sıfırlama bağlantısı birkaç dakika içinde gelecek. "
            u"İstenmeyen (spam) klasörünü de kontrol edin. Bağlantı 1 saat geçerlidir."_s;
    });
}

Gorev<void> GirisModeli::yeniKodIste()
{
    co_await ortam_.panelServisleri.kodYenidenGonder(eposta());
    degistir([&](Durum& d) {
        // Must come before the new text, because moduAc resets bilgi. The code typed so far goes
        // too, as the new one replaces it.
        moduAc(d, d.mod);
        d.geriSayim = yeniKodSuresi;
        d.bilgi = u"Yeni kod gönderildi. Yalnız en son gelen kod geçerlidir."_s;
    });
    geriSay();
}

void GirisModeli::sonucuIsle(const GirisSonucu& sonuc)
{
    const auto* kodBekler = std::get_if<DogrulamaGerekli>(&sonuc);
    if (!kodBekler) {
        form.sifre.clear();
        // The form is not part of Durum, so emptying a field has to be announced separately.
        Q_EMIT degisti();
        return;
    }
    // The code is checked and asked for again with eposta(), so the form must hold the address the
    // server answered with.
    form.eposta = kodBekler->eposta;
    degistir([&](Durum& d) {
        moduAc(d, Mod::kod);
        d.geriSayim = yeniKodSuresi;
    });
    geriSay();
}

void GirisModeli::geriSay()
{
    // A count that is still running reads geriSayim anew after each second and so goes on from the
    // fresh 60; a second one would make it run twice as fast.
    if (!sayac_.dolu())
        sayac_.degistir(saniyeleriSay());
}

Gorev<void> GirisModeli::saniyeleriSay()
{
    while (durum().geriSayim > 0) {
        co_await ortam_.saat.bekle(1000);
        degistir([](Durum& d) { --d.geriSayim; });
    }
}

void GirisModeli::saglayiciylaGir(Saglayici saglayici)
{
    if (durum().tarayicida.contains(saglayici))
        return;
    degistir([&](Durum& d) {
        d.hata.reset();
        d.hataliAlan.reset();
        // Entered before the task starts, because the task takes it out again at its end.
        d.tarayicida.insert(saglayici);
    });
    tarayicidakiler_[saglayici] = kapsam_.baslat(saglayicidaBekle(saglayici));
}

void GirisModeli::saglayicidanVazgec(Saglayici saglayici)
{
    // Only asks for the end: saglayicidaBekle catches the cancellation and updates the state
    // itself.
    tarayicidakiler_.value(saglayici).iptalEt();
}

Gorev<void> GirisModeli::saglayicidaBekle(Saglayici saglayici)
{
    std::optional<SosyalGirdi> girdi;
    std::optional<QString> hata;
    bool vazgecildi = false;
    try {
        girdi = co_await ortam_.panelServisleri.saglayicidaOnayAl(saglayici);
    } catch (const IptalEdildi&) {
        vazgecildi = true;
    } catch (...) {
        hata = yakalananHataMetni();
    }
    if (hata)
        hataGoster(*hata);
    degistir([&](Durum& d) { d.tarayicida.remove(saglayici); });
    // The user is in the browser.
    if (!vazgecildi)
        ortam_.model.pencereyiOneGetir();
    // An answer that comes while another operation runs is dropped, since only one may run at a
    // time.
    if (girdi && !durum().mesgul)
        calistir(ilkSosyalGiris(*girdi));
}

Gorev<void> GirisModeli::ilkSosyalGiris(SosyalGirdi girdi)
{
    try {
        sonucuIsle(co_await ortam_.panelServisleri.sosyalGirisYap(girdi));
    } catch (const KovenarHatasi& hata) {
        // For a new account the server wants kind and consents first. The provider's answer is
        // kept and sosyalOnayla sends it again with them; other errors go on to yurut.
        if (hata.kod != u"SOZLESME_GEREKLI")
            throw;
        bekleyenSosyal_ = girdi;
        moduDegistir(Mod::sosyalOnay);
        // The question needs a card.
        if (!kart_)
            ortam_.model.sihirbaziGoster(SihirbazAdimi::giris);
    }
}

void GirisModeli::sosyalOnayla()
{
    // Nothing is pending any more once an account has arrived, so there is nothing to confirm.
    if (!bekleyenSosyal_)
        return moduDegistir(Mod::giris);
    if (durum().mesgul || eksikleriGoster(hesabiDenetle()))
        return;
    // A copy, so that the pending answer is still there for another try if the server refuses.
    SosyalGirdi girdi = *bekleyenSosyal_;
    girdi.onay = true;
    girdi.acikRiza = form.acikRiza;
    girdi.hesapTuru = form.tur;
    calistir(girisYap(ortam_.panelServisleri.sosyalGirisYap(girdi)));
}

void GirisModeli::sosyalVazgec()
{
    bekleyenSosyal_.reset();
    moduDegistir(Mod::giris);
}

} // namespace kovenar::arayuz
