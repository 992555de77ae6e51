#include "KovenarHizmetler/Kurulum/HesapSilme.h"

#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarHizmetler/Cekirdek/UygulamaCekirdegi.h"
#include "KovenarHizmetler/Gonderim/OnayGonderimi.h"
#include "KovenarHizmetler/Kurulum/ModulKurulumu.h"
#include "KovenarHizmetler/Kurulum/UyapKurulumu.h"

#include <QDir>

namespace kovenar::hizmet {

namespace {

Gorev<void> dene(GunlukPortu& gunluk, Gorev<void> adim)
{
    try {
        co_await std::move(adim);
    } catch (const std::exception& hata) {
        gunluk.uyari(u"silinen hesabın bir izi kaldırılamadı: "_s + QString::fromUtf8(hata.what()));
    }
}

// Nobody could take back the grants of a deleted account's station, nor use the ones it was given.
Gorev<void> ortakImzayiBitir(ImzaPortu* imza)
{
    if (!imza)
        co_return;
    const JSONDegeri govde = JSONDegeri::Nesne{{u"cihazlariSil"_s, true}};
    const JSONDegeri durum =
        (co_await imza->isle(ImzaIslemi::ortakDurum, govde, {})).govde.value_or(JSONDegeri());
    const auto mod = durum[u"mod"].metinDegeri();
    if (mod == u"istasyon")
        co_await imza->isle(ImzaIslemi::ortakIstasyonKapat, govde, {});
    else if (mod == u"istemci")
        co_await imza->isle(ImzaIslemi::ortakIstemciAyril, govde, {});
}

// Deleting reports no failure: the disk is asked.
bool portalVerisiVar(const QString& veriKlasoru, const QString& arsivKoku)
{
    return !QDir(UyapKurulumu::depoKlasoru(veriKlasoru)).isEmpty() ||
           !QDir(arsivKoku).isEmpty(QDir::Dirs | QDir::NoDotAndDotDot);
}

} // namespace

Gorev<bool> silinenHesabiUnut(UygulamaCekirdegi& cekirdek, const CekirdekPortlari& portlar,
                              ModulKurulumu& moduller, OnayGonderimi& gonderim, QString veriKlasoru)
{
    GunlukPortu& gunluk = portlar.gunluk;
    // At once, since logging out of the portals may outlast the program; and again for what came meanwhile.
    co_await dene(gunluk, moduller.portalVerileriniSil());
    co_await dene(gunluk, gonderim.yerelKayitlariSil());
    co_await dene(gunluk, ortakImzayiBitir(portlar.imza));
    // The citizen's cookies and identity go with that session.
    co_await dene(gunluk, cekirdek.cikisYap());
    co_await dene(gunluk, moduller.portalVerileriniSil());
    // The relay may have told it as a removal of this computer.
    if (const auto& ozel = *cekirdek.ozelDurum; ozel && ozel->tur == OzelDurum::Tur::baglantiKaldirildi)
        cekirdek.ozelDurum.ata(std::nullopt);
    co_return !portalVerisiVar(veriKlasoru, moduller.arsiv().arsiv.kok());
}

} // namespace kovenar::hizmet
