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

KovenarHatasi hatasi(const AgYaniti& yanit, const QString& basarisiz,
                     const std::optional<QString>& bulunamadi = {})
{
    if (yanit.basarili() && !yanit.hataBildirir())
        return sunucuYanitiOkunamadi(u"KAYNAK_YANIT"_s);
    return {yanit.kod(), retMetni(yanit, basarisiz, bulunamadi), yanit.hataDurumu()};
}

} // namespace

const JSONDegeri& listeOlmali(const JSONDegeri& liste)
{
    if (!liste.diziDegeri() && !liste.nullMu())
        throw sunucuYanitiOkunamadi(u"KAYNAK_YANIT"_s);
    return liste;
}

KaynakCagrisi::KaynakCagrisi(const AgIstemcisi& ag, KasaPortu& kasa)
    : ag_(ag)
    , kasa_(kasa)
{}

Gorev<AgYaniti> KaynakCagrisi::gonder(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                      qint64 zamanAsimiMs) const
{
    co_return co_await ag_.istek(yontem, yol, govde, okunanBelirtec(kasa_), zamanAsimiMs);
}

Gorev<JSONDegeri> KaynakCagrisi::istek(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                       QString basarisiz, std::optional<QString> bulunamadi) const
{
    const AgYaniti yanit = co_await yalnizSor(gonder(yontem, yol, govde));
    if (const auto icerik = yanit.icerik())
        co_return *icerik;
    if (yanit.basarili() && yanit.govde && yanit.govde->diziDegeri())
        co_return *yanit.govde;
    throw hatasi(yanit, basarisiz, bulunamadi);
}

Gorev<JSONDegeri> KaynakCagrisi::yaz(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                     QString basarisiz) const
{
    const AgYaniti yanit = co_await gonder(yontem, yol, govde);
    if (yanit.yapildi())
        co_return yanit.icerik().value_or(JSONDegeri::Nesne());
    throw yazmaHatasi(hatasi(yanit, basarisiz), yanit);
}

} // namespace kovenar::altyapi
