#include "KovenarImza/Kanal/KesifIletisi.h"

#include "KovenarImza/JsonDeger.h"
#include "KovenarImza/Kanal/OrtakAg.h"

namespace kovenar::imza::KesifIletisi {

namespace {

const QString ara = u"tz-ortak-ara"_s;
const QString burada = u"tz-ortak-burada"_s;

std::optional<JSONDegeri> oku(QByteArrayView veri, const QString& gonderen, const QString& tur,
                              const QString& istasyonId)
{
    const auto ileti = OzelAg::ozelMi(gonderen) ? JSONDegeri::ayristir(veri) : std::nullopt;
    if (ileti && (*ileti)[u"t"].metinDegeri() == tur && (*ileti)[u"id"].metinDegeri() == istasyonId)
        return ileti;
    return std::nullopt;
}

} // namespace

QByteArray arama(const QString& istasyonId)
{
    return JsonDeger(JsonDeger::Nesne{{u"t"_s, ara}, {u"id"_s, istasyonId}}).veri();
}

std::optional<QByteArray> kesifYaniti(QByteArrayView veri, const QString& gonderen, const QString& istasyonId,
                                      quint16 port)
{
    if (veri.size() > 200 || !oku(veri, gonderen, ara, istasyonId))
        return std::nullopt;
    return JsonDeger(JsonDeger::Nesne{{u"t"_s, burada}, {u"id"_s, istasyonId}, {u"port"_s, port}}).veri();
}

std::optional<QString> bulunanAdres(QByteArrayView veri, const QString& gonderen, const QString& istasyonId)
{
    const auto ileti = oku(veri, gonderen, burada, istasyonId);
    const qint64 port = ileti ? (*ileti)[u"port"].tamsayiDegeri().value_or(0) : 0;
    if (port < 1 || port > 65'535)
        return std::nullopt;
    return gonderen + u':' + QString::number(port);
}

} // namespace kovenar::imza::KesifIletisi
