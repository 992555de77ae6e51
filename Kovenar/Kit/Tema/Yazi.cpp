/*
 * Registers the fonts under :/yazi with Qt and builds the interface's text styles from them.
 * yaziTipleriniYukle has to run before the fonts are used, as QFont silently takes a substitute
 * for a family that it doesn't know. All styles pass through tip, which sets whole pixels and the
 * weight; labels, logo and reading text add letter spacing.
 */
#include "Kovenar/Kit/Tema/Yazi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QDir>
#include <QFontDatabase>
#include <QLibrary>
#include <QResource>

// Stays outside the namespace, because Q_INIT_RESOURCE declares a function that must be found in
// the global one.
static void kaynaklariHazirla()
{
    Q_INIT_RESOURCE(kovenar_kaynaklar);
}

namespace kovenar::arayuz {

namespace {

QFont tip(const QString& aile, double boyut, QFont::Weight agirlik)
{
    QFont yazi(aile);
    // Half pixels are only for the logo: whole ones keep the letters crisp.
    yazi.setPixelSize(qRound(boyut));
    yazi.setWeight(agirlik);
    return yazi;
}

QFont metinTipi(int boyut, QFont::Weight agirlik = QFont::Normal)
{
    return tip(u"Noto Sans"_s, boyut, agirlik);
}

QFont baslikTipi(int boyut)
{
    return tip(u"Poppins"_s, boyut, QFont::DemiBold);
}

QFont kodTipi(int boyut)
{
    return tip(u"IBM Plex Mono"_s, boyut, QFont::Medium);
}

} // namespace

void yaziTipleriniYukle()
{
    kaynaklariHazirla();
    // The static makes the registration run once, however often the function is called.
    static const bool yuklendi = [] {
        const QDir klasor(u":/yazi"_s);
        for (const QString& dosya : klasor.entryList()) {
            // By its name each font would be copied first, half a megabyte and more.
            const QResource yazi(klasor.filePath(dosya));
            // fromRawData only points at the resource's bytes, which stay in memory with the
            // program. data() hands them out as stored, so the fonts must not be compressed in the
            // resource file.
            QFontDatabase::addApplicationFontFromData(
                QByteArray::fromRawData(reinterpret_cast<const char*>(yazi.data()), qsizetype(yazi.size())));
        }
        // Qt has them now. The desktop's file dialog, which runs in this process, would look for their files.
        if (const auto unut = QLibrary::resolve(u"fontconfig"_s, 1, "FcConfigAppFontClear"))
            reinterpret_cast<void (*)(void*)>(unut)(nullptr);
        return true;
    }();
    Q_UNUSED(yuklendi)
}

QFont yaziTipi(Yazi bicim)
{
    // Without a default the compiler can warn about a style that has no case yet.
    switch (bicim) {
    case Yazi::govde:
        return metinTipi(14);
    case Yazi::govdeOrta:
        return metinTipi(14, QFont::Medium);
    case Yazi::baslik:
        return metinTipi(14, QFont::DemiBold);
    case Yazi::aciklama:
        return metinTipi(13);
    case Yazi::aciklamaOrta:
        return metinTipi(13, QFont::Medium);
    case Yazi::aciklamaKalin:
        return metinTipi(13, QFont::DemiBold);
    case Yazi::dipnot:
        return metinTipi(12);
    case Yazi::dipnotOrta:
        return metinTipi(12, QFont::Medium);
    case Yazi::sayfaBasligi:
        return baslikTipi(26);
    case Yazi::sayfacikBasligi:
        return baslikTipi(22);
    case Yazi::iletiBasligi:
        return baslikTipi(20);
    case Yazi::bolmeBasligi:
        return baslikTipi(18);
    case Yazi::kaynakBasligi:
        return baslikTipi(15);
    case Yazi::kod:
        return kodTipi(13);
    case Yazi::kucukKod:
        return kodTipi(12);
    case Yazi::okuma:
        return okumaTipi(15);
    }
    Q_UNREACHABLE();
}

QFont etiketTipi(int boyut)
{
    QFont yazi = kodTipi(boyut);
    // The spacing is in pixels and grows with the size: at 12 it is 0.96.
    yazi.setLetterSpacing(QFont::AbsoluteSpacing, 0.08 * boyut);
    return yazi;
}

QFont logoTipi(double boyut)
{
    QFont yazi = tip(u"Sora"_s, boyut, QFont::DemiBold);
    // Negative spacing draws the letters together. It follows the size as given, while tip rounds
    // the letters: 20.5 gives letters of 21 pixels and a spacing of -0.41.
    yazi.setLetterSpacing(QFont::AbsoluteSpacing, -0.02 * boyut);
    return yazi;
}

QFont okumaTipi(int boyut)
{
    QFont yazi = tip(u"Source Serif 4"_s, boyut, QFont::Normal);
    // Turns off the ligature that swallows the dot of "fi".
    yazi.setLetterSpacing(QFont::AbsoluteSpacing, 0.02);
    return yazi;
}

} // namespace kovenar::arayuz
