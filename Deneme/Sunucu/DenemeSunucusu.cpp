#include "Deneme/Sunucu/DenemeSunucusu.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Deneme/Sunucu/SaglayiciSayfalari.h"
#include "KovenarAlan/Json/JSONOkuma.h"

namespace kovenar::deneme {

DenemeSunucusu::DenemeSunucusu(quint16 port)
    : http_([this](HTTPIstegi istek) { return isle(std::move(istek)); })
{
    http_.baslat();
    kapi_ = std::make_unique<SunucuKapisi>(rele_.sunucu(), http_.port(), port);
}

Gorev<HTTPYaniti> DenemeSunucusu::isle(HTTPIstegi istek)
{
    if (auto sayfa = saglayiciSayfasi(istek))
        co_return *sayfa;
    // The program's links to the web panel end here, in the user's browser.
    if (istek.baslik(u"accept").value_or(QString()).startsWith("text/html"_L1))
        co_return HTTPYaniti{200,
                             {{u"content-type"_s, u"text/html; charset=utf-8"_s}},
                             "<title>Kovenar (deneme)</title><p>Deneme dünyasında web paneli yok. Gerçek bir "
                             "kurulumda burada üreticinin sayfası açılır.</p>"};
    const auto govde = JSONDegeri::ayristir(istek.govde.bayt).value_or(JSONDegeri());
    auto cevap = herkese(istek, govde);
    if (istek.yol().startsWith("/ortak-imza/"_L1))
        cevap = co_await ortakImza_.isle(istek, govde);
    if (!cevap) {
        DenemeHesabi* arayan = hesaplar_.arayan(istek);
        cevap = arayan ? oturumluya(*arayan, istek, govde) : Cevap{401};
    }
    if (yanittanOnce)
        co_await yanittanOnce(istek);
    if (cevap->ham)
        co_return HTTPYaniti{cevap->durum, {{u"content-type"_s, u"application/octet-stream"_s}}, *cevap->ham};
    co_return HTTPYaniti{cevap->durum, {{u"content-type"_s, u"application/json"_s}}, cevap->govde.veri()};
}

std::optional<Cevap> DenemeSunucusu::herkese(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    const auto yol = istek.yol();
    if (yol == "/uygulama/giris/eposta"_L1)
        return girisYap(govde);
    if (yol == "/uygulama/giris/google"_L1)
        return oturumAc(hesaplar_.avukat());
    if (yol == "/uygulama/giris/apple"_L1)
        return appleIleKatil(govde);
    if (yol == "/uygulama/kayit"_L1)
        return uyeOl(govde);
    if (yol == "/uygulama/kayit/dogrula"_L1)
        return uyeligiDogrula(govde);
    if (yol == "/auth/sifre-sifirla-iste"_L1) {
        // As if she had opened the mailed link at once, and chosen the trial world's password.
        if (DenemeHesabi* kisi = hesaplar_.bul(&DenemeHesabi::eposta, metinYaDaBos(govde[u"eposta"])))
            kisi->sifre = sifre;
        return Cevap{};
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
        return ++sorgu_ < 3 ? Cevap{428, JSONDegeri::Nesne{{u"kod"_s, u"BEKLIYOR"_s}}}
                            : oturumAc(hesaplar_.avukat());
    return std::nullopt;
}

Cevap DenemeSunucusu::girisYap(const JSONDegeri& govde)
{
    const auto uyar = [&govde](const DenemeHesabi& kisi) {
        return !kisi.silindi && govde[u"eposta"].metinDegeri() == kisi.eposta &&
               govde[u"sifre"].metinDegeri() == kisi.sifre;
    };
    if (oteki_ && uyar(*oteki_))
        std::swap(*oteki_, hesaplar_.avukat());
    if (DenemeHesabi* kisi = hesaplar_.bul(&DenemeHesabi::eposta, metinYaDaBos(govde[u"eposta"]));
        kisi && uyar(*kisi))
        return oturumAc(*kisi);
    return ret(401, u"GIRIS_HATALI"_s, u"E-posta adresi ya da şifre yanlış."_s);
}

// A new member, who has no password.
Cevap DenemeSunucusu::appleIleKatil(const JSONDegeri& govde)
{
    DenemeHesabi& kisi = hesaplar_.avukat();
    if (bayrak(govde[u"onay"])) {
        kisi.sifre.clear();
        kisi.tur = metinYaDaBos(govde[u"hesapTuru"]);
    }
    return kisi.sifre.isEmpty() ? oturumAc(kisi)
                                : ret(403, u"SOZLESME_GEREKLI"_s, u"Önce koşulları onaylayın."_s);
}

Cevap DenemeSunucusu::uyeOl(const JSONDegeri& govde)
{
    const QString adres = metinYaDaBos(govde[u"eposta"]);
    if (const DenemeHesabi* kisi = hesaplar_.bul(&DenemeHesabi::eposta, adres); kisi && !kisi->silindi)
        return ret(409, u"EPOSTA_KAYITLI"_s, u"Bu e-posta adresiyle bir hesap var; giriş yapın."_s);
    basvuran_ = hesaplar_.avukat();
    basvuran_->ad = metinYaDaBos(govde[u"ad"]);
    basvuran_->eposta = adres;
    basvuran_->sifre = metinYaDaBos(govde[u"sifre"]);
    basvuran_->tur = metinYaDaBos(govde[u"hesapTuru"]);
    return {200, JSONDegeri::Nesne{{u"dogrulamaGerekli"_s, true}, {u"eposta"_s, adres}}};
}

Cevap DenemeSunucusu::uyeligiDogrula(const JSONDegeri& govde)
{
    if (!basvuran_ || govde[u"kod"].metinDegeri() != kod)
        return ret(400, u"KOD_HATALI"_s, u"Kod yanlış."_s);
    if (!oteki_ || hesaplar_.avukat().eposta == eposta)
        oteki_ = hesaplar_.avukat();
    hesaplar_.avukat() = *std::exchange(basvuran_, std::nullopt);
    return oturumAc(hesaplar_.avukat());
}

Cevap DenemeSunucusu::oturumluya(DenemeHesabi& arayan, const HTTPIstegi& istek, const JSONDegeri& govde)
{
    for (SunucuBolumu* bolum : bolumler_) {
        if (const auto cevap = bolum->isle(istek, govde))
            return *cevap;
    }
    const auto yol = istek.yol();
    if (yol == "/uygulama/ben"_L1)
        return {200, hesap(arayan).birlestir(baglantilar(istek))};
    if (yol == "/agent/tarif"_L1)
        return {200, SahtePortalVerileri::tarif()};
    if (yol == "/uygulama/web-giris"_L1)
        return {200, JSONDegeri::Nesne{{u"kod"_s, u"web-"_s + kod}, {u"sureSn"_s, 60}}};
    if (yol == "/uygulama/cikis"_L1) {
        arayan.oturumAcik = false;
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
                {u"kullanici"_s,
                 JSONDegeri::Nesne{{u"eposta"_s, arayan.eposta}, {u"epostaDogrulandi"_s, true}}}}};
    if (yol == "/oauth/onay"_L1)
        return {};
    return {404, JSONDegeri::Nesne{{u"hata"_s, u"Deneme sunucusunda bu bölüm yok."_s}}};
}

// The account's assistants are those that its connections list; its synchronisation has always just worked.
JSONDegeri::Nesne DenemeSunucusu::baglantilar(HTTPIstegi istek)
{
    istek.hedef = u"/baglantilar/uygulamalar"_s;
    JSONDegeri asistanlar;
    for (SunucuBolumu* bolum : bolumler_) {
        if (const auto cevap = bolum->isle(istek, {}))
            asistanlar = cevap->govde[u"uygulamalar"];
    }
    const JSONDegeri::Nesne basarili{{u"sonuc"_s, u"tamam"_s}};
    return {{u"mcp"_s, JSONDegeri::Nesne{{u"istemciler"_s, asistanlar}}},
            {u"esitleme"_s, JSONDegeri::Nesne{{u"durusma"_s, basarili}, {u"uets"_s, basarili}}}};
}

Cevap DenemeSunucusu::oturumAc(DenemeHesabi& kisi)
{
    kisi.oturumAcik = true;
    kisi.silindi = false;
    return {200, JSONDegeri::Nesne{{u"cihazId"_s, u"1"_s},
                                   {u"belirtec"_s, kisi.belirtec},
                                   {u"kullanici"_s, hesap(kisi)[u"kullanici"]}}};
}

JSONDegeri DenemeSunucusu::hesap(const DenemeHesabi& kisi) const
{
    return JSONDegeri::Nesne{
        {u"kullanici"_s, JSONDegeri::Nesne{{u"id"_s, kisi.id},
                                           {u"ad"_s, kisi.ad},
                                           {u"eposta"_s, kisi.eposta},
                                           {u"bulut"_s, JSONDegeri::Nesne{{u"yapilandirildi"_s, true}}},
                                           {u"hesapTuru"_s, kisi.tur}}},
        {u"cihaz"_s, JSONDegeri::Nesne{{u"id"_s, u"1"_s}, {u"ad"_s, u"Deneme bilgisayarı"_s}}},
        {u"mcpAdresi"_s, kok() + u"/mcp"_s},
        {u"webAdresi"_s, kok()}};
}

} // namespace kovenar::deneme
