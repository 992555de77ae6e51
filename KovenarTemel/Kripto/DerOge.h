#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>

#include <utility>
#include <vector>

namespace kovenar {

// An ASN.1 element to be written: built from the inside out, then encoded in one pass.
//     der::dizi(der::oid(u"1.2.3"), der::sekizli(ozet)).kodla()
class DerOge
{
public:
    DerOge(quint8 kimlik, QByteArray icerik);
    DerOge(quint8 kimlik, std::vector<DerOge> cocuklar);
    // Bytes that are encoded already; they go in unchanged.
    explicit DerOge(QByteArray kodlama);

    qsizetype boy() const { return baslik_.size() + icerikBoyu_; }
    QByteArray kodla() const;

private:
    void yaz(QByteArray& hedef) const;

    QByteArray baslik_;
    QByteArray icerik_;
    std::vector<DerOge> cocuklar_;
    qsizetype icerikBoyu_ = 0;
};

namespace der {

template <class... C>
DerOge kap(quint8 kimlik, C&&... cocuk)
{
    std::vector<DerOge> cocuklar;
    cocuklar.reserve(sizeof...(cocuk));
    (cocuklar.push_back(std::forward<C>(cocuk)), ...);
    return DerOge(kimlik, std::move(cocuklar));
}

// SEQUENCE
template <class... C>
DerOge dizi(C&&... cocuk)
{
    return kap(0x30, std::forward<C>(cocuk)...);
}

// SET; the order is the caller's.
template <class... C>
DerOge kume(C&&... cocuk)
{
    return kap(0x31, std::forward<C>(cocuk)...);
}

// Constructed, context-specific; the number is below 31.
template <class... C>
DerOge baglam(quint8 sira, C&&... cocuk)
{
    return kap(quint8(0xa0 | sira), std::forward<C>(cocuk)...);
}

// Throws DerHatasi for a text that is no dotted identifier.
DerOge oid(QStringView noktali);
DerOge tamsayi(qint64 deger);
// The contents are given, in two's complement.
DerOge tamsayi(QByteArray icerik);
DerOge sekizli(QByteArray icerik);
DerOge utcZamani(QByteArray icerik);
DerOge mantiksal(bool deger);
DerOge bos();

} // namespace der

} // namespace kovenar
