#pragma once

#include "KovenarAlan/Hesap/HesapKayitlari.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Rele/ReleIstekIsleyicisi.h"
#include "KovenarAltyapi/Rele/ReleYonetimi.h"
#include "KovenarAltyapi/YerelApi/Eslestirme.h"
#include "KovenarAltyapi/YerelApi/UcTablosu.h"

#include <QMap>

namespace kovenar::altyapi {

struct HesapOzeti
{
    bool bagli = false;
    std::optional<QString> eposta;
};

// What the handler reaches. A module that this computer does not have is absent.
struct YerelApiBaglantilari
{
    UyapIstemciPortu* uyap = nullptr;
    ImzaPortu* imza = nullptr;
    UetsPortu* uets = nullptr;
    VatandasPortu* vatandas = nullptr;
    ReleYonetimi* rele = nullptr;
    // Files a document for the panel, in place of the portal's own routes.
    std::function<Gorev<YerelYanit>(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)> evrakGonder;
    std::function<HesapOzeti()> hesapOzeti;
    std::function<QMap<Bilesen, BilesenDurumu>()> bilesenDurumlari;
    std::function<Gorev<WebGirisKodu>()> webGirisKodu;
    std::function<Gorev<void>(QString istek)> mcpOnayIste;
    // Stores the device token, or signs this computer out when there is none.
    std::function<Gorev<void>(std::optional<QString> belirtec)> belirtecKaydet;
    std::function<bool()> guncellemeGerekli;
    // Whoever shows a key is known only after this.
    std::function<Gorev<void>()> anahtarlariBekle;
};

// Answers every request from outside, whichever road it came by: decides who is calling and what this
// caller may do, and hands the operation to the module that owns it.
class YerelApiIsleyicisi
{
public:
    YerelApiIsleyicisi(KokenKurallari kokenler, EslesmeDeposu& depo, Eslestirme& eslestirme,
                       YerelApiBaglantilari baglantilar, UygulamaKimligi kimlik, SaatPortu& saat,
                       GunlukPortu& gunluk);

    // Never fails. The work outlives a caller that leaves; it only sees its flag.
    Gorev<HTTPYaniti> isle(HTTPIstegi istek);
    // How much of a request's body is worth reading, by its head alone. From any thread.
    qint64 govdeSiniri(const HTTPIstegi& istek) const;
    void baglantilariAyarla(YerelApiBaglantilari baglantilar);
    bool istekSuruyorMu() const { return suren_ > 0; }
    // The relay's way into this handler.
    ReleIstekIsleyicisi::YerelCagri releCagrisi();

    const KokenKurallari& kokenler() const { return kokenler_; }
    EslesmeDeposu& depo() { return depo_; }

private:
    using Baglantilar = std::shared_ptr<const YerelApiBaglantilari>;

    Gorev<HTTPYaniti> isleIcerde(HTTPIstegi istek);
    Gorev<BelgeliYanit> yanitla(HTTPIstegi istek);
    Gorev<YerelYanit> herkeseYanitla(KendiUcu uc, HTTPIstegi istek, Baglantilar b);
    Gorev<BelgeliYanit> yetkiliyiYanitla(HTTPIstegi istek, KimlikTuru kimlik, const Uc* uc, Baglantilar b);
    Gorev<BelgeliYanit> modulCagir(UcHedefi hedef, JSONDegeri govde, IstekBaglami baglam, Baglantilar b);
    Gorev<YerelYanit> kendiUcu(KendiUcu uc, HTTPIstegi istek, JSONDegeri govde, Baglantilar b);
    Gorev<YerelYanit> saglik(HTTPIstegi istek, Baglantilar b);
    Gorev<YerelYanit> mcpOnay(HTTPIstegi istek, Baglantilar b);
    Gorev<YerelYanit> releBelirtec(JSONDegeri govde, Baglantilar b);
    std::optional<KimlikTuru> kimlikSor(const HTTPIstegi& istek) const;
    YerelYanit hataYaniti(const std::exception_ptr& hata, const QString& yol);
    Gorev<HTTPYaniti> yaz(BelgeliYanit yanit, HTTPIstegi istek) const;
    HTTPYaniti onUcusYaniti(const HTTPIstegi& istek) const;
    QMap<QString, QString> ortakBasliklar(const HTTPIstegi& istek) const;
    static Gorev<YerelYanit> releIstegi(YerelApiIsleyicisi* isleyici, QString yol,
                                        std::optional<JSONDegeri> govde, bool arkaPlan);

    KokenKurallari kokenler_;
    EslesmeDeposu& depo_;
    Eslestirme& eslestirme_;
    Baglantilar baglantilar_;
    UygulamaKimligi kimlik_;
    SaatPortu& saat_;
    GunlukPortu& gunluk_;
    int suren_ = 0;
    int surenUygulama_ = 0;
    std::vector<SaatPortu::An> mcpOnaySayaci_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::altyapi
