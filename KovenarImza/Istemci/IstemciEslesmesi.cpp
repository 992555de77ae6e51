#include "KovenarImza/Istemci/IstemciEslesmesi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Kripto/Egri25519.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"

#include <QRegularExpression>

namespace kovenar::imza {

using namespace std::chrono_literals;

namespace {

KovenarHatasi govdedenHata(const OrtakIleti& ileti, const QString& varsayilan, int durum)
{
    return {ileti[u"code"].metinDegeri().value_or(u"ORTAK_ESLESME"_s),
            ileti[u"error"].metinDegeri().value_or(varsayilan), durum};
}

std::optional<QByteArray> baytlar(const JSONDegeri& deger)
{
    const auto metin = deger.metinDegeri();
    return metin ? base64Coz(*metin) : std::nullopt;
}

} // namespace

IstemciEslesmesi::IstemciEslesmesi(IstasyonHatti& hat, SaatPortu& saat, const Rastgele& rastgele,
                                   const QString& adres)
    : hat_(hat)
    , saat_(saat)
    , adres_(adresDogrula(adres))
    , ozel_(rastgele(32))
    , spki_(OrtakKripto::spkiOlustur(x25519AcikAnahtar(ozel_)))
{}

QString IstemciEslesmesi::adresDogrula(const QString& yazilan)
{
    static const QRegularExpression sema(u"\\Ahttps?://"_s);
    static const QRegularExpression kural(uR"(\A[A-Za-z0-9.\-]+(:\d{2,5})?\z)"_s);
    if (OrtakBulutAdresi::bulutMu(yazilan)) {
        if (const auto kimlik = OrtakBulutAdresi::kimlikCikar(yazilan))
            return OrtakBulutAdresi::adres(*kimlik);
        throw KovenarHatasi(u"ORTAK_ADRES"_s,
                            u"Bulut adresi geçersiz. İstasyon ekranındaki “bulut:…” adresini aynen girin."_s,
                            400);
    }
    const QString adres = yazilan.trimmed().remove(sema).section(u'/', 0, 0);
    if (!adres.contains(kural))
        throw KovenarHatasi(u"ORTAK_ADRES"_s, u"İstasyon adresi geçersiz. Örnek: 192.168.1.20:7711"_s, 400);
    return adres.contains(u':') ? adres : QString(adres + u':' + QString::number(ortakVarsayilanPort));
}

Gorev<OrtakIstemciAyari> IstemciEslesmesi::yurut(QString kod, QString cihazAd)
{
    if (OrtakKripto::kodNormallestir(kod).size() != OrtakKripto::kodUzunlugu)
        throw KovenarHatasi(u"ORTAK_KOD_HATALI"_s, u"Eşleştirme kodu 8 haneli olmalı."_s, 400);
    co_await basla(kod);
    co_return kayit(co_await onayla(cihazAd));
}

Gorev<IstemciEslesmesi::Yanit> IstemciEslesmesi::jsonGonder(QString yol, QByteArray govde,
                                                            std::chrono::seconds sinir, QString hataIletisi)
{
    HttpYanit yanit;
    try {
        yanit = co_await hat_.gonder(adres_, yol, govde, sinir);
        co_return Yanit{yanit.durum, OrtakIleti::govdeCoz(yanit.govde)};
    } catch (const HttpHatasi&) {
        throw KovenarHatasi(u"ORTAK_ULASILAMADI"_s, hataIletisi, 503);
    } catch (const KovenarHatasi&) {
        co_return Yanit{yanit.durum, {}};
    }
}

Gorev<void> IstemciEslesmesi::basla(QString kod)
{
    const Yanit yanit = co_await jsonGonder(OrtakYollar::eslestirBasla, "{}", 10s,
                                            u"İstasyona ulaşılamadı. Adresi, istasyonun açık olduğunu ve iki "
                                            u"bilgisayarın aynı ağda olduğunu kontrol edin."_s);
    const auto tuz = baytlar(yanit.ileti[u"tuz"]);
    const auto acik = baytlar(yanit.ileti[u"acik"]);
    if (!bayrak(yanit.ileti[u"ok"]) || !tuz || !acik)
        throw govdedenHata(yanit.ileti, u"İstasyon eşleştirmeyi kabul etmedi."_s, 409);
    istasyonSpki_ = *acik;
    kodAnahtari_ = co_await arkaPlanda([kod, tuz] { return OrtakKripto::kodAnahtari(kod, *tuz); });
}

Gorev<OrtakIleti> IstemciEslesmesi::onayla(QString cihazAd)
{
    const JsonDeger govde = JsonDeger::Nesne{
        {u"cihazAd"_s, ilkGorunur(cihazAd, 60).toString()},
        {u"acik"_s, base64Yaz(spki_)},
        {u"kanit"_s, base64Yaz(OrtakKripto::istemciKaniti(kodAnahtari_, spki_, istasyonSpki_))}};
    const Yanit yanit = co_await jsonGonder(
        OrtakYollar::eslestir, govde.veri(), 15s,
        u"Eşleştirme sırasında istasyonla bağlantı koptu. Yeni kod üretip tekrar deneyin."_s);
    if (!bayrak(yanit.ileti[u"ok"]) || !yanit.ileti[u"cihazId"].metinDegeri())
        throw govdedenHata(yanit.ileti, u"Eşleştirme başarısız."_s, yanit.durum == 403 ? 403 : 409);
    if (!sabitSureliEsit(baytlar(yanit.ileti[u"kanit"]).value_or(QByteArray()),
                         OrtakKripto::istasyonKaniti(kodAnahtari_, spki_, istasyonSpki_)))
        throw KovenarHatasi(u"ORTAK_ISTASYON_SAHTE"_s,
                            u"İstasyon doğrulanamadı. Adresin doğru bilgisayara ait olduğunu kontrol edin."_s,
                            403);
    co_return yanit.ileti;
}

OrtakIstemciAyari IstemciEslesmesi::kayit(const OrtakIleti& onay) const
{
    const QString cihazId = metinYaDaBos(onay[u"cihazId"]);
    const QByteArray anahtar = OrtakKripto::kanalAnahtari(
        OrtakKripto::ortakSir(ozel_, OrtakKripto::acikAnahtarCoz(istasyonSpki_)), kodAnahtari_);
    const auto okunan = JSONDegeri::ayristir(onay.ac(anahtar, OrtakKripto::Ek::eslesme(cihazId)));
    if (!okunan)
        throw OrtakHatalari::zarf();
    const JSONDegeri& tanim = *okunan;
    const qint64 adresPortu = katiTamsayi(adres_.section(u':', -1)).value_or(ortakVarsayilanPort);
    return {
        .istasyonId = metinYaDaBos(tanim[u"istasyonId"]),
        .istasyonAd = tanim[u"istasyonAd"].metinDegeri(),
        .adres = adres_,
        .port = tanim[u"port"].tamsayiDegeri().value_or(adresPortu),
        .cihazId = cihazId,
        .anahtar = base64Yaz(anahtar),
        .tenantId = tanim[u"tenantId"].metinDegeri(),
        .sahipId = tanim[u"sahipId"].metinDegeri(),
        .sahipAd = tanim[u"sahipAd"].metinDegeri(),
        .eslesti = isoZamanYaz(saat_.simdiMs()),
    };
}

} // namespace kovenar::imza
