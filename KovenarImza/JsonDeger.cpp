#include "KovenarImza/JsonDeger.h"

#include "KovenarTemel/Metin/JSONYazici.h"

namespace kovenar::imza {

JsonDeger::JsonDeger(double deger)
    : metin_(JSONDegeri(deger).veri())
{}

JsonDeger::JsonDeger(const QString& deger)
    : metin_(JSONDegeri(deger).veri())
{}

JsonDeger::JsonDeger(const Nesne& uyeler)
{
    JSONYazici yazici;
    yazici.isaret('{');
    bool ilk = true;
    for (const auto& [anahtar, deger] : uyeler) {
        if (!std::exchange(ilk, false))
            yazici.isaret(',');
        yazici.metin(anahtar);
        yazici.isaret(':');
        yazici.ham(deger.metin_);
    }
    yazici.isaret('}');
    metin_ = yazici.al();
}

JsonDeger::JsonDeger(const Dizi& ogeler)
{
    JSONYazici yazici;
    yazici.isaret('[');
    bool ilk = true;
    for (const JsonDeger& oge : ogeler) {
        if (!std::exchange(ilk, false))
            yazici.isaret(',');
        yazici.ham(oge.metin_);
    }
    yazici.isaret(']');
    metin_ = yazici.al();
}

JsonDeger JsonDeger::metinYaDaNull(const std::optional<QString>& metin)
{
    return metin ? JsonDeger(*metin) : JsonDeger();
}

JsonDeger JsonDeger::ham(const QByteArray& json)
{
    JsonDeger deger;
    if (!json.isEmpty())
        deger.metin_ = json;
    return deger;
}

} // namespace kovenar::imza
