#include "Kovenar/Kok/Saglayici/DonusDinleyicisi.h"

#include "Kovenar/Kok/Saglayici/YetkiDegerleri.h"
#include "KovenarTemel/Http/YerelKarsiUc.h"

namespace kovenar::arayuz {

namespace {

HTTPYaniti sayfa(int durum, const QString& govde)
{
    return {durum,
            {{u"content-type"_s, u"text/html; charset=utf-8"_s}, {u"cache-control"_s, u"no-store"_s}},
            govde.toUtf8()};
}

QString kapanisSayfasi(const QString& ileti)
{
    return u"<!doctype html><meta charset=utf-8><title>Kovenar</title>"
           u"<body style=\"font:16px sans-serif;text-align:center;padding-top:80px;color:#1F1A17\">"
           u"<b style=\"color:#8E1B36\">Kovenar_</b><p>"_s +
           ileti + u"</p>"_s;
}

} // namespace

DonusDinleyicisi::DonusDinleyicisi(QString yol)
    : yol_(std::move(yol))
    // Other users read the state on the browser's command line.
    , sunucu_([this](HTTPIstegi istek) { return isle(std::move(istek)); },
              {.kabul = [](int soket) { return yerelKarsiUcGuvenilir(soket); }})
{
    // The state carries the port, so the server starts first. With port 50123 it reads "d.50123."
    // and 32 characters, the base64url form of 24 bytes.
    sunucu_.baslat();
    durum_ = u"d.%1.%2"_s.arg(sunucu_.port()).arg(rastgeleDizgi(24));
}

QString DonusDinleyicisi::kok() const
{
    return u"http://127.0.0.1:%1"_s.arg(sunucu_.port());
}

Gorev<std::optional<DonusDinleyicisi::Alanlar>> DonusDinleyicisi::yanit()
{
    co_return co_await yanit_;
}

Gorev<HTTPYaniti> DonusDinleyicisi::isle(HTTPIstegi istek)
{
    // Browsers also ask for things like an icon; such requests must not use up the answer.
    if (istek.yol() != yol_)
        co_return sayfa(404, u"Bulunamadı"_s);
    const Alanlar alanlar = istek.sorgu();
    const bool bizim = alanlar.value(u"state"_s) == durum_;
    yanit_.coz(bizim ? std::optional(alanlar) : std::nullopt);
    // An answer with an error still reaches the caller, which can read the reason; only the page's
    // text differs.
    const bool tamam = bizim && !alanlar.contains(u"error"_s);
    co_return sayfa(200,
                    kapanisSayfasi(tamam ? u"Giriş tamamlandı. Bu sayfayı kapatıp Kovenar'a dönebilirsiniz."_s
                                         : u"Giriş tamamlanamadı. Bu sayfayı kapatıp Kovenar'a dönün."_s));
}

} // namespace kovenar::arayuz
