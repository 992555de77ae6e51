#include "KovenarImza/Cades/X509Ayrintisi.h"

#include "KovenarTemel/Kripto/DerDugumu.h"

#include <QHash>
#include <QStringDecoder>

#include <chrono>

namespace kovenar::imza {

namespace {

QString katiCoz(QStringConverter::Encoding kodlama, QByteArrayView veri)
{
    QStringDecoder cozucu(kodlama, QStringConverter::Flag::Stateless);
    const QString metin = cozucu(veri);
    return cozucu.hasError() ? QString() : metin;
}

QString degerMetni(const DerDugumu& dugum)
{
    if (dugum.kurucu() || dugum.sinif() != DerSinifi::evrensel)
        return {};
    const QByteArrayView icerik = dugum.icerik();
    switch (dugum.etiket()) {
    case 12: // UTF8String
    case 18: // NumericString
    case 19: // PrintableString
    case 22: // IA5String
    case 26: // VisibleString
        return QString::fromUtf8(icerik);
    case 20: // TeletexString
        return QString::fromLatin1(icerik);
    case 28: // UniversalString
        return icerik.size() % 4 ? QString() : katiCoz(QStringConverter::Utf32BE, icerik);
    case 30: // BMPString
        return icerik.size() % 2 ? QString() : katiCoz(QStringConverter::Utf16BE, icerik);
    default:
        return katiCoz(QStringConverter::Utf8, icerik);
    }
}

QList<X509Ayrintisi::Oznitelik> adOku(const DerDugumu& ad)
{
    QList<X509Ayrintisi::Oznitelik> liste;
    for (const DerDugumu& bolum : ad) {
        for (const DerDugumu& oznitelik : bolum) {
            const auto tur = oznitelik.cocuk(0);
            const auto deger = oznitelik.cocuk(1);
            if (!deger || oznitelik.cocuk(2))
                continue;
            if (const auto oid = tur->oid())
                liste.append({*oid, degerMetni(*deger)});
        }
    }
    return liste;
}

// "yyyyMMddHHmm" with or without seconds
std::optional<qint64> anOku(QByteArrayView metin)
{
    if (metin.size() != 12 && metin.size() != 14)
        return std::nullopt;
    for (const char c : metin) {
        if (c < '0' || c > '9')
            return std::nullopt;
    }
    const auto sayi = [metin](int bas, int boy) {
        int deger = 0;
        for (const char c : metin.sliced(bas, boy))
            deger = deger * 10 + (c - '0');
        return deger;
    };
    using namespace std::chrono;
    const year_month_day gun(year(sayi(0, 4)), month(unsigned(sayi(4, 2))), day(unsigned(sayi(6, 2))));
    const int saat = sayi(8, 2);
    const int dakika = sayi(10, 2);
    const int saniye = metin.size() == 14 ? sayi(12, 2) : 0;
    if (!gun.ok() || saat > 23 || dakika > 59 || saniye > 59)
        return std::nullopt;
    const auto an = sys_days(gun) + hours(saat) + minutes(dakika) + seconds(saniye);
    return duration_cast<milliseconds>(an.time_since_epoch()).count();
}

std::optional<qint64> zamanOku(const DerDugumu& dugum)
{
    const QByteArrayView icerik = dugum.icerik();
    if (dugum.kurucu() || !icerik.endsWith('Z'))
        return std::nullopt;
    QByteArray metin = icerik.chopped(1).toByteArray();
    if (dugum.evrensel(23))
        metin.prepend(metin.left(2) < "50" ? "20" : "19");
    else if (!dugum.evrensel(24))
        return std::nullopt;
    return anOku(QByteArrayView(metin).first(qMin(metin.size(), qsizetype(14))));
}

std::optional<DerDugumu> okunursa(QByteArrayView veri)
{
    try {
        return DerDugumu::oku(veri);
    } catch (const DerHatasi&) {
        return std::nullopt;
    }
}

void uzantiyiIsle(X509Ayrintisi& ayrinti, QStringView oid, QByteArrayView deger)
{
    const auto dugum = okunursa(deger);
    if (oid == u"2.5.29.15") {
        const bool var = dugum && !dugum->kurucu() && dugum->icerik().size() >= 2;
        const quint8 bitler = var ? quint8(dugum->icerik()[1]) : 0;
        ayrinti.sayisalImza = bitler & 0x80;
        ayrinti.inkarEdilemezlik = bitler & 0x40;
    } else if (oid == u"2.5.29.19") {
        const auto ca = dugum ? dugum->cocuk(0) : std::nullopt;
        ayrinti.yetkiliMi =
            ca && ca->evrensel(1) && !ca->kurucu() && !ca->icerik().isEmpty() && ca->icerik()[0] != 0;
    } else if (oid == u"2.5.29.14" && dugum && !dugum->kurucu()) {
        ayrinti.anahtarKimligi = dugum->icerik().toByteArray();
    }
}

void uzantilariOku(X509Ayrintisi& ayrinti, const DerDugumu& uzantilar)
{
    const auto dizi = uzantilar.cocuk(0);
    if (!dizi)
        return;
    for (const DerDugumu& uzanti : *dizi) {
        const auto ilk = uzanti.cocuk(0);
        const auto oid = ilk ? ilk->oid() : std::nullopt;
        if (!oid)
            continue;
        DerDugumu deger = *ilk;
        for (const DerDugumu& oge : uzanti)
            deger = oge;
        if (!deger.kurucu())
            uzantiyiIsle(ayrinti, *oid, deger.icerik());
    }
}

QByteArray kopya(const DerDugumu& dugum)
{
    return dugum.kodlama().toByteArray();
}

QByteArray isaretsiz(const DerDugumu& tamsayi)
{
    QByteArrayView sayi = tamsayi.icerik();
    while (sayi.startsWith('\0'))
        sayi = sayi.sliced(1);
    return sayi.toByteArray();
}

} // namespace

X509Ayrintisi X509Ayrintisi::oku(const QByteArray& der)
{
    const DerDugumu kok = DerDugumu::oku(der);
    const auto govde = kok.cocuk(0);
    if (!govde)
        throw Hata();

    // serialNumber, signature, issuer, validity, subject, subjectPublicKeyInfo
    std::vector<DerDugumu> alanlar;
    std::optional<DerDugumu> uzantilar;
    auto alan = govde->begin();
    if (alan != govde->end() && alan->baglam(0)) // version
        ++alan;
    for (; alan != govde->end(); ++alan) {
        if (alanlar.size() < 6)
            alanlar.push_back(*alan);
        else if (!uzantilar && alan->baglam(3))
            uzantilar = *alan;
    }
    if (alanlar.size() < 6 || alanlar[0].kurucu())
        throw Hata();

    const auto ilkGun = alanlar[3].cocuk(0);
    const auto sonGun = alanlar[3].cocuk(1);
    const auto baslangic = ilkGun ? zamanOku(*ilkGun) : std::nullopt;
    const auto bitis = sonGun ? zamanOku(*sonGun) : std::nullopt;
    if (!baslangic || !bitis || alanlar[3].cocuk(2))
        throw Hata();

    X509Ayrintisi ayrinti;
    ayrinti.der = der;
    ayrinti.seriIcerik = alanlar[0].icerik().toByteArray();
    ayrinti.yayinciDer = kopya(alanlar[2]);
    ayrinti.yayinci = adOku(alanlar[2]);
    ayrinti.baslangic = *baslangic;
    ayrinti.bitis = *bitis;
    ayrinti.konu = adOku(alanlar[4]);
    ayrinti.acikAnahtarDer = kopya(alanlar[5]);
    if (uzantilar)
        uzantilariOku(ayrinti, *uzantilar);
    return ayrinti;
}

std::optional<X509Ayrintisi::RsaAnahtari> X509Ayrintisi::rsaAnahtari() const
{
    const DerDugumu kok = DerDugumu::oku(acikAnahtarDer);
    const auto algoritma = kok.cocuk(0);
    const auto bitler = kok.cocuk(1);
    const auto tur = algoritma ? algoritma->cocuk(0) : std::nullopt;
    if (!tur || !bitler || tur->oid() != u"1.2.840.113549.1.1.1"_s || !bitler->icerik().startsWith('\0'))
        return std::nullopt;
    const auto anahtar = okunursa(bitler->icerik().sliced(1));
    const auto modul = anahtar ? anahtar->cocuk(0) : std::nullopt;
    const auto us = anahtar ? anahtar->cocuk(1) : std::nullopt;
    return us ? std::optional(RsaAnahtari{isaretsiz(*modul), isaretsiz(*us)}) : std::nullopt;
}

std::optional<QString> X509Ayrintisi::oidDegeri(const QList<Oznitelik>& liste, QStringView oid)
{
    for (const Oznitelik& oznitelik : liste) {
        if (oznitelik.oid == oid)
            return oznitelik.deger;
    }
    return std::nullopt;
}

QString X509Ayrintisi::konuMetni() const
{
    static const QHash<QString, QString> kisaAdlar{
        {u"2.5.4.3"_s, u"CN"_s},
        {u"2.5.4.6"_s, u"C"_s},
        {u"2.5.4.10"_s, u"O"_s},
        {u"2.5.4.11"_s, u"OU"_s},
        {u"2.5.4.7"_s, u"L"_s},
        {u"2.5.4.8"_s, u"ST"_s},
        {u"1.2.840.113549.1.9.1"_s, u"E"_s},
        {u"2.5.4.5"_s, u"serialNumber"_s},
        {u"2.5.4.4"_s, u"surname"_s},
        {u"2.5.4.42"_s, u"givenName"_s},
        {u"2.5.4.12"_s, u"title"_s},
        {u"2.5.4.9"_s, u"streetAddress"_s},
        {u"2.5.4.17"_s, u"postalCode"_s},
        {u"2.5.4.65"_s, u"pseudonym"_s},
        {u"2.5.4.43"_s, u"initials"_s},
        {u"2.5.4.97"_s, u"organizationIdentifier"_s},
        {u"2.5.4.13"_s, u"description"_s},
    };
    QString metin;
    for (const auto& [oid, deger] : konu) {
        if (!metin.isEmpty())
            metin += u", "_s;
        metin += kisaAdlar.value(oid, oid) + u'=' + deger;
    }
    return metin;
}

} // namespace kovenar::imza
