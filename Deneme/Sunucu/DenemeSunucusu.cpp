#include "Deneme/Sunucu/DenemeSunucusu.h"

#include "Deneme/Portal/SahtePortalVerileri.h"

#include <QWebSocket>

namespace kovenar::deneme {

DenemeSunucusu::DenemeSunucusu(quint16 port)
    : http_([this](HTTPIstegi istek) { return isle(std::move(istek)); })
    , rele_(u"rele"_s, QWebSocketServer::NonSecureMode)
{
    http_.baslat();
    kapi_ = std::make_unique<SunucuKapisi>(rele_, http_.port(), port);
    QObject::connect(&rele_, &QWebSocketServer::newConnection, &rele_, [this] {
        auto* soket = rele_.nextPendingConnection();
        QObject::connect(soket, &QWebSocket::disconnected, soket, &QObject::deleteLater);
        QObject::connect(soket, &QWebSocket::textMessageReceived, soket, [soket](const QString& metin) {
            if (metin.contains("\"ping\""_L1))
                soket->sendTextMessage(u"{\"t\":\"pong\"}"_s);
        });
    });
}

Gorev<HTTPYaniti> DenemeSunucusu::isle(HTTPIstegi istek)
{
    const auto govde = JSONDegeri::ayristir(istek.govde.bayt).value_or(JSONDegeri());
    auto cevap = herkese(istek, govde);
    if (!cevap) {
        const auto belirtec = istek.baslik(u"authorization").value_or(QString()).mid(7);
        cevap = belirtecler_.contains(belirtec) ? oturumluya(istek, govde) : Cevap{401};
    }
    if (cevap->ham)
        co_return HTTPYaniti{cevap->durum, {{u"content-type"_s, u"application/octet-stream"_s}}, *cevap->ham};
    co_return HTTPYaniti{cevap->durum, {{u"content-type"_s, u"application/json"_s}}, cevap->govde.veri()};
}

std::optional<Cevap> DenemeSunucusu::herkese(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    const auto yol = istek.yol();
    if (yol == "/uygulama/giris/eposta"_L1) {
        if (govde[u"eposta"].metinDegeri() == eposta && govde[u"sifre"].metinDegeri() == sifre)
            return oturumAc();
        return Cevap{401, JSONDegeri::Nesne{{u"kod"_s, u"GIRIS_HATALI"_s},
                                            {u"hata"_s, u"E-posta adresi ya da şifre yanlış."_s}}};
    }
    if (yol == "/uygulama/kayit"_L1) {
        ad_ = govde[u"ad"].metinDegeri().value_or(ad_);
        return Cevap{200, JSONDegeri::Nesne{{u"dogrulamaGerekli"_s, true}, {u"eposta"_s, govde[u"eposta"]}}};
    }
    if (yol == "/uygulama/kayit/dogrula"_L1) {
        if (govde[u"kod"].metinDegeri() == kod)
            return oturumAc();
        return Cevap{400, JSONDegeri::Nesne{{u"kod"_s, u"KOD_HATALI"_s}, {u"hata"_s, u"Kod yanlış."_s}}};
    }
    if (yol.startsWith("/auth/"_L1))
        return Cevap{};
    if (yol == "/uygulama/baglan/baslat"_L1) {
        sorgu_ = 0;
        return Cevap{200, JSONDegeri::Nesne{{u"istek"_s, u"deneme"_s},
                                            {u"kullaniciKodu"_s, u"DNM-2468"_s},
                                            {u"dogrulamaUrl"_s, kok() + u"/baglan"_s},
                                            {u"aralikSn"_s, 2}}};
    }
    // As if the user had confirmed the code in the browser after a moment.
    if (yol == "/uygulama/baglan/al"_L1)
        return ++sorgu_ < 3 ? Cevap{428, JSONDegeri::Nesne{{u"kod"_s, u"BEKLIYOR"_s}}} : oturumAc();
    return std::nullopt;
}

Cevap DenemeSunucusu::oturumluya(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    for (SunucuBolumu* bolum : bolumler_) {
        if (const auto cevap = bolum->isle(istek, govde))
            return *cevap;
    }
    const auto yol = istek.yol();
    if (yol == "/uygulama/ben"_L1)
        return {200, hesap()};
    if (yol == "/agent/tarif"_L1)
        return {200, SahtePortalVerileri::tarif()};
    if (yol == "/uygulama/web-giris"_L1)
        return {200, JSONDegeri::Nesne{{u"kod"_s, u"web-"_s + kod}, {u"sureSn"_s, 60}}};
    if (yol == "/uygulama/cikis"_L1) {
        belirtecler_.remove(istek.baslik(u"authorization").value_or(QString()).mid(7));
        return {};
    }
    if (yol.startsWith("/oauth/istek/"_L1))
        return {
            200,
            JSONDegeri::Nesne{
                {u"istek"_s, JSONDegeri::Nesne{{u"id"_s, yol.section(u'/', -1)}}},
                {u"istemci"_s, JSONDegeri::Nesne{{u"ad"_s, u"Deneme Asistanı"_s},
                                                 {u"yonlendirmeKonak"_s, u"asistan.example"_s}}},
                {u"kvkk"_s, JSONDegeri::Nesne{{u"surum"_s, u"1"_s}, {u"metin"_s, u"Deneme metni."_s}}},
                {u"kapsamlar"_s, JSONDegeri::Dizi{JSONDegeri::Nesne{
                                     {u"kod"_s, u"uyap"_s}, {u"aciklama"_s, u"UYAP dosyalarınızı okur"_s}}}},
                {u"kullanici"_s, JSONDegeri::Nesne{{u"eposta"_s, eposta}, {u"epostaDogrulandi"_s, true}}}}};
    if (yol == "/oauth/onay"_L1)
        return {};
    return {404, JSONDegeri::Nesne{{u"hata"_s, u"Deneme sunucusunda bu bölüm yok."_s}}};
}

Cevap DenemeSunucusu::oturumAc()
{
    const auto belirtec = u"deneme-belirteci-0"_s;
    belirtecler_.insert(belirtec);
    return {200, JSONDegeri::Nesne{{u"cihazId"_s, u"1"_s},
                                   {u"belirtec"_s, belirtec},
                                   {u"kullanici"_s, hesap()[u"kullanici"]}}};
}

JSONDegeri DenemeSunucusu::hesap() const
{
    return JSONDegeri::Nesne{
        {u"kullanici"_s,
         JSONDegeri::Nesne{
             {u"id"_s, u"deneme"_s}, {u"ad"_s, ad_}, {u"eposta"_s, eposta}, {u"hesapTuru"_s, u"avukat"_s}}},
        {u"cihaz"_s, JSONDegeri::Nesne{{u"id"_s, u"1"_s}, {u"ad"_s, u"Deneme bilgisayarı"_s}}},
        {u"webAdresi"_s, kok()}};
}

} // namespace kovenar::deneme
