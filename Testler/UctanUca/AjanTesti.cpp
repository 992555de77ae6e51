#include "AjanTesti.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarAltyapi/Depo/AnahtarZinciriKasasi.h"
#include "KovenarAltyapi/Depo/CihazBelirteci.h"

#include <QApplication>
#include <QFileInfo>
#include <QRegularExpression>

#include <unistd.h>

namespace kovenar {

using deneme::bekle;

namespace {

const QString belirtec = u"cihaz-belirteci-0123456789"_s;
const QString panel = u"https://panel.deneme.example"_s;

const char* const hesap =
    R"({"kullanici":{"id":"k1","ad":"Av. Deniz Örnek","eposta":"deniz@deneme.example","hesapTuru":"avukat"}})";

} // namespace

// Process 2501 starts at 20'000 + 101 * 10 = 21'010, and processes whose numbers differ by less
// than 1'200 start at least 10 ports apart. The trial server closes on return, which frees the
// port for the caller. aday moves on even after a success, so a later call in this process gets
// another port.
int bosPort()
{
    // Below the ports that the system hands out by itself.
    static int aday = 20'000 + int(::getpid() % 1'200) * 10;
    for (;; ++aday) {
        QTcpServer sunucu;
        if (sunucu.listen(QHostAddress::LocalHost, quint16(aday)))
            return aday++;
    }
}

void gunluguDenetle(const QString& dosya, const QStringList& gizliler)
{
    static const QRegularExpression bicim(
        uR"(\A\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z (DEBUG|INFO |WARN |ERROR) \S.*\z)"_s);
    QFile gunluk(dosya);
    // A program that wrote no log passes.
    if (!gunluk.open(QIODevice::ReadOnly))
        return;
    EXPECT_EQ(gunluk.permissions() & (QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther |
                                      QFile::WriteOther | QFile::ExeOwner),
              QFile::Permissions());
    const QString metin = QString::fromUtf8(gunluk.readAll());
    // A last line without its line break would be one that was only half written.
    EXPECT_TRUE(metin.isEmpty() || metin.endsWith(u'\n'));
    for (const auto& satir : metin.split(u'\n', Qt::SkipEmptyParts))
        EXPECT_TRUE(bicim.match(satir).hasMatch() && !satir.contains(u"beklenmeyen hata"_s))
            << qPrintable(satir);
    // The list must not hold an empty text, because every string contains that one.
    for (const auto& gizli : gizliler)
        EXPECT_FALSE(metin.contains(gizli)) << qPrintable(gizli);
}

AjanTesti::AjanTesti()
    : port(bosPort())
{
    for (const auto& [degisken, ad] :
         {std::pair("XDG_DATA_HOME", u"veri"_s), std::pair("XDG_STATE_HOME", u"durum"_s),
          std::pair("XDG_CONFIG_HOME", u"tercihler"_s)})
        qputenv(degisken, QFile::encodeName(klasor.filePath(ad)));
    portal().oturumlariBitir();
    portal().gunlukSil();
    portal().huylar = {};
    uets().sifirla();
    vatandas().sifirla();
    // The keyring file also outlives a single test. With any other backend the entries are left
    // alone, as they may be the user's own.
    if (qgetenv("SECRET_BACKEND") == "file") {
        altyapi::AnahtarZinciriKasasi kasa;
        for (const auto& ad : {KasaHesabi::cihazBelirteci, KasaHesabi::eslesme, KasaHesabi::uygulamaAnahtari,
                               KasaHesabi::eimzaPin, KasaHesabi::uyapDepoAnahtari})
            kasa.sil(ad);
    }
    klasorHazirla(veriKlasoru());
    altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) {
        a.apiKoku = uretici.kok();
        a.webKoku = panel;
    });
    uretici.http.yanitla(u"GET /uygulama/ben"_s, 200, JSONDegeri::oku(hesap));
    uretici.http.yanitla(u"GET /agent/tarif"_s, 200, deneme::SahtePortalVerileri::tarif());
    uretici.http.yanitla(u"POST /uygulama/cikis"_s, 200, JSONDegeri::Nesne{});
}

AjanTesti::~AjanTesti()
{
    // A test that does not stop the agent itself still gets its log checked here.
    if (ajan)
        durdur();
}

void AjanTesti::baslat()
{
    // A running agent must be stopped before this, as yenidenBaslat does: the assignment frees the
    // preferences that the old agent was given by reference.
    tercihler = std::make_unique<arayuz::KullaniciTercihleri>();
    ajan = std::make_unique<arayuz::CekirdekServisleri>(*tercihler, arayuz::KokAyari{port, &kullanici});
    ajan->baslat();
}

void AjanTesti::durdur()
{
    // The order matters: the agent finishes its work while it still exists, then it is destroyed,
    // then the event loop turns once more for what that left behind. Only after this is the log
    // complete enough to judge.
    bekle(ajan->durdur());
    ajan.reset();
    deneme::dondur();
    gunluguDenetle(durumKlasoru() + u"/ajan.log"_s, gizliler_ + QStringList{belirtec, u"123456"_s});
}

QWidget* AjanTesti::pencere(const QString& baslik)
{
    const auto hepsi = QApplication::topLevelWidgets();
    const auto bulunan = std::ranges::find_if(
        hepsi, [&](const QWidget* w) { return w->isVisible() && w->windowTitle().startsWith(baslik); });
    return bulunan == hepsi.end() ? nullptr : *bulunan;
}

QWidget* AjanTesti::portalSayfasi(const QString& baslik)
{
    // Stays null if no such page appears in time, which the caller has to check. The page is known
    // by its title property alone; a widget without one yields an empty text and is passed over.
    QWidget* sayfa = nullptr;
    olana([&] {
        const QWidget* p = pencere(baslik);
        for (QWidget* w : p ? p->findChildren<QWidget*>() : QList<QWidget*>())
            sayfa = w->property("title").toString().endsWith(u"(deneme)") ? w : sayfa;
        return sayfa != nullptr;
    });
    return sayfa;
}

void AjanTesti::penceredeGir(const QString& baslik, const deneme::SahteSite& site, const QString& tcKimlikNo)
{
    QWidget* sayfa = portalSayfasi(baslik);
    ASSERT_TRUE(sayfa);
    sayfa->setProperty("url", QUrl(site.girisAdresi(tcKimlikNo)));
}

void AjanTesti::girisYapilmis()
{
    altyapi::AnahtarZinciriKasasi().metinYaz(belirtec, KasaHesabi::cihazBelirteci);
}

AjanTesti::Yanit AjanTesti::eslesmeIste(EslesmeTuru tur) const
{
    const bool uygulama = tur == EslesmeTuru::uygulama;
    auto giden =
        istek(uygulama ? u"/eslesme/uygulama"_s : u"/eslesme/iste"_s,
              JSONDegeri::Nesne{{u"kod"_s, u"123456"_s}, {u"tur"_s, u"mcp"_s}, {u"ad"_s, u"Deneme"_s}});
    // Only the panel's request names an origin, the same address that the constructor stored as
    // webKoku.
    if (!uygulama)
        giden.baslikKoy("origin", panel.toUtf8());
    return gonder(std::move(giden));
}

QString AjanTesti::eslestir(EslesmeTuru tur)
{
    const auto yanit = eslesmeIste(tur);
    EXPECT_EQ(yanit.durum, 200) << yanit.govde.veri().constData();
    const auto yeni = yanit.govde[u"anahtar"].metinDegeri().value_or(QString());
    // Noted for every kind of pairing, so that durdur looks for this key in the log. Only the
    // browser's key becomes the one that iste uses by default.
    gizliler_ << yeni;
    if (tur == EslesmeTuru::tarayici)
        anahtar = yeni;
    return yeni;
}

AjanTesti::Yanit AjanTesti::iste(const QString& yol, const std::optional<JSONDegeri>& govde,
                                 const QString& kimlik) const
{
    auto giden = istek(yol, govde);
    giden.baslikKoy("authorization", "Bearer " + kimlik.toUtf8());
    return gonder(std::move(giden));
}

GidenIstek AjanTesti::istek(const QString& yol, const std::optional<JSONDegeri>& govde) const
{
    GidenIstek giden;
    giden.adres = u"http://127.0.0.1:%1%2"_s.arg(port).arg(yol);
    giden.sessizlikSiniri = std::chrono::seconds(90);
    if (govde) {
        giden.yontem = "POST";
        giden.govde = govde->veri();
    }
    return giden;
}

AjanTesti::Yanit AjanTesti::gonder(GidenIstek giden) const
{
    const auto gelen = bekle(http_.gonder(std::move(giden)), 90'000);
    // A body that is not JSON becomes an empty value, so a test can still look at the status.
    return {gelen.durum, JSONDegeri::ayristir(gelen.govde).value_or(JSONDegeri())};
}

} // namespace kovenar
