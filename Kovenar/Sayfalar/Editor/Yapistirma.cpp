/*
 * Turns clipboard or dropped data into blocks, trying the richest source first: the editor's own
 * format, then local files that are images, then HTML, then a bare image. The first that yields
 * blocks wins. An empty result leaves the caller to take the data as plain text.
 */
#include "Kovenar/Sayfalar/Editor/Yapistirma.h"

#include "Kovenar/Sayfalar/Editor/HtmlOkuyucu.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinAlani.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <QMimeData>
#include <QUrl>

namespace kovenar::arayuz::Yapistirma {

using namespace uyap;

namespace {

// All images go into one paragraph. Data that yields no run is skipped, and without any run the
// answer is an empty list, not an empty paragraph, so that al tries its next source.
QList<UdfBlok> gorseller(const QList<QByteArray>& veriler, double genislik)
{
    UdfParagraf paragraf;
    for (const QByteArray& veri : veriler)
        if (auto run = UdfGorseli::yeniRun(veri, {}, genislik))
            paragraf.runlar.append(*std::move(run));
    return paragraf.runlar.isEmpty() ? QList<UdfBlok>() : QList<UdfBlok>{paragraf};
}

// Files that the user has dragged or copied.
QList<QByteArray> dosyalar(const QMimeData& veri)
{
    QList<QByteArray> sonuc;
    for (const QUrl& adres : veri.urls()) {
        try {
            if (adres.isLocalFile())
                sonuc.append(UdfDosyasi::oku(adres.toLocalFile()));
        } catch (const std::system_error&) {
            // Its name is pasted instead.
        }
    }
    return sonuc;
}

} // namespace

bool alinirMi(const QMimeData& veri)
{
    // hasText is also true for a list of URLs, so dragged files pass here.
    return veri.hasFormat(UdfMetinAlani::panoTuru) || veri.hasText() || veri.hasHtml() || veri.hasImage();
}

Alinan al(const QMimeData& veri, double genislik, const UdfRun& yazi)
{
    // The editor's own format is final: if it can't be read, the result is empty and no other
    // source is tried.
    if (veri.hasFormat(UdfMetinAlani::panoTuru))
        return {UdfBelgeOkuyucu::oku(veri.data(UdfMetinAlani::panoTuru)).value_or(UdfBelge()).bloklar};
    Alinan sonuc{gorseller(dosyalar(veri), genislik)};
    if (sonuc.bloklar.isEmpty() && veri.hasHtml())
        sonuc = htmlOku(veri.html(), genislik, yazi);
    if (sonuc.bloklar.isEmpty() && veri.hasImage())
        sonuc = {gorseller({UdfGorseli::png(veri.imageData().value<QImage>())}, genislik)};
    return sonuc;
}

} // namespace kovenar::arayuz::Yapistirma
