#include "KovenarTemel/Zaman/IsoZaman.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QDateTime>

namespace kovenar {

namespace {

// Takes the text apart from the left; after the first mismatch everything fails.
class Okur
{
public:
    explicit Okur(QStringView metin)
        : kalan_(metin)
    {}

    int sayi(int hane)
    {
        int deger = 0;
        for (int i = 0; i < hane; ++i)
            deger = deger * 10 + rakam();
        return deger;
    }
    bool varsa(char16_t im)
    {
        if (!kalan_.startsWith(QChar(im)))
            return false;
        kalan_ = kalan_.sliced(1);
        return true;
    }
    void im(char16_t beklenen) { saglam_ = varsa(beklenen) && saglam_; }
    int milisaniye()
    {
        int deger = 0;
        int hane = 0;
        for (; hane == 0 || siradaRakam(); ++hane)
            deger = hane < 3 ? deger * 10 + rakam() : (rakam(), deger);
        for (; hane < 3; ++hane)
            deger *= 10;
        return deger;
    }
    bool bitti() const { return saglam_ && kalan_.isEmpty(); }

private:
    bool siradaRakam() const { return !kalan_.isEmpty() && kalan_.front() >= u'0' && kalan_.front() <= u'9'; }
    int rakam()
    {
        if (!siradaRakam()) {
            saglam_ = false;
            return 0;
        }
        const int deger = kalan_.front().unicode() - u'0';
        kalan_ = kalan_.sliced(1);
        return deger;
    }

    QStringView kalan_;
    bool saglam_ = true;
};

// Minutes east of Greenwich.
std::optional<int> dilimOku(Okur& okur)
{
    if (okur.varsa(u'Z'))
        return 0;
    const bool bati = okur.varsa(u'-');
    if (!bati)
        okur.im(u'+');
    const int saat = okur.sayi(2);
    okur.im(u':');
    const int dakika = okur.sayi(2);
    if (saat > 23 || dakika > 59)
        return std::nullopt;
    return (bati ? -1 : 1) * (saat * 60 + dakika);
}

} // namespace

std::optional<qint64> isoZamanCoz(QStringView metin)
{
    Okur okur(metin);
    const int yil = okur.sayi(4);
    okur.im(u'-');
    const int ay = okur.sayi(2);
    okur.im(u'-');
    const QDate gun(yil, ay, okur.sayi(2));
    okur.im(u'T');
    const int saat = okur.sayi(2);
    okur.im(u':');
    const int dakika = okur.sayi(2);
    okur.im(u':');
    const int saniye = okur.sayi(2);
    const QTime zaman(saat, dakika, saniye, okur.varsa(u'.') ? okur.milisaniye() : 0);
    const auto dilim = dilimOku(okur);
    if (!okur.bitti() || !dilim || !gun.isValid() || !zaman.isValid())
        return std::nullopt;
    return QDateTime(gun, zaman, Qt::UTC).toMSecsSinceEpoch() - *dilim * 60'000;
}

QString isoZamanYaz(qint64 ms)
{
    return QDateTime::fromMSecsSinceEpoch(ms, Qt::UTC).toString(Qt::ISODateWithMs);
}

QString isoZamanYazIstanbul(qint64 ms)
{
    const QDateTime yerel = istanbulda(ms);
    return yerel.toOffsetFromUtc(yerel.offsetFromUtc()).toString(Qt::ISODate);
}

} // namespace kovenar
