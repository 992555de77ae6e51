#include "KovenarUyap/Avukat/ImzaliGiris.h"

#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <algorithm>

namespace kovenar::uyap::ImzaliGiris {

Gorev<Sonuc> yap(std::shared_ptr<WebOturumuPortu> sayfa, QString koken, QString girisYolu,
                 AdaletGirisImzasi imza)
{
    SayfaIstegi istek;
    istek.basliklar = {{u"x-requested-with"_s, u"XMLHttpRequest"_s}};
    istek.referer = koken + girisYolu;

    istek.url = QUrl(koken + u"/web1.uyap?signature="_s + sorguDegeriKodla(imza.imzaliVeri) + u"&txId="_s +
                     sorguDegeriKodla(imza.txId));
    SayfaYaniti yanit = co_await sayfa->istekYap(istek);
    const auto json = UyapJSON::ayristir(QByteArrayView(yanit.govde));
    if (!json || (*json)[u"success"].mantiksalDegeri() != true)
        co_return Sonuc{Sonuc::Tur::imzaReddedildi, std::move(yanit)};

    istek.url = QUrl(koken + u"/login.uyap"_s);
    istek.yontem = u"POST"_s;
    istek.basliklar[u"content-type"_s] = u"application/json"_s;
    istek.govde = u"{}"_s;
    try {
        co_await sayfa->istekYap(std::move(istek));
    } catch (const SayfaHatasi&) {
        // The session cookie decides.
    }
    const bool oturumVar = co_await oturumCereziVarMi(sayfa);
    co_return Sonuc{oturumVar ? Sonuc::Tur::girildi : Sonuc::Tur::oturumYok, std::move(yanit)};
}

Gorev<bool> oturumCereziVarMi(std::shared_ptr<WebOturumuPortu> sayfa)
{
    const auto cerezler = co_await sayfa->cerezler();
    co_return std::ranges::any_of(cerezler, [](const WebCerezi& cerez) {
        return cerez.ad.contains("JSESSIONID"_L1, Qt::CaseInsensitive);
    });
}

} // namespace kovenar::uyap::ImzaliGiris
