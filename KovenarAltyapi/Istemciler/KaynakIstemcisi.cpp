#include "KovenarAltyapi/Istemciler/KaynakIstemcisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::altyapi {

namespace {

const QString bulunamadi = u"Kaynak bulunamadı."_s;
const QString yuklenemedi = u"Kaynak yüklenemedi."_s;

} // namespace

KaynakIstemcisi::KaynakIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa)
    : cagri_(ag, kasa)
{}

Gorev<QList<Merci>> KaynakIstemcisi::merciler()
{
    const auto yanit =
        co_await cagri_.istek(u"GET"_s, u"/arama/secenekler"_s, {}, u"Mahkeme listesi yüklenemedi."_s);
    co_return nesneDizisi<Merci>(listeOlmali(yanit[u"merciler"]));
}

Gorev<IctihatYaniti> KaynakIstemcisi::ictihatAra(IctihatAramaIstegi istek)
{
    const auto yanit =
        co_await cagri_.istek(u"POST"_s, u"/arama/ictihat"_s, istek.govde(), u"Arama yapılamadı."_s);
    listeOlmali(yanit[u"sonuclar"]);
    co_return IctihatYaniti::coz(yanit);
}

Gorev<QList<AramaGecmisiKaydi>> KaynakIstemcisi::aramaGecmisi()
{
    const auto yanit = co_await cagri_.istek(u"GET"_s, u"/arama/gecmis"_s, {}, u"Arama geçmişi okunamadı."_s);
    co_return nesneDizisi<AramaGecmisiKaydi>(listeOlmali(yanit[u"gecmis"]));
}

Gorev<Karar> KaynakIstemcisi::karar(QString id)
{
    co_return okunmali(Karar::coz(
        co_await cagri_.istek(u"GET"_s, u"/karar/"_s + sorguDegeriKodla(id), {}, yuklenemedi, bulunamadi)));
}

Gorev<QList<BenzerKarar>> KaynakIstemcisi::benzerKararlar(QString id)
{
    const auto yanit = co_await cagri_.istek(u"GET"_s, u"/karar/%1/benzer"_s.arg(sorguDegeriKodla(id)), {},
                                             u"Benzer kararlar yüklenemedi."_s);
    co_return nesneDizisi<BenzerKarar>(listeOlmali(yanit[u"sonuclar"]));
}

Gorev<QList<Kanun>> KaynakIstemcisi::kanunlar()
{
    const auto yanit =
        co_await cagri_.istek(u"GET"_s, u"/mevzuat/kanunlar"_s, {}, u"Kanun listesi yüklenemedi."_s);
    co_return nesneDizisi<Kanun>(listeOlmali(yanit[u"kanunlar"]));
}

Gorev<KanunAyrintisi> KaynakIstemcisi::kanun(QString no)
{
    const auto yanit = co_await cagri_.istek(u"GET"_s, u"/mevzuat/kanun/"_s + sorguDegeriKodla(no), {},
                                             u"Kanun yüklenemedi."_s);
    listeOlmali(yanit[u"maddeler"]);
    co_return okunmali(KanunAyrintisi::coz(yanit));
}

Gorev<MaddeMetni> KaynakIstemcisi::madde(QString id)
{
    const qsizetype ikiNokta = id.indexOf(u':');
    if (ikiNokta >= 0)
        return madde(id.left(ikiNokta), id.mid(ikiNokta + 1));
    return maddeAl(u"/mevzuat/madde/"_s + sorguDegeriKodla(id), id);
}

Gorev<MaddeMetni> KaynakIstemcisi::madde(QString kanun, QString no)
{
    const QString yol =
        u"/mevzuat/madde?kanun="_s + sorguDegeriKodla(kanun) + u"&no="_s + sorguDegeriKodla(no);
    return maddeAl(yol, kanun + u':' + no);
}

Gorev<MaddeMetni> KaynakIstemcisi::maddeAl(QString yol, QString yedekKimlik)
{
    co_return okunmali(
        MaddeMetni::coz(co_await cagri_.istek(u"GET"_s, yol, {}, yuklenemedi, bulunamadi), yedekKimlik));
}

Gorev<QList<MaddeAramaSonucu>> KaynakIstemcisi::maddeAra(QString sorgu, std::optional<QString> kanunNo,
                                                         int sinir)
{
    JSONDegeri govde = JSONDegeri::Nesne{{u"sorgu"_s, sorgu}, {u"limit"_s, sinir}};
    if (kanunNo)
        govde.ayarla(u"kanunNo"_s, *kanunNo);
    const auto yanit = co_await cagri_.istek(u"POST"_s, u"/mevzuat/ara"_s, govde, u"Arama yapılamadı."_s);
    co_return nesneDizisi<MaddeAramaSonucu>(listeOlmali(yanit[u"sonuclar"]));
}

} // namespace kovenar::altyapi
