#include "KovenarAlan/Yanit/BelgeBicimi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QtEndian>

#include <algorithm>
#include <array>
#include <string_view>

namespace kovenar::BelgeBicimi {

namespace {

using namespace std::string_view_literals;

QByteArrayView bayt(std::string_view metin)
{
    return {metin.data(), qsizetype(metin.size())};
}

QByteArrayView sonu(QByteArrayView veri, qsizetype adet)
{
    return veri.last(std::min(adet, veri.size()));
}

template <qsizetype adet>
bool sonundaVar(QByteArrayView veri, std::string_view aranan)
{
    return sonu(veri, adet).indexOf(bayt(aranan)) >= 0;
}

// Writers fill up with zeros and line ends.
bool biter(QByteArrayView veri, std::string_view son)
{
    while (!veri.isEmpty() && bayt("\0\r\n "sv).contains(veri.back()))
        veri.chop(1);
    return veri.endsWith(bayt(son));
}

bool zipBitti(QByteArrayView veri)
{
    constexpr qsizetype sonKayit = 22, enUzunAciklama = 65'535;
    const qsizetype yer = sonu(veri, sonKayit + enUzunAciklama).lastIndexOf(bayt("PK\x05\x06"sv));
    return yer >= 0 && sonu(veri, sonKayit + enUzunAciklama).size() - yer >= sonKayit;
}

// Every "{" has its "}".
bool rtfBitti(QByteArrayView veri)
{
    int derinlik = 0;
    for (qsizetype i = 0; i < veri.size(); ++i) {
        if (veri[i] == '\\')
            ++i;
        else if (veri[i] == '{')
            ++derinlik;
        else if (veri[i] == '}' && --derinlik == 0)
            return true;
    }
    return false;
}

// A file that tells by numbers where its parts lie.
struct Ikili
{
    QByteArrayView veri;
    bool buyukBasta = false;

    bool var(qint64 yer, qint64 boy) const { return yer >= 0 && boy >= 0 && yer + boy <= veri.size(); }
    // 0 beyond the end.
    quint32 sayi(qint64 yer, int boy) const
    {
        if (!var(yer, boy))
            return 0;
        const char* bas = veri.data() + yer;
        if (boy == 2)
            return buyukBasta ? qFromBigEndian<quint16>(bas) : qFromLittleEndian<quint16>(bas);
        return buyukBasta ? qFromBigEndian<quint32>(bas) : qFromLittleEndian<quint32>(bas);
    }
};

// The values of one field of a picture: in the field itself when they fit.
struct TiffAlani
{
    qint64 yer = 0;
    qint64 adet = 0;
    int boy = 4;

    static TiffAlani oku(const Ikili& dosya, qint64 kayit)
    {
        TiffAlani alan{kayit + 8, dosya.sayi(kayit + 4, 4), dosya.sayi(kayit + 2, 2) == 3 ? 2 : 4};
        if (alan.adet * alan.boy > 4)
            alan.yer = dosya.sayi(alan.yer, 4);
        return alan;
    }
    qint64 deger(const Ikili& dosya, qint64 sira) const { return dosya.sayi(yer + sira * boy, boy); }
};

bool tiffSayfasiVar(const Ikili& dosya, qint64 kayitlar, qint64 adet)
{
    TiffAlani yerler, boylar;
    for (qint64 kayit = kayitlar; kayit < kayitlar + adet * 12; kayit += 12) {
        const quint32 etiket = dosya.sayi(kayit, 2);
        if (etiket == 273 || etiket == 324)
            yerler = TiffAlani::oku(dosya, kayit);
        else if (etiket == 279 || etiket == 325)
            boylar = TiffAlani::oku(dosya, kayit);
    }
    if (yerler.adet == 0 || yerler.adet != boylar.adet || !dosya.var(yerler.yer, yerler.adet * yerler.boy) ||
        !dosya.var(boylar.yer, boylar.adet * boylar.boy))
        return false;
    qint64 sira = 0;
    while (sira < yerler.adet && dosya.var(yerler.deger(dosya, sira), boylar.deger(dosya, sira)))
        ++sira;
    return sira == yerler.adet;
}

bool tiffBitti(QByteArrayView veri)
{
    constexpr int enCokSayfa = 10'000;
    const Ikili dosya{veri, veri.startsWith('M')};
    qint64 dizin = dosya.sayi(4, 4);
    for (int sayfa = 0; sayfa < enCokSayfa; ++sayfa) {
        const qint64 adet = dosya.sayi(dizin, 2);
        const qint64 sonraki = dizin + 2 + adet * 12;
        if (!dosya.var(sonraki, 4) || !tiffSayfasiVar(dosya, dizin + 2, adet))
            return false;
        dizin = dosya.sayi(sonraki, 4);
        if (dizin == 0)
            return true;
    }
    return false;
}

// The old office formats are divided into sectors, and a table tells which are in use.
bool oleBitti(QByteArrayView veri)
{
    constexpr quint32 bos = 0xFFFF'FFFF, basliktakiler = 109;
    const Ikili dosya{veri};
    const qint64 boy = dosya.sayi(30, 2) == 12 ? 4096 : 512;
    const quint32 tablolar = dosya.sayi(44, 4);
    if (tablolar == 0 || tablolar > basliktakiler)
        return false;
    for (quint32 tablo = 0; tablo < tablolar; ++tablo) {
        const qint64 yer = (qint64(dosya.sayi(76 + tablo * 4, 4)) + 1) * boy;
        if (!dosya.var(yer, boy))
            return false;
        for (qint64 sira = 0; sira < boy / 4; ++sira) {
            const qint64 bolum = tablo * (boy / 4) + sira;
            if (dosya.sayi(yer + sira * 4, 4) != bos && !dosya.var((bolum + 1) * boy, 1))
                return false;
        }
    }
    return true;
}

struct Bicim
{
    std::string_view bas;
    QLatin1StringView tur;
    bool (*bitti)(QByteArrayView);
};

constexpr std::array bicimler{
    Bicim{"%PDF"sv, "application/pdf"_L1,
          [](QByteArrayView veri) { return sonundaVar<2048>(veri, "%%EOF"sv); }},
    Bicim{"\x89PNG"sv, "image/png"_L1,
          [](QByteArrayView veri) { return sonundaVar<1024>(veri, "IEND\xAE\x42\x60\x82"sv); }},
    Bicim{"\xFF\xD8\xFF"sv, "image/jpeg"_L1, [](QByteArrayView veri) { return biter(veri, "\xFF\xD9"sv); }},
    Bicim{"GIF8"sv, "image/gif"_L1, [](QByteArrayView veri) { return biter(veri, ";"sv); }},
    Bicim{"II\x2A\0"sv, "image/tiff"_L1, tiffBitti},
    Bicim{"MM\0\x2A"sv, "image/tiff"_L1, tiffBitti},
    Bicim{"PK\x03"sv, {}, zipBitti},
    Bicim{"PK\x05"sv, {}, zipBitti},
    Bicim{"PK\x07"sv, {}, zipBitti},
    Bicim{"\xD0\xCF\x11\xE0"sv, {}, oleBitti},
    Bicim{"{\\rtf"sv, "text/rtf"_L1, rtfBitti},
};

const Bicim* bul(QByteArrayView veri)
{
    const auto bicim =
        std::ranges::find_if(bicimler, [veri](const Bicim& aday) { return veri.startsWith(bayt(aday.bas)); });
    return veri.size() >= 4 && bicim != bicimler.end() ? &*bicim : nullptr;
}

} // namespace

bool taninir(QByteArrayView veri)
{
    return bul(veri) || !metinMi(veri);
}

bool metinMi(QByteArrayView veri)
{
    if (veri.startsWith(bayt("\xFF\xFE"sv)) || veri.startsWith(bayt("\xFE\xFF"sv)))
        return true; // UTF-16
    while (veri.endsWith('\0'))
        veri.chop(1);
    const auto metinde = [](char c) { return quint8(c) >= ' ' || (c >= '\t' && c <= '\r'); };
    return std::ranges::all_of(veri.first(std::min<qsizetype>(veri.size(), 4'000)), metinde);
}

QString icerikTuru(QByteArrayView veri)
{
    const Bicim* bicim = bul(veri);
    return bicim ? bicim->tur.toString() : QString();
}

bool yarim(QByteArrayView veri)
{
    const Bicim* bicim = bul(veri);
    return bicim && !bicim->bitti(veri);
}

bool sonuBelli(QByteArrayView veri)
{
    return bul(veri) != nullptr;
}

} // namespace kovenar::BelgeBicimi
