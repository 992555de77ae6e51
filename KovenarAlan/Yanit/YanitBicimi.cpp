#include "KovenarAlan/Yanit/YanitBicimi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QStringList>

#include <algorithm>

namespace kovenar::YanitBicimi {

namespace {

using Adlar = std::initializer_list<QStringView>;

const Adlar kodlar{u"errorCode", u"hataKodu"};
const Adlar hatalar{u"error", u"hata"};
const Adlar iletiler{u"message", u"mesaj", u"errorMessage", u"hataMesaji"};

// A number or the beginning of a text. A zero is no error.
QString metin(const JSONDegeri& yanit, Adlar adlar)
{
    const auto dolu = [](const JSONDegeri& uye) { return uye.jsDogru() ? duzMetin(uye) : std::nullopt; };
    return ilkGorunur(ilkOkunan(yanit, adlar, dolu).value_or(QString()), 500).toString();
}

bool hataMi(const JSONDegeri& yanit)
{
    const auto dogru = [&](QStringView ad) { return yanit[ad].jsDogru(); };
    if (std::ranges::any_of(kodlar, dogru) || std::ranges::any_of(hatalar, dogru))
        return true;
    const QString tur = metin(yanit, {u"type"});
    const auto baslar = [&](QLatin1StringView bas) { return tur.startsWith(bas, Qt::CaseInsensitive); };
    const qint64 durum = yanit[u"status"].tamsayiDegeri().value_or(0);
    return baslar("error"_L1) || baslar("hata"_L1) || baslar("fail"_L1) || (durum >= 400 && durum < 600) ||
           yanit[u"success"].mantiksalDegeri() == false || yanit[u"basarili"].mantiksalDegeri() == false;
}

} // namespace

std::optional<Hata> hata(const JSONDegeri& yanit)
{
    if (!hataMi(yanit))
        return std::nullopt;
    const QString kod = metin(yanit, kodlar), hata = metin(yanit, hatalar), ileti = metin(yanit, iletiler);
    QStringList parcalar{kod, hata, ileti};
    parcalar.removeAll(QString());
    // Beside a status web frameworks name that in "error", and say in the message what is wrong.
    const bool durumAdi = yanit[u"status"].tamsayiDegeri() && !ileti.isEmpty();
    return Hata{kod, parcalar.join(u" | "_s), hata.isEmpty() || durumAdi ? ileti : hata};
}

std::optional<JSONDegeri::Dizi> liste(const JSONDegeri& yanit, std::span<const QStringView> adlar)
{
    if (const auto* dizi = yanit.diziDegeri()) {
        const auto satirMi = [](const JSONDegeri& oge) { return oge.nesneDegeri() && !hata(oge); };
        return dizi->isEmpty() || std::ranges::any_of(*dizi, satirMi) ? std::optional(*dizi) : std::nullopt;
    }
    if (!yanit.nesneDegeri() || hata(yanit))
        return std::nullopt;
    for (const QStringView ad : adlar) {
        if (auto satirlar = liste(yanit[ad], adlar))
            return satirlar;
    }
    return std::nullopt;
}

} // namespace kovenar::YanitBicimi
