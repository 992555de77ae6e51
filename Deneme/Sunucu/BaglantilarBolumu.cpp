#include "Deneme/Sunucu/BaglantilarBolumu.h"

#include "KovenarAlan/Json/JSONOkuma.h"

#include <QUuid>

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;

constexpr qint64 saatMs = 3'600'000;
constexpr qint64 gunMs = 24 * saatMs;

Cevap sil(JSONDegeri::Dizi& liste, QStringView alan, const QString& id)
{
    if (liste.removeIf([&](const JSONDegeri& kayit) { return kayit[alan].metinDegeri() == id; }))
        return {};
    return {404, Nesne{{u"hata"_s, u"Kayıt bulunamadı."_s}}};
}

} // namespace

BaglantilarBolumu::BaglantilarBolumu(const SaatPortu& saat)
    : saat_(saat)
{
    const qint64 simdi = saat.simdiMs();
    anahtarlar << Nesne{{u"id"_s, u"a1"_s},
                        {u"ad"_s, u"Ev dizüstü"_s},
                        {u"onek"_s, u"dnm_41c7"_s},
                        {u"sonKullanim"_s, simdi - 3 * gunMs}};
    uygulamalar << Nesne{{u"istemciId"_s, u"u1"_s},
                         {u"ad"_s, u"Deneme Asistanı"_s},
                         {u"baglanma"_s, simdi - 12 * gunMs},
                         {u"sonKullanim"_s, simdi - saatMs}}
                << Nesne{{u"istemciId"_s, u"u2"_s},
                         {u"ad"_s, u"Örnek Yazı Yardımcısı"_s},
                         {u"baglanma"_s, simdi - 40 * gunMs}};
    cihazlar << Nesne{{u"id"_s, u"1"_s},
                      {u"ad"_s, u"Deneme bilgisayarı"_s},
                      {u"aracSurum"_s, u"1.0.0"_s},
                      {u"olusturma"_s, simdi - 12 * gunMs},
                      {u"bagli"_s, true}}
             << Nesne{{u"id"_s, u"eski"_s},
                      {u"ad"_s, u"Eski büro bilgisayarı"_s},
                      {u"olusturma"_s, simdi - 300 * gunMs},
                      {u"sonBaglanti"_s, simdi - 45 * gunMs}};
}

std::optional<Cevap> BaglantilarBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    const QString konu = istek.yol().section(u'/', 1, 2);
    const QString id = istek.yol().section(u'/', 3);
    const bool siler = istek.yontem == u"DELETE";
    const bool yazar = istek.yontem == u"POST";
    if (konu == u"baglantilar/durum")
        return Cevap{200, durum()};
    if (konu == u"baglantilar/api-anahtari") {
        return siler   ? sil(anahtarlar, u"id", id)
               : yazar ? anahtarUret(metinYaDaBos(govde[u"ad"]))
                       : Cevap{200, Nesne{{u"anahtarlar"_s, anahtarlar}, {u"sinir"_s, anahtarSiniri}}};
    }
    if (konu == u"baglantilar/uygulamalar")
        return siler ? sil(uygulamalar, u"istemciId", id)
                     : Cevap{200, Nesne{{u"uygulamalar"_s, uygulamalar}}};
    if (konu == u"arac/cihazlar" && siler && id == u"1" && buBilgisayarKaldirildi) {
        buBilgisayarKaldirildi();
        return Cevap{};
    }
    if (konu == u"arac/cihazlar")
        return siler ? sil(cihazlar, u"id", id) : Cevap{200, Nesne{{u"cihazlar"_s, cihazlar}}};
    if (konu != u"baglantilar/ayarlar")
        return std::nullopt;
    if (yazar)
        tcknMaske = bayrak(govde[u"tcknMaske"]);
    return Cevap{200, Nesne{{u"tcknMaske"_s, tcknMaske}}};
}

JSONDegeri BaglantilarBolumu::durum() const
{
    const bool bagli =
        std::ranges::any_of(cihazlar, [](const JSONDegeri& cihaz) { return bayrak(cihaz[u"bagli"]); });
    const qint64 simdi = saat_.simdiMs();
    return Nesne{{u"kullanim"_s, Nesne{{u"buAy"_s, 1250}, {u"aylikKota"_s, 5000}, {u"dakikaSiniri"_s, 60}}},
                 {u"arac"_s,
                  Nesne{{u"bagli"_s, bagli}, {u"surum"_s, u"1.0.0"_s}, {u"baglanma"_s, simdi - 2 * saatMs}}},
                 {u"kvkk"_s, Nesne{{u"guncelSurum"_s, u"1"_s},
                                   {u"onaylananSurum"_s, u"1"_s},
                                   {u"onayZamani"_s, simdi - 12 * gunMs}}}};
}

Cevap BaglantilarBolumu::anahtarUret(const QString& ad)
{
    if (!epostaDogrulandi)
        return ret(403, u"EPOSTA_DOGRULANMADI"_s, u"E-posta doğrulanmadı."_s);
    if (anahtarlar.size() >= anahtarSiniri)
        return ret(409, u"SINIR"_s, u"Anahtar sınırına ulaştınız."_s);
    const QString anahtar = u"dnm_"_s + QUuid::createUuid().toString(QUuid::Id128);
    anahtarlar << Nesne{
        {u"id"_s, QUuid::createUuid().toString(QUuid::Id128)}, {u"ad"_s, ad}, {u"onek"_s, anahtar.left(8)}};
    return {200, Nesne{{u"anahtar"_s, anahtar}, {u"kayit"_s, anahtarlar.last()}}};
}

} // namespace kovenar::deneme
