/*
 * Finds a file name for a document and writes it as a new file. indirilenlereKaydet() makes sure
 * of the folder, lets kayitAdi() choose between the names on offer, and leaves the writing to
 * yeniDosyaYaz(), which counts up until a name is free. The failures found here are thrown as a
 * KovenarHatasi built by kaydedilemedi().
 */
#include "Kovenar/Sayfalar/Belge/Indirilenler.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Dosya/DosyaAdi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QMimeDatabase>
#include <QRegularExpression>
#include <QStandardPaths>

namespace kovenar::arayuz {

namespace {

constexpr qsizetype enCokKarakter = 120;
constexpr int enCokDeneme = 999;
const QString adsiz = u"tebligat-belgesi"_s;

KovenarHatasi kaydedilemedi(const QString& neden)
{
    return {u"DOSYA_YAZILAMADI"_s, u"Belge kaydedilemedi: "_s + neden, 500};
}

QString turUzantisi(const QString& icerikTuru)
{
    const QMimeType tur = QMimeDatabase().mimeTypeForName(icerikTuru.section(u';', 0, 0).toLower());
    return tur.isValid() && !tur.isDefault() ? tur.preferredSuffix() : QString();
}

} // namespace

QString dosyaAdiTemizle(const QString& ad)
{
    // Format characters too: one of them turns "fdp.exe" round on the screen.
    static const QRegularExpression yasak(uR"([/\\:*?"<>|\p{Cc}\p{Cf}\p{Zl}\p{Zp}])"_s);
    // The way through UTF-8 replaces half a surrogate pair, with which the expression would not
    // match at all. Leading dots go last: "../a.pdf" becomes ".._a.pdf" and then "_a.pdf".
    QString temiz = QString::fromUtf8(ad.toUtf8()).replace(yasak, u"_"_s).trimmed();
    while (temiz.startsWith(u'.'))
        temiz.remove(0, 1);
    return ilkGorunur(temiz, enCokKarakter).toString();
}

QString dosyaUzantisi(const QString& ad)
{
    // "12.12.2026" is a date.
    static const QRegularExpression desen(uR"(.\.((?=\d*[A-Za-z])[A-Za-z0-9]{1,10})\z)"_s);
    // There must be a character before the dot and a letter behind it: "a.7z" gives "7z", ".pdf"
    // nothing.
    return desen.match(ad).captured(1);
}

QString kayitAdi(const std::optional<QString>& dosyaAdi, const QString& onerilenAd, const QString& icerikTuru)
{
    const QString kendi = dosyaAdiTemizle(dosyaAdi.value_or(QString()));
    const QString onerilen = dosyaAdiTemizle(onerilenAd);
    // An extension decides first: "evrak" and "karar.pdf" give "karar.pdf". With none on either,
    // the suggested name goes before the document's own.
    for (const QString& aday : {kendi, onerilen}) {
        if (!dosyaUzantisi(aday).isEmpty())
            return aday;
    }
    const QString ad = !onerilen.isEmpty() ? onerilen : !kendi.isEmpty() ? kendi : adsiz;
    const QString uzanti = turUzantisi(icerikTuru);
    return uzanti.isEmpty() ? ad : ad + u'.' + uzanti;
}

QString yeniDosyaYaz(const QString& klasor, const QString& ad, const QByteArray& veri)
{
    const QString uzanti = dosyaUzantisi(ad);
    const QString son = uzanti.isEmpty() ? QString() : u'.' + uzanti;
    QString govde = dosyaAdiTemizle(ad.chopped(son.size()));
    if (govde.isEmpty())
        govde = adsiz;

    for (int sira = 1; sira <= enCokDeneme; ++sira) {
        QFile dosya(klasor + u'/' + dosyaAdiSigdir(govde, sira == 1 ? son : u" (%1)"_s.arg(sira) + son));
        // NewOnly lets the system refuse a taken name in the same step that creates the file. A
        // link that leads nowhere does not "exist" but blocks the name too, hence the second
        // question below.
        if (!dosya.open(QIODevice::WriteOnly | QIODevice::NewOnly)) {
            const QFileInfo engel(dosya.fileName());
            if (engel.exists() || engel.isSymLink())
                continue;
            throw kaydedilemedi(dosya.errorString());
        }
        // Flushing brings out errors, such as a full disk, that the buffer would hide until
        // closing.
        if (dosya.write(veri) == veri.size() && dosya.flush())
            return dosya.fileName();
        // Read before closing, which can clear it.
        const QString neden = dosya.errorString();
        dosya.close();
        QFile::remove(dosya.fileName());
        throw kaydedilemedi(neden);
    }
    throw kaydedilemedi(u"klasörde bu adla çok sayıda dosya var."_s);
}

QString indirilenlereKaydet(const UetsParcaIcerigi& belge, const QString& onerilenAd)
{
    const QString klasor = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);
    if (klasor.isEmpty() || !QDir().mkpath(klasor))
        throw kaydedilemedi(u"İndirilenler klasörü oluşturulamadı."_s);
    return yeniDosyaYaz(klasor, kayitAdi(belge.dosyaAdi, onerilenAd, belge.icerikTuru), belge.veri);
}

} // namespace kovenar::arayuz
