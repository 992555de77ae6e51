#pragma once

#include "KovenarAlan/Kaynak/KaynakPortu.h"
#include "KovenarAltyapi/Istemciler/KaynakCagrisi.h"

namespace kovenar::altyapi {

// Case law and legislation on the maker's server.
class KaynakIstemcisi final : public KaynakPortu
{
public:
    KaynakIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa);

    Gorev<QList<Merci>> merciler() override;
    Gorev<IctihatYaniti> ictihatAra(IctihatAramaIstegi istek) override;
    Gorev<QList<AramaGecmisiKaydi>> aramaGecmisi() override;
    Gorev<Karar> karar(QString id) override;
    Gorev<QList<BenzerKarar>> benzerKararlar(QString id) override;

    Gorev<QList<Kanun>> kanunlar() override;
    Gorev<KanunAyrintisi> kanun(QString no) override;
    Gorev<MaddeMetni> madde(QString id) override;
    Gorev<MaddeMetni> madde(QString kanun, QString no) override;
    Gorev<QList<MaddeAramaSonucu>> maddeAra(QString sorgu, std::optional<QString> kanunNo,
                                            int sinir) override;

private:
    Gorev<MaddeMetni> maddeAl(QString yol, QString yedekKimlik);

    KaynakCagrisi cagri_;
};

} // namespace kovenar::altyapi
