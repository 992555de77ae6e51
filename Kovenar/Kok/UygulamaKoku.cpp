/*
 * Puts the application together: servisler_ holds the core, and the page services are built on its
 * network, vault, clock and ports. panelIcin gives the panel its way into the core as a set of
 * functions and pointers. oturumuUygula and hesapGitti turn the core's answers into what the panel
 * expects, an exception or a yes or no.
 */
#include "Kovenar/Kok/UygulamaKoku.h"

#include "KovenarHizmetler/Kasa/KasaSifreliDepo.h"

namespace kovenar::arayuz {

namespace {

// The answer is taken by value, because the coroutine may still need it after the caller's own is
// gone.
Gorev<void> oturumuUygula(hizmet::UygulamaCekirdegi* cekirdek, JSONDegeri yanit)
{
    if (!co_await cekirdek->oturumuUygula(std::move(yanit)))
        throw KovenarHatasi(
            u"HESAP_OKUNAMADI"_s,
            u"Giriş yapıldı, ama hesabınızın bilgileri alınamadı. Bağlantınızı denetleyip yeniden deneyin."_s,
            502);
}

Gorev<bool> hesapGitti(hizmet::UygulamaCekirdegi* cekirdek)
{
    try {
        co_await cekirdek->hesapIstemcisi().ben();
    } catch (const KovenarHatasi& hata) {
        // The relay may have told it first, and taken the token with it.
        const auto& ozel = *cekirdek->ozelDurum;
        // Another KovenarHatasi, such as one for a lost connection, gives false unless the core
        // already holds that state. A failed call alone is thus no proof that the account is gone.
        co_return hata.kod == HataKodlari::hesapIptal ||
            (ozel && ozel->tur == hizmet::OzelDurum::Tur::baglantiKaldirildi);
    }
    co_return false;
}

} // namespace

// The other members draw on servisler_, so the class has to declare it before them; the order of
// this list doesn't decide.
UygulamaKoku::UygulamaKoku(KullaniciTercihleri& tercihler, KokAyari ayar)
    : servisler_(tercihler, ayar)
    , saglayicilar_(servisler_.http(), servisler_.saat())
    , panel_(altyapi::PanelIstemcisi(altyapi::PanelBaglantisi(servisler_.cekirdek().ag(), servisler_.kasa())),
             altyapi::GirisIstemcisi(servisler_.cekirdek().ag(), servisler_.yapilandirma().kimlik,
                                     servisler_.yapilandirma().cihazAd),
             panelIcin())
    , kaynak_(servisler_.cekirdek().ag(), soranKasa_)
    , baglanti_(servisler_.cekirdek().ag(), servisler_.kasa(), servisler_.saat())
    , vatandas_(*servisler_.portlar().vatandas)
    , avukatDosya_(*servisler_.portlar().uyap)
    , ortakImza_(*servisler_.portlar().imza)
{
    // Started only after all members are built.
    servisler_.baslat();
}

// These pages ask for something only when the user does. The question for the keyring's password may have
// been sent away, or the keyring has been opened since.
std::optional<QByteArray> UygulamaKoku::SoranKasa::oku(const QString& hesap)
{
    // An account without an entry causes no question, only an error does. The second read is the
    // last: its error goes to the caller.
    try {
        return servisler_.kasa().oku(hesap);
    } catch (const KovenarHatasi&) {
        servisler_.anahtarligiYenidenSor();
        return servisler_.kasa().oku(hesap);
    }
}

std::unique_ptr<UyapDepoPortu> UygulamaKoku::sifreliDepo(const QString& klasor) const
{
    return std::make_unique<hizmet::KasaSifreliDepo>(klasor, servisler_.kasa());
}

CekirdekPanelServisleri::Cekirdek UygulamaKoku::panelIcin()
{
    // The lambdas copy this pointer and are no coroutines themselves. They hand it as an argument
    // to functions that are, since a coroutine lambda would lose its captures if the lambda were
    // destroyed while it waits.
    auto* cekirdek = &servisler_.cekirdek();
    return {
        .oturumuUygula = [cekirdek](JSONDegeri yanit) { return oturumuUygula(cekirdek, std::move(yanit)); },
        .hesabiYenile = [cekirdek] { return cekirdek->hesabiYenile(); },
        .hesapGitti = [cekirdek] { return hesapGitti(cekirdek); },
        .hesapSilindi = [this] { return servisler_.hesapSilindi(); },
        .hesapSilmeBelirsiz = [this](bool belirsiz) { servisler_.hesapSilmeBelirsiz(belirsiz); },
        .uyapBagliMi =
            [cekirdek] {
                return cekirdek->durumMerkezi().durum(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli;
            },
        .uets = &servisler_.uetsKutusu(),
        .saglayicilar = &saglayicilar_,
        .gonderim = &servisler_.gonderim()};
}

} // namespace kovenar::arayuz
