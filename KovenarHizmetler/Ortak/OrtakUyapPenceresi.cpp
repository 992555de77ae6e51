#include "KovenarHizmetler/Ortak/OrtakUyapPenceresi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarHizmetler/Ortak/OrtakPencereHatasi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarUyap/Avukat/ImzaliGiris.h"

#include <algorithm>

namespace kovenar::hizmet {

using namespace uyap;

namespace {

constexpr qint64 cikisSiniriMs = 5'000;

OrtakPencereHatasi imzaReddi(const QByteArray& yanit)
{
    const QString soylenen = metinYaDaBos(JSONDegeri::ayristir(yanit).value_or(JSONDegeri())[u"message"]);
    const QString ileti =
        soylenen.isEmpty() ? u"UYAP imza doğrulaması başarısız."_s : ilkGorunur(soylenen, 300).toString();
    // "LIMIT" is written with either alphabet's capitals.
    const QString kucuk = trKucuk(ileti) + u' ' + ileti.toLower();
    const auto geciyor = [&kucuk](QStringView soz) { return kucuk.contains(soz); };
    const std::initializer_list<QStringView> sinirSozleri{u"5", u"beş", u"sınır", u"limit"};
    if (geciyor(u"oturum") && std::ranges::any_of(sinirSozleri, geciyor))
        return {u"UYAP_OTURUM_SINIRI"_s, u"UYAP oturum sınırına ulaşıldı (5). Önce bir oturumu kapatın."_s,
                409};
    return {u"WEB1_FAIL"_s, ileti, 502};
}

} // namespace

Gorev<std::shared_ptr<OrtakUyapPenceresi>> OrtakUyapPenceresi::ac(std::shared_ptr<WebOturumuFabrikasi> web,
                                                                  QString id, QString taban)
{
    std::shared_ptr<WebOturumuPortu> sayfa;
    try {
        sayfa = co_await web->oturumAc(WebOturumuTuru::uyapAvukat, true);
    } catch (const SayfaHatasi& hata) {
        throw OrtakPencereHatasi(u"TARAYICI_ACILAMADI"_s, u"Tarayıcı açılamadı: "_s + hata.metin, 500);
    }
    auto pencere = std::make_shared<OrtakUyapPenceresi>(std::move(id), std::move(taban), std::move(sayfa));
    if (!co_await pencere->anaSayfayiYukle())
        throw OrtakPencereHatasi(
            u"UYAP_ULASILAMADI"_s,
            u"UYAP sayfası açılamadı (ağ, bakım ya da yoğunluk). Biraz sonra tekrar deneyin."_s, 503);
    co_return pencere;
}

OrtakUyapPenceresi::OrtakUyapPenceresi(QString kimlik, QString taban, std::shared_ptr<WebOturumuPortu> sayfa)
    : id(std::move(kimlik))
    , taban_(std::move(taban))
    , sayfa_(std::move(sayfa))
{
    sayfa_->gizleKapatincaAyarla(false);
}

Gorev<bool> OrtakUyapPenceresi::anaSayfayiYukle()
{
    try {
        co_await sayfa_->adresAc(QUrl(taban_ + u'/'), 45'000);
        co_return true;
    } catch (const SayfaHatasi&) {
        co_return false;
    }
}

Gorev<void> OrtakUyapPenceresi::girisYap(AdaletGirisImzasi imza)
{
    using Tur = ImzaliGiris::Sonuc::Tur;
    try {
        const auto sonuc = co_await ImzaliGiris::yap(sayfa_, taban_, u"/"_s, std::move(imza));
        if (sonuc.tur == Tur::imzaReddedildi)
            throw imzaReddi(sonuc.yanit.govde);
        if (sonuc.tur == Tur::oturumYok)
            throw OrtakPencereHatasi(u"NO_SESSION"_s, u"UYAP oturumu kurulamadı."_s, 502);
    } catch (const SayfaHatasi&) {
        throw imzaReddi({});
    }
    co_await cerezleriYenile();
}

Gorev<void> OrtakUyapPenceresi::goster()
{
    co_await anaSayfayiYukle();
    sayfa_->goster();
}

Gorev<void> OrtakUyapPenceresi::cerezleriYenile()
{
    if (auto yeniler = co_await sayfa_->cerezler(); !yeniler.empty())
        cerezler_ = std::move(yeniler);
}

Gorev<bool> OrtakUyapPenceresi::kapanmasiniBekle()
{
    auto olaylar = sayfa_->olaylar();
    while (const auto olay = co_await olaylar.sonraki()) {
        if (std::holds_alternative<SayfaKapandi>(*olay)) {
            kapandi_ = true;
            break;
        }
    }
    co_return kapandi_;
}

Gorev<void> OrtakUyapPenceresi::oturumuSonlandir(HTTPIstemciPortu& http)
{
    const QString adres = taban_ + u"/kill_session.uyap"_s;
    if (kapandi_ || !co_await iceridenCik(adres))
        co_await disaridanCik(http, adres);
}

Gorev<bool> OrtakUyapPenceresi::iceridenCik(QString adres)
{
    try {
        co_await sayfa_->istekYap({.url = QUrl(adres),
                                   .yontem = u"POST"_s,
                                   .basliklar = {{u"content-type"_s, u"application/json"_s}},
                                   .govde = u"{}"_s,
                                   .referer = taban_ + u'/',
                                   .zamanAsimiMs = cikisSiniriMs});
        co_return true;
    } catch (const SayfaHatasi&) {
        co_return false;
    }
}

Gorev<void> OrtakUyapPenceresi::disaridanCik(HTTPIstemciPortu& http, QString adres)
{
    co_await cerezleriYenile();
    const QString cerez = cerezBasligi(cerezler_, taban_);
    if (cerez.isEmpty())
        co_return;
    GidenIstek istek;
    istek.yontem = "POST";
    istek.adres = adres;
    istek.basliklar = {{"content-type", "application/json"},
                       {"cookie", cerez.toUtf8()},
                       {"referer", taban_.toUtf8() + '/'},
                       {"origin", taban_.toUtf8()}};
    istek.govde = "{}";
    istek.toplamSinir = std::chrono::milliseconds(cikisSiniriMs);
    try {
        co_await http.gonder(std::move(istek));
    } catch (const TasimaHatasi&) {
        // The portal ends an idle session by itself.
    }
}

QString OrtakUyapPenceresi::cerezBasligi(const std::vector<WebCerezi>& cerezler, const QString& taban)
{
    const QString sunucu = u'.' + QUrl(taban).host();
    QStringList parcalar;
    for (const auto& cerez : cerezler) {
        const QString alan = cerez.alan.startsWith(u'.') ? cerez.alan.sliced(1) : cerez.alan;
        if (alan.isEmpty() || sunucu.endsWith(u'.' + alan))
            parcalar << cerez.ad + u'=' + cerez.deger;
    }
    return parcalar.join(u"; ");
}

} // namespace kovenar::hizmet
