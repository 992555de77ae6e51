#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArrayView>

#include <exception>
#include <iterator>
#include <optional>

namespace kovenar {

// The bytes are not exactly one well-formed element.
class DerHatasi : public std::exception
{
public:
    const char* what() const noexcept override { return "DER biçimi bozuk"; }
};

enum class DerSinifi : quint8 { evrensel, uygulama, baglam, ozel };

// BER also takes indefinite lengths and lengths in more octets than needed.
enum class DerKurali : quint8 { der, ber };

// One ASN.1 element, a view into the bytes that it was read from. Everything below it was checked when
// the outermost element was read, so walking it cannot fail:
//     for (const DerDugumu& oge : DerDugumu::oku(veri)) …
class DerDugumu
{
public:
    static DerDugumu oku(QByteArrayView veri, DerKurali kural = DerKurali::der);

    quint32 etiket() const { return etiket_; }
    DerSinifi sinif() const { return sinif_; }
    bool kurucu() const { return kurucu_; }
    bool evrensel(quint32 etiket) const { return sinif_ == DerSinifi::evrensel && etiket_ == etiket; }
    bool baglam(quint32 etiket) const { return sinif_ == DerSinifi::baglam && etiket_ == etiket; }

    // The exact bytes, tag and length included.
    QByteArrayView kodlama() const { return kodlama_; }
    QByteArrayView icerik() const;
    // Dotted text; nothing when this is no sound OBJECT IDENTIFIER.
    std::optional<QString> oid() const;

    class Yineleyici;
    Yineleyici begin() const;
    std::default_sentinel_t end() const { return {}; }
    // Nothing when there are fewer children. A primitive element has none.
    std::optional<DerDugumu> cocuk(int sira) const;

private:
    DerDugumu() = default;
    static DerDugumu ilk(QByteArrayView veri);

    QByteArrayView kodlama_;
    quint32 etiket_ = 0;
    DerSinifi sinif_ = DerSinifi::evrensel;
    bool kurucu_ = false;
    bool belirsiz_ = false;
    quint8 baslikBoyu_ = 0;
};

class DerDugumu::Yineleyici
{
public:
    using value_type = DerDugumu;
    using difference_type = std::ptrdiff_t;

    explicit Yineleyici(QByteArrayView kalan)
        : kalan_(kalan)
    {
        oku();
    }
    const DerDugumu& operator*() const { return simdiki_; }
    const DerDugumu* operator->() const { return &simdiki_; }
    Yineleyici& operator++()
    {
        kalan_ = kalan_.sliced(simdiki_.kodlama_.size());
        oku();
        return *this;
    }
    void operator++(int) { ++*this; }
    bool operator==(std::default_sentinel_t) const { return kalan_.isEmpty(); }

private:
    void oku()
    {
        if (!kalan_.isEmpty())
            simdiki_ = ilk(kalan_);
    }

    QByteArrayView kalan_;
    DerDugumu simdiki_;
};

} // namespace kovenar
