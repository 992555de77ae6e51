/*
 * Turns text written with macOS words into what this platform says. platformMetni first rewrites
 * each ⌘ shortcut with a capital letter, then runs the word pairs over the result in table order.
 * cumleBasi looks at what precedes a match to decide on a capital.
 */
#include "Kovenar/Kit/Tema/PlatformMetni.h"

#include <QKeySequence>
#include <QRegularExpression>

#include <array>

namespace kovenar::arayuz {

namespace {

// The order of the table matters: with "Mac" first, "Mac'te" would end as "bilgisayar'te".
struct Karsilik
{
    QStringView eski, yeni;
};

// Longer ones first. The endings follow the vowels of the new word.
constexpr std::array karsiliklar{
    Karsilik{u"Uygulamalar klasöründen eski Aracı Çöp Sepeti'ne taşıyın",
             u"Eski Aracı bilgisayardan kaldırın"},
    Karsilik{u"Menü çubuğundaki", u"Bildirim alanındaki"},
    Karsilik{u"menü çubuğunda", u"bildirim alanında"},
    Karsilik{u"Anahtar Zinciri'nde", u"anahtarlıkta"},
    Karsilik{u"Anahtar Zinciri", u"anahtarlık"},
    Karsilik{u"Finder'da", u"Dosya yöneticisinde"},
    Karsilik{u"Mac'lerde", u"bilgisayarlarda"},
    Karsilik{u"Mac'ler", u"bilgisayarlar"},
    Karsilik{u"Mac'ten", u"bilgisayardan"},
    Karsilik{u"Mac'te", u"bilgisayarda"},
    Karsilik{u"Mac'in", u"bilgisayarın"},
    Karsilik{u"Mac'i", u"bilgisayarı"},
    Karsilik{u"Mac'e", u"bilgisayara"},
    Karsilik{u"Mac", u"bilgisayar"},
};

// Spaces and line breaks before the match are ignored. The start of the text, a full stop or a
// colon counts; other marks don't.
bool cumleBasi(const QString& metin, qsizetype yer)
{
    const auto onceki = QStringView(metin).first(yer).trimmed();
    return onceki.isEmpty() || onceki.endsWith(u'.') || onceki.endsWith(u':');
}

} // namespace

QString platformMetni(QString metin)
{
    static const QRegularExpression tus(u"⌘([A-Z])"_s);
    // A replacement can change the length, so the next match is sought in the new text.
    for (auto eslesme = tus.match(metin); eslesme.hasMatch(); eslesme = tus.match(metin)) {
        const QKeySequence dizi(u"Ctrl+"_s + eslesme.captured(1));
        metin.replace(eslesme.capturedStart(), eslesme.capturedLength(),
                      dizi.toString(QKeySequence::NativeText));
    }
    for (const auto& [eski, yeni] : karsiliklar) {
        // The search goes on behind the inserted word: in "bu Mac'te" the match at 3 becomes 12
        // characters long, and the next search starts at 15.
        for (auto yer = metin.indexOf(eski); yer >= 0; yer = metin.indexOf(eski, yer + yeni.size())) {
            const bool buyuk = cumleBasi(metin, yer);
            metin.replace(yer, eski.size(), yeni.toString());
            if (buyuk)
                metin[yer] = metin[yer].toUpper();
        }
    }
    return metin;
}

} // namespace kovenar::arayuz
