#include "KovenarUyap/Oturum/PortalKanali.h"

#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::uyap {

namespace {

const QString json = u"application/json"_s;

bool girisSayfasiMi(const QUrl& adres)
{
    return adres.path().startsWith(u"/giris");
}

bool sunucuyaGiderMi(const WebCerezi& cerez, const QString& sunucu)
{
    return cerez.alan.startsWith(u'.') ? (u'.' + sunucu).endsWith(cerez.alan) : cerez.alan == sunucu;
}

} // namespace

QString yolKimligi(const QString& kimlik)
{
    if (kimlik.isEmpty() || kimlik == u"." || kimlik == u"..")
        throw UyapHatasi(u"GIRDI"_s, u"İstek eksik: kimlik gerekli."_s);
    return sorguDegeriKodla(kimlik);
}

std::optional<QString> uyeMetni(const UyapJSON& deger)
{
    const QString metin = deger.esnekMetin().value_or(QString()).trimmed();
    return metin.isEmpty() ? std::nullopt : std::optional(metin);
}

bool PortalKanali::portalda() const
{
    return ayniKoken(sayfa->gecerliAdres().value_or(QUrl()), QUrl(tanim_.kok));
}

bool PortalKanali::girisSayfasinda() const
{
    return !portalda() || girisSayfasiMi(*sayfa->gecerliAdres());
}

Gorev<std::vector<WebCerezi>> PortalKanali::cerezler() const
{
    auto hepsi = co_await sayfa->cerezler();
    const QString sunucu = QUrl(tanim_.kok).host();
    std::erase_if(hepsi, [&](const WebCerezi& cerez) { return !sunucuyaGiderMi(cerez, sunucu); });
    co_return hepsi;
}

Gorev<SayfaYaniti> PortalKanali::gonder(PortalCagrisi cagri) const
{
    SayfaIstegi istek;
    istek.url = QUrl(tanim_.kok + u"/api"_s + cagri.yol);
    istek.yontem = cagri.yontem;
    istek.basliklar = {{u"accept"_s, json}};
    istek.referer = tanim_.kok + u'/';
    istek.zamanAsimiMs = cagri.sinirMs;
    istek.ikili = cagri.ikili;
    istek.yazma = cagri.belirsiz.has_value();
    istek.kimlikBilgisi = SayfaIstegi::KimlikBilgisi::ayniKoken;
    if (cagri.govde) {
        istek.basliklar.insert(u"content-type"_s, json);
        istek.govde = cagri.govde->jsonMetni();
    }
    if (!tanim_.belirtecCerezi.isEmpty()) {
        const auto eldekiler = co_await cerezler();
        const auto belirtec = std::ranges::find(eldekiler, tanim_.belirtecCerezi, &WebCerezi::ad);
        if (belirtec != eldekiler.end())
            istek.basliklar.insert(u"authorization"_s, u"Bearer "_s + belirtec->deger);
    }
    co_await iptalNoktasi();
    co_return co_await sayfa->istekYap(std::move(istek));
}

bool PortalKanali::oturumsuzMu(const SayfaYaniti& yanit) const
{
    return yanit.durum == 401 || !ayniKoken(yanit.sonUrl, QUrl(tanim_.kok)) || girisSayfasiMi(yanit.sonUrl);
}

void PortalKanali::basariliOlmali(const SayfaYaniti& yanit) const
{
    if (yanit.durum >= 200 && yanit.durum <= 299)
        return;
    const auto govde = UyapJSON::ayristir(QByteArrayView(yanit.govde)).value_or(UyapJSON());
    throw portalHatasi(ilkGorunur(uyeMetni(govde[u"message"]).value_or(QString()), 300).toString());
}

UyapJSON PortalKanali::jsonOku(const SayfaYaniti& yanit, ListeAdlari adlar) const
{
    basariliOlmali(yanit);
    const UyapJSON govde = UyapJSON::ayristir(QByteArrayView(yanit.govde)).value_or(UyapJSON());
    const auto ileti = uyeMetni(govde[u"message"]);
    const auto hata = YanitBicimi::hata(govde);
    bool okundu = !hata && (govde.nesneDegeri() || govde.diziDegeri());
    if (okundu && !adlar.empty()) {
        const auto liste = YanitBicimi::liste(govde, adlar);
        // A notice of maintenance may stand beside an empty list.
        okundu = liste && !(liste->isEmpty() && ileti);
    }
    if (okundu)
        return govde;
    throw portalHatasi(ileti ? *ileti : hata && !hata->ileti.isEmpty() ? hata->ileti : tanim_.okunamadi);
}

UyapHatasi PortalKanali::ulasilamadi() const
{
    return UyapHatasi(u"PORTAL_ULASILAMADI"_s,
                      tanim_.ulasilamadi + u" Bağlantınızı kontrol edip tekrar deneyin."_s);
}

UyapHatasi PortalKanali::portalHatasi(const QString& ileti) const
{
    return UyapHatasi(u"PORTAL_HATA"_s, ileti.isEmpty() ? tanim_.tamamlanamadi : ileti);
}

Gorev<SayfaYaniti> PortalKanali::giristeGonder(PortalCagrisi cagri) const
{
    try {
        co_return co_await gonder(std::move(cagri));
    } catch (const SayfaHatasi&) {
        throw ulasilamadi();
    }
}

Gorev<std::optional<UyapJSON>> PortalKanali::benKimim() const
{
    const SayfaYaniti yanit = co_await giristeGonder({tanim_.benYolu});
    if (oturumsuzMu(yanit))
        co_return std::nullopt;
    const UyapJSON kisi = jsonOku(yanit);
    if (!kisi.nesneDegeri())
        throw portalHatasi(tanim_.okunamadi);
    co_return kisi;
}

} // namespace kovenar::uyap
