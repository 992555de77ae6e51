/*
 * Reads ASN.1 elements in DER or BER as views into the caller's bytes, which must outlive the
 * nodes. DerDugumu::oku first sends the whole input through ogeBoyu, which checks each header down
 * to the innermost element and throws DerHatasi on the first bad one. Only then are nodes built,
 * one at a time, by ilk, and the iterator steps from sibling to sibling by the length of each
 * encoding.
 */
#include "KovenarTemel/Kripto/DerDugumu.h"

#include <array>
#include <limits>

namespace kovenar {

namespace {

// Bounds the fixed array of open elements in ogeBoyu, so deep nesting costs no call stack.
constexpr int enDerin = 64;

struct Baslik
{
    quint32 etiket = 0;
    DerSinifi sinif = DerSinifi::evrensel;
    bool kurucu = false;
    bool belirsiz = false;
    qsizetype boy = 0;
    qsizetype icerik = 0;
};

// Reads one header from the start of `veri`. The position is kept in the object, so oku() is good
// for a single call.
class BaslikOkuyucu
{
public:
    BaslikOkuyucu(QByteArrayView veri, DerKurali kural)
        : veri_(veri)
        , kati_(kural == DerKurali::der)
    {}

    Baslik oku()
    {
        const quint8 ilk = sekizli();
        // The top two bits are the class, in the order of DerSinifi's values.
        baslik_.sinif = DerSinifi(ilk >> 6);
        baslik_.kurucu = ilk & 0x20;
        baslik_.etiket = ilk & 0x1f;
        if (baslik_.etiket == 0x1f)
            uzunEtiket();
        // Universal tag 0 is the end mark of an indefinite length; ogeBoyu takes it where it
        // belongs, so here it is an error.
        if (baslik_.etiket == 0 && baslik_.sinif == DerSinifi::evrensel)
            throw DerHatasi();
        uzunluk();
        baslik_.boy = konum_;
        // Written as a subtraction so that a huge length can't overflow the sum.
        if (baslik_.icerik > veri_.size() - konum_)
            throw DerHatasi();
        return baslik_;
    }

private:
    quint8 sekizli()
    {
        if (konum_ >= veri_.size())
            throw DerHatasi();
        return quint8(veri_[konum_++]);
    }

    // Seven bits per octet, highest first: 81 00 gives 128. A leading 80 and tags below 31 are
    // refused, as they have a shorter form.
    void uzunEtiket()
    {
        quint8 b = sekizli();
        if (b == 0x80)
            throw DerHatasi();
        baslik_.etiket = b & 0x7f;
        while (b & 0x80) {
            b = sekizli();
            // Below 2^24 the shift by seven still fits into 32 bits.
            if (baslik_.etiket >> 24)
                throw DerHatasi();
            baslik_.etiket = baslik_.etiket << 7 | (b & 0x7f);
        }
        if (baslik_.etiket < 0x1f)
            throw DerHatasi();
    }

    void uzunluk()
    {
        const quint8 ilk = sekizli();
        if (ilk < 0x80) {
            baslik_.icerik = ilk;
            return;
        }
        if (ilk == 0x80) {
            if (kati_ || !baslik_.kurucu)
                throw DerHatasi();
            baslik_.belirsiz = true;
            return;
        }
        quint64 deger = 0;
        for (int kalan = ilk & 0x7f; kalan > 0; --kalan) {
            const quint8 b = sekizli();
            // Below 2^55 another octet keeps the value within a signed 64-bit size. DER also
            // refuses leading zeros: 82 01 F4 is 500, 83 00 01 F4 is an error.
            if (deger >> 55 || (kati_ && deger == 0 && b == 0))
                throw DerHatasi();
            deger = deger << 8 | b;
        }
        if (kati_ && deger < 0x80)
            throw DerHatasi();
        baslik_.icerik = qsizetype(deger);
    }

    QByteArrayView veri_;
    bool kati_;
    qsizetype konum_ = 0;
    Baslik baslik_;
};

// Checks the first element with everything in it and answers its length.
qsizetype ogeBoyu(QByteArrayView veri, DerKurali kural)
{
    struct Acik
    {
        qsizetype bitis;
        bool belirsiz;
    };
    std::array<Acik, enDerin> aciklar;
    int derinlik = 0;
    qsizetype konum = 0;
    // Each round closes the innermost open element or reads one header. For 30 03 02 01 05 the
    // sequence opens with its end at 5, the integer moves `konum` from 2 to 5, and the next round
    // closes the sequence and answers 5.
    while (true) {
        const Acik ust = derinlik ? aciklar[std::size_t(derinlik - 1)] : Acik{veri.size(), false};
        if (derinlik && ust.belirsiz &&
            veri.sliced(konum, ust.bitis - konum).startsWith(QByteArrayView("\0\0", 2))) {
            konum += 2;
            --derinlik;
        } else if (derinlik && !ust.belirsiz && konum == ust.bitis) {
            --derinlik;
        } else {
            const Baslik baslik = BaslikOkuyucu(veri.sliced(konum, ust.bitis - konum), kural).oku();
            konum += baslik.boy;
            if (!baslik.kurucu) {
                konum += baslik.icerik;
            } else {
                if (derinlik == enDerin)
                    throw DerHatasi();
                // An indefinite element may reach as far as its parent does. If the bytes run out
                // before its end mark, the next header read throws.
                const qsizetype bitis = baslik.belirsiz ? ust.bitis : konum + baslik.icerik;
                aciklar[std::size_t(derinlik++)] = {bitis, baslik.belirsiz};
            }
        }
        if (derinlik == 0)
            return konum;
    }
}

} // namespace

DerDugumu DerDugumu::oku(QByteArrayView veri, DerKurali kural)
{
    // Bytes after the element are refused too.
    if (ogeBoyu(veri, kural) != veri.size())
        throw DerHatasi();
    return ilk(veri);
}

DerDugumu DerDugumu::ilk(QByteArrayView veri)
{
    // BER accepts all that DER does, so bytes checked under either rule can be read again here.
    const Baslik baslik = BaslikOkuyucu(veri, DerKurali::ber).oku();
    DerDugumu dugum;
    dugum.etiket_ = baslik.etiket;
    dugum.sinif_ = baslik.sinif;
    dugum.kurucu_ = baslik.kurucu;
    dugum.belirsiz_ = baslik.belirsiz;
    dugum.baslikBoyu_ = quint8(baslik.boy);
    // An indefinite length doesn't tell the end, so the element is walked once more to find it.
    dugum.kodlama_ = veri.first(baslik.belirsiz ? ogeBoyu(veri, DerKurali::ber) : baslik.boy + baslik.icerik);
    return dugum;
}

QByteArrayView DerDugumu::icerik() const
{
    // An indefinite element ends with two zero octets that are no content.
    return kodlama_.sliced(baslikBoyu_).chopped(belirsiz_ ? 2 : 0);
}

DerDugumu::Yineleyici DerDugumu::begin() const
{
    return Yineleyici(kurucu_ ? icerik() : QByteArrayView());
}

std::optional<DerDugumu> DerDugumu::cocuk(int sira) const
{
    for (const DerDugumu& dugum : *this) {
        if (sira-- == 0)
            return dugum;
    }
    return std::nullopt;
}

std::optional<QString> DerDugumu::oid() const
{
    const QByteArrayView bayt = icerik();
    if (!evrensel(6) || kurucu_ || bayt.isEmpty() || quint8(bayt.back()) & 0x80)
        return std::nullopt;
    QString metin;
    quint64 deger = 0;
    bool bastan = true;
    for (const char c : bayt) {
        const quint8 b = quint8(c);
        // An 80 at the start of a number is padding and makes the OID unsound; the other test
        // keeps the shift within 64 bits.
        if ((bastan && b == 0x80) || deger > std::numeric_limits<quint64>::max() >> 7)
            return std::nullopt;
        deger = deger << 7 | (b & 0x7f);
        bastan = !(b & 0x80);
        if (!bastan)
            continue;
        if (metin.isEmpty()) {
            // The first number packs two arcs as 40 * first + second, where only a first arc of 2
            // allows a second above 39. 2A is 42 and gives 1.2; 88 37 is 1079 and gives 2.999.
            const quint64 kol = qMin(deger / 40, quint64(2));
            metin = QString::number(kol);
            deger -= kol * 40;
        }
        metin += u'.';
        metin += QString::number(deger);
        deger = 0;
    }
    return metin;
}

} // namespace kovenar
