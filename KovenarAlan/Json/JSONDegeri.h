#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>

#include <chrono>
#include <concepts>
#include <optional>
#include <stdexcept>
#include <variant>

namespace kovenar {

// Text that is no JSON, or nests deeper than 512 levels.
struct JSONOkumaHatasi : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// The one JSON value of the program: a plain value, cheap to copy.
class JSONDegeri
{
public:
    enum class Tur : quint8 { null, mantiksal, tamsayi, sayi, metin, dizi, nesne };
    // Trap: Dizi{baskaDizi} may copy or nest; write Dizi(baskaDizi).
    using Dizi = QList<JSONDegeri>;

    // Members sorted by key. Objects read from one text share their lists of keys.
    class Nesne
    {
    public:
        struct Uye;
        class Gezgin;

        Nesne() = default;
        // A repeated key: the last one counts.
        Nesne(std::initializer_list<std::pair<QString, JSONDegeri>> uyeler);
        // Leaves out the members without a value.
        static Nesne olanlar(std::initializer_list<std::pair<QString, std::optional<JSONDegeri>>> uyeler);

        qsizetype size() const { return icerik_.isEmpty() ? 0 : icerik_.size() - 1; }
        bool isEmpty() const { return icerik_.isEmpty(); }
        bool var(QStringView anahtar) const { return bul(anahtar) != nullptr; }
        const JSONDegeri* bul(QStringView anahtar) const;
        // The member, or a shared null.
        const JSONDegeri& operator[](QStringView anahtar) const;
        void ayarla(const QString& anahtar, JSONDegeri deger);
        void sil(QStringView anahtar);

        // for (const auto& [anahtar, deger] : nesne)
        Gezgin begin() const;
        Gezgin end() const;

        bool operator==(const Nesne& diger) const;

    private:
        friend class JSONKurucu;
        const Dizi& anahtarlar() const { return *icerik_.constFirst().diziDegeri(); }
        // Where the key stands among them, or would stand.
        qsizetype yer(QStringView anahtar) const;

        // Empty, or the list of the keys and behind it the values in the same order.
        QList<JSONDegeri> icerik_;
    };

    JSONDegeri() noexcept = default;
    JSONDegeri(std::nullptr_t) noexcept {}
    JSONDegeri(std::same_as<bool> auto deger) noexcept
        : deger_(deger)
    {}
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    JSONDegeri(T deger) noexcept
        : deger_(qint64(deger))
    {}
    JSONDegeri(std::floating_point auto deger) noexcept
        : deger_(double(deger))
    {}
    JSONDegeri(QString deger) noexcept
        : deger_(std::move(deger))
    {}
    JSONDegeri(QStringView deger)
        : deger_(deger.toString())
    {}
    JSONDegeri(QLatin1StringView deger)
        : deger_(QString(deger))
    {}
    JSONDegeri(Dizi deger) noexcept
        : deger_(std::move(deger))
    {}
    JSONDegeri(Nesne deger) noexcept
        : deger_(std::move(deger))
    {}

    static JSONDegeri metinYaDaNull(const std::optional<QString>& metin);
    static JSONDegeri msYaDaNull(std::optional<qint64> ms);
    static JSONDegeri msYaDaNull(std::optional<std::chrono::system_clock::time_point> an);

    Tur tur() const { return Tur(deger_.index()); }
    bool nullMu() const { return tur() == Tur::null; }
    // Truth as in JavaScript.
    bool jsDogru() const;

    std::optional<QString> metinDegeri() const
    {
        const auto* metin = std::get_if<QString>(&deger_);
        return metin ? std::optional(*metin) : std::nullopt;
    }
    std::optional<bool> mantiksalDegeri() const;
    // Also whole doubles below 9e18.
    std::optional<qint64> tamsayiDegeri() const;
    std::optional<double> sayiDegeri() const;
    // The text of a text or a number.
    std::optional<QString> esnekMetin() const;
    // A text itself, nothing for null, the JSON text of everything else.
    QString metinHali() const;
    const Dizi* diziDegeri() const { return std::get_if<Dizi>(&deger_); }
    const Nesne* nesneDegeri() const { return std::get_if<Nesne>(&deger_); }
    // Empty for every other kind.
    const Dizi& dizi() const;
    const Nesne& nesne() const;

    // The member, or a shared null when it is missing or this is no object.
    const JSONDegeri& operator[](QStringView anahtar) const;
    // Tells a missing member (nullptr) from a null.
    const JSONDegeri* uye(QStringView anahtar) const;
    // Does nothing unless this is an object.
    void ayarla(const QString& anahtar, JSONDegeri deger);
    // An object of its own members with `uyeler` set over them.
    JSONDegeri birlestir(const Nesne& uyeler) const;

    // Throws JSONOkumaHatasi.
    static JSONDegeri oku(QByteArrayView metin);
    // The same, with nothing for text that is no JSON.
    static std::optional<JSONDegeri> ayristir(QByteArrayView metin);
    static std::optional<JSONDegeri> ayristir(QStringView metin) { return ayristir(metin.toUtf8()); }
    // Compact, keys in ascending order; "null" when any number in it is not finite.
    QByteArray veri() const;
    QString jsonMetni() const;

    bool operator==(const JSONDegeri& diger) const;

private:
    std::variant<std::monostate, bool, qint64, double, QString, Dizi, Nesne> deger_;
};

size_t qHash(const JSONDegeri& deger, size_t tohum = 0);

struct JSONDegeri::Nesne::Uye
{
    const QString& anahtar;
    const JSONDegeri& deger;
};

class JSONDegeri::Nesne::Gezgin
{
public:
    using value_type = Uye;
    using difference_type = qptrdiff;

    Gezgin() = default;
    Gezgin(const JSONDegeri* anahtar, const JSONDegeri* deger)
        : anahtar_(anahtar)
        , deger_(deger)
    {}
    Uye operator*() const { return {*std::get_if<QString>(&anahtar_->deger_), *deger_}; }
    Gezgin& operator++() { return ++anahtar_, ++deger_, *this; }
    Gezgin operator++(int) { return {anahtar_++, deger_++}; }
    bool operator==(const Gezgin& diger) const { return deger_ == diger.deger_; }

private:
    const JSONDegeri* anahtar_ = nullptr;
    const JSONDegeri* deger_ = nullptr;
};

inline JSONDegeri::Nesne::Gezgin JSONDegeri::Nesne::begin() const
{
    return isEmpty() ? Gezgin() : Gezgin(anahtarlar().constData(), icerik_.constData() + 1);
}

inline JSONDegeri::Nesne::Gezgin JSONDegeri::Nesne::end() const
{
    return isEmpty() ? Gezgin() : Gezgin(nullptr, icerik_.constData() + icerik_.size());
}

} // namespace kovenar

Q_DECLARE_TYPEINFO(kovenar::JSONDegeri, Q_RELOCATABLE_TYPE);
