/*
 * Reads a document for the preview on a background thread, and writes copies of it for other
 * programs. hazirla() hands the document to oku(), which goes by the first bytes: a zip is tried
 * as UDF, a PDF or picture becomes pages, and what no known format claims is read as text. The
 * result is given out as const. Copies lie in folders of their own under kopyaKlasoru(), which
 * writing, recognising and deleting them all rely on.
 */
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"

#include "Kovenar/Sayfalar/Belge/Indirilenler.h"
#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"
#include "Kovenar/Sayfalar/Belge/PdfYazilari.h"
#include "Kovenar/Sayfalar/Belge/SayfaKaynagi.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"

#include <QDir>
#include <QLoggingCategory>
#include <QMimeDatabase>
#include <QStringDecoder>
#include <QUuid>

namespace kovenar::arayuz {

namespace {

Q_LOGGING_CATEGORY(evrakGunlugu, "kovenar.evrak")

// Not in the temporary folder, which all users of the computer share.
QString kopyaKlasoru()
{
    return durumKlasoru() + u"/Kovenar-Evrak"_s;
}

constexpr qsizetype enUzunMetin = 500'000;

// A text field lays out only the lines in sight, but each of them whole.
QString kisaSatirlarla(QStringView metin)
{
    constexpr qsizetype enUzun = 5'000;
    QStringList satirlar;
    for (QStringView satir : metin.split(u'\n')) {
        // Runs at least once for a line, so that empty lines stay. A line of 12,000 characters
        // becomes three, of 5,000, 5,000 and 2,000.
        do {
            satirlar << satir.left(enUzun).toString();
            satir = satir.mid(enUzun);
        } while (!satir.isEmpty());
    }
    return satirlar.join(u'\n');
}

// Older Turkish programs write Latin-5: Latin-1 with six other letters.
QString metniCoz(const QByteArray& veri)
{
    // A byte order mark decides first, then valid UTF-8, which includes plain ASCII. Only what
    // fails both is taken for Latin-5.
    if (const auto kodlama = QStringConverter::encodingForData(veri); kodlama || veri.isValidUtf8())
        return QStringDecoder(kodlama.value_or(QStringConverter::Utf8))(veri);
    QString metin = QString::fromLatin1(veri);
    for (QChar& c : metin) {
        // The two strings must keep the same order: byte 0xDE reads as "Þ", which stands at 2,
        // where the other has "Ş".
        if (const qsizetype yer = u"ÐÝÞðýþ"_s.indexOf(c); yer >= 0)
            c = u"ĞİŞğış"[yer];
    }
    return metin;
}

void metinOku(OnizlenenEvrak& evrak)
{
    const QString metin = metniCoz(evrak.belge.veri);
    evrak.duzMetin = kisaSatirlarla(QStringView(metin).left(enUzunMetin));
    if (metin.size() > enUzunMetin)
        evrak.uyari = u"Evrak çok büyük; metninin yalnız başı gösteriliyor."_s;
}

void udfOku(OnizlenenEvrak& evrak, const QString& metin)
{
    evrak.imza = UdfDosyasi::imza(evrak.belge.veri);
    // The plain text is kept in either case, and is what remains to be shown when udfBelge can't
    // be read.
    evrak.udfMetni = kisaSatirlarla(QStringView(metin).left(enUzunMetin));
    evrak.udfBelge = uyap::UdfBelgeOkuyucu::okuUdf(evrak.belge.veri);
    if (!evrak.udfBelge)
        evrak.uyari = metin.size() > enUzunMetin
                          ? u"Evrak çok büyük; metninin yalnız başı gösteriliyor."_s
                          : u"Evrak bozuk ya da çok büyük; yalnız ham metni gösteriliyor."_s;
}

void sayfalariOku(OnizlenenEvrak& evrak)
{
    try {
        // Renamed fonts serve the drawing only: belge.veri stays as it came, and kopyaYaz() writes
        // that.
        const PdfYazilari cizilen =
            *evrak.icerikTuru == "pdf"_L1 ? yazilariTamamla(evrak.belge.veri) : PdfYazilari{evrak.belge.veri};
        evrak.sayfalar = SayfaKaynagi::ac(cizilen.pdf, *evrak.icerikTuru);
        if (!evrak.sayfalar)
            evrak.uyari = u"Evrak okunamadı; bozuk ya da parola korumalı olabilir."_s;
        else if (cizilen.harfEksik)
            evrak.uyari =
                u"Evrak kendi yazı tiplerini içermiyor; ğ, ş ve İ gibi harfler burada eksik olabilir."_s;
    } catch (const KovenarHatasi& hata) {
        evrak.uyari = hata.ileti;
    }
}

// Of the media type that came with it, unless the bytes say something else.
QString turUzantisi(const VatandasBelgesi& belge)
{
    const QMimeDatabase turler;
    const QMimeType okunan = turler.mimeTypeForData(belge.veri);
    const QMimeType gelen = turler.mimeTypeForName(belge.mime.section(u';', 0, 0).trimmed().toLower());
    // The given type wins when it is the same or a narrower one: a Word document whose bytes read
    // as a zip stays "docx", while a PDF sent as image/png gets "pdf".
    return (gelen.inherits(okunan.name()) ? gelen : okunan).preferredSuffix();
}

std::shared_ptr<const OnizlenenEvrak> oku(OnizlenenEvrak evrak)
{
    const QByteArray& veri = evrak.belge.veri;
    evrak.icerikTuru = uyap::UdfOkuyucu::gorselTuru(veri);
    if (evrak.icerikTuru == u"zip"_s) {
        // A zip without UDF text gets no preview, and is logged below.
        if (const auto metin = uyap::UdfOkuyucu::duzMetin(veri))
            udfOku(evrak, *metin);
    } else if (evrak.icerikTuru) {
        sayfalariOku(evrak);
    } else if (!veri.isEmpty() && !BelgeBicimi::taninir(veri)) {
        metinOku(evrak);
    }
    if (!evrak.udfMetni && !evrak.duzMetin && !evrak.sayfalar) {
        // Only a known type: the document's own name, and its first bytes, may be a client's.
        const QString tur = QMimeDatabase().mimeTypeForFileNameAndData(evrak.belge.ad, veri).name();
        qCWarning(evrakGunlugu).noquote().nospace()
            << "önizlenemeyen evrak: tur=" << tur << " boyut=" << veri.size();
    }
    return std::make_shared<const OnizlenenEvrak>(std::move(evrak));
}

} // namespace

Gorev<std::shared_ptr<const OnizlenenEvrak>> OnizlenenEvrak::hazirla(VatandasBelgesi belge, QString baslik,
                                                                     QString altBaslik)
{
    // The task takes its own copy, so nothing here has to outlive the call.
    const OnizlenenEvrak evrak{std::move(belge), baslik.isEmpty() ? u"Evrak"_s : baslik, altBaslik};
    return arkaPlanda([evrak] { return oku(evrak); });
}

QString OnizlenenEvrak::dosyaAdi() const
{
    // Done before the cleaning, which would put "_" there: "2026/15" becomes "2026-15".
    QString ad = dosyaAdiTemizle(QString(belge.ad).replace(u'/', u'-').replace(u':', u'-'));
    if (ad.isEmpty())
        ad = u"evrak"_s;
    QString eldeki = dosyaUzantisi(ad).toLower();
    if (eldeki == "tif"_L1)
        eldeki = u"tiff"_s;
    QString uzanti = udfMetni                  ? u"udf"_s
                     : icerikTuru == u"jpeg"_s ? u"jpg"_s
                                               : icerikTuru.value_or(QString());
    // A zip that is no UDF keeps the extension of its name, except "udf", which would be wrong;
    // then the type decides.
    if (uzanti.isEmpty() || uzanti == "zip"_L1)
        uzanti = eldeki.isEmpty() || eldeki == "udf"_L1 ? turUzantisi(belge) : eldeki;
    // Added, not exchanged: a PDF named "karar.doc" becomes "karar.doc.pdf".
    if (!uzanti.isEmpty() && uzanti != eldeki)
        ad += u'.' + uzanti;
    // "kur.desktop" becomes "kur.desktop.dat", so that its name no longer marks it as a launcher.
    return calistirilirAdMi(ad) ? ad + u".dat"_s : ad;
}

QString OnizlenenEvrak::kopyaYaz() const
{
    // With a random folder for each copy, the same document can be opened twice under its plain
    // name.
    const QString klasor = kopyaKlasoru() + u'/' + QUuid::createUuid().toString(QUuid::WithoutBraces);
    // A folder that could not be made fails the write.
    klasorHazirla(klasor);
    const QString yol = yeniDosyaYaz(klasor, dosyaAdi(), belge.veri);
    // The other program then asks for a place that lasts. Its "Save as" begins in the folder.
    QFile::setPermissions(yol, QFile::ReadOwner);
    // Last, because no file can be created in the folder afterwards. The execute right is what
    // lets it be entered.
    QFile::setPermissions(klasor, QFile::ReadOwner | QFile::ExeOwner);
    return yol;
}

bool OnizlenenEvrak::kopyaMi(const QString& yol)
{
    const QString klasor = QFileInfo(kopyaKlasoru()).canonicalFilePath();
    // Both paths are free of links and "..", and the slash keeps out a neighbouring folder whose
    // name merely begins the same. A path that does not exist is empty, and no copy.
    return !klasor.isEmpty() && QFileInfo(yol).canonicalFilePath().startsWith(klasor + u'/');
}

Gorev<void> OnizlenenEvrak::eskiKopyalariSil()
{
    return arkaPlanda([klasor = kopyaKlasoru()] {
        // kopyaYaz() took the write right from these folders, and without it their files can't be
        // deleted.
        for (const QFileInfo& kopya : QDir(klasor).entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot))
            QFile::setPermissions(kopya.filePath(), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        QDir(klasor).removeRecursively();
    });
}

} // namespace kovenar::arayuz
