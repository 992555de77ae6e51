/*
 * Gives fonts that a PDF names but does not contain the name of a Liberation font, so that Turkish
 * letters can be drawn. Nesneler lists the objects, also those packed in object streams. A first
 * pass over them notes which hold a font file or an encoding with Turkish letters, a second one
 * finds the fonts concerned and overwrites them in place. Where that can't be done, harfEksik
 * tells the caller.
 */
#include "Kovenar/Sayfalar/Belge/PdfYazilari.h"

#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QRegularExpression>
#include <QSet>

namespace kovenar::arayuz {

namespace {

using Desen = QRegularExpression;

struct Nesne
{
    QString no;
    // Points into the PDF or into an unpacked stream, and is valid only as long as those bytes.
    QByteArrayView metin;
    qsizetype yer = -1; // none for one that lies packed
};

// The objects of a PDF that are no streams. Bytes that merely look like one do no harm.
class Nesneler
{
public:
    explicit Nesneler(const QByteArray& pdf)
    {
        static const Desen basi(uR"((\d+)\s+\d+\s+$)"_s);
        for (qsizetype yer = 0; (yer = pdf.indexOf("obj", yer)) >= 0;) {
            // Looks back for the number in "12 0 obj". The "obj" in "endobj" has none before it
            // and is passed over.
            const qsizetype once = std::max<qsizetype>(0, yer - 24);
            const auto no = basi.match(QString::fromLatin1(pdf.sliced(once, yer - once)));
            yer += 3;
            if (!no.hasMatch())
                continue;
            const qsizetype son = pdf.indexOf("endobj", yer);
            const QByteArrayView metin = QByteArrayView(pdf).sliced(yer, (son < 0 ? pdf.size() : son) - yer);
            const qsizetype akis = std::max(metin.indexOf("stream\n"), metin.indexOf("stream\r\n"));
            if (akis < 0)
                liste.append({no.captured(1), metin, yer});
            else if (!eksik && metin.first(akis).contains("/ObjStm"))
                paketiAc(QString::fromLatin1(metin.first(akis)), metin.sliced(akis + 6));
            yer += metin.size();
        }
    }

    QList<Nesne> liste;
    // Some could not be unpacked.
    bool eksik = false;

private:
    void paketiAc(const QString& sozluk, QByteArrayView veri)
    {
        constexpr qsizetype zlibBasi = 2;
        static const Desen ilkYer(uR"(/First\s+(\d+))"_s);
        // Skips the line break after "stream" and the two bytes of the zlib header, so that the
        // bare deflate data begin here.
        const qsizetype bas = (veri.startsWith("\r\n") ? 2 : 1) + zlibBasi;
        const auto acik =
            bas < veri.size() ? deflateAc(veri.sliced(bas), 4 * veri.size(), kalan_) : std::nullopt;
        const qsizetype ilk = ilkYer.match(sozluk).captured(1).toLongLong();
        if (!acik || ilk <= 0 || ilk > acik->size()) {
            // From here on no further stream is unpacked, and yazilariTamamla() changes no font.
            eksik = true;
            return;
        }
        kalan_ -= acik->size();
        paketler_.append(*acik);
        // The list may move its arrays when it grows, but not their bytes, so earlier views stay
        // valid.
        const QByteArrayView metin = paketler_.last();
        const QStringList dizin = QString::fromLatin1(metin.first(ilk)).simplified().split(u' ');
        // Pairs of number and place, counted from /First. With /First 11 and "11 0 12 53", object
        // 11 takes 11 to 64 and object 12 the rest.
        for (qsizetype i = 0; i + 1 < dizin.size(); i += 2) {
            const qsizetype yer = ilk + dizin[i + 1].toUInt();
            const qsizetype son = i + 3 < dizin.size() ? ilk + dizin[i + 3].toUInt() : metin.size();
            if (yer <= son && son <= metin.size())
                liste.append({dizin[i], metin.sliced(yer, son - yer)});
        }
    }

    // What all the streams together may still unpack to.
    qsizetype kalan_ = 64 * 1024 * 1024;
    QList<QByteArray> paketler_;
};

// Nothing for a font that may hold signs in place of letters.
QString bizdeki(const QString& ad)
{
    static const std::pair<Desen, QString> aileler[] = {
        {Desen(u"^(Helvetica|Arial|Calibri|Tahoma|Verdana|SegoeUI|Trebuchet)"_s), u"LiberationSans"_s},
        {Desen(u"^(Times|Georgia|Cambria|Garamond|BookAntiqua|Palatino)"_s), u"LiberationSerif"_s},
        {Desen(u"^Courier"_s), u"LiberationMono"_s},
    };
    for (const auto& [desen, aile] : aileler) {
        if (!ad.contains(desen))
            continue;
        // "TimesNewRomanPS-BoldMT" becomes "LiberationSerif-Bold".
        const QString bicem = (ad.contains(u"Bold") ? u"Bold"_s : QString()) +
                              (ad.contains(u"Italic") || ad.contains(u"Oblique") ? u"Italic"_s : QString());
        return bicem.isEmpty() ? aile : aile + u'-' + bicem;
    }
    return {};
}

// As long as it was, so that every place in the file stays; null when that can't be.
QByteArray yenidenAdlandir(QString yazi)
{
    static const Desen adi(uR"(/BaseFont\s*/([^\s/<>\[\]()]+))"_s);
    static const Desen turu(uR"(/Type\s*/Font(?![A-Za-z]))"_s);
    // By this kind the library finds letters by their names, by the other sometimes by the old font's places.
    static const Desen altTuru(uR"(/Subtype\s*/TrueType)"_s);
    const qsizetype boy = yazi.size();
    const QString yeni = bizdeki(adi.match(yazi).captured(1));
    // Removing the type entry makes room for the longer name: "LiberationSans" needs 9 more than
    // "Arial", "/Type /Font" gives back 11 and "Type1" for "TrueType" another 3, which leaves 5
    // spaces to fill. In Latin-1 a character is one byte, so equal length here is equal length in
    // the file.
    yazi.replace(adi, u"/BaseFont/"_s + yeni).remove(turu).replace(altTuru, u"/Subtype/Type1"_s);
    return yeni.isEmpty() || yazi.size() > boy ? QByteArray() : yazi.leftJustified(boy).toLatin1();
}

} // namespace

PdfYazilari yazilariTamamla(QByteArray pdf)
{
    static const Desen yaziMi(uR"(/Subtype\s*/(Type1|TrueType|CIDFontType[02])(?![A-Za-z0-9]))"_s);
    static const Desen betimi(uR"(/FontDescriptor\s+(\d+)\s)"_s);
    static const Desen kodlamasi(uR"(/Encoding\s+(\d+)\s)"_s);
    static const Desen turkce(uR"(/([GgSs](breve|cedilla)|Idot|uni01))"_s);
    // The objects point into this copy, which stays as it is while sonuc.pdf is overwritten.
    const QByteArray asil = pdf;
    const Nesneler nesneler(asil);
    QSet<QString> gomulu, harfli;
    for (const Nesne& nesne : nesneler.liste) {
        if (nesne.metin.contains("/FontFile"))
            gomulu.insert(nesne.no);
        if (nesne.metin.contains("/Differences") && QString::fromLatin1(nesne.metin).contains(turkce))
            harfli.insert(nesne.no);
    }
    PdfYazilari sonuc{std::move(pdf), nesneler.eksik};
    for (const Nesne& nesne : nesneler.liste) {
        if (!nesne.metin.contains("/BaseFont"))
            continue;
        const QString yazi = QString::fromLatin1(nesne.metin);
        const auto tur = yaziMi.match(yazi);
        const bool cid = tur.captured(1).startsWith(u"CID");
        // Passes over what is no font, what has its font file in its own or its descriptor's
        // object, and simple fonts whose encoding names no Turkish letter. CID fonts have no such
        // list of names, so they count without one.
        if (!tur.hasMatch() || gomulu.contains(nesne.no) || gomulu.contains(betimi.match(yazi).captured(1)) ||
            !(cid || harfli.contains(nesne.no) || harfli.contains(kodlamasi.match(yazi).captured(1))))
            continue;
        // A packed font has no place in the file to overwrite. And with streams left unread, a
        // font may be embedded without our knowing, so none is touched then.
        const bool olur = !cid && nesne.yer >= 0 && !nesneler.eksik;
        const QByteArray yeni = olur ? yenidenAdlandir(yazi) : QByteArray();
        if (yeni.isNull())
            sonuc.harfEksik = true;
        else
            sonuc.pdf.replace(nesne.yer, yeni.size(), yeni);
    }
    return sonuc;
}

} // namespace kovenar::arayuz
