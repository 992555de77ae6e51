#include "KovenarAltyapi/Istemciler/KaynakCagrisi.h"

#include "KovenarAltyapi/Depo/CihazBelirteci.h"

namespace kovenar::altyapi {

namespace {

QString retMetni(const AgYaniti& yanit, const QString& basarisiz, const std::optional<QString>& bulunamadi)
{
    if (yanit.durum == 404 && bulunamadi)
        return *bulunamadi;
    const QString ileti = yanit.hataIletisi().value_or(QString());
    if (!ileti.isEmpty())
        return ileti;
    return yanit.durumIletisi().value_or(basarisiz);
}

} // namespace

KaynakCagrisi::KaynakCagrisi(const AgIstemcisi& ag, KasaPortu& kasa)
    : ag_(ag)
    , kasa_(kasa)
{}

Gorev<AgYaniti> KaynakCagrisi::gonder(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                      qint64 zamanAsimiMs) const
{
    co_return co_await ag_.istek(yontem, yol, govde, cihazBelirteci(kasa_), zamanAsimiMs);
}

Gorev<JSONDegeri> KaynakCagrisi::istek(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                       QString basarisiz, std::optional<QString> bulunamadi) const
{
    const AgYaniti yanit = co_await gonder(yontem, yol, govde);
    if (!yanit.basarili())
        throw KovenarHatasi(yanit.kod(), retMetni(yanit, basarisiz, bulunamadi), yanit.durum);
    co_return yanit.govde.value_or(JSONDegeri::Nesne{});
}

} // namespace kovenar::altyapi
