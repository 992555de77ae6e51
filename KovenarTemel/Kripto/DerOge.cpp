/*
 * Builds ASN.1 DER elements as a tree and encodes them in one pass. Children exist before their
 * parent, so each constructor knows the length of its contents and can write the header at once.
 * kodla() then reserves the exact total, and yaz() appends header, own bytes and children, depth
 * first. The functions in der supply the tags and turn values into content bytes.
 */
#include "KovenarTemel/Kripto/DerOge.h"

#include "KovenarTemel/Kripto/DerDugumu.h"

#include <QList>

#include <limits>

namespace kovenar {

namespace {

// A length below 128 is one byte. A longer one is a count with the top bit set, then the length in
// big-endian order: 300 gives 0x82 0x01 0x2c.
QByteArray baslikYap(quint8 kimlik, qsizetype uzunluk)
{
    QByteArray baslik(1, char(kimlik));
    if (uzunluk < 0x80)
        return baslik + char(uzunluk);
    QByteArray sekizliler;
    for (quint64 kalan = quint64(uzunluk); kalan; kalan >>= 8)
        sekizliler.prepend(char(kalan & 0xff));
    return baslik + char(0x80 | sekizliler.size()) + sekizliler;
}

// Groups of seven bits, highest first, the top bit set on each but the last: 840 gives 0x86 0x48.
// The shift starts at a multiple of 7 to keep the groups aligned, and zero still gives one byte.
void oidBoluguYaz(QByteArray& hedef, quint64 deger)
{
    int kaydirma = 63;
    while (kaydirma > 0 && deger >> kaydirma == 0)
        kaydirma -= 7;
    for (; kaydirma > 0; kaydirma -= 7)
        hedef += char(0x80 | (deger >> kaydirma & 0x7f));
    hedef += char(deger & 0x7f);
}

quint64 oidSayisi(QStringView metin)
{
    quint64 deger = 0;
    for (const QChar c : metin) {
        const quint64 rakam = quint64(c.unicode()) - u'0';
        // A character below '0' wraps to a huge number, so one comparison rejects both sides. The
        // 80 keeps room for the kol * 40 that oid() adds to the second number.
        if (rakam > 9 || deger > (std::numeric_limits<quint64>::max() - 80 - rakam) / 10)
            throw DerHatasi();
        deger = deger * 10 + rakam;
    }
    if (metin.isEmpty())
        throw DerHatasi();
    return deger;
}

} // namespace

// baslik_ is declared before icerik_ and so is initialised first, while the parameter still holds
// its bytes.
DerOge::DerOge(quint8 kimlik, QByteArray icerik)
    : baslik_(baslikYap(kimlik, icerik.size()))
    , icerik_(std::move(icerik))
    , icerikBoyu_(icerik_.size())
{}

DerOge::DerOge(quint8 kimlik, std::vector<DerOge> cocuklar)
    : cocuklar_(std::move(cocuklar))
{
    for (const DerOge& cocuk : cocuklar_)
        icerikBoyu_ += cocuk.boy();
    baslik_ = baslikYap(kimlik, icerikBoyu_);
}

DerOge::DerOge(QByteArray kodlama)
    : icerik_(std::move(kodlama))
    , icerikBoyu_(icerik_.size())
{}

QByteArray DerOge::kodla() const
{
    QByteArray hedef;
    hedef.reserve(boy());
    yaz(hedef);
    return hedef;
}

void DerOge::yaz(QByteArray& hedef) const
{
    hedef += baslik_;
    hedef += icerik_;
    for (const DerOge& cocuk : cocuklar_)
        cocuk.yaz(hedef);
}

namespace der {

DerOge oid(QStringView noktali)
{
    const auto bolukler = noktali.split(u'.');
    if (bolukler.size() < 2)
        throw DerHatasi();
    const quint64 kol = oidSayisi(bolukler[0]);
    const quint64 ikinci = oidSayisi(bolukler[1]);
    // The first two numbers share one value, 1.2 becoming 42; a second number above 39 under 0 or
    // 1 would read back as another pair.
    if (kol > 2 || (kol < 2 && ikinci > 39))
        throw DerHatasi();
    QByteArray icerik;
    oidBoluguYaz(icerik, kol * 40 + ikinci);
    for (qsizetype i = 2; i < bolukler.size(); ++i)
        oidBoluguYaz(icerik, oidSayisi(bolukler[i]));
    return DerOge(0x06, std::move(icerik));
}

DerOge tamsayi(qint64 deger)
{
    QByteArray icerik;
    qint64 kalan = deger;
    do {
        icerik.prepend(char(kalan & 0xff));
        kalan >>= 8;
    } while (kalan != (quint8(icerik.front()) & 0x80 ? -1 : 0));
    return tamsayi(std::move(icerik));
}

DerOge tamsayi(QByteArray icerik)
{
    return DerOge(0x02, std::move(icerik));
}

DerOge sekizli(QByteArray icerik)
{
    return DerOge(0x04, std::move(icerik));
}

DerOge utcZamani(QByteArray icerik)
{
    return DerOge(0x17, std::move(icerik));
}

DerOge mantiksal(bool deger)
{
    return DerOge(0x01, QByteArray(1, deger ? char(0xff) : char(0)));
}

DerOge bos()
{
    return DerOge(0x05, QByteArray());
}

} // namespace der

} // namespace kovenar
