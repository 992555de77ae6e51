#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarAlan/Yanit/YanitSekli.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarTemel/Http/HTTPAdresi.h"

namespace kovenar::altyapi {

namespace {

KovenarHatasi adresGecersiz()
{
    return {u"AG_ADRES"_s, u"Kovenar sunucu adresi geçersiz."_s, 500};
}

KovenarHatasi sunucuYok()
{
    // Also after a file that could not be read: before the sign-in nothing else tells.
    return {u"AG_ADRES"_s,
            u"Kovenar sunucusunun adresi ayarlanmamış. Adresi ayarlar.json dosyasına, apiKoku ayarına yazın; "
            u"yazdıysanız dosyada fazla ya da eksik bir virgül olabilir."_s,
            500};
}

KovenarHatasi yanitsizKaldi()
{
    return belirsizSay({u"AG"_s,
                        u"Kovenar sunucusunun yanıtı alınamadı; işlem yapılmış olabilir. İnternet "
                        u"bağlantınızı kontrol edin."_s,
                        502});
}

KovenarHatasi hataya(const TasimaHatasi& hata, bool yazar)
{
    if (yazar && hata.gonderilmisOlabilir)
        return yanitsizKaldi();
    switch (hata.tur) {
    case TasimaHatasi::Tur::gecersizIstek:
        return adresGecersiz();
    case TasimaHatasi::Tur::gecersizYanit:
        return {u"AG"_s, u"Kovenar sunucusundan geçersiz yanıt."_s, 502};
    default:
        return sunucuyaUlasilamadi();
    }
}

} // namespace

std::optional<JSONDegeri> AgYaniti::icerik() const
{
    if (!basarili())
        return std::nullopt;
    if (bos)
        return JSONDegeri::Nesne{};
    return govde && govde->nesneDegeri() && !hataBildirir() ? govde : std::nullopt;
}

bool AgYaniti::yapildi() const
{
    return basarili() && !bozuk && !hataBildirir();
}

bool AgYaniti::hataBildirir() const
{
    return govde && ((*this)[u"ok"].mantiksalDegeri() == false || YanitBicimi::hata(*govde));
}

const JSONDegeri& AgYaniti::operator[](QStringView anahtar) const
{
    static const JSONDegeri yok;
    return govde ? (*govde)[anahtar] : yok;
}

std::optional<QString> AgYaniti::hataKodu() const
{
    return ilkOkunan(govde.value_or(nullptr), {u"kod", u"code"}, &JSONDegeri::metinDegeri);
}

std::optional<QString> AgYaniti::hataIletisi() const
{
    return ilkOkunan(govde.value_or(nullptr), {u"hata", u"error", u"mesaj"}, &JSONDegeri::metinDegeri);
}

QString AgYaniti::kod() const
{
    return hataKodu().value_or(u"HTTP_%1"_s.arg(hataDurumu()));
}

std::optional<QString> AgYaniti::durumIletisi() const
{
    if (durum == 429)
        return u"Çok sık istek gönderildi. Lütfen biraz bekleyip tekrar deneyin."_s;
    if (durum >= 500)
        return u"Beklenmeyen bir sorun oluştu. Lütfen biraz sonra tekrar deneyin."_s;
    return std::nullopt;
}

KovenarHatasi sunucuyaUlasilamadi()
{
    return {u"AG"_s, u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s, 502};
}

KovenarHatasi sunucuYanitiOkunamadi(const QString& kod)
{
    return {kod, u"Kovenar sunucusunun yanıtı okunamadı."_s, 502};
}

KovenarHatasi yazmaHatasi(const KovenarHatasi& hata, const AgYaniti& yanit)
{
    // A refusal has a refusal's status wherever it is read.
    if (yazmaHukmu(yanit.durum, yanit.govde) == YazmaHukmu::reddedildi)
        return {hata.kod, hata.ileti, yanit.basarili() ? 400 : hata.httpDurum, hata.ayrinti};
    const QString sozu = yanit.basarili() ? hata.ileti : yanit.hataIletisi().value_or(QString());
    const QString uyari = u"İşlem yapılmış olabilir; yeniden denemeden önce kontrol edin."_s;
    return belirsizSay(
        {hata.kod, sozu.isEmpty() ? uyari : sozu + u' ' + uyari, hata.httpDurum, hata.ayrinti});
}

AgIstemcisi::AgIstemcisi(HTTPIstemciPortu& http, AyarlarPortu& ayarlar, UygulamaKimligi kimlik)
    : http_(http)
    , ayarlar_(ayarlar)
    , kimlik_(std::move(kimlik))
{}

QString AgIstemcisi::adres(const QString& yol) const
{
    const QString tam = ayarlar_.oku().apiKokuDuzgun() + yol;
    if (!HTTPAdresi::coz(tam))
        throw adresGecersiz();
    return tam;
}

GidenIstek AgIstemcisi::hazirla(const QString& yontem, const QString& yol,
                                const std::optional<QString>& belirtec, qint64 zamanAsimiMs) const
{
    GidenIstek istek{.yontem = yontem.toLatin1(),
                     .adres = adres(yol),
                     .basliklar = {{"x-arac-surum", kimlik_.surum.toUtf8()}, {"accept", "application/json"}},
                     .sessizlikSiniri = std::chrono::milliseconds(zamanAsimiMs)};
    if (belirtec)
        istek.baslikKoy("authorization", "Bearer " + belirtec->toUtf8());
    return istek;
}

Gorev<AgYaniti> AgIstemcisi::istek(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                   std::optional<QString> belirtec, qint64 zamanAsimiMs) const
{
    GidenIstek istek = hazirla(yontem, yol, belirtec, zamanAsimiMs);
    if (govde) {
        istek.baslikKoy("content-type", "application/json");
        istek.govde = govde->veri();
    }
    co_return bak(co_await gonder(http_, std::move(istek), sunucuAyarli()), yol, belirtec);
}

Gorev<AgYaniti> AgIstemcisi::hamIstek(QString yontem, QString yol, QByteArray veri,
                                      QMap<QString, QString> basliklar, std::optional<QString> belirtec,
                                      qint64 zamanAsimiMs) const
{
    GidenIstek istek = hazirla(yontem, yol, belirtec, zamanAsimiMs);
    for (auto baslik = basliklar.begin(); baslik != basliklar.end(); ++baslik)
        istek.baslikKoy(baslik.key().toUtf8(), baslik->toUtf8());
    istek.govde = std::move(veri);
    co_return bak(co_await gonder(http_, std::move(istek), sunucuAyarli()), yol, belirtec);
}

AgYaniti AgIstemcisi::bak(AgYaniti yanit, const QString& yol, const std::optional<QString>& belirtec) const
{
    if (yanit.durum == 401 && belirtec && belirtecReddedilince)
        belirtecReddedilince(yol);
    return yanit;
}

bool AgIstemcisi::sunucuAyarli() const
{
    return ayarlar_.oku().sunucuAyarli();
}

Gorev<AgYaniti> AgIstemcisi::gonder(HTTPIstemciPortu& http, GidenIstek istek, bool sunucuAyarli)
{
    const bool yazar = istek.yontem != "GET";
    const QString yontem = QString::fromLatin1(istek.yontem), adres = istek.adres;
    try {
        GelenYanit yanit = co_await http.gonder(std::move(istek));
        yanitiKaydet(yontem, adres, yanit);
        const QByteArray metin = yanit.govde.trimmed();
        auto govde = JSONDegeri::ayristir(metin);
        const bool bozuk =
            !govde && (metin.startsWith('<') || metin.startsWith('{') || metin.startsWith('['));
        co_return AgYaniti{yanit.durum, std::move(govde), std::move(yanit.basliklar), metin.isEmpty(), bozuk};
    } catch (const TasimaHatasi& hata) {
        kapidaOlan(yontem + u' ' + kapiAdresi(adres), hata.aciklama());
        throw sunucuAyarli ? hataya(hata, yazar) : sunucuYok();
    } catch (const IptalEdildi&) {
        throw yazar ? yanitsizKaldi() : sunucuyaUlasilamadi();
    }
}

} // namespace kovenar::altyapi
