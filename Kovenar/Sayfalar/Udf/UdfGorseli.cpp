/*
 * Turns image runs into character formats and back, and draws them as inline objects of a text. A
 * format carries the bytes, the size that the file states and the size to draw, so that reading
 * back returns the file's values while layout uses the drawn size. Pixels are decoded at the first
 * drawing and cached under a key made in bicim. Once decoding has taken its share of time, further
 * images are skipped and a repaint is asked for.
 */
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"

#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"

#include <QAbstractTextDocumentLayout>
#include <QBuffer>
#include <QElapsedTimer>
#include <QImageReader>
#include <QPainter>
#include <QTimer>

#include <cmath>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

// These stand in the same format as what UdfBicimi::karakter sets, so the numbers must stay apart
// from that function's own.
enum Ozellik {
    veriOzelligi = QTextFormat::UserProperty + 100,
    boyutOzelligi,
    gorunenOzelligi,
    kimlikOzelligi,
};

constexpr UdfBoyut bosCerceve{48, 48};
constexpr double enBuyukYukseklik = 5000;

// The format is named, so that foreign bytes reach no other decoder.
template <class F>
auto okuyucuyla(QByteArray veri, F islem) -> decltype(islem(std::declval<QImageReader&>()))
{
    QByteArray tur = UdfOkuyucu::gorselTuru(veri).value_or(QString()).toLatin1();
    if (veri.startsWith("GIF8"))
        tur = "gif";
    else if (veri.startsWith("BM"))
        tur = "bmp";
    // An unknown kind, or one that is no picture, gives an empty result of the callback's type: an
    // invalid size or a null image. Callers test for that.
    if (tur.isEmpty() || tur == "pdf" || tur == "zip")
        return {};
    QBuffer tampon(&veri);
    QImageReader okuyucu(&tampon, tur);
    okuyucu.setAutoDetectImageFormat(false);
    return islem(okuyucu);
}

// A point for a pixel.
std::optional<UdfBoyut> boyut(const QByteArray& veri)
{
    const QSize boyut = okuyucuyla(veri, [](QImageReader& okuyucu) { return okuyucu.size(); });
    // Keeps a zero width from the divisions in yeniRun and bicim.
    if (boyut.isEmpty())
        return {};
    return UdfBoyut{double(boyut.width()), double(boyut.height())};
}

} // namespace

std::optional<UdfRun> UdfGorseli::yeniRun(const QByteArray& veri, UdfBoyut istenen, double enGenislik)
{
    const auto asil = boyut(veri);
    if (!asil)
        return {};
    const double en = istenen.genislik > 0 ? istenen.genislik : asil->genislik;
    // A missing height follows the width: 400 by 300 pixels asked for at 200 wide become 200 by
    // 150. With room for 100, `oran` is 0.5 and the result 100 by 75. Rounding down to hundredths
    // never exceeds the room.
    const double boy = istenen.yukseklik > 0 ? istenen.yukseklik : asil->yukseklik * en / asil->genislik;
    const double oran = std::min(1.0, enGenislik / en);
    UdfRun run{.gorsel = veri,
               .gorselBoyut =
                   UdfBoyut{std::floor(en * oran * 100) / 100, std::floor(boy * oran * 100) / 100}};
    // Other readers of the document may know no more than these two.
    if (const auto tur = UdfOkuyucu::gorselTuru(veri); tur != u"png" && tur != u"jpeg")
        run.gorsel = png(okuyucuyla(veri, [](QImageReader& okuyucu) { return okuyucu.read(); }));
    // Bytes whose header gave a size may still fail to decode; png then gets a null image and
    // returns nothing.
    return run.gorsel->isEmpty() ? std::nullopt : std::optional(run);
}

QByteArray UdfGorseli::png(const QImage& resim)
{
    QBuffer tampon;
    resim.save(&tampon, "png");
    return tampon.data();
}

QTextCharFormat UdfGorseli::bicim(const UdfRun& run, double enGenislik)
{
    // A stated size counts only with both sides above zero. Otherwise the image's own is used, or
    // the empty frame's when it can't be read, so the width divided by is above zero in each case.
    const bool boyutlu = run.gorselBoyut && run.gorselBoyut->genislik > 0 && run.gorselBoyut->yukseklik > 0;
    const UdfBoyut asil = boyutlu ? *run.gorselBoyut : boyut(*run.gorsel).value_or(bosCerceve);
    const double oran = std::min(1.0, enGenislik / asil.genislik);
    const QSizeF gorunen(UdfBicimi::uzunluk(asil.genislik * oran, 1),
                         UdfBicimi::uzunluk(asil.yukseklik * oran, 1, enBuyukYukseklik));

    QTextCharFormat sonuc = UdfBicimi::karakter({.asil = run.asil});
    sonuc.setObjectType(nesneTuru);
    // The drawn size belongs to the key because resim keeps the pixels scaled to it: one image in
    // two sizes needs two entries.
    sonuc.setProperty(kimlikOzelligi, quint64(qHashMulti(0, *run.gorsel, gorunen.width(), gorunen.height())));
    sonuc.setProperty(veriOzelligi, *run.gorsel);
    sonuc.setProperty(gorunenOzelligi, gorunen);
    // A size that the file didn't state stays absent, so that run doesn't invent one.
    if (run.gorselBoyut)
        sonuc.setProperty(boyutOzelligi, QVariant::fromValue(*run.gorselBoyut));
    return sonuc;
}

UdfRun UdfGorseli::run(const QTextCharFormat& bicim)
{
    UdfRun sonuc{.gorsel = bicim.property(veriOzelligi).toByteArray()};
    if (bicim.hasProperty(boyutOzelligi))
        sonuc.gorselBoyut = bicim.property(boyutOzelligi).value<UdfBoyut>();
    sonuc.asil = UdfBicimi::asil(bicim);
    return sonuc;
}

QSizeF UdfGorseli::intrinsicSize(QTextDocument*, int, const QTextFormat& bicim)
{
    return bicim.property(gorunenOzelligi).toSizeF();
}

QImage UdfGorseli::resim(const QTextFormat& bicim)
{
    const quint64 kimlik = bicim.property(kimlikOzelligi).toULongLong();
    if (const QImage* hazir = resimler_.object(kimlik))
        return *hazir;
    QElapsedTimer sure;
    sure.start();
    QImage yeni = okuyucuyla(bicim.property(veriOzelligi).toByteArray(),
                             [](QImageReader& okuyucu) { return okuyucu.read(); });
    // Enough for the largest magnification.
    const QSize yeter = (bicim.property(gorunenOzelligi).toSizeF() * 1.5).toSize().boundedTo(yeni.size());
    // Only ever shrinks: drawn at 400 by 300 units, 4000 by 3000 pixels are kept as 600 by 450,
    // while 500 by 375 stay as they are.
    if (!yeni.isNull() && yeter != yeni.size())
        yeni = yeni.scaled(yeter, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    cozmeMs_ += sure.elapsed();
    // A null image has no bytes, but is cached at a cost of 1 so that it isn't decoded at each
    // drawing. QCache deletes at once what costs more than its limit, hence the upper bound.
    resimler_.insert(kimlik, new QImage(yeni), std::min(yeni.sizeInBytes() + 1, resimler_.maxCost()));
    return yeni;
}

// Large images come one after the other, or a page full of them would hold the window.
bool UdfGorseli::bekler(QTextDocument& metin, const QTextFormat& bicim)
{
    constexpr qint64 enUzunMs = 300;
    // What is cached costs no decoding and is always drawn.
    if (cozmeMs_ < enUzunMs || resimler_.contains(bicim.property(kimlikOzelligi).toULongLong()))
        return false;
    // Runs when the event loop has control again. Several skipped images start a timer each; the
    // first resets the time and asks for the repaint, and those after it find zero unless more was
    // decoded meanwhile.
    QTimer::singleShot(0, metin.documentLayout(), [this, &metin] {
        if (std::exchange(cozmeMs_, 0) > 0)
            Q_EMIT metin.documentLayout()->update();
    });
    return true;
}

void UdfGorseli::drawObject(QPainter* ressam, const QRectF& alan, QTextDocument* metin, int,
                            const QTextFormat& bicim)
{
    if (bekler(*metin, bicim))
        return;
    ressam->save();
    if (const QImage gorsel = resim(bicim); !gorsel.isNull()) {
        ressam->setRenderHint(QPainter::SmoothPixmapTransform);
        ressam->drawImage(alan, gorsel);
    } else {
        // One unit inside, so that the pen's line isn't drawn beyond the object's area.
        const QRectF ic = alan.adjusted(1, 1, -1, -1);
        ressam->setRenderHint(QPainter::Antialiasing);
        ressam->setPen(QPen(Qt::gray, 1));
        ressam->drawRect(ic);
        ressam->drawLine(ic.topLeft(), ic.bottomRight());
        ressam->drawLine(ic.bottomLeft(), ic.topRight());
    }
    ressam->restore();
}

} // namespace kovenar::arayuz
