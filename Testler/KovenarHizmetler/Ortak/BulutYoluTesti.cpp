/*
 * Sends requests from a colleague's computer through a trial server and its relay to a station,
 * and follows the answers back. A call first gets a token from the server, then goes through the
 * client's cloud carrier to the server, over the relay to the handler set here, and into the
 * station. Rights are changed through the two signed-in accounts, and the server can be told to
 * break the path at a chosen point. The relay has to be connected before a call can arrive, which
 * the fixture sees to at the end of its constructor.
 */
#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "KovenarAltyapi/Gunluk/SessizGunluk.h"
#include "KovenarAltyapi/Istemciler/BaglantiIstemcisi.h"
#include "KovenarAltyapi/Rele/ReleIstemcisi.h"
#include "Testler/Ciftler/Buro.h"
#include "Testler/Ciftler/SunucuOrtami.h"

using namespace kovenar;
using namespace kovenar::altyapi;
using namespace kovenar::deneme;

namespace {

// One computer signed in to the given account. The constructor sets the server's address and the
// token in the inherited environment, so that baglanti can be used at once; saat stands before
// baglanti because it is passed to it.
struct Bilgisayar : SunucuOrtami
{
    Bilgisayar(const QString& kok, const DenemeHesabi& hesap)
    {
        sunucuKoku(kok);
        girisYapilmis(hesap.belirtec);
    }
    SistemSaati saat;
    BaglantiIstemcisi baglanti{ag, kasa, saat};
};

// From a colleague's computer through the trial server and its relay socket to the station.
class BulutYolu : public Buro
{
protected:
    // Opens the station with the owner's token, then points the client at it by the station's id
    // instead of a network address, and plugs in both ends of the cloud path.
    BulutYolu()
    {
        bekle(ac({{u"belirtec"_s, bekle(sahip.baglanti.ortakBelirtec(std::nullopt)).belirtec}}));
        uzaktaki.ayarla(eslesmis(u"uzak"_s, u"bulut:"_s + ayar().id));
        uzaktaki.bulutTasiyiciAyarla(std::bind_front(&BulutYolu::sunucudan, this));
        ortak.isleyiciAyarla(std::bind_front(&BulutYolu::istasyona, this));
        // Comes last: requests may arrive as soon as the relay is connected, and the handler must
        // be set by then.
        releyiBagla();
    }

    // The client's half of the path. The parameters are taken by value because a coroutine
    // outlives the caller's temporaries. The time the client allows is ignored and a fixed 30
    // passed on.
    Gorev<HttpYanit> sunucudan(QString id, QString yol, std::optional<QByteArray> govde,
                               std::chrono::milliseconds)
    {
        const auto [durum, yanit] = co_await ece.baglanti.ortakUzak(id, yol, govde, 30);
        co_return HttpYanit{durum, yanit};
    }
    // The station's half. A request without a body is passed on as a JSON null, so bulutIstegi
    // gets bytes either way.
    Gorev<YerelYanit> istasyona(QString yol, std::optional<JSONDegeri> govde)
    {
        const OrtakAgYaniti yanit = co_await istasyon.bulutIstegi(yol, govde.value_or(nullptr).veri());
        co_return YerelYanit{yanit.durum, yanit.govde.jsonDegeri()};
    }
    void releyiBagla()
    {
        // Stopping first makes this work after a break as well as at the start. Both ends must
        // report the connection, since one of them may know of it before the other.
        rele.durdur();
        rele.baslat();
        ASSERT_TRUE(dondur(
            [this] { return sunucu.rele().bagli(avukat.id) && rele.durum().durum == ReleDurumu::bagli; },
            30'000));
    }
    // Grants all that the first test grants step by step. The order counts: the colleague can
    // accept only a right that has been offered.
    void herSeyiAc()
    {
        bekle(sahip.baglanti.ortakYetkiEkle(meslektas.eposta, true, true));
        bekle(ece.baglanti.ortakYetkiKabul(avukat.id));
        bekle(sahip.baglanti.ortakYetkiUzak(meslektas.id, true, true, true));
        bekle(sahip.baglanti.ortakIstasyonBulut(ayar().id, ayar().ad, true));
    }
    Gorev<OrtakTasimaSonucu> yolla(QString yol)
    {
        // The token is asked for at each call, so a right withdrawn at the server already shows
        // here, as an error before anything is sent to the station.
        const OrtakBelirteci yetki = co_await ece.baglanti.ortakBelirtec(avukat.id);
        co_return co_await uzaktaki.cagir(yol, u"POST"_s, {}, yetki.belirtec);
    }

    // The accounts and both computers are made from the server, so it comes first. The relay
    // client refers to the members above it and, standing last, is destroyed before them.
    DenemeSunucusu sunucu;
    const DenemeHesabi avukat = sunucu.hesaplar().avukat();
    const DenemeHesabi meslektas = sunucu.hesaplar().meslektas();
    Bilgisayar sahip{sunucu.kok(), avukat};
    Bilgisayar ece{sunucu.kok(), meslektas};
    SessizGunluk gunluk;
    ReleIstekIsleyicisi isleyici{saat, 90'000, {}};
    ReleOrtakIsleyicisi ortak;
    ReleIstemcisi rele{sahip.ayarlar, sahip.kimlik, isleyici, ortak, [this] { return avukat.belirtec; },
                       saat,          gunluk};
};

} // namespace

TEST_F(BulutYolu, MeslektasYalnizVerilenVeKabulEttigiHaklariKullanir)
{
    // Each step removes one obstacle and the next one shows: no right, a right not yet accepted, a
    // station not open to the cloud, no right to work from afar. The first two come as errors from
    // the call, the others as answers with a status.
    EXPECT_EQ(hatasi(yolla(sorguYolu)).kod, u"ORTAK_YETKI_YOK"_s);
    bekle(sahip.baglanti.ortakYetkiEkle(meslektas.eposta, true, false));
    EXPECT_EQ(hatasi(yolla(sorguYolu)).kod, u"ORTAK_YETKI_ONAY_BEKLIYOR"_s);
    EXPECT_EQ(bekle(ece.baglanti.ortakBekleyenYetkiSayisi()), 1);
    bekle(ece.baglanti.ortakYetkiKabul(bekle(ece.baglanti.ortakBanaVerilen()).yetkiler.value(0).sahipId));
    EXPECT_EQ(ozet(bekle(yolla(sorguYolu))), u"404 ORTAK_BULUT_YOK"_s);
    bekle(sahip.baglanti.ortakIstasyonBulut(ayar().id, ayar().ad, true));
    EXPECT_EQ(ozet(bekle(yolla(sorguYolu))), u"403 ORTAK_UZAK_YETKI"_s);
    // With the second flag false, the query passes below while signing is still refused with 403,
    // until ortakYetkiVer grants both rights.
    bekle(
        sahip.baglanti.ortakYetkiUzak(bekle(sahip.baglanti.ortakYetkiler()).value(0).id, true, false, true));

    const QString kod = metinYaDaBos(istasyon.eslesmeKoduUret()[u"kod"]);
    EXPECT_EQ(bekle(uzaktaki.eslestir(u"bulut:"_s + ayar().id, kod, u"Ev"_s)).ayar.sahipAd, avukat.ad);
    EXPECT_EQ(ayar().cihazlar.last().adres, u"bulut"_s);
    EXPECT_EQ(ozet(bekle(yolla(sorguYolu))), u"200"_s);
    EXPECT_EQ(ozet(bekle(yolla(imzaYolu))), u"403 ORTAK_YETKI"_s);
    bekle(sahip.baglanti.ortakYetkiVer(meslektas.id, true, true));
    EXPECT_EQ(ozet(bekle(yolla(imzaYolu))), u"200"_s);
    bekle(ece.baglanti.ortakYetkiBirak(avukat.id));
    EXPECT_EQ(hatasi(yolla(sorguYolu)).kod, u"ORTAK_YETKI_YOK"_s);
    // Two calls got through, the query and the signature answered with 200; none of the refused
    // ones reached the application.
    EXPECT_EQ(uygulama.cagrilar.size(), 2);
}

TEST_F(BulutYolu, HerAdimdaKesilenGonderimEnCokBirKezYapilir)
{
    using Ariza = OrtakImzaSunucusu::Ariza;
    herSeyiAc();
    // Broken before the request reaches the station: the answer is definite and nothing has been
    // done, so the filing may be repeated.
    sunucu.ortakImza().ariza = Ariza::gitmeden;
    EXPECT_EQ(ozet(bekle(yolla(gonderimYolu))), u"503 ORTAK_ISTASYON_CEVRIMDISI"_s);
    EXPECT_EQ(uygulama.bitenler, 0);
    // The station was reported offline, so the relay is connected anew before the next faults.
    releyiBagla();

    for (const Ariza ariza : {Ariza::yanitKaybi, Ariza::vekilSayfasi}) {
        sunucu.ortakImza().ariza = ariza;
        EXPECT_EQ(hatasi(yolla(gonderimYolu)).kod, u"BELIRSIZ"_s);
        // The work was done although its answer was lost, which is why the caller is told BELIRSIZ
        // and must not simply repeat it. The exchange sets the count back to 0 for the next round.
        EXPECT_EQ(std::exchange(uygulama.bitenler, 0), 1);
    }

    // The socket goes while one signature is made and another waits.
    uygulama.tut = true;
    SurenCagri biri(yolla(imzaYolu));
    SurenCagri oteki(yolla(imzaYolu));
    ASSERT_TRUE(siradaOlsun(2));
    // Both callers get an error. The waiting job leaves the line, 2 becoming 1, but the one
    // already at the application can't be called back and is finished when it is let go, so
    // exactly one signature is made.
    sunucu.rele().kopar(avukat.id);
    EXPECT_THROW(biri.al(), KovenarHatasi);
    EXPECT_THROW(oteki.al(), KovenarHatasi);
    ASSERT_TRUE(siradaOlsun(1));
    uygulama.birak();
    EXPECT_TRUE(siradaOlsun(0));
    EXPECT_EQ(uygulama.bitenler, 1);
}
