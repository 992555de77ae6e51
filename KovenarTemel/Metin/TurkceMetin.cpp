#include "KovenarTemel/Metin/TurkceMetin.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QList>

#include <string_view>
#include <vector>

namespace kovenar {

namespace {

// q, w and x stand where other Latin alphabets have them.
constexpr std::u16string_view alfabe = u"abcçdefgğhıijklmnoöpqrsştuüvwxyz";

struct Agirlik
{
    char32_t harf;
    char32_t vurgu;
    bool buyuk;
};

// Spaces, punctuation, symbols, digits, the letters of the alphabet, all others.
char32_t sira(char32_t c)
{
    constexpr char32_t basamak = 0x200000;
    const auto yer = c < 0x10000 ? alfabe.find(char16_t(c)) : alfabe.npos;
    if (yer != alfabe.npos)
        return 4 * basamak + char32_t(yer);
    const int sinif = QChar::isSpace(c) ? 0 : QChar::isPunct(c) ? 1 : QChar::isSymbol(c) ? 2 : 3;
    return (QChar::isLetter(c) ? 5 : sinif) * basamak + c;
}

Agirlik agirlik(char32_t im)
{
    const bool buyuk = QChar::isUpper(im);
    const char32_t kucuk = im == U'I' ? U'ı' : im == U'İ' ? U'i' : QChar::toLower(im);
    // "ç" is a letter of its own, "â" an "a" with an accent.
    if (kucuk >= 0x10000 || alfabe.find(char16_t(kucuk)) == alfabe.npos) {
        const QString parcalar = QChar::decomposition(kucuk);
        if (parcalar.size() == 2 && parcalar[1].isMark())
            return {sira(parcalar[0].unicode()), parcalar[1].unicode(), buyuk};
    }
    return {sira(kucuk), 0, buyuk};
}

std::vector<Agirlik> agirliklar(QStringView metin)
{
    const auto imler = metin.toString().normalized(QString::NormalizationForm_C).toUcs4();
    std::vector<Agirlik> sonuc;
    sonuc.reserve(size_t(imler.size()));
    for (const char32_t im : imler) {
        if (!QChar::isMark(im))
            sonuc.push_back(agirlik(im));
        else if (!sonuc.empty())
            sonuc.back().vurgu = im;
    }
    return sonuc;
}

} // namespace

QString trKucuk(const QString& metin)
{
    QString sonuc = metin;
    sonuc.replace(u"I\u0307"_s, u"i"_s);
    return sonuc.replace(u'I', u'ı').replace(u'İ', u'i').toLower();
}

QString trBuyuk(const QString& metin)
{
    QString sonuc = metin;
    return sonuc.replace(u'i', u'İ').replace(u'ı', u'I').toUpper();
}

int trKarsilastir(QStringView a, QStringView b)
{
    const auto x = agirliklar(a);
    const auto y = agirliklar(b);
    const auto duzey = [&x, &y](auto alan) {
        for (size_t i = 0; i < x.size() && i < y.size(); ++i) {
            if (x[i].*alan != y[i].*alan)
                return x[i].*alan < y[i].*alan ? -1 : 1;
        }
        return x.size() == y.size() ? 0 : x.size() < y.size() ? -1 : 1;
    };
    if (const int harf = duzey(&Agirlik::harf))
        return harf;
    if (const int vurgu = duzey(&Agirlik::vurgu))
        return vurgu;
    return duzey(&Agirlik::buyuk);
}

} // namespace kovenar
