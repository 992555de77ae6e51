#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "KovenarUyap/Avukat/UyapIslemleri/UyapUcu.h"
#include "Testler/Ciftler/GunlukDefteri.h"
#include "Testler/Ciftler/PortalOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::uyap;
using deneme::dondur;
using Ariza = deneme::SahtePortal::Ariza;

namespace {

constexpr qint64 saatMs = 3'600'000;

// The text that a test compares: method, path, body and, when it is not the usual one, the referer.
QString ozet(const SayfaIstegi& istek)
{
    QString metin = istek.yontem + u' ' + istek.url.path();
    if (istek.url.hasQuery())
        metin += u'?' + istek.url.query(QUrl::FullyEncoded);
    if (const auto* govde = std::get_if<QString>(&istek.govde))
        metin += u' ' + *govde;
    if (const auto* alanlar = std::get_if<SayfaIstegi::Alanlar>(&istek.govde)) {
        for (const auto& alan : *alanlar) {
            metin += u' ' + alan.ad + u'=';
            metin += alan.base64 ? u"@%1:%2:%3"_s.arg(*alan.dosyaAdi, *alan.mimeTuru, *alan.base64)
                                 : alan.deger.value_or(QString());
        }
    }
    const QString referer = QUrl(istek.referer.value_or(QString())).path();
    return referer == "/dosya-sorgulama"_L1 ? metin : metin + u" <- "_s + referer;
}

// UETS without its site: whoever signs is in, until it ends the session.
struct SahteUetsServisi final : UetsImzaPortu
{
    struct Kart final : UetsKartOturumu
    {
        QString tcKimlikNo() const override { return u"10000000146"_s; }
        Gorev<QByteArray> cadesImzala(QByteArray icerik) override { co_return icerik; }
        Gorev<void> kapat() override { co_return; }
    };
    Gorev<std::shared_ptr<UetsKartOturumu>> kartOturumuAc(KartPini) override
    {
        ++giris;
        co_return std::make_shared<Kart>();
    }
    Gorev<SayfaYaniti> yanitla(SayfaIstegi istek)
    {
        if (kapali)
            throw SayfaHatasi::ag(u"TypeError: Failed to fetch"_s);
        const QString yol = istek.url.path();
        if (yol == "/api/login/esign"_L1)
            acik = true;
        if (yol.startsWith("/api/login/"_L1))
            co_return SayfaYaniti{200, istek.url, {}, R"({"challenge":"AAAA"})"};
        soru += yol == "/api/me"_L1;
        co_return SayfaYaniti{acik ? 200 : 401, istek.url, {}, R"({"tcKimlikNo":"10000000146","items":[]})"};
    }

    bool acik = false;
    bool kapali = false;
    int giris = 0;
    int soru = 0;
};

struct UyapModuluTesti : testing::Test
{
    std::optional<UyapYaniti> iste(const QString& yontem, const QString& yol, const UyapJSON& govde = {},
                                   IstekBaglami baglam = {})
    {
        baglam.yontem = yontem;
        baglam.yol = yol;
        return ortam.calistir(ortam.modul->istek(YerelIstek(baglam, govde, [] { return false; })));
    }
    UyapJSON post(const QString& yol, const char* govde = "{}")
    {
        return iste(u"POST"_s, yol, UyapJSON::oku(govde)).value_or(UyapYaniti()).govde;
    }
    // The portal answers this to everything.
    void portalYaniti(const QByteArray& govde, int durum = 200) const
    {
        ortam.sayfa().yanitla = [=](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
            return [](SayfaYaniti y) -> Gorev<SayfaYaniti> { co_return y; }({durum, istek.url, {}, govde});
        };
    }

    // Both services, connected, with a remembered PIN.
    std::shared_ptr<SahteUetsServisi> uetsleBaglan()
    {
        const auto servis = std::make_shared<SahteUetsServisi>();
        ortam.uetsImza = servis;
        ortam.web->hazirla = [servis, hazirla = ortam.web->hazirla](deneme::SahteWebOturumu& o) {
            hazirla(o);
            if (o.tur != WebOturumuTuru::uets)
                return;
            o.yanitla = std::bind_front(&SahteUetsServisi::yanitla, servis.get());
            o.ac = [](QUrl) -> Gorev<void> { co_return; };
        };
        ortam.yenidenBaslat();
        ortam.pinKoruma->sakliPin = ortam.eimza->dogruPin;
        ortam.modul->baslat();
        ortam.baglan();
        EXPECT_TRUE(dondur([this] { return uetsBagli(); }));
        return servis;
    }
    bool uetsBagli() const { return ortam.modul->uets().durum() == UyapOturumDurumu::bagli; }
    void sonra(qint64 ms)
    {
        ortam.saat.ilerlet(ms);
        ortam.calistir(ortam.saat.bekle(70'000));
    }

    deneme::PortalOrtami ortam;
};

} // namespace

TEST_F(UyapModuluTesti, portalaDogruIstegiYapar)
{
    // Comes before documents.
    const QString soru = u"POST /odeme_tipleri_sorgula.ajx {}"_s;
    const struct
    {
        QString yol; // a GET when the body is missing
        const char* govde;
        QStringList beklenen;
    } ornekler[] = {
        {u"dosya/ayrinti"_s, "{}", {u"POST /dosyaAyrintiBilgileri_brd.ajx {}"_s}},
        {u"dosya/ayrinti"_s,
         R"({"dosyaId":9007199254740993,"x":1})",
         {uR"(POST /dosyaAyrintiBilgileri_brd.ajx {"dosyaId":9007199254740993})"_s}},
        {u"dosya/borclular"_s,
         R"({"dosyaId":"820114"})",
         {uR"(POST /dosyaAyrintiBilgileri_brd.ajx {"dosyaId":"820114"})"_s,
          uR"(POST /borclu_listesi_brd.ajx {"dosyaId":"820114"})"_s}},
        {u"evrak/turler"_s, "{}", {u"POST /dosya_islem_turleri_sorgula_brd.ajx {}"_s}},
        {u"dosya/birimler"_s, "{}", {uR"(POST /yargi_birimleri_brd.ajx {"yargiTuru":"undefined"})"_s}},
        {u"dosya/birimler"_s,
         R"({"yargiTuru":2})",
         {uR"(POST /yargi_birimleri_brd.ajx {"yargiTuru":"2"})"_s}},
        {u"dosya/ara"_s,
         "{}",
         {uR"(POST /dosya_listesi_sorgula_brd.ajx {"birimTuru3":"1","dosyaDurumKod":0,"pageNumber":1,"pageSize":500})"_s}},
        {u"dosya/ara"_s,
         R"({"yargiTuru":2,"birim":"1101","dosyaDurumKod":null,"pageNumber":3})",
         {uR"(POST /dosya_listesi_sorgula_brd.ajx {"birimTuru2":"1101","birimTuru3":"2","dosyaDurumKod":null,"pageNumber":3,"pageSize":500})"_s}},
        {u"dosya/durusmalar"_s,
         R"({"baslangicTarihi":"a"})",
         {uR"(POST /durusma_sorgula_brd.ajx {"baslangicTarihi":"a"} <- /durusma-sorgulama)"_s}},
        {u"kisi-sorgula"_s, "[1]", {u"POST /kisi_sorgula_brd.ajx [1]"_s}},
        {u"dosya/evraklar"_s,
         R"({"dosyaId":950033,"sayfa":3})",
         {uR"(POST /dosya_islem_turleri_sorgula_brd.ajx {"dosyaId":950033})"_s,
          uR"(POST /dosyaAyrintiBilgileri_brd.ajx {"dosyaId":950033})"_s,
          uR"(POST /dosya_evrak_bilgileri_brd.ajx {"dosyaId":950033,"pageNumber":3})"_s,
          uR"(POST /dosya_evrak_bilgileri_brd.ajx {"dosyaId":950033,"pageNumber":3})"_s}},
        {u"icra/iller"_s, nullptr, {u"GET /il_listesi_brd.ajx"_s}},
        {u"icra/odeme-tipleri"_s, nullptr, {u"POST /odeme_tipleri_sorgula.ajx {}"_s}},
        {u"malvarligi/sorgula"_s,
         R"({"tip":"egm","kisiKurumId":4,"pageIndex":9})",
         {uR"(POST /borclu_egm_sorgula_brd.ajx {"kisiKurumId":4,"pageIndex":0})"_s}},
        {u"yazma/tevzi"_s,
         R"({"onay":true,"tevziForm":{"b":2,"a":{"base64":"AAAA"}}})",
         {soru,
          u"POST /icra_tevzi_brd.ajx a=@a:application/octet-stream:AAAA b=2 <- /icra-toplu-takip-ac"_s}},
        {u"yazma/tamamlanmayan"_s,
         R"({"x":1})",
         {uR"(POST /tamamlanmayanDosyalar_brd.ajx {"dosyaTurKod":35} <- /icra-tamamlanmayan-dosyalar)"_s}},
        {u"yazma/evrak-gonder"_s,
         R"({"onay":true,"dosyaId":8,"dosyalar":[{"field":3,"name":"d.pdf","mimeType":"t","base64":"AAAA"},"x"]})",
         {soru,
          u"POST /dava_acilis_evrak_gonder_brd.ajx 3=@d.pdf:t:AAAA dosyaId=8 items=[] undefined={} <- /icra-tamamlanmayan-dosyalar"_s}},
        {u"yazma/harc-hesap"_s,
         "{}",
         {uR"(POST /harc_masraf_hesabi_brd.ajx {"dosyaTurKod":35} <- /icra-tamamlanmayan-dosyalar)"_s}},
        {u"yazma/odeme"_s,
         R"({"odemeOnay":true,"dosyaId":8,"kisiKurumId":0})",
         {uR"(POST /dava_acilis_odeme_brd.ajx {"dosyaId":8,"harcMasrafList":"","harcMasrafTipi":"","kisiKurumId":0,"odemeTipi":"7","postaMasraflariList":"","vakifbankHesapBilgileri":"null"} <- /icra-tamamlanmayan-dosyalar)"_s}},
        {u"yazma/talep-evraki-gonder"_s,
         R"({"onay":true,"dosyaId":8,"udfB64":"AAAA","tutar":1250.75,"talepBilgileri":{"a":1}})",
         {soru,
          uR"(POST /avukatIcraTalepEvrakiGonder.ajx dosyaId=8 file_1=@talep_evraki.udf:application/octet-stream:AAAA items=[] kisiKurumId=undefined talepBilgileri={"a":1} talepGrupId=undefined tutar=1250.75)"_s}},
        {u"yazma/talep-evraki-gonder"_s,
         R"({"onay":true,"dosyaId":8,"udfB64":"AAAA","odemeTipi":2,"smsSifre":"1"})",
         {soru,
          u"POST /avukatIcraTalepEvrakiGonder.ajx dosyaId=8 file_1=@talep_evraki.udf:application/octet-stream:AAAA items=[] kisiKurumId=undefined odemeTipi=2 smsSifre=null talepBilgileri= talepGrupId=undefined tutar=0 vakifbankHesapBilgileri=null vakifbankOdemeIstekBilgileri=null"_s}},
        {u"yazma/kisikurum-id"_s,
         R"({"tcVergi":"1"})",
         {uR"(POST /kisi_sorgula_brd.ajx {"tarafSifati":21,"tcKimlikNo":"1"} <- /icra-toplu-takip-ac)"_s}},
        {u"yazma/kisikurum-id"_s,
         R"({"tcVergi":"1","kurum":"evet"})",
         {uR"(POST /kurum_sorgula_brd.ajx {"vergiNo":"1"} <- /icra-toplu-takip-ac)"_s}},
    };
    ortam.baglan();
    for (const auto& o : ornekler) {
        ortam.sayfa().istekler.clear();
        const QString yol = u"/uyap/"_s + o.yol;
        const auto yanit = o.govde ? iste(u"POST"_s, yol, UyapJSON::oku(o.govde)) : iste(u"GET"_s, yol);
        QStringList istekler;
        for (const auto& istek : ortam.sayfa().istekler)
            istekler.append(ozet(istek));
        EXPECT_EQ(istekler, o.beklenen) << o.yol.toStdString() << ' ' << yanit->govde.veri().toStdString();
    }

    ortam.sayfa().istekler.clear();
    for (const char* sayfa : {"0", "501", "2.5", "\"3\"", "null"})
        post(u"/uyap/dosya/evraklar"_s,
             QByteArray(R"({"dosyaId":1,"sayfa":)").append(sayfa).append('}').constData());
    for (const auto& istek : ortam.sayfa().istekler) {
        if (istek.url.path() == "/dosya_evrak_bilgileri_brd.ajx"_L1)
            EXPECT_EQ(std::get<QString>(istek.govde), uR"({"dosyaId":1,"pageNumber":1})"_s);
    }
    IstekBaglami baglam;
    baglam.sorgu = {{u"ilKodu"_s, u"İç 1"_s}};
    iste(u"GET"_s, u"/uyap/icra/adliyeler"_s, {}, baglam);
    EXPECT_EQ(ozet(ortam.sayfa().istekler.back()), u"GET /adliye_listesi_brd.ajx?ilKodu=%C4%B0%C3%A7%201"_s);
}

TEST_F(UyapModuluTesti, eksikVeOnaysizIstegiGondermez)
{
    const struct
    {
        QString yol;
        const char* govde;
        QString ileti;
    } ornekler[] = {
        {u"yazma/tevzi"_s, R"({"onay":"true","tevziForm":{}})",
         u"Bu işlem için açık onay (onay:true) gerekli."_s},
        {u"yazma/tevzi"_s, R"({"onay":true,"tevziForm":[]})", u"tevziForm gerekli."_s},
        {u"yazma/evrak-gonder"_s, R"({"onay":true,"dosyaId":0})", u"dosyaId gerekli."_s},
        {u"yazma/odeme"_s, R"({"onay":true,"dosyaId":1,"kisiKurumId":1})",
         u"ÖDEME gerçek harç düşürür — ayrı onay (odemeOnay:true) gerekli."_s},
        {u"yazma/odeme"_s, R"({"odemeOnay":true,"dosyaId":7,"kisiKurumId":""})",
         u"dosyaId ve kisiKurumId gerekli."_s},
        {u"yazma/talep-evraki-gonder"_s, R"({"onay":true,"dosyaId":12,"udfB64":""})",
         u"dosyaId ve udfB64 gerekli."_s},
        {u"malvarligi/sorgula"_s, R"({"kisiKurumId":1})", u"Bilinmeyen sorgu tipi: undefined"_s},
        {u"malvarligi/sorgula"_s, R"({"tip":"egm","dosyaId":1,"kisiKurumId":0})", u"kisiKurumId gerekli."_s},
        {u"evrak/gonder"_s, R"({"dosyaId":1,"turKodu":1,"udfB64":"AAAA"})",
         u"Bu işlem için açık onay (onay:true) gerekli."_s},
        {u"evrak/gonder"_s, R"({"onay":true,"dosyaId":1,"udfB64":"AAAA"})",
         u"dosyaId, turKodu ve udfB64 gerekli."_s},
        {u"evrak/gonder"_s, R"({"onay":true,"dosyaId":1,"turKodu":1,"udfB64":"AAAA"})",
         u"Belge e-imzalı değil."_s},
        {u"evrak/imzala"_s, R"({"icerikB64":"A"})", u"icerikB64 gerekli."_s},
    };
    ortam.baglan();
    for (const auto& o : ornekler) {
        const UyapJSON yanit = post(u"/uyap/"_s + o.yol, o.govde);
        EXPECT_EQ(yanit[u"mesaj"], UyapJSON(o.ileti)) << o.govde;
        EXPECT_EQ(yanit[u"ok"], UyapJSON(false));
        EXPECT_EQ(yanit[u"gonderilmedi"], UyapJSON(true));
    }
    for (const QString& yol : {u"login-mobil"_s, u"evrak/hazirla"_s, u"talep-evraki/olustur"_s})
        EXPECT_EQ(post(u"/uyap/"_s + yol)[u"code"], UyapJSON(u"NOT_IMPLEMENTED"_s));
    EXPECT_TRUE(ortam.portal.istekler().empty());

    // A recipe without the path: the route is refused, only what comes before it was asked.
    UyapJSON tarif = UyapJSON::oku(R"({"ep":{"dosyaAyrinti":"/a.ajx","x":"//ornek.invalid"}})");
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/tarif"_s, tarif)->govde[u"uc"], UyapJSON(1));
    EXPECT_EQ(post(u"/uyap/dosya/taraflar"_s, R"({"dosyaId":1})")[u"code"], UyapJSON(u"UC_YOK"_s));
    EXPECT_EQ(ortam.portal.yollar(), QStringList{u"/a.ajx"_s});
    EXPECT_EQ(post(u"/uyap/dosya/evraklar"_s)[u"error"],
              UyapJSON(u"Evrak listesi ucu bu sürümün tarifinde yok."_s));
}

TEST_F(UyapModuluTesti, whatNamesNoCaseIsNotAnsweredWithTheOneThatWasOpenedLast)
{
    ortam.baglan();
    ASSERT_EQ(post(u"/uyap/dosya/taraflar"_s, R"({"dosyaId":950033})")[u"ok"], UyapJSON(true));
    ortam.portal.gunlukSil();
    for (const QString& yol : {u"taraflar"_s, u"borclular"_s, u"evraklar"_s, u"safahat"_s}) {
        for (const char* govde :
             {"{}", R"({"dosya_id":820114})", R"({"dosyaId":null})", R"({"dosyaId":""})",
              R"({"dosyaId":0,"birimId":"1040610","birim":"1040610","dosyaNo":"2025/77"})"}) {
            const auto yanit = iste(u"POST"_s, u"/uyap/dosya/"_s + yol, UyapJSON::oku(govde));
            EXPECT_EQ(yanit->durum, 400) << qPrintable(yol) << govde;
            EXPECT_EQ(yanit->govde[u"error"], UyapJSON(u"dosyaId gerekli."_s));
        }
    }
    EXPECT_EQ(ortam.portal.yollar(), QStringList());
}

TEST_F(UyapModuluTesti, portalinYanitindanGerekeniCikarir)
{
    const QString kisi = u"yazma/kisikurum-id"_s;
    const QString kurum = u"yazma/kurum-bilgi"_s;
    const QString banka = u"icra/banka-haciz-params"_s;
    const struct
    {
        QString yol;
        const char* portal;
        const char* beklenen;
    } ornekler[] = {
        {kisi, R"({"kurumDVO":{"kisiKurumID":123}})", R"({"ok":true,"kisiKurumId":123})"},
        {kisi, R"([{"kurumId":"5"}])", R"({"ok":true,"kisiKurumId":"5"})"},
        {kisi, R"({"data":{},"kisiKurumId":55})", R"({"ok":true,"kisiKurumId":55})"},
        {kisi, "[]", R"({"ok":false})"},
        {kisi, R"({"kisiKurumId":""})", R"({"ok":false})"},
        {kurum, R"({"kurumDVO":{"unvan":"A.Ş.","adi":0,"kurumId":9}})",
         R"({"ok":true,"kisiKurumId":9,"kurumAdi":"A.Ş."})"},
        {kurum, R"({"kisiKurumID":null})", R"({"ok":false,"kisiKurumId":null})"},
        {kurum, R"({"adi":"","kurumId":4})", R"({"ok":false,"kisiKurumId":4})"},
        {banka,
         R"([[{"ilgili":" ","ad":"x"},{"bankaAdi":" B ","id":7}],[{"tktId":null,"kod":5},{"tktId":"","kod":5}],
            [{"value":0,"name":"H"},{"value":null}]])",
         R"({"ok":true,"bankalar":[{"id":"7","ad":"B"}],"hesapTurleri":[{"tktId":"5","ad":""}],
            "evrakTurleri":[{"value":"0","ad":"H"}],"haricTurleri":[]})"},
        {banka, R"({"a":1})",
         R"({"ok":true,"bankalar":[],"hesapTurleri":[],"evrakTurleri":[],"haricTurleri":[]})"},
    };
    ortam.baglan();
    for (const auto& o : ornekler) {
        portalYaniti(o.portal);
        UyapJSON::Nesne yanit = post(u"/uyap/"_s + o.yol).nesne();
        if (o.yol != kurum)
            EXPECT_EQ(yanit[u"ham"], UyapJSON::oku(o.portal));
        yanit.sil(u"ham");
        EXPECT_EQ(UyapJSON(yanit), UyapJSON::oku(o.beklenen)) << o.portal;
    }

    // A page in place of the lists is no answer with empty lists.
    portalYaniti("<html>Bilgilendirme</html>");
    EXPECT_EQ(
        post(u"/uyap/"_s + banka),
        UyapJSON::oku(R"({"ok":false,"expired":false,"status":200,"raw":"<html>Bilgilendirme</html>"})"));

    // The portal password leaves the program on no road.
    portalYaniti(R"({"ad":"Deniz","sifre":"gizli"})");
    const UyapJSON sifresiz = UyapJSON::Nesne{{u"ad"_s, u"Deniz"_s}};
    EXPECT_EQ(iste(u"GET"_s, u"/uyap/kullanici-bilgileri"_s)->govde[u"data"], sifresiz);
    EXPECT_EQ(
        post(u"/uyap/fetch"_s, R"({"path":"/avukatKisiselBilgileriSorgula.ajx?a","method":"post"})")[u"json"],
        sifresiz);
}

TEST_F(UyapModuluTesti, neitherAFailureNorAnUnreadableFileIsASuccess)
{
    ortam.baglan();
    const auto bankalar = [&] {
        return post(u"/uyap/icra/banka-haciz-params"_s, R"({"dosyaId":"1"})")[u"ok"];
    };
    ASSERT_EQ(bankalar(), UyapJSON(true));
    ortam.portal.arizala(ortam.portal.yollar().last(), Ariza::icHata);
    EXPECT_EQ(bankalar(), UyapJSON(false));

    ortam.portal.gunlukSil();
    for (const char* govde :
         {R"({"onay":true,"dosyaId":"1","udfB64":true})", R"({"onay":true,"dosyaId":"1","udfB64":"*"})"})
        EXPECT_EQ(post(u"/uyap/yazma/talep-evraki-gonder"_s, govde)[u"gonderilmedi"], UyapJSON(true))
            << govde;
    EXPECT_TRUE(ortam.portal.yollar().isEmpty());
}

TEST_F(UyapModuluTesti, safahatiYalnizGercektenSafahatsaSaklar)
{
    const struct
    {
        const char* portal;
        int durum;
        bool saklanir;
    } ornekler[] = {
        {R"([{"a":1}])", 500, false},
        {R"({"errorCode":"PRTL_GNL_10001","error":"Dosya bulunamadı."})", 200, false},
        {R"({"hata":"Yetkiniz yok"})", 200, false},
        {R"({"errorCode":true})", 200, false},
        {R"({"error":{"a":"SAATLIK  LIMIT"}})", 200, false},
        {R"({"errorCode":false,"liste":[]})", 200, true},
        {R"([{"a":1}])", 200, true},
    };
    ortam.baglan();
    int no = 0;
    for (const auto& o : ornekler) {
        SCOPED_TRACE(o.portal);
        portalYaniti(o.portal, o.durum);
        ++no;
        ortam.modul->avukat().onbellek().dosyayiTani(
            {.kimlik = no, .dosyaNo = u"2025/%1"_s.arg(no), .birimId = u"12"_s});
        const QByteArray govde = uR"({"birim":12,"dosyaNo":"2025/%1","dosyaId":%1})"_s.arg(no).toUtf8();
        const UyapJSON ilk = post(u"/uyap/dosya/safahat"_s, govde.constData());
        EXPECT_EQ(ilk[u"data"], UyapJSON::oku(o.portal));
        EXPECT_EQ(ilk[u"onbellek"], UyapJSON(false));
        EXPECT_EQ(post(u"/uyap/dosya/safahat"_s, govde.constData())[u"onbellek"], UyapJSON(o.saklanir));
    }
    const QByteArray kayit = R"({"birim":"12","dosyaNo":"2025/7","tur":"safahat","zorla":true,"dosyaId":7})";
    EXPECT_EQ(post(u"/uyap/dosya/safahat"_s, kayit.constData())[u"onbellek"], UyapJSON(false))
        << "asked for anew";
    EXPECT_EQ(post(u"/uyap/onbellek/oku"_s, kayit.constData())[u"onbellek"], UyapJSON(true));
    EXPECT_EQ(iste(u"GET"_s, u"/uyap/onbellek/durum"_s)->govde,
              UyapJSON::oku(R"({"ok":true,"adet":2,"taze":2})"));
    const char* baskaDosya = R"({"birim":12,"dosyaNo":"2024/1","dosyaId":1,"zorla":true})";
    post(u"/uyap/dosya/safahat"_s, baskaDosya);
    EXPECT_EQ(post(u"/uyap/onbellek/oku"_s, baskaDosya)[u"data"], UyapJSON())
        << "the portal's list has the identifier under another case";
    post(u"/uyap/onbellek/temizle"_s);
    EXPECT_EQ(post(u"/uyap/onbellek/oku"_s, kayit.constData())[u"data"], UyapJSON());
}

TEST_F(UyapModuluTesti, odenmisSorgularinSonucunuKaybetmez)
{
    ortam.baglan();
    const char* hepsi = R"({"tipler":["takbis",5,"takbis","egm","sgkSsk"],"kisiKurumId":4})";
    UyapJSON yanit = post(u"/uyap/malvarligi/toplu"_s, hepsi);
    EXPECT_EQ(yanit[u"ok"], UyapJSON(true));
    EXPECT_EQ(yanit[u"sonuclar"].nesne().size(), 4);
    EXPECT_EQ(yanit[u"sonuclar"][u"takbis"][u"ucretli"], UyapJSON(true));
    EXPECT_EQ(ortam.portal.kacKez(u"/borclu_takbis_sorgula_brd.ajx"_s), 1);

    // The answer of the second one is lost: no further money is spent.
    ortam.portal.gunlukSil();
    ortam.portal.arizala(u"/borclu_egm_sorgula_brd.ajx"_s, Ariza::kopuk);
    yanit = post(u"/uyap/malvarligi/toplu"_s, hepsi);
    EXPECT_EQ(yanit[u"ok"], UyapJSON(false));
    EXPECT_EQ(yanit[u"code"], UyapJSON(u"BELIRSIZ"_s));
    EXPECT_EQ(yanit[u"sonuclar"][u"takbis"][u"ok"], UyapJSON(true));
    EXPECT_EQ(yanit[u"sonuclar"][u"egm"][u"belirsiz"], UyapJSON(true));
    EXPECT_EQ(ortam.portal.yollar(),
              (QStringList{u"/borclu_takbis_sorgula_brd.ajx"_s, u"/borclu_egm_sorgula_brd.ajx"_s}));

    ortam.portal.arizala(u"/borclu_takbis_sorgula_brd.ajx"_s, Ariza::kota);
    yanit = post(u"/uyap/malvarligi/toplu"_s, hepsi);
    EXPECT_EQ(yanit[u"code"], UyapJSON(u"KOTA"_s));
    EXPECT_EQ(yanit[u"sonuclar"].nesne().size(), 1);

    ortam.portal.arizala(u"/borclu_takbis_sorgula_brd.ajx"_s, Ariza::giriseAt);
    yanit = post(u"/uyap/malvarligi/toplu"_s, hepsi);
    EXPECT_EQ(yanit[u"code"], UyapJSON(u"BELIRSIZ"_s));
    EXPECT_EQ(yanit[u"sonuclar"][u"takbis"][u"expired"], UyapJSON(true));
    EXPECT_EQ(yanit.uye(u"gonderilmedi"), nullptr) << "some were sent";
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/malvarligi/toplu"_s, UyapJSON::oku(hepsi))->durum, 409);
}

TEST_F(UyapModuluTesti, cagiranaIsteginAkibetiniSoyler)
{
    const UyapJSON evrak = UyapJSON::Nesne{
        {u"onay"_s, true},
        {u"dosyaId"_s, 820114},
        {u"turKodu"_s, u"101"_s},
        {u"dosyaAdi"_s, u"Beyan.udf"_s},
        {u"udfB64"_s, base64Yaz(deneme::SahteBelgeImza::udf("x", "CMS"))},
        {u"ekler"_s, UyapJSON::oku(R"([{"ad":"a.pdf","tur":"application/pdf","base64":"AAAA"}])")}};
    const UyapJSON belge = UyapJSON::oku(R"({"evrakId":820201,"dosyaId":820114})");
    const UyapJSON liste =
        UyapJSON::oku(R"({"path":"/dosya_listesi_sorgula_brd.ajx","method":"POST","body":{}})");
    const struct
    {
        QString yol;
        UyapJSON govde;
        QString portalYolu;
        Ariza ariza;
        int durum;
        QString kod;
        QString isaret;
        int kez; // that it reached the portal
    } ornekler[] = {
        {u"evrak/gonder"_s, evrak, u"/dosyaya_evrak_gonder_brd.ajx"_s, Ariza::yavas, 200, {}, {}, 1},
        {u"evrak/gonder"_s, evrak, u"/dosyaya_evrak_gonder_brd.ajx"_s, Ariza::kopuk, 500, u"BELIRSIZ"_s,
         u"belirsiz"_s, 1},
        {u"evrak/gonder"_s, evrak, u"/dosyaya_evrak_gonder_brd.ajx"_s, Ariza::yarim, 500, u"BELIRSIZ"_s,
         u"belirsiz"_s, 1},
        {u"document"_s, belge, u"/view_document_brd.uyap"_s, Ariza::htmlSayfa, 500, u"BELGE_DEGIL"_s, {}, 1},
        {u"document"_s, belge, u"/view_document_brd.uyap"_s, Ariza::kopuk, 503, {}, {}, 1},
        {u"document"_s, belge, u"/view_document_brd.uyap"_s, Ariza::robot, 503, u"ROBOT"_s, {}, 1},
        {u"fetch"_s, liste, u"/dosya_listesi_sorgula_brd.ajx"_s, Ariza::kopuk, 503, {}, {}, 3},
        {u"fetch"_s, UyapJSON::oku(R"({"path":"/evrakSil.ajx","method":"POST"})"), u"/evrakSil.ajx"_s,
         Ariza::kopuk, 500, u"BELIRSIZ"_s, u"belirsiz"_s, 1},
        {u"document"_s, belge, u"/view_document_brd.uyap"_s, Ariza::giriseAt, 409, u"EXPIRED"_s, {}, 1},
        {u"document"_s, belge, u"/view_document_brd.uyap"_s, Ariza::yavas, 409, u"OTURUM_YOK"_s,
         u"gonderilmedi"_s, 0},
        {u"evrak/gonder"_s, evrak, u"/dosyaya_evrak_gonder_brd.ajx"_s, Ariza::yavas, 409, u"OTURUM_YOK"_s,
         u"gonderilmedi"_s, 0},
    };
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/fetch"_s, liste)->govde[u"code"], UyapJSON(u"UC_TARIFI_YOK"_s));
    ortam.baglan();
    deneme::GunlukDefteri gunluk;
    ortam.modul->avukat().gunlukAyarla(&gunluk);
    for (const auto& o : ornekler) {
        SCOPED_TRACE(o.yol.toStdString() + ' ' + std::to_string(int(o.ariza)));
        ortam.portal.gunlukSil();
        ortam.portal.arizala(o.portalYolu, o.ariza, 3);
        const auto yanit = iste(u"POST"_s, u"/uyap/"_s + o.yol, o.govde);
        EXPECT_EQ(yanit->durum, o.durum);
        EXPECT_EQ(yanit->govde[u"code"],
                  UyapJSON::metinYaDaNull(o.kod.isNull() ? std::nullopt : std::optional(o.kod)));
        for (const QString& isaret : {u"gonderilmedi"_s, u"belirsiz"_s})
            EXPECT_EQ(yanit->govde[isaret].jsDogru(), isaret == o.isaret) << isaret.toStdString();
        EXPECT_EQ(ortam.portal.kacKez(o.portalYolu), o.kez);
    }
    IstekBaglami asistan;
    asistan.kimlik = KimlikTuru::uygulama;
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/document"_s, belge, asistan)->govde[u"error"],
              UyapJSON(u"UYAP oturumu yok. Avukattan Kovenar'da UYAP'a bağlanmasını isteyin."_s));
    ortam.modul->avukat().gunlukAyarla(nullptr);
    EXPECT_EQ(
        gunluk.satirlar.filter(u"gonder: "_s),
        (QStringList{u"INFO /uyap/evrak/gonder: reddedildi"_s, u"INFO /uyap/evrak/gonder: belirsiz"_s,
                     u"INFO /uyap/evrak/gonder: belirsiz"_s, u"INFO /uyap/evrak/gonder: gonderilmedi"_s}));
}

TEST_F(UyapModuluTesti, bosYanitYazmayiKanitlamaz)
{
    ortam.baglan();
    for (const auto& [portal, belirsiz] : std::initializer_list<std::pair<const char*, bool>>{
             {"{}", true}, {R"("")", true}, {"[]", false}, {"true", false}, {"918273", false}}) {
        portalYaniti(portal);
        for (const auto& [yol, govde] : std::initializer_list<std::pair<QString, const char*>>{
                 {u"yazma/odeme"_s, R"({"odemeOnay":true,"dosyaId":8,"kisiKurumId":1})"},
                 {u"yazma/tevzi"_s, R"({"onay":true,"tevziForm":{}})"},
                 {u"malvarligi/sorgula"_s, R"({"tip":"egm","kisiKurumId":4})"}}) {
            const UyapJSON yanit = post(u"/uyap/"_s + yol, govde);
            EXPECT_EQ(yanit[u"ok"], UyapJSON(!belirsiz)) << portal << govde;
            EXPECT_EQ(yanit[u"belirsiz"].jsDogru(), belirsiz) << portal << govde;
        }
        EXPECT_EQ(post(u"/uyap/yazma/tamamlanmayan"_s)[u"ok"], UyapJSON(true));
    }
    portalYaniti(R"("Sistem bakımı nedeniyle yapılamadı")");
    const char* odeme = R"({"odemeOnay":true,"dosyaId":8,"kisiKurumId":1})";
    EXPECT_EQ(post(u"/uyap/yazma/odeme"_s, odeme)[u"belirsiz"], UyapJSON(true));
    portalYaniti(R"({"message":"yasak"})", 403);
    const UyapJSON ret = post(u"/uyap/yazma/odeme"_s, odeme);
    EXPECT_FALSE(ret[u"uyapHata"][u"mesaj"].metinHali().isEmpty()) << "refused, not done";
}

TEST_F(UyapModuluTesti, pencereninOturumundaImzadanOnceSahibiniSorar)
{
    auto& avukat = ortam.modul->avukat();
    avukat.tarifYukle(deneme::SahtePortalVerileri::tarif(), YerelIstek::Kapsam::tarayici);
    ortam.calistir(avukat.baglan());
    auto& sayfa = ortam.sayfa();
    const Bekleyis<SayfaYaniti> gec;
    sayfa.yanitla = [gec](const SayfaIstegi&) -> Gorev<SayfaYaniti> { return yanitiBekle(gec); };
    sayfa.cerezKutusu.push_back({u"x-jsessionid"_s, u"1"_s, {}, {}, false, false, {}});
    sayfa.adres = QUrl(ortam.portal.koken() + u"/anasayfa"_s);
    ortam.calistir(ortam.saat.bekle(5'000));
    ASSERT_EQ(avukat.durum(), UyapOturumDurumu::bagli);
    ASSERT_FALSE(avukat.oturum().sahip);
    const auto imzala = [this] {
        return post(u"/uyap/evrak/imzala"_s, R"({"icerikB64":"PGEvPg==","pin":123456})")[u"ok"];
    };
    // She doesn't wait for a portal that says nothing.
    const qint64 once = ortam.saat.simdiMs();
    EXPECT_EQ(imzala(), UyapJSON(true));
    EXPECT_LE(ortam.saat.simdiMs() - once, 30'000);
    const qint64 sonra = ortam.saat.simdiMs();
    EXPECT_EQ(imzala(), UyapJSON(true));
    EXPECT_LE(ortam.saat.simdiMs() - sonra, 15'000) << "nor again for the next document";
    EXPECT_EQ(ortam.pinKoruma->baglanan, 1) << "her card may be exchanged meanwhile";
    gec.coz(SayfaYaniti{200, *sayfa.adres, {}, R"({"tcKimlikNo":"10000000146"})"});
    ASSERT_TRUE(dondur([&] { return avukat.oturum().sahip.has_value(); }));
    EXPECT_EQ(imzala(), UyapJSON(true));
    EXPECT_EQ(ortam.belgeImza->sonImzaci, u"10000000146"_s);
}

TEST_F(UyapModuluTesti, imzalarVeDosyayaGonderir)
{
    ortam.portal.kalem.denetimsiz = true;
    ortam.baglan();
    UyapJSON yanit = post(u"/uyap/evrak/imzala"_s, R"({"icerikB64":"PGEvPg==","pin":123456})");
    EXPECT_EQ(yanit[u"imzaBoyutu"], UyapJSON(3));
    EXPECT_EQ(ortam.belgeImza->sonPin, u"123456"_s);
    EXPECT_EQ(ortam.pinKoruma->baglanan, 0) << "the driver would start twice";
    const UyapJSON gonderim =
        UyapJSON::oku(
            R"({"onay":true,"dosyaId":820114,"turKodu":101,"birimAdi":"Ankara 12. İş Mahkemesi","dosyaAdi":"D.udf",
        "ekler":[{"ad":"a.pdf","tur":"t","base64":"AAAA"}]})")
            .birlestir({{u"udfB64"_s, yanit[u"udfB64"]}});
    yanit = iste(u"POST"_s, u"/uyap/evrak/gonder"_s, gonderim)->govde;
    EXPECT_EQ(yanit[u"data"][u"success"], UyapJSON(true));
    const SayfaIstegi istek = ortam.sayfa().istekler.back();
    EXPECT_EQ(istek.zamanAsimiMs, 240'000);
    EXPECT_EQ(
        ozet(istek),
        u"POST /dosyaya_evrak_gonder_brd.ajx birimAdi=Ankara 12. İş Mahkemesi dosyaId=820114 file_1=@D.udf:application/octet-stream:%1 file_2=@a.pdf:t:AAAA turKodu=101"_s
            .arg(*gonderim[u"udfB64"].metinDegeri()));
    for (const auto& [portalin, belirsiz] : {std::pair("false", true),
                                             {"[]", true},
                                             {R"({"success":false,"message":"Yetkiniz yok."})", false}}) {
        portalYaniti(portalin);
        yanit = iste(u"POST"_s, u"/uyap/evrak/gonder"_s, gonderim)->govde;
        EXPECT_EQ(yanit[u"ok"], UyapJSON(false)) << portalin;
        EXPECT_EQ(yanit[u"data"], UyapJSON::oku(portalin));
        EXPECT_EQ(yanit[u"belirsiz"].jsDogru(), belirsiz);
    }

    const auto ekler = UyapJSON::oku(R"([{"ad":"a.pdf","base64":"?"}])");
    EXPECT_EQ(
        iste(u"POST"_s, u"/uyap/evrak/gonder"_s, gonderim.birlestir({{u"ekler"_s, ekler}}))->govde[u"error"],
        UyapJSON(u"Ek okunamadı."_s));

    // What the card says about the PIN reaches the caller.
    ortam.belgeImza->hata =
        KovenarHatasi(u"PIN_KORUMA"_s, u"Bekleyin."_s, 500, {{u"pinKoruma"_s, u"true"_s}});
    EXPECT_EQ(post(u"/uyap/evrak/imzala"_s, R"({"icerikB64":"PGEvPg=="})"),
              UyapJSON::oku(R"({"ok":false,"error":"Bekleyin.","code":"PIN_KORUMA","pinKoruma":true})"));

    // An assistant neither signs nor files nor pays.
    IstekBaglami asistan;
    asistan.kimlik = KimlikTuru::uygulama;
    ortam.portal.gunlukSil();
    for (const auto& [yol, govde] : std::initializer_list<std::pair<QString, UyapJSON>>{
             {u"evrak/imzala"_s, gonderim},
             {u"evrak/gonder"_s, gonderim},
             {u"yazma/talep-evraki-gonder"_s, gonderim},
             {u"tarif"_s, gonderim},
             {u"malvarligi/sorgula"_s, UyapJSON::oku(R"({"tip":"egm","kisiKurumId":4})")}}) {
        const auto red = iste(u"POST"_s, u"/uyap/"_s + yol, govde, asistan);
        EXPECT_EQ(red->durum, 403) << yol.toStdString();
        EXPECT_EQ(red->govde[u"gonderilmedi"], UyapJSON(true));
    }
    EXPECT_TRUE(ortam.portal.istekler().empty());
}

TEST_F(UyapModuluTesti, oturumuSurdururAmaKullanicininKestiginiAcmaz)
{
    const auto gecsin = [this](qint64 ms) {
        for (qint64 gecen = 0; gecen < ms; gecen += 1'000) {
            ortam.saat.ilerlet(1'000);
            dondur();
        }
    };
    const auto bagli = [this] { return ortam.modul->avukat().durum() == UyapOturumDurumu::bagli; };
    ortam.pinKoruma->sakliPin = ortam.eimza->dogruPin;
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/tarif"_s, deneme::SahtePortalVerileri::tarif())->durum, 200);
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/tarif"_s, UyapJSON::oku(R"({"ep":{"a":"//ornek.invalid/x"}})")),
              UyapYaniti(400, UyapJSON::oku(
                                  R"({"ok":false,"error":"Geçersiz uç tarifi.","code":"TARIF_GECERSIZ"})")));
    ortam.yenidenBaslat();
    ortam.modul->baslat();
    EXPECT_TRUE(dondur([&] { return ortam.modul->avukat().tarif().yuklu; }));
    EXPECT_EQ(iste(u"GET"_s, u"/uyap/tarif/durum"_s)->govde[u"kaynak"], UyapJSON(u"deneme"_s))
        << "the old one stays";

    EXPECT_EQ(post(u"/uyap/login-eimza"_s, R"({"pin":"123"})")[u"code"], UyapJSON(u"NO_PIN"_s));
    EXPECT_EQ(post(u"/uyap/login-eimza"_s, R"({"pin":"654321"})")[u"code"], UyapJSON(u"SIGN_FAIL"_s));
    EXPECT_EQ(ortam.pinKoruma->gorulenHatalar.size(), 1U);
    EXPECT_EQ(post(u"/uyap/login-eimza"_s, R"({"pin":"123456"})"),
              UyapJSON::oku(R"({"status":"CONNECTED"})"));

    EXPECT_TRUE(dondur([this] { return ortam.modul->avukat().oturum().ad.has_value(); }));
    const auto yoklanan = [this] { return ortam.portal.kacKez(u"/odeme_tipleri_sorgula.ajx"_s); };
    const auto yeniOturum = [&](qint64 no) { return bagli() && ortam.modul->avukat().oturum().no > no; };
    // Whoever asks for something gets it.
    qint64 no = ortam.modul->avukat().oturum().no;
    ortam.portal.oturumlariBitir();
    EXPECT_EQ(post(u"/uyap/dosya/ara"_s)[u"ok"], UyapJSON(true));
    EXPECT_TRUE(yeniOturum(no));
    const auto sonra = [this](qint64 ms) {
        ortam.saat.ilerlet(ms);
        ortam.calistir(ortam.saat.bekle(70'000));
    };
    // Nobody asks.
    no = ortam.modul->avukat().oturum().no;
    ortam.portal.oturumlariBitir();
    sonra(600'000);
    EXPECT_TRUE(yeniOturum(no));
    // At night the portal is left alone.
    no = ortam.modul->avukat().oturum().no;
    ortam.portal.oturumlariBitir();
    ortam.portal.gunlukSil();
    sonra((26 - istanbulda(ortam.saat.simdiMs()).time().hour()) * saatMs);
    EXPECT_EQ(yoklanan(), 0);
    sonra(4 * saatMs);
    EXPECT_TRUE(yeniOturum(no));
    EXPECT_EQ(yoklanan(), 1);

    // What may have arrived is not sent again.
    ortam.portal.arizala(deneme::SahteKalem::yol, Ariza::giriseAt);
    const UyapJSON evrak = UyapJSON::Nesne{{u"onay"_s, true},
                                           {u"dosyaId"_s, 8},
                                           {u"turKodu"_s, 101},
                                           {u"udfB64"_s, base64Yaz(deneme::SahteBelgeImza::udf("x", "CMS"))}};
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/evrak/gonder"_s, evrak)->govde[u"code"], UyapJSON(u"BELIRSIZ"_s));
    EXPECT_EQ(ortam.portal.kacKez(deneme::SahteKalem::yol), 1);

    EXPECT_EQ(post(u"/uyap/disconnect"_s)[u"status"], UyapJSON(u"DISCONNECTED"_s));
    gecsin(90'000);
    EXPECT_EQ(post(u"/uyap/oto-baglan"_s)[u"engel"], UyapJSON(u"ELLE_KESILDI"_s));

    EXPECT_EQ(post(u"/uyap/connect"_s)[u"status"], UyapJSON(u"CONNECTING"_s));
    ortam.calistir(ortam.modul->durdur());
    const auto kapali = iste(u"POST"_s, u"/uyap/login-eimza"_s, UyapJSON::oku(R"({"pin":"123456"})"));
    EXPECT_EQ(kapali->govde[u"code"], UyapJSON(u"OTURUM_YOK"_s));
    ortam.yenidenBaslat();
    EXPECT_EQ(iste(u"GET"_s, u"/uyap/session"_s)->govde[u"otoBaglan"][u"elleKesildi"], UyapJSON(false))
        << "the end of the program is no disconnect";
}

TEST_F(UyapModuluTesti, uetsComesBackTooWhicheverOfTheTwoHasEnded)
{
    const auto servis = uetsleBaglan();
    const auto uets = [this] { return ortam.modul->uets().durum(); };
    const auto liste = [this] { return post(u"/uets/messages"_s)[u"code"]; };
    using enum UyapOturumDurumu;
    servis->acik = false;
    EXPECT_EQ(liste(), UyapJSON(u"UETS_OTURUM_YOK"_s));
    servis->kapali = true;
    sonra(300'000);
    EXPECT_EQ(uets(), suresiDoldu) << "it has not been given up";
    int giris = servis->giris;
    for (int i = 0; i < 24; ++i)
        sonra(saatMs);
    EXPECT_EQ(uets(), suresiDoldu);
    EXPECT_LE(servis->giris - giris, 18) << "hourly, and not at night";
    servis->kapali = false;
    sonra(4 * saatMs);
    EXPECT_TRUE(dondur([&] { return uets() == bagli; }));
    giris = servis->giris;

    // Both have ended, and nobody has asked UETS.
    const auto uyapBiter = [&] {
        const qint64 no = ortam.modul->avukat().oturum().no;
        ortam.portal.oturumlariBitir();
        sonra(900'000);
        EXPECT_GT(ortam.modul->avukat().oturum().no, no);
    };
    servis->acik = false;
    uyapBiter();
    EXPECT_TRUE(dondur([&] { return servis->acik && uets() == bagli; }));
    EXPECT_EQ(servis->giris, giris + 1);

    EXPECT_EQ(post(u"/uets/disconnect"_s)[u"status"], UyapJSON(u"DISCONNECTED"_s));
    uyapBiter();
    EXPECT_EQ(uets(), bagliDegil) << "she has ended it";
}

// New notifications go unwatched meanwhile.
TEST_F(UyapModuluTesti, uetsComesBackWithinTheHourHoweverOftenItEnds)
{
    const auto servis = uetsleBaglan();
    const auto biter = [&] {
        servis->acik = false;
        post(u"/uets/messages"_s);
        EXPECT_FALSE(uetsBagli());
    };
    biter();
    servis->kapali = true;
    for (int i = 0; i < 11; ++i)
        sonra(i < 3 ? saatMs / 3 : saatMs);
    servis->kapali = false;
    for (int i = 0; i < 2; ++i) {
        sonra(saatMs);
        EXPECT_TRUE(dondur([this] { return uetsBagli(); })) << i;
        biter();
    }
    const int giris = servis->giris;
    for (int i = 0; i < 5; ++i)
        sonra(360'000);
    EXPECT_EQ(servis->giris, giris) << "not all day long where somebody else ends it";
}

TEST_F(UyapModuluTesti, aSessionThatEndedDuringASleepIsBackSoonAfterTheLine)
{
    ortam.pinKoruma->sakliPin = ortam.eimza->dogruPin;
    ortam.modul->baslat();
    ortam.baglan();
    for (int dakika = 0; dakika < 60; ++dakika) {
        ortam.saat.ilerlet(55'000);
        ortam.calistir(ortam.saat.bekle(5'000));
    }
    EXPECT_LE(ortam.portal.istekler().size(), 6) << "an hour with nothing wrong";

    const qint64 no = ortam.modul->avukat().oturum().no;
    bool hatYok = true;
    ortam.sayfa().yanitla = [&, portal = ortam.sayfa().yanitla](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        if (hatYok)
            throw SayfaHatasi::ag(u"TypeError: Failed to fetch"_s);
        co_return co_await portal(std::move(istek));
    };
    ortam.portal.oturumlariBitir();
    ortam.saat.ilerlet(5 * saatMs);
    ortam.calistir(ortam.saat.bekle(40'000));
    hatYok = false;
    ortam.calistir(ortam.saat.bekle(120'000));
    EXPECT_TRUE(dondur([&] { return ortam.modul->avukat().oturum().no > no; }));
}

TEST_F(UyapModuluTesti, whoeverWaitsForTheNextSessionSharesItsFailure)
{
    ortam.baglan();
    ortam.pinKoruma->sakliPin = ortam.eimza->dogruPin;
    ortam.eimza->hazirlik = AdaletEimzaOnKontrol::uygulamaKapali;
    int bakis = 0;
    ortam.eimza->bakarken = [&]() -> Gorev<void> {
        ++bakis;
        return ortam.saat.bekle(8'000);
    };
    ortam.portal.oturumlariBitir();
    GorevKapsami kapsam;
    IstekBaglami baglam;
    baglam.yontem = u"POST"_s;
    baglam.yol = u"/uyap/dosya/ara"_s;
    std::vector<Gorev<std::optional<UyapYaniti>>> okumalar;
    for (int i = 0; i < 5; ++i)
        okumalar.push_back(
            kapsam.yurut(ortam.modul->istek(YerelIstek(baglam, UyapJSON::Nesne(), [] { return false; }))));
    for (auto& okuma : okumalar)
        EXPECT_EQ(ortam.calistir(std::move(okuma))->govde[u"ok"], UyapJSON(false));
    EXPECT_EQ(bakis, 1);
}

TEST_F(UyapModuluTesti, arkaPlaniBekletirAvukatiBekletmez)
{
    IstekBaglami arkaPlan;
    arkaPlan.arkaPlan = true;
    const QString ara = u"/uyap/dosya/ara"_s;
    const QString aramaYolu = u"/dosya_listesi_sorgula_brd.ajx"_s;
    ortam.baglan();
    EXPECT_EQ(iste(u"POST"_s, ara, {}, arkaPlan)->durum, 200);
    ortam.portal.arizala(aramaYolu, Ariza::kota);
    EXPECT_EQ(post(ara)[u"uyapHata"][u"kod"], UyapJSON(u"KOTA"_s));
    ortam.portal.gunlukSil();
    const auto bekleyen = iste(u"POST"_s, ara, {}, arkaPlan);
    EXPECT_EQ(bekleyen->durum, 429);
    EXPECT_EQ(bekleyen->govde[u"sebep"], UyapJSON(u"soguma"_s));
    EXPECT_EQ(iste(u"GET"_s, u"/uyap/tarif/durum"_s, {}, arkaPlan)->durum, 200)
        << "not the portal's business";
    IstekBaglami asistan;
    asistan.kimlik = KimlikTuru::uygulama;
    EXPECT_EQ(iste(u"POST"_s, ara, {}, asistan), bekleyen);
    EXPECT_EQ(ortam.portal.kacKez(aramaYolu), 0);
    EXPECT_EQ(post(ara)[u"ok"], UyapJSON(true));
    // Rested, an assistant still doesn't read like a machine.
    ortam.saat.ilerlet(saatMs);
    const qint64 once = ortam.saat.simdiMs();
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(iste(u"POST"_s, ara, {}, asistan)->durum, 200);
    EXPECT_GE(ortam.saat.simdiMs() - once, 4'000);
    // A download that has used up its hour doesn't keep the one document from it that she asks it about.
    const QString belge = u"/uyap/document"_s;
    const UyapJSON evrak =
        UyapJSON::Nesne{{u"dosyaId"_s, u"9007199254740993"_s}, {u"evrakId"_s, u"710002"_s}};
    while (!ortam.modul->avukat().arkaPlanDenetle(belge)) {
    }
    EXPECT_EQ(iste(u"POST"_s, belge, evrak, arkaPlan)->durum, 429);
    EXPECT_EQ(iste(u"POST"_s, belge, evrak, asistan)->durum, 200);
    ortam.portal.arizala(aramaYolu, Ariza::kota);
    post(ara);
    EXPECT_EQ(ortam.calistir(ortam.modul->durumOzeti(false))[u"uyapTempo"][u"sebep"], UyapJSON(u"soguma"_s));

    EXPECT_EQ(iste(u"GET"_s, ara), std::nullopt);
    EXPECT_EQ(iste(u"GET"_s, u"/esign/detect"_s), std::nullopt);
}

TEST_F(UyapModuluTesti, aRouteOfSeveralStepsKeepsThePortalToItsEnd)
{
    ortam.baglan();
    GorevKapsami cagiranlar;
    const auto iste = [&](const QString& yol, const char* govde) {
        IstekBaglami baglam;
        baglam.yontem = u"POST"_s;
        baglam.yol = yol;
        cagiranlar.baslat([](Gorev<std::optional<UyapYaniti>> istek) -> Gorev<void> {
            co_await std::move(istek);
        }(ortam.modul->istek(YerelIstek(baglam, UyapJSON::oku(govde), [] { return false; }))));
    };
    iste(u"/uyap/dosya/evraklar"_s, R"({"dosyaId":820114})");
    iste(u"/uyap/dosya/ayrinti"_s, R"({"dosyaId":950033})");
    iste(u"/uyap/malvarligi/sorgula"_s, R"({"tip":"egm","kisiKurumId":4,"dosyaId":820114})");
    iste(u"/uyap/dosya/taraflar"_s, R"({"dosyaId":950033})");
    ortam.calistir(cagiranlar.bosalinca());
    QStringList dosyalar;
    for (const auto& istek : ortam.portal.istekler())
        dosyalar << UyapJSON::oku(istek.govde)[u"dosyaId"].metinHali();
    EXPECT_EQ(dosyalar.join(u' '), u"820114 820114 820114 820114 950033 820114 820114 950033 950033"_s);

    // What is asked for, and maybe paid for, would be in another case.
    const QString secim = u"/dosyaAyrintiBilgileri_brd.ajx"_s;
    for (const char* sorgu : {R"({"tip":"egm","kisiKurumId":4,"dosyaId":820114})",
                              R"({"tip":"sgkSsk","kisiKurumId":4,"dosyaId":820114})"}) {
        ortam.portal.gunlukSil();
        ortam.portal.arizala(secim, Ariza::icHata);
        EXPECT_EQ(post(u"/uyap/malvarligi/sorgula"_s, sorgu)[u"gonderilmedi"], UyapJSON(true));
        EXPECT_EQ(ortam.portal.yollar(), QStringList{secim});
    }

    // So would be what is listed.
    const std::pair<QString, QString> listeler[] = {
        {u"/uyap/dosya/taraflar"_s, u"/dosya_taraf_bilgileri_brd.ajx"_s},
        {u"/uyap/dosya/safahat"_s, u"/dosya_safahat_bilgileri_brd.ajx"_s},
        {u"/uyap/dosya/evraklar"_s, u"/dosya_evrak_bilgileri_brd.ajx"_s}};
    const char* dosya = R"({"dosyaId":820114})";
    const char* baskaDosya = R"({"dosyaId":950033})";
    const QString ayrinti = u"/uyap/dosya/ayrinti"_s;
    const auto listelenir = [&](const QString& yol) {
        const UyapJSON yanit = post(yol, dosya);
        return yanit[u"ok"] == UyapJSON(true) && !yanit.uye(u"uyapHata");
    };
    const std::function<void()> baskasiSecilir[] = {
        [&] { post(ayrinti, baskaDosya); },
        // Without an answer it may have been selected all the same.
        [&] {
            ortam.portal.arizala(secim, Ariza::kopuk, 3);
            post(ayrinti, baskaDosya);
        },
        // By the user, in the portal's window.
        [&] {
            ortam.sayfa().olay(
                SayfaIletisi{u"uyapYakala"_s, UyapJSON::Nesne{{u"url"_s, ortam.portal.koken() + secim}}});
            dondur();
        }};
    for (const auto& [yol, portalYolu] : listeler) {
        for (const auto& baskasiniSec : baskasiSecilir) {
            for (const auto& [ariza, kez] : {std::pair(Ariza::kopuk, 3), std::pair(Ariza::icHata, 1)}) {
                EXPECT_EQ(post(ayrinti, dosya)[u"ok"], UyapJSON(true));
                baskasiniSec();
                ortam.portal.gunlukSil();
                ortam.portal.arizala(secim, ariza, kez);
                EXPECT_FALSE(listelenir(yol));
                EXPECT_EQ(ortam.portal.kacKez(portalYolu), 0);
                EXPECT_TRUE(listelenir(yol));
            }
        }
        // Nothing speaks against the one that was selected already.
        ortam.portal.arizala(secim, Ariza::kopuk, 3);
        EXPECT_TRUE(listelenir(yol));
    }
}

TEST_F(UyapModuluTesti, theLawyersRequestsWaitForNothingThatTheBackgroundWants)
{
    ortam.baglan();
    GorevKapsami kapsam;
    const auto sor = [&](const QString& yol, const UyapJSON& govde, bool arkaPlan) {
        IstekBaglami baglam;
        baglam.yontem = u"POST"_s;
        baglam.yol = yol;
        baglam.arkaPlan = arkaPlan;
        return kapsam.yurut(ortam.modul->istek(YerelIstek(baglam, govde, [] { return false; })));
    };
    const UyapJSON onunki = UyapJSON::oku(R"({"dosyaId":950033})");
    const UyapJSON arkadaki = UyapJSON::oku(R"({"dosyaId":820114})");
    const QString evraklar = u"/uyap/dosya/evraklar"_s, taraflar = u"/uyap/dosya/taraflar"_s;
    const UyapJSON liste = post(evraklar, R"({"dosyaId":820114})")[u"data"];
    const UyapJSON kisiler = post(taraflar, R"({"dosyaId":950033})")[u"data"];

    // At each step of a background list, and both are the right case's.
    for (const QString& adim : {u"/dosya_islem_turleri_sorgula_brd.ajx"_s,
                                u"/dosyaAyrintiBilgileri_brd.ajx"_s, u"/dosya_evrak_bilgileri_brd.ajx"_s}) {
        SCOPED_TRACE(adim.toStdString());
        const Bekleyis<void> serbest;
        ortam.portal.gunlukSil();
        ortam.portal.beklet(adim, serbest);
        auto arkaPlan = sor(evraklar, arkadaki, true);
        ASSERT_TRUE(dondur([&] { return ortam.portal.kacKez(adim) == 1; }));
        auto digerArkaPlan = sor(evraklar, arkadaki, true);
        auto avukat = sor(taraflar, onunki, false);
        dondur();
        const std::size_t once = ortam.portal.istekler().size();
        serbest.coz();
        EXPECT_EQ(ortam.calistir(std::move(avukat))->govde[u"data"], kisiler);
        EXPECT_LE(ortam.portal.istekler().size(), once + 3);
        EXPECT_EQ(ortam.calistir(std::move(arkaPlan))->govde[u"data"], liste);
        EXPECT_EQ(ortam.calistir(std::move(digerArkaPlan))->govde[u"data"], liste);
    }

    // A large scan on a slow line.
    const Bekleyis<void> geldi;
    const QString belgeYolu = u"/view_document_brd.uyap"_s;
    ortam.portal.beklet(belgeYolu, geldi);
    const UyapJSON belge = UyapJSON::oku(R"({"evrakId":"820201","dosyaId":"820114"})");
    auto tarama = sor(u"/uyap/document"_s, belge, true);
    ASSERT_TRUE(dondur([&] { return ortam.portal.kacKez(belgeYolu) == 1; }));
    EXPECT_EQ(ortam.calistir(sor(u"/uyap/document"_s, belge, false))->govde[u"ok"], UyapJSON(true));
    ortam.portal.kalem.denetimsiz = true;
    const UyapJSON evrak = UyapJSON::Nesne{{u"onay"_s, true},
                                           {u"dosyaId"_s, 820114},
                                           {u"turKodu"_s, u"101"_s},
                                           {u"udfB64"_s, base64Yaz(deneme::SahteBelgeImza::udf("x", "CMS"))}};
    EXPECT_EQ(ortam.calistir(sor(u"/uyap/evrak/gonder"_s, evrak, false))->govde[u"ok"], UyapJSON(true));
    geldi.coz();
    EXPECT_EQ(ortam.calistir(std::move(tarama))->govde[u"ok"], UyapJSON(true));
}

TEST_F(UyapModuluTesti, aListIsItsCasesWhateverTheUserOpensInTheWindow)
{
    ortam.baglan();
    auto& sayfa = ortam.sayfa();
    const QUrl secim(ortam.portal.koken() + u"/dosyaAyrintiBilgileri_brd.ajx"_s);
    const auto sayfaIster = [&](const char* ek) {
        const UyapJSON istek = UyapJSON::oku(ek).birlestir({{u"url"_s, secim.toString()}});
        sayfa.olay(SayfaIletisi{u"uyapYakala"_s, istek});
    };
    // Another case, just before the list is asked for, or between the selection and its answer. Hers may have
    // its answer late.
    int tiklama = 0;
    bool secerken = false;
    sayfa.yanitla = [&, portal = sayfa.yanitla](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        const bool secer = istek.url == secim;
        const SayfaYaniti secilen = secer ? co_await portal(istek) : SayfaYaniti();
        if (tiklama > 0 && (secerken ? secer : istek.url.path().contains(u"_bilgileri_"_s))) {
            sayfaIster(R"({"basladi":true})");
            if (--tiklama == 0)
                sayfaIster(R"({"status":200})");
            co_await portal({.url = secim, .yontem = u"POST"_s, .govde = uR"({"dosyaId":950033})"_s});
        }
        co_return secer ? secilen : co_await portal(std::move(istek));
    };
    const char* dosya = R"({"dosyaId":820114,"birim":"1040610","dosyaNo":"2025/77","zorla":true})";
    for (const QString& yol :
         {u"/uyap/dosya/taraflar"_s, u"/uyap/dosya/evraklar"_s, u"/uyap/dosya/safahat"_s}) {
        const UyapJSON dogrusu = post(yol, dosya)[u"data"];
        ASSERT_FALSE(dogrusu.nullMu());
        for (const bool arada : {true, false}) {
            secerken = arada;
            tiklama = 1;
            EXPECT_EQ(post(yol, dosya)[u"data"], dogrusu);
            EXPECT_EQ(tiklama, 0);
        }
        post(u"/uyap/onbellek/temizle"_s);
        tiklama = 100;
        EXPECT_EQ(post(yol, dosya)[u"ok"], UyapJSON(false));
        EXPECT_EQ(ortam.modul->avukat().onbellek().ozet()[u"adet"], UyapJSON(0));
        tiklama = 0;
        sayfaIster(R"({"status":200})");
        dondur();
    }

    // The background doesn't change the case under her hands; a page that nobody sees is not hers.
    IstekBaglami arkaPlan;
    arkaPlan.yontem = u"POST"_s;
    arkaPlan.yol = u"/uyap/dosya/evraklar"_s;
    arkaPlan.arkaPlan = true;
    GorevKapsami kapsam;
    for (const bool gorunur : {false, true}) {
        sayfa.gorunur = gorunur;
        sayfaIster(R"({"status":200})");
        dondur();
        ortam.portal.gunlukSil();
        auto liste = kapsam.yurut(
            ortam.modul->istek(YerelIstek(arkaPlan, UyapJSON::oku(dosya), [] { return false; })));
        EXPECT_EQ(dondur([&] { return !ortam.portal.yollar().isEmpty(); }, 300), !gorunur);
        EXPECT_EQ(ortam.calistir(std::move(liste))->durum, 200);
    }
}

TEST_F(UyapModuluTesti, aListThatAPanelWordsItselfIsItsCasesToo)
{
    ortam.baglan();
    const UyapJSON dosya = UyapJSON::oku(R"({"dosyaId":820114})");
    const std::pair<QString, QString> listeler[] = {
        {u"/uyap/dosya/taraflar"_s, u"/dosya_taraf_bilgileri_brd.ajx"_s},
        {u"/uyap/dosya/safahat"_s, u"/dosya_safahat_bilgileri_brd.ajx"_s},
        {u"/uyap/dosya/evraklar"_s, u"/dosya_evrak_bilgileri_brd.ajx"_s}};
    for (const auto& [yol, portalYolu] : listeler) {
        const UyapJSON dogrusu = iste(u"POST"_s, yol, dosya)->govde[u"data"];
        const UyapJSON istek =
            UyapJSON::Nesne{{u"path"_s, portalYolu}, {u"method"_s, u"POST"_s}, {u"body"_s, dosya}};
        ortam.portal.gunlukSil();
        EXPECT_EQ(iste(u"POST"_s, u"/uyap/fetch"_s, istek)->govde[u"json"], dogrusu);
        EXPECT_EQ(ortam.portal.yollar(), QStringList{portalYolu}) << "as it was worded";
        // The background, or an assistant, opens another one in between.
        post(u"/uyap/dosya/ayrinti"_s, R"({"dosyaId":950033})");
        EXPECT_EQ(iste(u"POST"_s, u"/uyap/fetch"_s, istek)->govde[u"json"], dogrusu);
    }
}

TEST_F(UyapModuluTesti, oneAddressThatAnswersWithTheLogInPageEndsNoSession)
{
    ortam.baglan();
    const qint64 oturum = ortam.modul->avukat().oturum().no;
    auto& sayfa = ortam.sayfa();
    sayfa.yanitla = [portal = sayfa.yanitla, giris = QUrl(ortam.portal.koken() + u"/giris"_s)](
                        SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        const bool bozuk = istek.url.path().contains(u"tahsilat"_s) || istek.url.path().contains(u"view_"_s);
        if (bozuk)
            istek = {.url = giris};
        co_return co_await portal(std::move(istek));
    };
    const UyapJSON tahsilat = post(u"/uyap/dosya/tahsilat"_s, R"({"dosyaId":820114})");
    EXPECT_EQ(tahsilat[u"ok"], UyapJSON(false));
    EXPECT_EQ(tahsilat[u"expired"], UyapJSON(false));
    EXPECT_EQ(post(u"/uyap/document"_s, R"({"evrakId":"820201","dosyaId":"820114"})")[u"code"],
              UyapJSON(u"BELGE_DEGIL"_s));
    EXPECT_EQ(post(u"/uyap/dosya/ayrinti"_s, R"({"dosyaId":820114})")[u"ok"], UyapJSON(true));
    EXPECT_EQ(ortam.modul->avukat().oturum().no, oturum) << "and nobody logs in again";
}

TEST_F(UyapModuluTesti, anIdentifierThatIsNotTheNamedCasesGetsNoOther)
{
    ortam.baglan();
    for (const QString& yol : {u"/uyap/dosya/evraklar"_s, u"/uyap/dosya/safahat"_s, u"/uyap/document"_s}) {
        const auto kod = [&](const char* dosyaNo) {
            const UyapJSON satir = UyapJSON::Nesne{{u"dosyaId"_s, u"950033"_s},
                                                   {u"evrakId"_s, u"950101"_s},
                                                   {u"birim"_s, u"1043009"_s},
                                                   {u"dosyaNo"_s, QString::fromUtf8(dosyaNo)}};
            const UyapJSON yanit = post(yol, satir.veri().constData());
            return yanit[u"ok"] == UyapJSON(true) ? QString() : yanit[u"code"].metinHali();
        };
        EXPECT_EQ(kod("2024/15"), u"OTURUM_DEGISTI"_s);
        EXPECT_EQ(kod("2025/1180 Esas"), u""_s);
    }
    ortam.portal.gunlukSil();
    post(u"/uyap/dosya/ara"_s);
    post(u"/uyap/document"_s, R"({"dosyaId":"950033","evrakId":"950101","dosyaNo":"2025/1180"})");
    EXPECT_EQ(ortam.portal.yollar().size(), 2) << "a listed case is not asked for again";
}

TEST_F(UyapModuluTesti, whatThePortalDoesNotTellOfACaseHoldsUpNoRequest)
{
    ortam.portal.kalem.denetimsiz = true;
    const QString secim = u"/dosyaAyrintiBilgileri_brd.ajx"_s;
    const UyapJSON dosya = UyapJSON::Nesne{{u"dosyaId"_s, 950033}, {u"dosyaNo"_s, u"2025/1180"_s}};
    const UyapJSON evrak =
        dosya.birlestir({{u"onay"_s, true},
                         {u"turKodu"_s, 101},
                         {u"udfB64"_s, base64Yaz(deneme::SahteBelgeImza::udf("x", "CMS"))}});
    for (const auto& [ariza, kez] :
         {std::pair(Ariza::kopuk, 3), std::pair(Ariza::icHata, 1), std::pair(Ariza::kota, 1)}) {
        for (const auto& [yol, govde, hedef] :
             {std::tuple(u"/uyap/evrak/gonder"_s, evrak, deneme::SahteKalem::yol),
              {u"/uyap/dosya/tahsilat"_s, dosya, u"/dosya_tahsilat_reddiyat_bilgileri_brd.ajx"_s}}) {
            ortam.baglan();
            ortam.portal.arizala(secim, ariza, kez);
            EXPECT_EQ(iste(u"POST"_s, yol, govde)->govde[u"ok"], UyapJSON(true));
            EXPECT_EQ(ortam.portal.kacKez(hedef), 1);
        }
    }
}

TEST_F(UyapModuluTesti, anEarlierLogInsIdentifierIsThePortalsToRefuse)
{
    ortam.portal.huylar.yeniNumaralar = true;
    ortam.portal.kalem.denetimsiz = true;
    const QString no = u"2025/77"_s, eskiDosya = u"PRTL_GNL_10001"_s;
    const auto satir = [&] {
        const UyapJSON liste = post(u"/uyap/dosya/ara"_s)[u"data"].dizi()[0];
        return *std::ranges::find_if(liste.dizi(), [&](const auto& s) { return s[u"dosyaNo"] == no; });
    };
    const UyapJSON::Nesne gerisi{{u"onay"_s, true}, {u"evrakId"_s, u"1"_s}, {u"turKodu"_s, 101}};
    const UyapJSON::Nesne belge{{u"udfB64"_s, base64Yaz(deneme::SahteBelgeImza::udf("x", "CMS"))}};
    ortam.baglan();
    const UyapJSON eski = satir(), yalin = UyapJSON::Nesne{{u"dosyaId"_s, eski[u"dosyaId"]}};
    ortam.baglan();
    for (const UyapJSON& satiri : {yalin, eski}) {
        const UyapJSON form = UyapJSON::Nesne{
            {u"path"_s, deneme::SahteKalem::yol}, {u"method"_s, u"POST"_s}, {u"multipart"_s, satiri}};
        for (const QString& yol : {u"dosya/ayrinti"_s, u"dosya/taraflar"_s, u"dosya/tahsilat"_s,
                                   u"dosya/evraklar"_s, u"dosya/safahat"_s, u"evrak/gonder"_s, u"fetch"_s}) {
            const bool gonderir = yol == "evrak/gonder"_L1;
            const UyapJSON istek = satiri.birlestir(gerisi).birlestir(gonderir ? belge : UyapJSON::Nesne());
            const UyapJSON govde = yol == "fetch"_L1 ? form : istek;
            const auto yanit = iste(u"POST"_s, u"/uyap/"_s + yol, govde);
            EXPECT_EQ(yanit->govde[u"uyapHata"][u"uyapKodu"], UyapJSON(eskiDosya))
                << yol.toStdString() << yanit->govde.veri().toStdString();
        }
        EXPECT_EQ(iste(u"POST"_s, u"/uyap/document"_s, satiri.birlestir(gerisi))->govde[u"code"],
                  UyapJSON(u"BELGE_DEGIL"_s));
    }
    EXPECT_TRUE(ortam.portal.kalem.alinanlar.isEmpty());

    // With the case's name beside it, the document isn't uploaded in vain.
    ortam.portal.gunlukSil();
    const auto yanit = iste(u"POST"_s, u"/uyap/evrak/gonder"_s, eski.birlestir(gerisi).birlestir(belge));
    EXPECT_EQ(yanit->govde[u"code"], UyapJSON(u"OTURUM_DEGISTI"_s));
    EXPECT_EQ(yanit->govde[u"gonderilmedi"], UyapJSON(true));
    EXPECT_EQ(ortam.portal.yollar(), QStringList{u"/dosyaAyrintiBilgileri_brd.ajx"_s});
    const UyapJSON yeni = satir().birlestir(gerisi).birlestir(belge);
    EXPECT_EQ(iste(u"POST"_s, u"/uyap/evrak/gonder"_s, yeni)->govde[u"ok"], UyapJSON(true));
    EXPECT_EQ(ortam.portal.kalem.alinanlar.last().dosyaNo, no);
}

// It has no number yet, and the portal no details.
TEST_F(UyapModuluTesti, aNewEnforcementCaseGetsItsPapersAndItsPaymentWithOneRequestEach)
{
    ortam.baglan();
    const UyapJSON yeni = post(u"/uyap/yazma/tamamlanmayan"_s)[u"data"].dizi().value(0);
    ASSERT_TRUE(yeni[u"dosyaId"].jsDogru());
    const UyapJSON istek = UyapJSON::Nesne{
        {u"dosyaId"_s, yeni[u"dosyaId"]}, {u"onay"_s, true}, {u"odemeOnay"_s, true}, {u"kisiKurumId"_s, 4}};
    for (const auto& [yol, hedef] : {std::pair(u"harc-hesap"_s, u"/harc_masraf_hesabi_brd.ajx"_s),
                                     {u"evrak-gonder"_s, u"/dava_acilis_evrak_gonder_brd.ajx"_s},
                                     {u"odeme"_s, u"/dava_acilis_odeme_brd.ajx"_s}}) {
        ortam.portal.gunlukSil();
        EXPECT_EQ(iste(u"POST"_s, u"/uyap/yazma/"_s + yol, istek)->govde[u"ok"], UyapJSON(true));
        EXPECT_EQ(ortam.portal.kacKez(hedef), 1);
        EXPECT_EQ(ortam.portal.kacKez(u"/dosyaAyrintiBilgileri_brd.ajx"_s), 0);
    }
}

TEST_F(UyapModuluTesti, whatTheKeyringKeptClosedAtTheStartIsKnownOnceItIsOpen)
{
    const char* const dosya = R"({"dosyaId":820114,"birim":"1040610","dosyaNo":"2025/77"})";
    const auto saklanan = [&] { return post(u"/uyap/dosya/safahat"_s, dosya)[u"onbellek"]; };
    ortam.baglan();
    EXPECT_EQ(saklanan(), UyapJSON(false));
    ortam.calistir(ortam.modul->durdur());
    ortam.depo->erisilemez = true;
    ortam.yenidenBaslat();
    ortam.baglan();
    post(u"/uyap/onbellek/oku"_s, R"({"birim":"1040610","dosyaNo":"2025/77","tur":"safahat"})");
    ortam.depo->erisilemez = false;
    EXPECT_EQ(saklanan(), UyapJSON(true));
}

TEST_F(UyapModuluTesti, proceedingsAreFoundAgainHoweverTheCallerWritesTheCase)
{
    ortam.baglan();
    const auto saklanan = [&](const char* birim, const char* dosyaNo) {
        const UyapJSON istek = UyapJSON::Nesne{{u"dosyaId"_s, 820114},
                                               {u"birim"_s, QString::fromUtf8(birim)},
                                               {u"dosyaNo"_s, QString::fromUtf8(dosyaNo)}};
        return iste(u"POST"_s, u"/uyap/dosya/safahat"_s, istek)->govde[u"onbellek"];
    };
    EXPECT_EQ(saklanan("Ankara 12. İş Mah.", "2025/77 Esas"), UyapJSON(false));
    EXPECT_EQ(saklanan("1040610", "2025/77"), UyapJSON(true));
    EXPECT_EQ(saklanan("ANKARA 12.İŞ MAHKEMESİ", "2025 / 77"), UyapJSON(true));
    EXPECT_EQ(saklanan("Ankara 12. İş Mahkemesi", "2025/78"), UyapJSON()) << "another case";
    post(u"/uyap/onbellek/senkron"_s);
    ortam.portal.gunlukSil();
    ortam.yenidenBaslat();
    EXPECT_EQ(saklanan("1040610", "2025/77"), UyapJSON(true));
    EXPECT_TRUE(ortam.portal.istekler().empty());
}

TEST_F(UyapModuluTesti, aWriteLeavesOnlyInTheSessionThatItWasMeantFor)
{
    ortam.baglan();
    const auto gonder = [&](const UyapJSON& oturum, qint64 sonAn) {
        return post(
            u"/uyap/evrak/gonder"_s,
            UyapJSON(UyapJSON::Nesne{{u"onay"_s, true},
                                     {u"dosyaId"_s, 820114},
                                     {u"turKodu"_s, u"101"_s},
                                     {u"udfB64"_s, base64Yaz(deneme::SahteBelgeImza::udf("x", "CMS"))},
                                     {u"oturum"_s, oturum},
                                     {u"sonGecerlilik"_s, sonAn}})
                .veri()
                .constData())[u"code"];
    };
    const UyapJSON ilk = post(u"/uyap/dosya/ara"_s)[u"oturum"];
    ASSERT_TRUE(ilk.metinDegeri());
    const qint64 saat = ortam.saat.simdiMs() + 3'600'000;
    EXPECT_EQ(gonder(ilk, ortam.saat.simdiMs() - 1), UyapJSON(u"GONDERILMEDI_SURE"_s));
    ortam.baglan();
    EXPECT_EQ(gonder(ilk, saat), UyapJSON(u"OTURUM_DEGISTI"_s));
    const UyapJSON eskiBelge =
        UyapJSON::Nesne{{u"evrakId"_s, u"1"_s}, {u"dosyaId"_s, u"820114"_s}, {u"oturum"_s, ilk}};
    EXPECT_EQ(post(u"/uyap/document"_s, eskiBelge.veri().constData())[u"code"],
              UyapJSON(u"OTURUM_DEGISTI"_s));
    EXPECT_EQ(ortam.portal.kacKez(deneme::SahteKalem::yol), 0);
    gonder(post(u"/uyap/dosya/ara"_s)[u"oturum"], saat);
    EXPECT_EQ(ortam.portal.kacKez(deneme::SahteKalem::yol), 1);
}
