#include "Kovenar/Kabuk/TekOrnek.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Kripto/Ozet.h"

#include <QDeadlineTimer>
#include <QFileInfo>
#include <QLocalSocket>
#include <QSysInfo>
#include <QThread>
#include <QUrl>

namespace kovenar::arayuz {

namespace {

constexpr qint64 enUzunSatir = 65'536;
constexpr int yenidenDenemeMs = 200;
constexpr int yanitSuresiMs = 5'000;
const QByteArray kabul = "tamam\n";

} // namespace

AcilisIstegi AcilisIstegi::oku(const QStringList& argumanlar)
{
    AcilisIstegi istek;
    istek.belirtec = qEnvironmentVariable("XDG_ACTIVATION_TOKEN");
    for (const QString& arguman : argumanlar) {
        // The name of a file may look like an address.
        if (QFileInfo::exists(arguman))
            istek.dosyalar.append(QFileInfo(arguman).absoluteFilePath());
        else if (const QUrl adres(arguman); adres.isLocalFile())
            istek.dosyalar.append(adres.toLocalFile());
        else if (arguman.startsWith(u"kovenar:", Qt::CaseInsensitive))
            istek.adresler.append(arguman);
    }
    return istek;
}

TekOrnek::TekOrnek(const QString& veriKlasoru, const QString& soketKlasoru)
    : klasor_(veriKlasoru)
    , soket_(soketKlasoru + u"/kovenar-"_s +
             QString::fromLatin1(sha256(veriKlasoru.toUtf8()).toHex().first(12)) + u".sock"_s)
    , kilit_(veriKlasoru + u"/kovenar.kilit"_s)
{
    kilit_.setStaleLockTime(0);
    connect(&sunucu_, &QLocalServer::newConnection, this, [this] {
        while (auto* baglanti = sunucu_.nextPendingConnection()) {
            connect(baglanti, &QLocalSocket::disconnected, baglanti, &QObject::deleteLater);
            connect(baglanti, &QLocalSocket::readyRead, this, [this, baglanti] { oku(baglanti); });
            oku(baglanti);
        }
    });
}

TekOrnek::Sonuc TekOrnek::basla(const AcilisIstegi& istek, int enCokMs)
{
    if (!klasorHazirla(klasor_))
        return Sonuc::yazilamadi;
    const QByteArray satir = jsonYap(istek).veri() + '\n';
    bool adsizdi = false;
    for (const QDeadlineTimer sinir(enCokMs); !sinir.hasExpired(); QThread::msleep(yenidenDenemeMs)) {
        if (kilit_.tryLock()) {
            dinle();
            return Sonuc::ilk;
        }
        if (kilit_.error() != QLockFile::LockFailedError)
            return Sonuc::yazilamadi;
        if (baskasiKilitledi())
            return Sonuc::baskaBilgisayarda;
        const Devir devir = devret(satir);
        if (devir != Devir::yok)
            return devir == Devir::tamam ? Sonuc::devredildi : Sonuc::yanitYok;
        // A power cut may empty the file, and it never counts as stale then. Removed only if nobody holds it;
        // one that has just been made is held by the second look.
        if (std::exchange(adsizdi, kilitleyen().isEmpty()) && adsizdi)
            kilidiKaldir();
    }
    return Sonuc::yanitYok;
}

QString TekOrnek::kilitleyen() const
{
    qint64 surec = 0;
    QString bilgisayar, program;
    kilit_.getLockInfo(&surec, &bilgisayar, &program);
    return bilgisayar;
}

// Two computers may have one name; the lock's fourth line tells them apart.
bool TekOrnek::baskasiKilitledi() const
{
    QFile dosya(kilit_.fileName());
    const auto satirlar = dosya.open(QIODevice::ReadOnly) ? dosya.readAll().split('\n') : QByteArrayList();
    const QByteArray buradaki = QSysInfo::machineUniqueId();
    if (satirlar.size() > 3 && !satirlar[3].isEmpty() && !buradaki.isEmpty())
        return satirlar[3] != buradaki;
    return satirlar.size() > 2 && satirlar[2] != QSysInfo::machineHostName().toUtf8();
}

TekOrnek::Devir TekOrnek::devret(const QByteArray& satir) const
{
    QLocalSocket baglanti;
    baglanti.connectToServer(soket_);
    if (!baglanti.waitForConnected(yenidenDenemeMs))
        return Devir::yok;
    baglanti.write(satir);
    const QDeadlineTimer sinir(yanitSuresiMs);
    while (baglanti.bytesAvailable() < kabul.size() &&
           baglanti.waitForReadyRead(int(sinir.remainingTime()))) {
    }
    if (baglanti.readAll() == kabul)
        return Devir::tamam;
    // Closed without an answer: the other copy is about to end.
    return sinir.hasExpired() ? Devir::yanitsiz : Devir::yok;
}

void TekOrnek::dinle()
{
    // Left behind by a copy that crashed: the lock is ours.
    QLocalServer::removeServer(soket_);
    sunucu_.setSocketOptions(QLocalServer::UserAccessOption);
    sunucu_.listen(soket_);
}

void TekOrnek::dinlemeyiBirak()
{
    sunucu_.close();
}

void TekOrnek::oku(QLocalSocket* baglanti)
{
    if (!baglanti->canReadLine()) {
        if (baglanti->bytesAvailable() > enUzunSatir)
            baglanti->abort();
        return;
    }
    const auto deger = JSONDegeri::ayristir(baglanti->readLine(enUzunSatir + 1));
    const auto istek = deger ? kesinOku<AcilisIstegi>(*deger) : std::nullopt;
    if (!istek) {
        baglanti->abort();
        return;
    }
    baglanti->write(kabul);
    // Now: opening a document from a slow share may take longer than the other side waits.
    baglanti->flush();
    baglanti->disconnectFromServer();
    Q_EMIT istekGeldi(*istek);
}

} // namespace kovenar::arayuz
