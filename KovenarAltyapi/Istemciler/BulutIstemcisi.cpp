#include "KovenarAltyapi/Istemciler/BulutIstemcisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAltyapi/Depo/CihazBelirteci.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::altyapi {

namespace {

constexpr qint64 yuklemeZamanAsimi = 120'000;
constexpr qsizetype enUzunAd = 150;

BulutHatasi yanitOkunamadi()
{
    const KovenarHatasi hata = sunucuYanitiOkunamadi(u"BULUT_YANIT"_s);
    return BulutHatasi(hata.httpDurum, hata.kod, hata.ileti);
}

JSONDegeri yanitDenetle(const AgYaniti& yanit)
{
    if (yanit.yapildi())
        return yanit.icerik().value_or(JSONDegeri());
    if (yanit.basarili())
        throw yanitOkunamadi();
    const QString genel = u"Kovenar sunucusu isteği tamamlayamadı (HTTP %1)."_s.arg(yanit.durum);
    throw BulutHatasi(yanit.durum, yanit.kod(), yanit.hataIletisi().value_or(genel));
}

// What the server says that it lacks; nothing when it doesn't say.
std::optional<JSONDegeri::Dizi> bildirilen(const JSONDegeri& yanit, QStringView ad)
{
    const JSONDegeri& liste = yanit[ad];
    if (!yanit.nesneDegeri() || (!liste.diziDegeri() && !liste.nullMu()))
        throw yanitOkunamadi();
    return liste.nullMu() ? std::nullopt : std::optional(liste.dizi());
}

// The other modules' own messages never reach the synchronisation.
Gorev<JSONDegeri> denetle(Gorev<AgYaniti> istek)
{
    try {
        co_return yanitDenetle(co_await std::move(istek));
    } catch (const KovenarHatasi&) {
        throw BulutHatasi::ag();
    }
}

} // namespace

BulutIstemcisi::BulutIstemcisi(const AgIstemcisi& ag, BelirtecKaynagi belirtec)
    : ag_(ag)
    , belirtec_(std::move(belirtec))
{}

BulutIstemcisi::BulutIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa)
    : BulutIstemcisi(ag, [&kasa] { return cihazBelirteci(kasa); })
{}

QString BulutIstemcisi::gerekliBelirtec() const
{
    if (auto belirtec = belirtec_())
        return *std::move(belirtec);
    const KovenarHatasi hata = hesapYok();
    throw BulutHatasi(hata.httpDurum, hata.kod, hata.ileti);
}

Gorev<JSONDegeri> BulutIstemcisi::istek(QString yontem, QString yol, std::optional<JSONDegeri> govde)
{
    co_return co_await denetle(ag_.istek(yontem, yol, govde, gerekliBelirtec()));
}

Gorev<JSONDegeri> BulutIstemcisi::yukle(QString yol, QString kimlikId, QByteArray veri, QString icerikTuru)
{
    const QString belirtec = gerekliBelirtec();
    const QString ozet = co_await arkaPlanda([veri] { return onaltilikYaz(sha256(veri)); });
    const QMap<QString, QString> basliklar{
        {u"x-sha256"_s, ozet},
        {u"x-kimlik"_s, kimlikId},
        {u"content-type"_s, icerikTuru.isEmpty() ? u"application/octet-stream"_s : icerikTuru}};
    co_return co_await denetle(ag_.hamIstek(u"PUT"_s, yol, veri, basliklar, belirtec, yuklemeZamanAsimi));
}

Gorev<BulutSunucuDurumu> BulutIstemcisi::durum()
{
    const JSONDegeri yanit = co_await istek(u"GET"_s, u"/bulut/durum"_s);
    if (!yanit.nesneDegeri())
        throw yanitOkunamadi();
    co_return BulutSunucuDurumu::coz(yanit);
}

Gorev<QString> BulutIstemcisi::kimlikKaydet(QString girdi, std::optional<QString> ad, QString tur)
{
    JSONDegeri govde = JSONDegeri::Nesne{{u"tur"_s, tur}};
    if (girdi.startsWith("tc:"_L1))
        govde.ayarla(u"tc"_s, girdi.mid(3));
    else if (girdi.startsWith("ortak:"_L1))
        govde.ayarla(u"ortakSahipId"_s, girdi.mid(6));
    else
        throw BulutHatasi(400, u"GECERSIZ"_s, u"Geçersiz kimlik."_s);
    if (ad && !ad->isEmpty())
        govde.ayarla(u"ad"_s, ilkGorunur(*ad, enUzunAd));
    const JSONDegeri yanit = co_await istek(u"POST"_s, u"/bulut/kimlik"_s, govde);
    const auto kimlikId = yanit[u"kimlikId"].esnekMetin();
    if (!kimlikId)
        throw yanitOkunamadi();
    co_return *kimlikId;
}

Gorev<void> BulutIstemcisi::dosyalar(QString kimlikId, Satirlar satirlar)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"kimlikId"_s, kimlikId}, {u"satirlar"_s, satirlar}};
    co_await istek(u"POST"_s, u"/bulut/senkron/dosyalar"_s, govde);
}

Gorev<std::optional<QStringList>> BulutIstemcisi::evraklar(QString kimlikId, QString dosyaAnahtari,
                                                           JSONDegeri dosya, Satirlar satirlar)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"kimlikId"_s, kimlikId},
                                               {u"dosyaAnahtari"_s, dosyaAnahtari},
                                               {u"dosya"_s, dosya},
                                               {u"satirlar"_s, satirlar}};
    const auto eksikler =
        bildirilen(co_await istek(u"POST"_s, u"/bulut/senkron/evraklar"_s, govde), u"eksikBelgeler");
    co_return eksikler ? std::optional(metinDizisi(*eksikler)) : std::nullopt;
}

Gorev<bool> BulutIstemcisi::belgeYukle(QString kimlikId, QString belgeAnahtari, QByteArray veri,
                                       QString icerikTuru)
{
    const JSONDegeri yanit =
        co_await yukle(u"/bulut/belge/"_s + yolParcasiKodla(belgeAnahtari), kimlikId, veri, icerikTuru);
    co_return bayrak(yanit[u"tekrar"]);
}

Gorev<std::optional<QList<BulutParcaAnahtari>>> BulutIstemcisi::tebligatlar(QString kimlikId,
                                                                            Satirlar satirlar)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"kimlikId"_s, kimlikId}, {u"satirlar"_s, satirlar}};
    const auto bildirilenler =
        bildirilen(co_await istek(u"POST"_s, u"/bulut/senkron/tebligatlar"_s, govde), u"eksikParcalar");
    if (!bildirilenler)
        co_return std::nullopt;
    QList<BulutParcaAnahtari> eksikler;
    for (const JSONDegeri& parca : *bildirilenler) {
        const auto uetsId = parca[u"uetsId"].esnekMetin();
        const auto parcaNo = parca[u"parcaNo"].tamsayiDegeri();
        if (uetsId && parcaNo)
            eksikler.append({*uetsId, *parcaNo});
    }
    co_return eksikler;
}

Gorev<void> BulutIstemcisi::parcaYukle(QString kimlikId, BulutParcaAnahtari parca, QByteArray veri,
                                       QString icerikTuru)
{
    const QString yol =
        u"/bulut/tebligat-parca/%1/%2"_s.arg(yolParcasiKodla(parca.uetsId), QString::number(parca.parcaNo));
    co_await yukle(yol, kimlikId, veri, icerikTuru);
}

Gorev<void> BulutIstemcisi::kimlikSil(QString kimlikId)
{
    co_await istek(u"DELETE"_s, u"/bulut/kimlik/"_s + yolParcasiKodla(kimlikId));
}

} // namespace kovenar::altyapi
