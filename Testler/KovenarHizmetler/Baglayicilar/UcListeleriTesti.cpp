// What a route is and who may use it stands in several lists; together they decide who signs and files.
#include "KovenarAlan/Ortak/OrtakUyap.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarAltyapi/Kurallar/KapsamKurallari.h"
#include "KovenarAltyapi/YerelApi/UcTablosu.h"
#include "KovenarImza/Kanal/OrtakSiniflama.h"
#include "KovenarUyap/Avukat/UcTarifi.h"

#include "Deneme/Portal/SahtePortalVerileri.h"

#include <gtest/gtest.h>

using namespace kovenar;

namespace {

// Method, path, class; "asistan": open to assistants; "burada": a station's client answers it itself; its
// name in the station's record, where it has one.
const char* const uclar = R"(
GET /uyap/session cihaz asistan
GET /uyap/captured yasak
POST /uyap/connect yasak burada
POST /uyap/login-eimza yasak burada
POST /uyap/login-mobil yasak burada
POST /uyap/disconnect yasak burada
POST /uyap/oto-baglan sorgu "UYAP girişi"
GET /uyap/kullanici-bilgileri sorgu asistan
POST /uyap/tarif sorgu
GET /uyap/tarif/durum cihaz asistan
GET /uyap/onbellek/durum cihaz asistan
POST /uyap/onbellek/oku sorgu asistan
POST /uyap/onbellek/senkron yasak burada
POST /uyap/onbellek/temizle yasak burada
POST /uyap/fetch sorgu
POST /uyap/document sorgu asistan
POST /uyap/dosya/ayrinti sorgu asistan
POST /uyap/dosya/taraflar sorgu asistan
POST /uyap/dosya/borclular sorgu asistan
POST /uyap/dosya/safahat sorgu asistan
POST /uyap/dosya/tahsilat sorgu asistan
POST /uyap/dosya/islem-turleri sorgu asistan
POST /uyap/dosya/harc-masraf sorgu asistan
POST /uyap/dosya/birimler sorgu asistan
POST /uyap/dosya/ara sorgu asistan
POST /uyap/dosya/durusmalar sorgu asistan
POST /uyap/dosya/evraklar sorgu asistan
GET /uyap/malvarligi/tipler cihaz asistan
POST /uyap/malvarligi/sorgula sorgu asistan "Malvarlığı sorgusu"
POST /uyap/malvarligi/toplu sorgu asistan "Malvarlığı sorgusu"
POST /uyap/kisi-sorgula sorgu asistan
POST /uyap/kurum-sorgula sorgu asistan
GET /uyap/icra/iller sorgu asistan
GET /uyap/icra/adliyeler sorgu asistan
GET /uyap/icra/barokart sorgu asistan
GET /uyap/icra/odeme-tipleri sorgu asistan
POST /uyap/icra/banka-haciz-params sorgu asistan
POST /uyap/yazma/tevzi yazma
POST /uyap/yazma/tamamlanmayan yazma
POST /uyap/yazma/kisikurum-id yazma
POST /uyap/yazma/kurum-bilgi yazma
POST /uyap/yazma/evrak-gonder yazma "Evrak gönderimi"
POST /uyap/yazma/harc-hesap yazma
POST /uyap/yazma/odeme yazma "Harç ödemesi"
POST /uyap/yazma/talep-evraki-gonder yazma
POST /uyap/evrak/turler sorgu asistan
POST /uyap/evrak/hazirla yazma
POST /uyap/evrak/gonder yazma "Evrak gönderimi"
POST /uyap/evrak/imzala imza "Evrak imzası"
POST /uyap/takip-talebi/olustur imza "Belge imzası"
POST /uyap/mts/takip-talebi imza "MTS takip talebi imzası"
POST /uyap/talep-evraki/olustur imza "Talep evrakı imzası"
GET /esign/detect cihaz
GET /esign/preflight cihaz
GET /esign/discover yasak burada
POST /esign/certs yasak burada
POST /esign/sign yasak burada
POST /esign/cades yasak burada
POST /esign/xades yasak burada
GET /esign/pin/status cihaz
GET /esign/pin/kart-durum cihaz
POST /esign/pin/save yasak burada
POST /esign/pin/clear yasak burada
GET /ortak/durum yasak
POST /ortak/istasyon/ac yasak
POST /ortak/istasyon/kapat yasak
POST /ortak/istasyon/eslesme-kodu yasak
POST /ortak/istasyon/cihaz-kaldir yasak
GET /ortak/istasyon/kayit yasak
POST /ortak/istasyon/bulut yasak
POST /ortak/istemci/eslestir yasak
POST /ortak/istemci/ayril yasak
GET /ortak/sira yasak
POST /ortak/sira/iptal yasak
POST /ortak/uyap-ac yasak "UYAP penceresi açıldı"
GET /ortak/uyap-oturumlar yasak
POST /ortak/uyap-kapat yasak
POST /ortak-ic/uyap-giris-imza yasak
GET /uets/status cihaz asistan
POST /uets/connect yasak
POST /uets/login-eimza yasak
POST /uets/disconnect yasak
GET /uets/folders sorgu asistan
POST /uets/messages sorgu asistan
GET /uets/unread sorgu asistan
GET /vatandas/oturum cihaz asistan
POST /vatandas/baglan sorgu
POST /vatandas/cikis sorgu
GET /vatandas/dosyalar sorgu asistan
POST /vatandas/yenile sorgu asistan
POST /vatandas/evraklar sorgu asistan
POST /vatandas/evrak sorgu asistan
)";

// Writes a route the way the table above does, with each part taken from a different list, so a
// change in any of them shows as a row that no longer fits. The evrak/imzala route becomes: POST
// /uyap/evrak/imzala imza "Evrak imzası". The order of the parts matters, because whole lines are
// compared.
QString satir(const altyapi::Uc& uc)
{
    QStringList parcalar{uc.yontem, uc.yol, hamDeger(UyapSiniflama::sinifla(uc.yol))};
    // The rule tells what is blocked, so the word is added when it says no.
    if (!altyapi::KapsamKurallari::mcpEngeli(uc.yol))
        parcalar << u"asistan"_s;
    if (imza::OrtakSiniflama::istemcideYerelYanit(uc.yol))
        parcalar << u"burada"_s;
    // A record is made up only to ask for its label, which depends on the path. The general label
    // means that the route has no name of its own, and the row then ends without one.
    const QString ad = OrtakKayit{.olay = u"bitti"_s, .yol = uc.yol}.olayEtiketi();
    if (ad != u"UYAP işlemi"_s)
        parcalar << u'"' + ad + u'"';
    return parcalar.join(u' ');
}

} // namespace

// Compares in both directions: each route has to find its row, and no row may be left over. A new
// route therefore needs a decision on its class, on assistants and on station clients before this
// passes.
TEST(UcListeleri, HerIslemHepsindeYerindedir)
{
    // The raw text begins and ends with a line break; skipping empty parts keeps these from
    // counting as rows.
    QStringList beklenen = QString::fromUtf8(uclar).split(u'\n', Qt::SkipEmptyParts);
    for (const altyapi::Uc& uc : altyapi::UcTablosu::tum()) {
        // Routes with a KendiUcu target have no row and are passed over. For the others removeAll
        // gives the number of rows taken out: 0 when any part differs, 2 when a row stands twice.
        // A route listed twice fails as well, as its row is gone by the second time.
        if (!std::holds_alternative<altyapi::KendiUcu>(uc.hedef))
            EXPECT_EQ(beklenen.removeAll(satir(uc)), 1) << "no such row: " << satir(uc).toStdString();
    }
    // What remains belongs to a route that was removed or whose row changed. In the second case
    // both messages appear, one with the new row and this one with the old.
    EXPECT_TRUE(beklenen.isEmpty()) << "no such route: " << beklenen.join(u'\n').toStdString();
}

// An unknown path counts as a write: it waits longer, is never asked for again, and its loss is uncertain.
TEST(UcListeleri, TarifinYazmayanYollariOkumaSayilir)
{
    const auto tarif = uyap::UcTarifi::coz(deneme::SahtePortalVerileri::tarif());
    // Has to stop the test, since the description is dereferenced below.
    ASSERT_TRUE(tarif);
    QStringList yazanlar;
    // Goes through all named paths of the description, but collects the names, which stay readable
    // in a failure where the paths may not.
    for (const auto& [anahtar, yol] : tarif->ep.asKeyValueRange()) {
        // Being listed here means only that the path isn't known as one that just reads.
        if (!tarif->yalnizOkur(yol))
            yazanlar << anahtar;
    }
    // These four file documents, pay or allot a case, and repeating such a request could do it
    // twice. A further name here means that the description got a path which isn't yet known as
    // reading; if it only reads, it belongs with those, otherwise in this list.
    EXPECT_EQ(yazanlar,
              (QStringList{u"davaAcilisEvrakGonder"_s, u"davaAcilisOdeme"_s, u"evrakGonder"_s, u"tevzi"_s}));
}
