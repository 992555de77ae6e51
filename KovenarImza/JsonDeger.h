#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <QByteArray>

namespace kovenar::imza {

// JSON whose members stand in the order in which they were built, as the signing application and the office
// station expect them. It holds its own text, so two values are equal when their texts are.
class JsonDeger
{
public:
    using Nesne = QList<std::pair<QString, JsonDeger>>;
    using Dizi = QList<JsonDeger>;

    JsonDeger(std::nullptr_t = nullptr)
        : metin_("null"_qba)
    {}
    JsonDeger(std::same_as<bool> auto deger)
        : metin_(deger ? "true"_qba : "false"_qba)
    {}
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    JsonDeger(T deger)
        : metin_(QByteArray::number(qint64(deger)))
    {}
    JsonDeger(double deger);
    JsonDeger(const QString& deger);
    JsonDeger(const Nesne& uyeler);
    JsonDeger(const Dizi& ogeler);
    static JsonDeger metinYaDaNull(const std::optional<QString>& metin);

    // JSON text made elsewhere, taken as it is; an empty one is null.
    static JsonDeger ham(const QByteArray& json);
    // The members come in ascending order of their keys.
    static JsonDeger coz(const JSONDegeri& deger) { return ham(deger.veri()); }

    void yaz(QByteArray& hedef) const { hedef += metin_; }
    const QByteArray& veri() const { return metin_; }
    // For reading it; null when a `ham` part is no JSON.
    JSONDegeri jsonDegeri() const { return JSONDegeri::ayristir(metin_).value_or(nullptr); }
    bool nullMu() const { return metin_ == "null"; }

    bool operator==(const JsonDeger&) const = default;

private:
    QByteArray metin_;
};

} // namespace kovenar::imza
