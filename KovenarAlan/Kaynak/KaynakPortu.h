#pragma once

#include "KovenarAlan/Kaynak/Ictihat.h"
#include "KovenarAlan/Kaynak/Mevzuat.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// The maker's research service: court decisions and legislation. Every operation may throw a KovenarHatasi.
class KaynakPortu
{
public:
    virtual ~KaynakPortu() = default;

    virtual Gorev<QList<Merci>> merciler() = 0;
    virtual Gorev<IctihatYaniti> ictihatAra(IctihatAramaIstegi istek) = 0;
    virtual Gorev<QList<AramaGecmisiKaydi>> aramaGecmisi() = 0;
    virtual Gorev<Karar> karar(QString id) = 0;
    virtual Gorev<QList<BenzerKarar>> benzerKararlar(QString id) = 0;

    virtual Gorev<QList<Kanun>> kanunlar() = 0;
    virtual Gorev<KanunAyrintisi> kanun(QString no) = 0;
    // By the server's identifier, or by law and article as "TBK:49".
    virtual Gorev<MaddeMetni> madde(QString id) = 0;
    // The law by its abbreviation or number.
    virtual Gorev<MaddeMetni> madde(QString kanun, QString no) = 0;
    virtual Gorev<QList<MaddeAramaSonucu>> maddeAra(QString sorgu, std::optional<QString> kanunNo,
                                                    int sinir) = 0;
};

} // namespace kovenar
