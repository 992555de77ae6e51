/*
 * Runs the client against a station set up by the shared fixture and checks how pairing, calls and
 * status polls end when the network, the clock or the answers misbehave. Answers are bent through
 * the hook yolda, which runs after the station has handled the request, so a broken answer still
 * stands for work that was done. The recurring question is whether a failed call may be reported
 * as not sent or has to be called uncertain.
 */
#include "KovenarImza/Istemci/IstemciEslesmesi.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "Testler/Ciftler/Buro.h"

using namespace kovenar;
using namespace kovenar::deneme;
using namespace std::chrono_literals;

namespace {

class Istemci : public Buro
{
protected:
    // How a call ends for its caller, as an answer or as an error.
    static QString sonu(Gorev<OrtakTasimaSonucu> gorev)
    {
        // An error becomes its code and the keys of its details, as in "BELIRSIZ belirsiz".
        // trimmed() drops the blank that is left when there are no details.
        try {
            return ozet(bekle(std::move(gorev)));
        } catch (const KovenarHatasi& hata) {
            return (hata.kod + u' ' + hata.ayrinti.keys().join(u' ')).trimmed();
        }
    }
};

} // namespace

TEST(IstemciAdresi, YazilaniSaklananBicimeCevirir)
{
    // Outer blanks, scheme and path go, a missing port becomes 7711, and the cloud prefix is
    // lower-cased while the code after it keeps its case.
    const std::pair<const char*, const char*> gecerliler[] = {{" 192.168.1.20 ", "192.168.1.20:7711"},
                                                              {"https://ofis:77/ortak/merhaba", "ofis:77"},
                                                              {" Bulut: abC-1234 ", "bulut:abC-1234"}};
    for (const auto& [yazilan, saklanan] : gecerliler)
        EXPECT_EQ(IstemciEslesmesi::adresDogrula(QString::fromLatin1(yazilan)), QLatin1StringView(saklanan));
    for (const char* yazilan : {"", "HTTP://ofis", "ofis:7", "ofis:", "a@ofis", "ofis:8080?x=1",
                                "[fe80::1]:7711", "bulut:abc", "bulut:abcd_1234", "\nbulut:abcd1234"})
        EXPECT_THROW(IstemciEslesmesi::adresDogrula(QString::fromLatin1(yazilan)), KovenarHatasi) << yazilan;
}

TEST_F(Istemci, KoduBilmeyenIstasyonlaEslesmez)
{
    const auto eski = istemci.ayar();
    const QString kod = metinYaDaBos(istasyon.eslesmeKoduUret()[u"kod"]);
    EXPECT_EQ(hatasi(istemci.eslestir(istasyonAdresi, kod.chopped(1), {})).kod, u"ORTAK_KOD_HATALI"_s);
    EXPECT_TRUE(yollar.isEmpty());
    EXPECT_EQ(hatasi(istemci.eslestir(u"10.0.0.1"_s, kod, {})).kod, u"ORTAK_ULASILAMADI"_s);
    // The proof is swapped for 32 other bytes, so only its value, not its form, can give the false
    // station away.
    yolda = [](const QString&, HttpYanit& yanit) {
        yanit.govde =
            JSONDegeri::oku(yanit.govde).birlestir({{u"kanit"_s, base64Yaz(QByteArray(32, 'x'))}}).veri();
    };
    EXPECT_EQ(hatasi(istemci.eslestir(istasyonAdresi, kod, {})).kod, u"ORTAK_ISTASYON_SAHTE"_s);
    EXPECT_EQ(istemci.ayar(), eski);
}

TEST_F(Istemci, PinZarfaBileGirmez)
{
    struct Dinleyen : HttpTasiyici
    {
        Gorev<HttpYanit> gonder(GidenIstek istek, std::chrono::milliseconds) override
        {
            govde = *istek.govde;
            co_return HttpYanit{};
        }
        QByteArray govde;
    } dinleyen;
    // The constant random source makes the sealed text predictable: 16 bytes of 1 give the id of
    // 32 hex digits expected below.
    OrtakIstemci pinli(istemci.ayar(), dinleyen, nullptr, saat,
                       [](qsizetype adet) { return QByteArray(adet, '\1'); });
    bekle(pinli.cagir(sorguYolu, u"POST"_s, json(R"({"pin":"987654","a":1})"), u"b"_s, true));
    EXPECT_EQ(OrtakIleti::govdeCoz(dinleyen.govde).ac(*base64Coz(pinli.ayar()->anahtar), u"istek|yakin"_s),
              R"({"id":"01010101010101010101010101010101","zaman":1760000000000,"yol":"/uyap/dosya/ara",)"
              R"("method":"POST","govde":{"a":1},"belirtec":"b","arkaPlan":true})");
}

TEST_F(Istemci, SinifinaGoreBekler)
{
    cagir(OrtakYollar::sira);
    cagir(sorguYolu, R"({"zamanAsimiMs":0})");
    cagir(imzaYolu);
    cagir(OrtakYollar::uyapGirisImzasi);
    cagir(gonderimYolu, R"({"zamanAsimiMs":5000})");
    cagir(sorguYolu, R"({"zamanAsimiMs":1e30})");
    bekle(cagri(uzaktaki, imzaYolu));
    // One limit per call, in the order above. Asking for 0 ends as 315 s, 5000 ms as 30 s, and
    // 1e30 is held at 600 s instead of overflowing. The same signing path gets 555 s at one client
    // and 125 s at the remote one.
    EXPECT_EQ(sinirlar, (QList<std::chrono::milliseconds>{12s, 315s, 555s, 555s, 30s, 600s, 125s}));
}

TEST_F(Istemci, YanitiOkunamayanGonderimBelirsizdirVeTekrarlanmaz)
{
    const auto yerine = [](int durum, const char* govde) {
        return [=](HttpYanit& y) { y = {durum, govde}; };
    };
    // A genuine sealed answer is kept here and replayed as the last sample. It belongs to another
    // request, so it must not open as the answer to a new one.
    QByteArray onceki;
    yolda = [&](const QString&, HttpYanit& y) { onceki = y.govde; };
    cagir(gonderimYolu);
    // Each text is what a mere query reports for that answer. A submission or a signature ends as
    // BELIRSIZ instead, because the work may have been done.
    const std::pair<std::function<void(HttpYanit&)>, const char*> ornekler[] = {
        {[](HttpYanit&) { throw HttpHatasi(HttpHatasi::Tur::yanitYok); }, "ORTAK_KOPTU"},
        {[](HttpYanit&) { throw HttpHatasi(HttpHatasi::Tur::zamanAsimi); }, "ORTAK_KOPTU"},
        {yerine(504, "<html>Gateway Time-out</html>"), "504 ORTAK_HATA"},
        {yerine(504, R"({"message":"timeout"})"), "504"},
        {yerine(200, R"({"ok":true})"), "502"},
        {yerine(409, R"({"ok":false,"code":"ORTAK_TEKRAR"})"), "409 ORTAK_TEKRAR"},
        {yerine(500, R"({"ok":false,"code":"ORTAK_HATA"})"), "500 ORTAK_HATA"},
        {yerine(403, R"({"ok":false,"code":"UC_YOK"})"), "403 UC_YOK"},
        {[](HttpYanit& y) { y.govde.chop(5); }, "502 ORTAK_HATA"},
        {[&](HttpYanit& y) { y.govde = onceki; }, "ORTAK_ESLESME_GECERSIZ"},
    };
    for (const auto& ornek : ornekler) {
        yolda = [&](const QString&, HttpYanit& yanit) { ornek.first(yanit); };
        for (OrtakIstemci* kim : {&istemci, &uzaktaki}) {
            uygulama.cagrilar.clear();
            EXPECT_EQ(sonu(cagri(*kim, gonderimYolu)), u"BELIRSIZ belirsiz"_s) << ornek.second;
            EXPECT_EQ(sonu(cagri(*kim, imzaYolu)), u"BELIRSIZ belirsiz"_s) << ornek.second;
            EXPECT_EQ(sonu(cagri(*kim, sorguYolu)), QLatin1StringView(ornek.second));
            // Three calls reached the application, one for each path, so the broken answer led to
            // no second run.
            EXPECT_EQ(uygulama.cagrilar.size(), 3) << ornek.second;
        }
    }
    // The relay says so of an answer, when the work is done.
    yolda = [&](const QString&, HttpYanit& y) { y = {413, R"({"ok":false,"code":"ORTAK_BUYUK"})"}; };
    EXPECT_EQ(sonu(cagri(uzaktaki, imzaYolu)), u"BELIRSIZ belirsiz"_s);
    EXPECT_EQ(sonu(cagri(istemci, imzaYolu)), u"413 ORTAK_BUYUK"_s);

    // A neighbour on the office network hands the call on, and answers that it was not sent.
    for (const auto& sahte : {yerine(503, R"({"ok":false,"code":"ORTAK_KAPALI","gonderilmedi":true})"),
                              yerine(404, R"({"ok":false,"code":"ORTAK_YOL"})")}) {
        // The claim of not being sent arrives outside any sealed envelope, so it cannot turn the
        // uncertain end into a definite one.
        yolda = [&](const QString&, HttpYanit& y) { sahte(y); };
        EXPECT_EQ(sonu(cagri(istemci, gonderimYolu)), u"BELIRSIZ belirsiz"_s);
    }
    yolda = [](const QString&, HttpYanit&) { throw HttpHatasi(HttpHatasi::Tur::yanitYok); };
    const QString malvarligi = u"/uyap/malvarligi/sorgula"_s;
    EXPECT_EQ(sonu(cagri(istemci, malvarligi, R"({"tip":"takbis"})")), u"BELIRSIZ belirsiz"_s);
    // tip in the body decides, not the path alone: a lost answer is uncertain for takbis but a
    // plain error for mernis.
    EXPECT_EQ(sonu(cagri(istemci, malvarligi, R"({"tip":"mernis"})")), u"ORTAK_KOPTU"_s);
    // What is posted only reads where the recipe says so.
    istemci.uyapOkumaYolu = [](const QString& yol) { return yol == "/liste.ajx"_L1; };
    const auto gecit = [&](const char* govde) { return sonu(cagri(istemci, u"/uyap/fetch"_s, govde)); };
    EXPECT_EQ(gecit(R"({"path":"/evrakSil.ajx","method":"POST"})"), u"BELIRSIZ belirsiz"_s);
    EXPECT_EQ(gecit(R"({"path":"/liste.ajx","method":"POST"})"), u"ORTAK_KOPTU"_s);
    EXPECT_EQ(gecit(R"({"path":"/evrakSil.ajx"})"), u"ORTAK_KOPTU"_s);
}

TEST_F(Istemci, SaatiniBirKezDuzeltirAmaSahteBirSaatRettiGonderimiIkilemez)
{
    istemciSaati.ilerlet(-3'600'000);
    OrtakIstemci geriKalan(istemci.ayar(), *this, nullptr, istemciSaati);
    EXPECT_EQ(sonu(cagri(geriKalan, gonderimYolu)), u"200"_s);
    EXPECT_EQ(sonu(cagri(geriKalan, sorguYolu)), u"200"_s);
    // The client is an hour behind, so its first request is refused; merhaba gives it the right
    // time and the second try passes. The later query goes out once, as the correction is kept.
    EXPECT_EQ(yollar, (QStringList{OrtakYollar::istek, OrtakYollar::merhaba, OrtakYollar::istek,
                                   OrtakYollar::istek}));

    uygulama.cagrilar.clear();
    yolda = [](const QString& yol, HttpYanit& yanit) {
        // Only a successful answer is replaced, so the station has already done the work when the
        // client is told its clock is wrong.
        if (yol == OrtakYollar::istek && yanit.durum == 200)
            yanit = {409, R"({"ok":false,"code":"ORTAK_SAAT"})"};
    };
    EXPECT_EQ(sonu(cagri(istemci, gonderimYolu)), u"BELIRSIZ belirsiz"_s);
    EXPECT_EQ(uygulama.cagrilar.size(), 1);

    yolda = [this](const QString&, HttpYanit& yanit) {
        yanit = {409, R"({"ok":false,"code":"ORTAK_SAAT"})"};
        // With the listener gone after this answer, any further try finds nobody. That must not
        // end as gonderilmedi, since the first request did arrive.
        dinlenenAdres.clear();
    };
    EXPECT_EQ(sonu(cagri(istemci, gonderimYolu)), u"BELIRSIZ belirsiz"_s);
}

TEST_F(Istemci, TasinanIstasyonuArarBulamazsaGonderilmediDer)
{
    dinlenenAdres = u"192.168.1.77:7711"_s;
    EXPECT_EQ(sonu(cagri(istemci, gonderimYolu)), u"ORTAK_ULASILAMADI gonderilmedi"_s);
    kesif.bulunan = u"192.168.1.66:7711"_s;
    EXPECT_EQ(sonu(cagri(istemci, gonderimYolu)), u"ORTAK_ULASILAMADI gonderilmedi"_s);

    kesif.bulunan = dinlenenAdres;
    SurenCagri biri(cagri(istemci, gonderimYolu));
    SurenCagri oteki(cagri(istemci, gonderimYolu));
    EXPECT_EQ(ozet(biri.al()) + ozet(oteki.al()), u"200200"_s);
    EXPECT_EQ(istemci.ayar()->adres, dinlenenAdres);

    // std::exchange hands the old address to another station, so the stored address leads to the
    // wrong one. The client has to notice this and search again.
    baskaIstasyon = std::exchange(dinlenenAdres, u"192.168.1.78:7711"_s);
    kesif.bulunan = dinlenenAdres;
    EXPECT_EQ(sonu(cagri(istemci, gonderimYolu)), u"200"_s);

    uzaktaki.bulutTasiyiciAyarla({});
    EXPECT_EQ(sonu(cagri(uzaktaki, gonderimYolu)), u"ORTAK_ULASILAMADI gonderilmedi"_s);
    EXPECT_EQ(uygulama.cagrilar.size(), 3);
}

TEST_F(Istemci, EskiEslesmeninIstegiYeniEslesmeyleGitmezAdresiniDegistirmez)
{
    // It is paired anew while the request is being sealed.
    OrtakIstemci yenilenen(istemci.ayar(), *this, nullptr, saat, [&](qsizetype adet) {
        // Bytes of the nonce's length are asked for when the request is sealed, which is the
        // moment to swap the pairing.
        if (adet == aesGcmNonce)
            yenilenen.ayarla(eslesmis(u"ikinci"_s, istasyonAdresi));
        return rastgeleBaytlar(adet);
    });
    EXPECT_EQ(sonu(cagri(yenilenen, gonderimYolu)), u"ORTAK_ULASILAMADI gonderilmedi"_s);
    EXPECT_EQ(yollar, QStringList());

    dinlenenAdres.clear();
    kesif.bulunan = u"192.168.1.66:7711"_s;
    // The pairing is swapped while the client searches. An address found for the old pairing must
    // not be written into the new one.
    kesif.aranirken = [&] { istemci.ayarla(eslesmis(u"ucuncu"_s, istasyonAdresi)); };
    EXPECT_EQ(sonu(cagri(istemci, gonderimYolu)), u"ORTAK_ULASILAMADI gonderilmedi"_s);
    EXPECT_EQ(istemci.ayar()->adres, istasyonAdresi);
}

TEST_F(Istemci, UzakDurumuPaylasirVeAyrilincaUnutur)
{
    using Yoklama = Suren<std::optional<OrtakIstemci::UzakDurum>>;
    // Both polls share one request, so cancelling the first must leave it running for the second.
    Yoklama biri(istemci.uzakDurumGetir(4s));
    Yoklama oteki(istemci.uzakDurumGetir(4s));
    biri.iptalEt();
    EXPECT_EQ((*oteki.al()->veri)[u"istasyonAd"], u"Kartlı PC"_s);
    // At 3999 ms the answer is still younger than the 4 s allowed, so it is reused and the count
    // stays at one.
    saat.ilerlet(3'999);
    bekle(istemci.uzakDurumGetir(4s));
    EXPECT_EQ(yollar.size(), 1);

    istasyon.cihazKaldir(u"yakin"_s);
    cagir(sorguYolu);
    // An ordinary call also updates the shared status: its refusal replaces the data kept until
    // then.
    EXPECT_EQ(istemci.sonUzakDurum(), (OrtakIstemci::UzakDurum{.hata = u"ORTAK_ESLESME_GECERSIZ"_s}));

    // The answer of a poll that was under way belongs to the station that was left.
    yolda = [&](const QString&, HttpYanit&) { uzaktaki.ayril(); };
    EXPECT_FALSE(bekle(uzaktaki.uzakDurumGetir(4s)));
    EXPECT_FALSE(uzaktaki.sonUzakDurum());
    EXPECT_EQ(sonu(cagri(uzaktaki, sorguYolu)), u"ORTAK_KAPALI"_s);
}
