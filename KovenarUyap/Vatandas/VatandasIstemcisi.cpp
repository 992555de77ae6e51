#include "KovenarUyap/Vatandas/VatandasIstemcisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Zaman/IsoZaman.h"
#include "KovenarUyap/HataYaniti.h"
#include "KovenarUyap/Vatandas/VatandasUclari.h"
#include "KovenarUyap/WebOturumu/BelgeBoyu.h"
#include "KovenarUyap/WebOturumu/YerlesimAdi.h"

#include <span>

namespace kovenar::uyap {

namespace {

namespace Uclar = VatandasUclari;
using Nesne = UyapJSON::Nesne;

const QString cerezDosyasi = u"vatandas-cerezler.json"_s;
const QString kimlikDosyasi = u"vatandas-kimlik"_s;
const QString okunamadi = u"UYAP Vatandaş'ın yanıtı okunamadı."_s;
const QString oturumDustu = u"VATANDAS_OTURUM_DUSTU"_s;
const std::array dosyaListesi{QStringView(Uclar::dosyaListesi)};
const std::array evrakListesi{QStringView(Uclar::evrakListesi)};

UyapHatasi oturumYok()
{
    return UyapHatasi(u"VATANDAS_OTURUM_YOK"_s,
                      u"UYAP Vatandaş oturumu yok. Önce e-Devlet ile giriş yapın."_s);
}

PortalTanimi vatandasTanimi(const QString& kok)
{
    return {WebOturumuTuru::vatandas,
            kok,
            Uclar::ben,
            Uclar::cikis,
            {},
            oturumYok(),
            UyapHatasi(oturumDustu, u"e-Devlet oturumunuz sona ermiş. Yeniden giriş yapın."_s),
            u"UYAP Vatandaş'a ulaşılamadı."_s,
            u"UYAP Vatandaş isteği tamamlanamadı."_s,
            okunamadi};
}

// What has rows, but none that can be read, is no list either.
UyapJSON::Dizi satirlar(const UyapJSON& liste, std::span<const Uclar::Uye> uyeler)
{
    UyapJSON::Dizi sonuc;
    for (const UyapJSON& gelen : liste.dizi()) {
        Nesne satir;
        for (const auto& [bizde, portalda] : uyeler) {
            if (const auto metin = uyeMetni(gelen[portalda]))
                satir.ayarla(bizde.toString(), *metin);
        }
        if (satir.var(uyeler.front().first))
            sonuc.append(satir);
    }
    if (!liste.diziDegeri() || (sonuc.isEmpty() && !liste.dizi().isEmpty()))
        throw UyapHatasi(u"PORTAL_HATA"_s, okunamadi);
    return sonuc;
}

QByteArray cerezleriYaz(const std::vector<WebCerezi>& cerezler)
{
    UyapJSON::Dizi dizi;
    for (const WebCerezi& c : cerezler)
        dizi.append(Nesne{{u"ad"_s, c.ad},
                          {u"deger"_s, c.deger},
                          {u"alan"_s, c.alan},
                          {u"yol"_s, c.yol},
                          {u"guvenli"_s, c.guvenli},
                          {u"yalnizHttp"_s, c.yalnizHttp},
                          {u"bitis"_s, UyapJSON::msYaDaNull(c.bitis)}});
    return UyapJSON(dizi).veri();
}

std::vector<WebCerezi> cerezleriOku(QByteArrayView veri)
{
    std::vector<WebCerezi> cerezler;
    const UyapJSON dizi = UyapJSON::ayristir(veri).value_or(UyapJSON());
    for (const UyapJSON& c : dizi.dizi())
        cerezler.push_back({metinYaDaBos(c[u"ad"]), metinYaDaBos(c[u"deger"]), metinYaDaBos(c[u"alan"]),
                            metinYaDaBos(c[u"yol"]), bayrak(c[u"guvenli"]), bayrak(c[u"yalnizHttp"]),
                            c[u"bitis"].tamsayiDegeri()});
    return cerezler;
}

} // namespace

VatandasIstemcisi::VatandasIstemcisi(SaatPortu& saat, std::shared_ptr<WebOturumuFabrikasi> web,
                                     std::shared_ptr<UyapDepoPortu> sifreliDepo, const QString& kok)
    : saat_(saat)
    , depo_(std::move(sifreliDepo))
    , oturum_(saat, std::move(web), vatandasTanimi(kok), [this] {
        liste_.reset();
        sakla(cerezDosyasi, std::nullopt);
    })
{}

std::optional<QString> VatandasIstemcisi::kayitliKimlik() const
{
    return depo_ ? uyeMetni(QString::fromUtf8(depo_->oku(kimlikDosyasi).veri)) : std::nullopt;
}

// What cannot be written does not leave an earlier person's in its place.
void VatandasIstemcisi::sakla(const QString& ad, const std::optional<QByteArray>& veri)
{
    if (depo_ && !(veri && depo_->yaz(ad, *veri)))
        depo_->sil(ad);
}

void VatandasIstemcisi::unut()
{
    asama_.reset();
    liste_.reset();
    sakla(cerezDosyasi, std::nullopt);
    sakla(kimlikDosyasi, std::nullopt);
}

UyapJSON VatandasIstemcisi::oturumNesnesi() const
{
    Nesne nesne{{u"status"_s, hamDeger(durum())}};
    if (asama_ && durum() == UyapOturumDurumu::baglaniyor)
        nesne.ayarla(u"asama"_s, *asama_);
    if (oturum_.bagli()) {
        nesne.ayarla(u"dosyaSayisi"_s, liste_->dosyalar.size());
        nesne.ayarla(u"sonGuncelleme"_s, liste_->sonGuncelleme);
    }
    if (const auto& hata = oturum_.sonHata())
        nesne.ayarla(u"hata"_s, hata->ileti);
    return nesne;
}

void VatandasIstemcisi::baslat()
{
    if (!depo_ || durum() != UyapOturumDurumu::bagliDegil)
        return;
    auto cerezler = cerezleriOku(depo_->oku(cerezDosyasi).veri);
    if (cerezler.empty())
        return;
    asama_ = u"OTURUM"_s;
    oturum_.girisBaslat(surdur(std::move(cerezler)), false);
}

Gorev<void> VatandasIstemcisi::surdur(std::vector<WebCerezi> cerezler)
{
    const PortalKanali kanal = co_await oturum_.gizliSayfaAc(std::move(cerezler));
    const auto kisi = kanal.girisSayfasinda() ? std::nullopt : co_await kanal.benKimim();
    co_await iptalNoktasi();
    if (!kisi) {
        sakla(cerezDosyasi, std::nullopt);
        throw UyapHatasi(oturumDustu, u"e-Devlet oturumunuzun süresi dolmuş; yeniden giriş yapın."_s);
    }
    co_await girisiTamamla(*kisi);
}

Gorev<void> VatandasIstemcisi::durdur()
{
    if (const auto kanal = oturum_.kanal(); oturum_.bagli()) {
        const auto cerezler = co_await kanal->cerezler();
        if (oturum_.bagli() && oturum_.kanal()->sayfa == kanal->sayfa)
            sakla(cerezDosyasi, cerezleriYaz(cerezler));
    }
    co_await oturum_.kapat(false);
}

void VatandasIstemcisi::pencereGirisiniBaslat()
{
    if (oturum_.pencereyeKatil())
        return;
    unut();
    oturum_.girisBaslat(pencereGirisi(), true);
}

Gorev<void> VatandasIstemcisi::pencereGirisi()
{
    co_await girisiTamamla(co_await oturum_.penceredeGir());
}

Gorev<void> VatandasIstemcisi::girisiTamamla(UyapJSON kisi)
{
    const PortalKanali kanal = *oturum_.kanal();
    asama_ = u"DOSYALAR"_s;
    const auto kimlik = uyeMetni(kisi[Uclar::tcKimlikNo]);
    sakla(kimlikDosyasi, kimlik ? std::optional(kimlik->toUtf8()) : std::nullopt);
    const auto cerezler = co_await kanal.cerezler();
    co_await iptalNoktasi();
    sakla(cerezDosyasi, cerezleriYaz(cerezler));

    // "Connected, 0 files" would be a false result.
    for (const qint64 araMs : {1'500, 3'000, 0}) {
        try {
            const UyapJSON yanit =
                kanal.jsonOku(co_await kanal.giristeGonder({Uclar::dosyalar}), dosyaListesi);
            co_await iptalNoktasi();
            co_return listeyiAl(yanit);
        } catch (const UyapHatasi&) {
            if (araMs == 0)
                throw;
        }
        co_await saat_.bekle(araMs);
    }
}

Gorev<void> VatandasIstemcisi::girisPenceresiAc()
{
    pencereGirisiniBaslat();
    co_await oturum_.pencereyiBekle();
}

Gorev<void> VatandasIstemcisi::baglan()
{
    pencereGirisiniBaslat();
    try {
        co_await oturum_.girisiBekle();
    } catch (const UyapHatasi& hata) {
        // Whoever closes the window knows it.
        if (hata.kod != u"GIRIS_IPTAL"_s)
            throw;
    }
}

Gorev<void> VatandasIstemcisi::kes()
{
    unut();
    return oturum_.kapat(true);
}

void VatandasIstemcisi::listeyiAl(const UyapJSON& yanit)
{
    liste_ = {satirlar(yanit[Uclar::dosyaListesi], Uclar::dosyaUyeleri),
              isoZamanYazIstanbul(saat_.simdiMs())};
}

UyapJSON VatandasIstemcisi::dosyalar() const
{
    if (!oturum_.bagli())
        throw oturumYok();
    return Nesne{{u"dosyalar"_s, liste_->dosyalar}, {u"sonGuncelleme"_s, liste_->sonGuncelleme}};
}

Gorev<UyapJSON> VatandasIstemcisi::yenile(PortalOturumu::Ayrildi ayrildi)
{
    listeyiAl(co_await oturum_.json({.yol = Uclar::dosyalar, .liste = dosyaListesi}, std::move(ayrildi)));
    co_return dosyalar();
}

Gorev<UyapJSON> VatandasIstemcisi::evraklar(QString dosyaId, PortalOturumu::Ayrildi ayrildi)
{
    const UyapJSON yanit = co_await oturum_.json(
        {.yol = Uclar::evraklar.arg(yolKimligi(dosyaId)), .liste = evrakListesi}, std::move(ayrildi));
    co_return Nesne{{u"evraklar"_s, satirlar(yanit[Uclar::evrakListesi], Uclar::evrakUyeleri)}};
}

Gorev<UyapJSON> VatandasIstemcisi::evrak(QString dosyaId, QString evrakId, PortalOturumu::Ayrildi ayrildi)
{
    const SayfaYaniti yanit = co_await oturum_.belge(
        Uclar::evrak.arg(yolKimligi(dosyaId), yolKimligi(evrakId)), std::move(ayrildi));
    const QString base64 = co_await arkaPlanda([veri = yanit.govde] { return base64Yaz(veri); });
    Nesne belge{{u"base64"_s, base64}, {u"mime"_s, yanit.icerikTuru()}};
    if (const QString ad = yerlesimAdi(yanit); !ad.isEmpty())
        belge.ayarla(u"ad"_s, ad);
    if (yarimOlabilir(yanit))
        belge.ayarla(u"yarimOlabilir"_s, true);
    co_return belge;
}

std::optional<VatandasIslemi> VatandasIstemcisi::islemBul(const YerelIstek& istek)
{
    const auto islem = hamdan<VatandasIslemi>(istek.yol);
    const bool okuma = islem == VatandasIslemi::oturum || islem == VatandasIslemi::dosyalar;
    return istek.yontem == (okuma ? u"GET"_s : u"POST"_s) ? islem : std::nullopt;
}

Gorev<UyapYaniti> VatandasIstemcisi::yanitla(VatandasIslemi islem, YerelIstek istek)
{
    try {
        co_return UyapYaniti{200, co_await calistir(islem, std::move(istek))};
    } catch (...) {
        co_return hataYaniti(UyapHatasi::hatadan(std::current_exception()));
    }
}

Gorev<UyapJSON> VatandasIstemcisi::calistir(VatandasIslemi islem, YerelIstek istek)
{
    const UyapJSON govde = istek.govde.value_or(UyapJSON());
    const auto kimlik = [&](QStringView ad) { return uyeMetni(govde[ad]).value_or(QString()); };
    switch (islem) {
    case VatandasIslemi::dosyalar:
        co_return dosyalar();
    case VatandasIslemi::yenile:
        co_return co_await yenile(istek.istemciAyrildi);
    case VatandasIslemi::evraklar:
        co_return co_await evraklar(kimlik(u"dosyaId"), istek.istemciAyrildi);
    case VatandasIslemi::evrak:
        co_return co_await evrak(kimlik(u"dosyaId"), kimlik(u"evrakId"), istek.istemciAyrildi);
    case VatandasIslemi::baglan:
        co_await girisPenceresiAc();
        break;
    case VatandasIslemi::cikis:
        co_await kes();
        break;
    case VatandasIslemi::oturum:
        break;
    }
    co_return oturumNesnesi();
}

} // namespace kovenar::uyap
