/*
 * Builds the servers, portals, cards and signing application and gathers their addresses in one
 * map of environment variables, from which a program finds this world instead of the real one. The
 * constructor puts in the first card, joins the sections to the server and writes the settings
 * files last, when the server's address is known. Changing the cards later goes through tak, which
 * keeps the driver's reader and the signing application in step.
 */
#include "Deneme/DenemeDunyasi.h"
#include "Deneme/Asistan/SahteArac.h"
#include "Deneme/Sunucu/SaglayiciSayfalari.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"

#include <QFile>
#include <QTcpServer>
#include <QUrl>

#include <unistd.h>

namespace kovenar::deneme {

namespace {

JSONDegeri ayarlariOku(const QString& veriKlasoru)
{
    QFile dosya(veriKlasoru + u"/ayarlar.json"_s);
    // A missing, unreadable or malformed file counts as an empty object, so the first start needs
    // no case of its own.
    const QByteArray veri = dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray();
    return JSONDegeri::ayristir(veri).value_or(JSONDegeri::Nesne{});
}

// The station and a paired panel remember the server's address. 0 when that port is not to be had.
quint16 oncekiPort(const QString& klasor)
{
    // A stored address ending in :4321 gives 4321, one without a port gives 0. The trial listener
    // is a temporary and closes at the end of the statement, which frees the port for the real
    // server.
    const int port = QUrl(metinYaDaBos(ayarlariOku(klasor + u"/veri/Kovenar"_s)[u"webKoku"])).port(0);
    return QTcpServer().listen(QHostAddress::LocalHost, quint16(port)) ? quint16(port) : 0;
}

} // namespace

DenemeDunyasi::DenemeDunyasi(const QString& klasor)
    : klasor_(klasor)
    , takvim_(saat_, klasor + u"/takvim-istekleri.log"_s)
    , sunucu_(oncekiPort(klasor))
    , portal_(saat_)
    , meslektasinKarti_(meslektasinSertifikasi, klasor + u"/meslektasin-karti"_s, u"654321"_s)
    , kart_({}, klasor + u"/kart"_s)
    , okuyucu_(klasor + u"/okuyucu"_s)
    , adalet_(adaletAnahtari_, sertifikaYap(adaletAnahtari_))
    , ortam_(okuyucu_.ortam())
{
    // Replaces the card that the signing application's constructor put in with one that has the
    // PIN and the counter of kart_.
    tak({&kart_}, {&kart_});
    portal_.huylar.yeniNumaralar = true;
    sunucu_.bolumEkle(meslektas_);
    sunucu_.bolumEkle(takvim_);
    // The drafts are declared before the server and so are built first; they can get their owner
    // only here.
    taslaklar_.sahip = &sunucu_.hesaplar().avukat();
    sunucu_.bolumEkle(taslaklar_);
    sunucu_.bolumEkle(bulut_);
    sunucu_.bolumEkle(tebligatlar_);
    ortam_.insert({{u"TZ_UYAP_KOKU"_s, portal_.koken()},
                   {u"TZ_UETS_KOKU"_s, uets_.koken()},
                   {u"TZ_VATANDAS_KOKU"_s, vatandas_.koken()},
                   {u"TZ_ESIGN_APP"_s, adalet_.adres()},
                   {u"TZ_ARAC_KLASORU"_s, klasor + u"/araclar"_s},
                   {u"SECRET_BACKEND"_s, u"file"_s},
                   {u"SECRET_FILE_TEST_PASSWORD"_s, u"deneme"_s}});
    // The browser engine's sandbox refuses to start for root.
    if (::geteuid() == 0)
        ortam_.insert(u"QTWEBENGINE_DISABLE_SANDBOX"_s, u"1"_s);
    // The real tools on this computer must not learn this world's address.
    sahteAracYaz(klasor + u"/araclar"_s, u"claude"_s);
    // This overwrites the stored server address, which oncekiPort has already read in the
    // initialiser list.
    ortam_.insert(bilgisayarKur(klasor));
}

QMap<QString, QString> DenemeDunyasi::meslektasOrtami() const
{
    auto ortam = ortam_;
    // Emptied and not removed: Bilgisayar lays this map over the process's environment, where a
    // variable missing here could still have a value.
    for (const auto& ad : kart_.ortam().keys())
        ortam.insert(ad, {});
    // Nothing normally listens on port 1, so this computer finds no signing application.
    ortam.insert(u"TZ_ESIGN_APP"_s, u"http://127.0.0.1:1"_s);
    ortam.insert(bilgisayarKur(klasor_ + u"/meslektas"_s));
    return ortam;
}

void DenemeDunyasi::portallariDurdur(bool durdu)
{
    portal_.durdur(durdu);
    uets_.durdur(durdu);
    vatandas_.durdur(durdu);
}

QString DenemeDunyasi::kartiDegistir()
{
    struct Duzen
    {
        QString ad;
        QList<const SahteKart*> surucude, uygulamada;
    };
    const QString avukat = SertifikaBilgileri().ad, meslektas = meslektasinSertifikasi.ad;
    const Duzen duzenler[] = {
        {avukat, {&kart_}, {&kart_}},
        {meslektas, {&meslektasinKarti_}, {&meslektasinKarti_}},
        {meslektas + u" ve "_s + avukat, {&meslektasinKarti_, &kart_}, {&kart_, &meslektasinKarti_}},
        {meslektas + u"; Adalet E-İmza'da "_s + avukat, {&meslektasinKarti_}, {&kart_}}};
    // The constructor's arrangement is number 0, so the first call gives 1, then 2, 3 and 0 again.
    duzen_ = (duzen_ + 1) % int(std::size(duzenler));
    tak(duzenler[duzen_].surucude, duzenler[duzen_].uygulamada);
    return duzenler[duzen_].ad;
}

void DenemeDunyasi::tak(const QList<const SahteKart*>& surucude, const QList<const SahteKart*>& uygulamada)
{
    okuyucu_.tak(surucude);
    QList<SahteAdaletEImza::Kart> kartlar;
    for (const SahteKart* kart : uygulamada) {
        // The certificate is made from the card's data but for the application's own key. PIN and
        // counter are the card's, so wrong PINs given to the driver and to the application add up.
        kartlar.append({.anahtar = adaletAnahtari_,
                        .sertifika = sertifikaYap(adaletAnahtari_, kart->bilgiler()),
                        .bilgiler = kart->bilgiler(),
                        .kendiPini = kart->pin(),
                        .sayac = kart->sayac()});
    }
    adalet_.tak(kartlar);
}

// Where one computer keeps its files, with settings that lead to this world.
QMap<QString, QString> DenemeDunyasi::bilgisayarKur(const QString& klasor) const
{
    ayarlariYaz(klasor + u"/veri/Kovenar"_s);
    return {{u"XDG_DATA_HOME"_s, klasor + u"/veri"_s},
            {u"XDG_STATE_HOME"_s, klasor + u"/durum"_s},
            {u"XDG_CONFIG_HOME"_s, klasor + u"/tercihler"_s},
            {u"SECRET_FILE_TEST_PATH"_s, klasor + u"/kasa"_s}};
}

void DenemeDunyasi::ortamiKur() const
{
    for (auto o = ortam_.begin(); o != ortam_.end(); ++o)
        qputenv(o.key().toLatin1().constData(), o.value().toUtf8());
}

// The stand-in server may have another port now; the user's other settings stay.
void DenemeDunyasi::ayarlariYaz(const QString& veriKlasoru) const
{
    // The file is read, changed in three places and written back whole, which keeps keys that are
    // not named here.
    JSONDegeri ayarlar = ayarlariOku(veriKlasoru);
    ayarlar.ayarla(u"apiKoku"_s, sunucu_.kok());
    ayarlar.ayarla(u"webKoku"_s, sunucu_.kok());
    // A folder: whoever tries the command must not fetch somebody's package.
    ayarlar.ayarla(u"mcpPaketi"_s, klasor_ + u"/kovenar-mcp"_s);
    AtomikYazici::yaz(ayarlar.veri(), veriKlasoru + u"/ayarlar.json"_s);
    AtomikYazici::yaz(saglayiciAyarlari(sunucu_.kok()), veriKlasoru + u"/giris.json"_s);
}

} // namespace kovenar::deneme
