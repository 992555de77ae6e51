#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarAltyapi/YerelApi/UcTablosu.h"
#include "KovenarHizmetler/Baglayicilar/AvukatDosyaKaynakBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"
#include "KovenarHizmetler/Kurulum/UyapKurulumu.h"
#include "KovenarUyap/Avukat/UyapIslemleri/UyapUcu.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/PortalOrtami.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include <array>

using namespace kovenar;
using namespace kovenar::hizmet;
using deneme::dondur;
using deneme::hatasi;
using Ariza = deneme::SahtePortal::Ariza;

namespace {

struct HazirYanit final : UyapIstemciPortu
{
    YerelYanit yanit;
    Gorev<YerelYanit> isle(UyapIslemi, JSONDegeri, IstekBaglami) override { co_return yanit; }
};

} // namespace

TEST(UyapBaglayici, yerelApininHerUcunuSunar)
{
    int sayi = 0;
    for (const altyapi::Uc& uc : altyapi::UcTablosu::tum()) {
        if (!std::holds_alternative<UyapIslemi>(uc.hedef))
            continue;
        const QString oteki = uc.yontem == "GET"_L1 ? u"POST"_s : u"GET"_s;
        EXPECT_TRUE(uyap::UyapUclari::bul(uc.yontem, uc.yol)) << uc.yol.toStdString();
        EXPECT_FALSE(uyap::UyapUclari::bul(oteki, uc.yol));
        ++sayi;
    }
    EXPECT_EQ(sayi, int(enumSayisi<UyapIslemi>()));
}

TEST(UyapBaglayici, ekranaDosyalariVeEvrakiGetirir)
{
    deneme::PortalOrtami ortam;
    UyapAvukatBaglayicisi port(ortam.modul);
    AvukatDosyaKaynakBaglayicisi kaynak(port);
    Akis<BilesenOlayi> olaylar = port.durumAkisi();
    EXPECT_EQ(deneme::hazirOlan(olaylar)->durum, BaglantiDurumu::kapali);
    ortam.baglan();
    dondur();
    EXPECT_EQ(deneme::hazirOlan(olaylar),
              (BilesenOlayi{Bilesen::uyapAvukat, BaglantiDurumu::baglaniyor, {}, false}));

    const auto dosyalar = ortam.calistir(kaynak.dosyaAra(YargiTuru::hukuk, u"0920"_s, true, 1, 500)).dosyalar;
    ASSERT_EQ(dosyalar.size(), 1);
    EXPECT_EQ(dosyalar[0].dosyaNo, u"2025/412"_s);
    const auto evraklar = ortam.calistir(kaynak.evraklar(dosyalar[0]));
    ASSERT_EQ(evraklar.size(), 3);
    const auto ilk = std::find_if(evraklar.begin(), evraklar.end(),
                                  [](const AvukatEvraki& e) { return e.evrakId == "710001"_L1; });
    ASSERT_NE(ilk, evraklar.end());
    const auto belge = ortam.calistir(kaynak.evrakIndir(*ilk, dosyalar[0]));
    EXPECT_EQ(belge.dosyaAdi, u"Dava Dilekçesi 1"_s);
    EXPECT_EQ(belge.icerikTuru, u"application/octet-stream"_s);
    EXPECT_TRUE(belge.veri.startsWith("PK"));

    EXPECT_EQ(deneme::bekle(port.saglikAlanlari(false))[u"uyap"][u"status"], JSONDegeri(u"CONNECTED"_s));
    ortam.calistir(port.oturumuKapat());
    EXPECT_EQ(ortam.modul->avukat().durum(), UyapOturumDurumu::bagliDegil);
    EXPECT_EQ(deneme::bekle(port.isle(UyapIslemi::oturum, {}, kaynakBaglami(u"POST"_s, u"/uyap/session"_s))),
              (YerelYanit{404, JSONDegeri::oku(R"({"error":"Bilinmeyen uç."})")}));
}

TEST(UyapBaglayici, yanittakiHatayiEkranaHataOlarakVerir)
{
    const struct
    {
        YerelYanit yanit;
        KovenarHatasi hata;
    } ornekler[] = {
        {{200, JSONDegeri::oku(R"({"ok":true,"data":[],"uyapHata":{"kod":"KOTA","mesaj":"Sınır"}})")},
         {u"KOTA"_s, u"Sınır"_s, 502}},
        {{200, JSONDegeri::oku(R"({"uyapHata":{"kod":"DIGER","mesaj":"Eski","uyapKodu":"PRTL_GNL_10001"}})")},
         {u"OTURUM_DEGISTI"_s, u"Eski"_s, 502}},
        {{500, JSONDegeri::oku(R"({"ok":false,"expired":true,"uyapHata":{"mesaj":""}})")},
         {u"EXPIRED"_s, u"UYAP oturumu sona ermiş. Lütfen yeniden bağlanın."_s, 401}},
        {{409, JSONDegeri::oku(R"({"ok":false,"error":"Yok","code":"OTURUM_YOK","expired":"true"})")},
         {u"OTURUM_YOK"_s, u"Yok"_s, 409}},
        {{200, JSONDegeri::oku(R"({"ok":true,"data":{"errorCode":5}})")},
         {u"UYAP_HATA"_s, u"UYAP isteği kabul etmedi."_s, 502}},
    };
    HazirYanit port;
    AvukatDosyaKaynakBaglayicisi kaynak(port);
    for (const auto& o : ornekler) {
        port.yanit = o.yanit;
        EXPECT_EQ(hatasi(kaynak.evraklar({})), o.hata) << o.yanit.govde->veri().toStdString();
    }
    port.yanit = {200, JSONDegeri::oku(R"({"ok":true,"base64":"AA\n=="})")};
    EXPECT_EQ(hatasi(kaynak.evrakIndir({}, {})), yanitOkunamadi());
}

TEST(UyapBaglayici, cagiranGidinceGonderilmisYazmaKaybolmaz)
{
    const QString yol = u"/icra_tevzi_brd.ajx"_s;
    const JSONDegeri govde = JSONDegeri::oku(R"({"onay":true,"tevziForm":{"a":1}})");
    for (const bool iptalle : {false, true}) {
        deneme::PortalOrtami ortam;
        UyapAvukatBaglayicisi port(ortam.modul);
        ortam.baglan();
        // The first is on its way when its caller is cancelled or destroyed, the second still waits for its
        // turn.
        ortam.portal.arizala(yol, Ariza::yavas);
        std::array<GorevKapsami, 2> cagiranlar;
        for (GorevKapsami& cagiran : cagiranlar) {
            cagiran.baslat([](UyapIstemciPortu& p, JSONDegeri g) -> Gorev<void> {
                co_await p.isle(UyapIslemi::yazmaTevzi, g, kaynakBaglami(u"POST"_s, u"/uyap/yazma/tevzi"_s));
            }(port, govde));
            ASSERT_TRUE(dondur([&] { return ortam.portal.kacKez(yol) == 1; }));
            iptalle ? cagiran.iptalEt() : cagiran.birak();
        }
        ortam.saat.ilerlet(3'000);
        const auto kayitlar = [&] {
            return ortam.calistir(ortam.modul->durumOzeti(false))[u"uyap"][u"iletilemeyenYazma"].dizi();
        };
        ASSERT_TRUE(dondur([&] { return !kayitlar().isEmpty(); }));
        EXPECT_EQ(kayitlar().size(), 1);
        EXPECT_EQ(kayitlar()[0][u"sonuc"], JSONDegeri(u"yanıt alındı"_s));
        EXPECT_EQ(ortam.portal.kacKez(yol), 1);
    }
}

TEST(UyapBaglayici, cagiranGidinceImzadakiSoruKalkar)
{
    deneme::PortalOrtami ortam;
    ortam.belgeImza->sorar = true;
    UyapAvukatBaglayicisi port(ortam.modul);
    GorevKapsami cagiran;
    cagiran.baslat([](UyapIstemciPortu& p) -> Gorev<void> {
        co_await p.isle(UyapIslemi::evrakImzala, JSONDegeri::oku(R"({"icerikB64":"PGEvPg=="})"),
                        kaynakBaglami(u"POST"_s, u"/uyap/evrak/imzala"_s));
    }(port));
    ASSERT_TRUE(dondur([&] { return ortam.belgeImza->soruyor; }));
    cagiran.iptalEt();
    EXPECT_TRUE(dondur([&] { return !ortam.belgeImza->soruyor; }));
}

TEST(UyapKurulumu, tarifiMuhurluSaklarVePinKorumasiAltindaGirer)
{
    const QTemporaryDir klasor;
    altyapi::BellekKasasi kasa;
    deneme::PortalOrtami ortam;
    const auto kur = [&] {
        return UyapKurulumu::kur(klasor.path(), kasa, ortam.saat, ortam.http,
                                 std::make_shared<deneme::SahteWebOturumFabrikasi>(),
                                 {ortam.eimza, ortam.pinKoruma, ortam.belgeImza});
    };
    UyapAvukatBaglayicisi ilk(kur());
    deneme::bekle(ilk.isle(UyapIslemi::tarif, deneme::SahtePortalVerileri::tarif(),
                           kaynakBaglami(u"POST"_s, u"/uyap/tarif"_s)));
    QFile dosya(klasor.filePath(u"uyap/uyap-tarif.enc"_s));
    ASSERT_TRUE(dosya.open(QIODevice::ReadOnly));
    EXPECT_FALSE(dosya.readAll().contains("ajx"));

    const auto modul = kur();
    modul->baslat();
    EXPECT_TRUE(deneme::dondur([&] { return modul->avukat().tarif().yuklu; }));

    // The guard has to see a KovenarHatasi.
    std::optional<QString> koruma;
    const auto pinIle = [&](uyap::PinKorumaPortu::Islem islem) -> Gorev<void> {
        return [](auto is, std::optional<QString>& gorulen) -> Gorev<void> {
            try {
                co_await is(KartPini::elle(u"000000"_s));
            } catch (const KovenarHatasi& h) {
                gorulen = h.kod;
                throw;
            }
        }(std::move(islem), koruma);
    };
    EXPECT_EQ(hatasi(UyapKurulumu::baglan(modul, pinIle)).kod, u"SIGN_FAIL"_s);
    EXPECT_EQ(koruma, u"SIGN_FAIL"_s);

    const int once = ortam.eimza->imzaSayisi;
    for (const bool programBiter : {false, true}) {
        const auto kesince = [&](uyap::PinKorumaPortu::Islem islem) -> Gorev<void> {
            return [](auto m, auto is, bool biter) -> Gorev<void> {
                if (biter)
                    co_await m->avukat().durdur();
                else
                    co_await m->avukat().kes();
                co_await is(KartPini::elle(u"123456"_s));
            }(modul, std::move(islem), programBiter);
        };
        EXPECT_EQ(hatasi(UyapKurulumu::baglan(modul, kesince)).kod, u"GIRIS_IPTAL"_s);
    }
    EXPECT_EQ(ortam.eimza->imzaSayisi, once) << "it was called off while the PIN was asked for";
}
