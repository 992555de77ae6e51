// What a proxy, a network's log-in page or a failing gateway answers in the server's place.
#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarAltyapi/Istemciler/BaglantiIstemcisi.h"
#include "KovenarAltyapi/Istemciler/BulutIstemcisi.h"
#include "KovenarAltyapi/Istemciler/GirisIstemcisi.h"
#include "KovenarAltyapi/Istemciler/HesapIstemcisi.h"
#include "KovenarAltyapi/Istemciler/KaynakIstemcisi.h"
#include "KovenarAltyapi/Istemciler/PanelIstemcisi.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/InatciKasa.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;

namespace {

// Each of these arrives with status 200 as well, so the body alone has to give it away: a page, a
// refusal with ok false, two gateway errors in JSON and a JSON text cut off halfway.
const char* const yanlislar[] = {
    "<html>Ağa giriş yapın</html>",
    R"({"ok":false,"hata":"Bakım"})",
    R"({"status":500,"message":"Internal Server Error"})",
    R"({"timestamp":1,"error":"Bad Gateway","path":"/"})",
    R"({"merciler":[{"anahtar":"yarg)",
};

template <class T>
Gorev<void> sonucsuz(Gorev<T> gorev)
{
    co_await std::move(gorev);
}

// Gives every request the same answer, or none.
class YanlisYanitTesti : public testing::Test, protected HTTPIstemciPortu, protected AyarlarPortu
{
protected:
    // Without a token the panel's calls end in HESAP_YOK before they reach gonder, so one is
    // stored first.
    YanlisYanitTesti() { kasa.metinYaz(u"gizli"_s, KasaHesabi::cihazBelirteci); }
    Gorev<GelenYanit> gonder(GidenIstek) override
    {
        // Zero stands for no answer at all: the request got as far as this port, then the
        // connection broke.
        if (durum == 0)
            throw TasimaHatasi(TasimaHatasi::Tur::baglantiKoptu, true);
        co_return GelenYanit{durum, {}, govde, {}, {}};
    }
    Ayarlar oku() const override { return ayarlar; }
    void guncelle(const std::function<void(Ayarlar&)>&) override {}

    using Islemler = QList<std::pair<const char*, std::function<Gorev<void>()>>>;
    // Reads that may truthfully find nothing: an empty body or {} is accepted as an empty or
    // default result, but null, a number or a string is not.
    Islemler listeler()
    {
        return {
            {"merciler", [&] { return sonucsuz(kaynak.merciler()); }},
            {"içtihat", [&] { return sonucsuz(kaynak.ictihatAra({})); }},
            {"geçmiş", [&] { return sonucsuz(kaynak.aramaGecmisi()); }},
            {"benzer", [&] { return sonucsuz(kaynak.benzerKararlar(u"1"_s)); }},
            {"kanunlar", [&] { return sonucsuz(kaynak.kanunlar()); }},
            {"madde ara", [&] { return sonucsuz(kaynak.maddeAra(u"a"_s, {}, 5)); }},
            {"bağlantı durumu", [&] { return sonucsuz(baglanti.durum()); }},
            {"anahtarlar", [&] { return sonucsuz(baglanti.apiAnahtarlari()); }},
            {"uygulamalar", [&] { return sonucsuz(baglanti.bagliUygulamalar()); }},
            {"maske", [&] { return sonucsuz(baglanti.tcknMaskesi()); }},
            {"cihazlar", [&] { return sonucsuz(baglanti.cihazlar()); }},
            {"yetkiler", [&] { return sonucsuz(baglanti.ortakYetkiler()); }},
            {"bana verilen", [&] { return sonucsuz(baglanti.ortakBanaVerilen()); }},
            {"bekleyen yetki", [&] { return sonucsuz(baglanti.ortakBekleyenYetkiSayisi()); }},
        };
    }
    // Reads that must bring something back: unlike the lists, these refuse an empty body and {}
    // too.
    Islemler kayitlar()
    {
        return {
            {"karar", [&] { return sonucsuz(kaynak.karar(u"1"_s)); }},
            {"kanun", [&] { return sonucsuz(kaynak.kanun(u"1"_s)); }},
            {"madde", [&] { return sonucsuz(kaynak.madde(u"1"_s)); }},
            {"belirteç", [&] { return sonucsuz(baglanti.ortakBelirtec({})); }},
            {"tebligatlar", [&] { return sonucsuz(panel.tebligat.kayitlilariListele(5)); }},
            {"eşitleme", [&] { return sonucsuz(panel.esitleme.durumAl()); }},
            {"takvimler", [&] { return sonucsuz(panel.takvim.takvimleriListele()); }},
            {"etkinlikler", [&] { return sonucsuz(panel.takvim.etkinlikleriListele(0, 1, true)); }},
            {"etkinlik ara", [&] { return sonucsuz(panel.takvim.ara(u"a"_s)); }},
            {"etkinlik", [&] { return sonucsuz(panel.takvim.etkinlikAl(u"e"_s)); }},
            {"abonelik", [&] { return sonucsuz(panel.takvim.abonelikAl()); }},
            {"taslaklar", [&] { return sonucsuz(panel.taslak.taslaklariListele(5)); }},
            {"taslak", [&] { return sonucsuz(panel.taslak.taslakAl(u"t"_s)); }},
            {"ek", [&] { return sonucsuz(panel.taslak.ekAl(u"t"_s, 1)); }},
            {"hesap özeti", [&] { return sonucsuz(panel.hesap.hesapOzetiAl()); }},
            {"tercihler", [&] { return sonucsuz(panel.hesap.tercihleriAl()); }},
            {"sosyal", [&] { return sonucsuz(panel.hesap.sosyalBaglantilariAl()); }},
            {"ben", [&] { return sonucsuz(hesap.ben()); }},
            {"web girişi", [&] { return sonucsuz(hesap.webGirisKodu()); }},
            {"izin isteği", [&] { return sonucsuz(hesap.mcpOnayIstegi(u"i"_s)); }},
            {"giriş", [&] { return sonucsuz(giris.epostaIleGiris(u"a"_s, u"b"_s)); }},
        };
    }
    // Without a result: nearly any success is an answer to these.
    Islemler yazmalar()
    {
        // tcknMaskesiKaydet has a result and still counts as a write here: a bare OK is enough for
        // it.
        return {
            {"anahtar sil", [&] { return baglanti.apiAnahtariSil(u"1"_s); }},
            {"uygulama sil", [&] { return baglanti.bagliUygulamaSil(u"1"_s); }},
            {"maske kaydet", [&] { return sonucsuz(baglanti.tcknMaskesiKaydet(true)); }},
            {"cihaz sil", [&] { return baglanti.cihazSil(u"1"_s); }},
            {"yetki ekle", [&] { return baglanti.ortakYetkiEkle(u"a"_s, true, true); }},
            {"yetki bırak", [&] { return baglanti.ortakYetkiBirak(u"a"_s); }},
            {"eşitleme ayarı", [&] { return panel.esitleme.ayarla(true); }},
            {"takvim sil", [&] { return panel.takvim.takvimSil(u"t"_s); }},
            {"etkinlik sil", [&] { return panel.takvim.etkinlikSil(u"e"_s, {}, {}); }},
            {"taslak sil", [&] { return panel.taslak.sil(u"t"_s); }},
            {"hesap sil", [&] { return panel.hesap.hesabiSil(u"s"_s, u"SİL"_s); }},
            {"şifre", [&] { return panel.hesap.sifreDegistir(u"a"_s, u"b"_s); }},
            {"izin kararı", [&] { return hesap.mcpOnayKarari(u"i"_s, true, {}); }},
        };
    }
    // These calls report a BulutHatasi, so they are kept apart from listeler, whose rules they
    // follow otherwise.
    Islemler buluttakiler()
    {
        return {
            {"durum", [&] { return sonucsuz(bulut.durum()); }},
            {"evraklar", [&] { return sonucsuz(bulut.evraklar(u"k"_s, u"d"_s, {}, {})); }},
            {"tebligatlar", [&] { return sonucsuz(bulut.tebligatlar(u"k"_s, {})); }},
        };
    }
    Islemler yuklemeler()
    {
        // Cloud calls that take nearly any success as done, as yazmalar does; belgeYukle accepts a
        // bare OK although it has a result.
        return {
            {"dosyalar", [&] { return bulut.dosyalar(u"k"_s, {}); }},
            {"belge", [&] { return sonucsuz(bulut.belgeYukle(u"k"_s, u"b"_s, "%PDF", {})); }},
            {"parça",
             [&] {
                 return bulut.parcaYukle(u"k"_s, {u"1"_s, 0}, "%PDF", {});
             }},
            {"kimlik sil", [&] { return bulut.kimlikSil(u"k"_s); }},
        };
    }
    // Runs one call and returns the error it ended with, or nothing when it succeeded. An
    // exception of an unrelated type is not caught, so the wrong kind of error fails the test
    // instead of counting as a refusal.
    template <class Hata>
    std::optional<Hata> hatasi(const std::function<Gorev<void>()>& islem)
    {
        try {
            bekle(islem());
        } catch (const Hata& hata) {
            return hata;
        }
        return std::nullopt;
    }

    Ayarlar ayarlar{u"https://ornek.test"_s};
    int durum = 200;
    QByteArray govde;
    deneme::InatciKasa kasa;
    deneme::ElleSaat saat;
    const UygulamaKimligi kimlik{u"1.2.3"_s, u"linux"_s, u"kovenar"_s};
    // The test itself is both the HTTP port and the settings port; its bases are complete before
    // its members are made. kimlik has to stay above this line and ag above the clients, as
    // members are initialised in the order of declaration.
    const AgIstemcisi ag{*this, *this, kimlik};
    KaynakIstemcisi kaynak{ag, kasa};
    BaglantiIstemcisi baglanti{ag, kasa, saat};
    const PanelIstemcisi panel{PanelBaglantisi(ag, kasa)};
    HesapIstemcisi hesap{ag, kasa, kimlik};
    const GirisIstemcisi giris{ag, kimlik, u"Büro"_s};
    BulutIstemcisi bulut{ag, kasa};
};

} // namespace

TEST_F(YanlisYanitTesti, IsNeitherAnEmptyListNorASuccess)
{
    // With 500 the status already tells the failure; with 200 the same bodies have to be refused
    // for what they say.
    for (const int http : {200, 500}) {
        durum = http;
        for (const char* yanlis : yanlislar) {
            SCOPED_TRACE(yanlis);
            govde = yanlis;
            for (const auto& [ad, islem] : listeler() + kayitlar())
                EXPECT_TRUE(hatasi<KovenarHatasi>(islem)) << ad;
            for (const auto& [ad, islem] : buluttakiler() + yuklemeler())
                EXPECT_TRUE(hatasi<BulutHatasi>(islem)) << ad;
            for (const auto& [ad, islem] : yazmalar())
                EXPECT_TRUE(hatasi<KovenarHatasi>(islem)) << ad;
        }
    }
    durum = 200;
    // Sound JSON of the wrong shape, and plain text. Only reads are tried, since the next test has
    // the writes accept null and "OK".
    for (const char* listeDegil : {"Sistem bakımda.", "null", R"("OK")", "5"}) {
        govde = listeDegil;
        for (const auto& [ad, islem] : listeler() + kayitlar())
            EXPECT_TRUE(hatasi<KovenarHatasi>(islem)) << ad << ' ' << listeDegil;
        for (const auto& [ad, islem] : buluttakiler())
            EXPECT_TRUE(hatasi<BulutHatasi>(islem)) << ad << ' ' << listeDegil;
    }
    // The lists are left out: for them an empty body is a valid empty list.
    for (const char* kayitDegil : {"", "{}"}) {
        govde = kayitDegil;
        for (const auto& [ad, islem] : kayitlar())
            EXPECT_TRUE(hatasi<KovenarHatasi>(islem)) << ad << ' ' << kayitDegil;
    }
    govde = R"({"kimlikler":[]})";
    // The list can be read, but tc:1, which was just saved, is not in it, so there is no result to
    // return.
    EXPECT_EQ(
        hatasi<BulutHatasi>([&] { return sonucsuz(bulut.kimlikKaydet(u"tc:1"_s, {}, u"avukat"_s)); })->kod,
        u"BULUT_YANIT"_s);
    for (const char* liste : {"5", R"("a")", "{}"}) {
        // replace fills both places, giving for example {"kullanicilar":5,"eksikBelgeler":5}, so
        // one body serves two calls. A list field may be missing, but when present it has to be a
        // list, and {} is not one.
        govde = QByteArray(R"({"kullanicilar":?,"eksikBelgeler":?})").replace("?", liste);
        EXPECT_TRUE(hatasi<KovenarHatasi>([&] { return sonucsuz(baglanti.ortakYetkiler()); })) << liste;
        EXPECT_TRUE(hatasi<BulutHatasi>([&] { return sonucsuz(bulut.evraklar({}, {}, {}, {})); })) << liste;
    }
}

TEST_F(YanlisYanitTesti, ButAnHonestAnswerIsNeverRefused)
{
    // A write needs no particular body: silence, a bare word or JSON without a sign of failure
    // counts as done. Refusing one would report a failure for work that the server has done.
    for (const char* durust : {"", "\r\n", "OK", "Tamam", "null", "true", "[]", R"("OK")", "{}",
                               R"({"ok":true})", R"({"mesaj":"Kaydedildi."})"}) {
        SCOPED_TRACE(durust);
        govde = durust;
        for (const auto& [ad, islem] : yazmalar())
            EXPECT_FALSE(hatasi<KovenarHatasi>(islem)) << ad;
        for (const auto& [ad, islem] : yuklemeler())
            EXPECT_FALSE(hatasi<BulutHatasi>(islem)) << ad;
    }
    // What a new account lacks may be left out.
    for (const char* seyrek : {"", "{}", R"({"ok":true,"toplam":0})"}) {
        SCOPED_TRACE(seyrek);
        govde = seyrek;
        for (const auto& [ad, islem] : listeler())
            EXPECT_FALSE(hatasi<KovenarHatasi>(islem)) << ad;
        for (const auto& [ad, islem] : buluttakiler())
            EXPECT_FALSE(hatasi<BulutHatasi>(islem)) << ad;
    }
    // govde still holds the last sparse body. Missing documents come back as nullopt rather than
    // as an empty list, and a mask setting that is not given counts as on.
    EXPECT_EQ(bekle(bulut.evraklar(u"k"_s, u"d"_s, {}, {})), std::nullopt) << "nothing is known";
    EXPECT_TRUE(bekle(baglanti.tcknMaskesi()));
}

TEST_F(YanlisYanitTesti, AWriteIsUncertainUnlessTheServerRefusedIt)
{
    const EtkinlikGirdisi girdi{.takvimId = u"t"_s, .baslik = u"Duruşma"_s};
    const auto ekle = [&] { return sonucsuz(panel.takvim.etkinlikOlustur(girdi)); };
    const QString uyari = u"İşlem yapılmış olabilir; yeniden denemeden önce kontrol edin."_s;
    // Status, body, message and whether the write may have happened. No answer, 504, 500 and an
    // unreadable 200 leave that open, and the message then warns of it, after the server's own
    // text if there is one. 409 and ok false are clear refusals, so the server's text stands
    // alone.
    const std::tuple<int, const char*, QString, bool> durumlar[] = {
        {0, "",
         u"Kovenar sunucusunun yanıtı alınamadı; işlem yapılmış olabilir. İnternet bağlantınızı "
         u"kontrol edin."_s,
         true},
        {504, "<html>", uyari, true},
        {500, R"({"kod":"X","hata":"Kayıt yazılamadı."})", u"Kayıt yazılamadı. "_s + uyari, true},
        {200, "{}", u"Kovenar sunucusunun yanıtı okunamadı. "_s + uyari, true},
        {409, R"({"hata":"Takvim yok."})", u"Takvim yok."_s, false},
        {200, R"({"ok":false,"hata":"Takvim yok."})", u"Takvim yok."_s, false},
    };
    for (const auto& [http, metin, ileti, belirsiz] : durumlar) {
        durum = http;
        govde = metin;
        // value() throws when the call succeeded, which fails the test here instead of reading an
        // empty optional.
        const auto hata = hatasi<KovenarHatasi>(ekle).value();
        EXPECT_EQ(hata.ileti, ileti);
        EXPECT_EQ(belirsizMi(hata), belirsiz) << http;
        // Holds for the rows with 0 and 200 too, so the error does not simply repeat the status
        // received.
        EXPECT_GE(hata.httpDurum, 400);
    }
    durum = 0;
    const auto giris = hatasi<KovenarHatasi>([&] { return sonucsuz(hesap.webGirisKodu()); }).value();
    EXPECT_FALSE(belirsizMi(giris)) << "it is posted, but changes nothing";
    // durum is still zero, so AG_ADRES shows that the address is checked before anything is sent.
    ayarlar = {};
    EXPECT_EQ(hatasi<KovenarHatasi>(ekle)->kod, u"AG_ADRES"_s) << "no server is set";
}

// Who has signed in is read from it: without an owner the computer would be handed over to somebody else.
TEST_F(YanlisYanitTesti, APageDoesNotRemoveThisComputerFromItsAccount)
{
    // A 401 page is not the server's own word and must not be taken for a cancelled account;
    // hesapIptal needs a 401 with a JSON object, even an empty one.
    durum = 401;
    govde = "<html>Oturum açın</html>";
    EXPECT_EQ(hatasi<KovenarHatasi>([&] { return sonucsuz(hesap.ben()); })->kod, u"HTTP_401"_s);
    govde = "{}";
    EXPECT_EQ(hatasi<KovenarHatasi>([&] { return sonucsuz(hesap.ben()); })->kod, HataKodlari::hesapIptal);
    // With a token passed in by the caller, the same answer only says that this token is invalid;
    // it says nothing about the stored one.
    EXPECT_EQ(hatasi<KovenarHatasi>([&] { return sonucsuz(hesap.ben(u"yeni"_s)); })->kod,
              u"BELIRTEC_GECERSIZ"_s)
        << "the token that this computer has still holds";
}
