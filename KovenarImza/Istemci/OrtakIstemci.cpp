#include "KovenarImza/Istemci/OrtakIstemci.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarImza/Istemci/IstemciEslesmesi.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarImza/Kanal/OrtakSiniflama.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"
#include "KovenarImza/Kanal/YetkiBelirteci.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/Onaltilik.h"

namespace kovenar::imza {

using namespace std::chrono_literals;

namespace {

constexpr qint64 geriAlmaAraligiMs = 2'000;

KovenarHatasi baglantiYok()
{
    return {u"ORTAK_KAPALI"_s, u"Ortak e-imza bağlantısı yok."_s, 409};
}

KovenarHatasi ulasilamadi()
{
    return {
        u"ORTAK_ULASILAMADI"_s,
        u"Ortak e-imza istasyonuna ulaşılamadı. Kartın takılı olduğu bilgisayar ve Kovenar açık mı? İşlem "
        u"yapılmadı."_s,
        503,
        {{u"gonderilmedi"_s, u"true"_s}}};
}

UcSinifi cagriSinifi(const MuhurluCagri& cagri)
{
    if (cagri.yol == OrtakYollar::uyapGirisImzasi)
        return UcSinifi::imza;
    return cagri.yol.startsWith("/ortak/"_L1) ? UcSinifi::cihaz
                                              : UyapSiniflama::sinifla(cagri.yol, cagri.govde);
}

} // namespace

OrtakIstemci::OrtakIstemci(std::optional<OrtakIstemciAyari> ayar, HttpTasiyici& tasiyici,
                           IstasyonKesfi* kesif, SaatPortu& saat,
                           std::function<QByteArray(qsizetype)> rastgele)
    : ayar_(std::move(ayar))
    , hat_(tasiyici)
    , kesif_(kesif)
    , saat_(saat)
    , rastgele_(std::move(rastgele))
{}

void OrtakIstemci::ayarla(std::optional<OrtakIstemciAyari> ayar)
{
    ayar_ = std::move(ayar);
    uzakDurum_.reset();
}

bool OrtakIstemci::bulutMu() const
{
    return ayar_ && OrtakBulutAdresi::bulutMu(ayar_->adres);
}

std::optional<QString> OrtakIstemci::dogrulama() const
{
    const auto anahtar = ayar_ ? base64Coz(ayar_->anahtar) : std::nullopt;
    return anahtar ? std::optional(OrtakKripto::dogrulamaKodu(*anahtar)) : std::nullopt;
}

Gorev<OrtakIstemci::EslesmeSonucu> OrtakIstemci::eslestir(QString adres, QString kod, QString cihazAd)
{
    IstemciEslesmesi eslesme(hat_, saat_, rastgele_, adres);
    ayarla(co_await eslesme.yurut(kod, cihazAd));
    co_return EslesmeSonucu{*ayar_, *dogrulama()};
}

Gorev<OrtakTasimaSonucu> OrtakIstemci::cagir(QString yol, QString method, JSONDegeri govde,
                                             std::optional<QString> belirtec, bool arkaPlan,
                                             BelirtecYenileyici yenile)
{
    Gonderim gonderim = hazirla({.yol = yol,
                                 .method = method,
                                 .govde = OrtakSiniflama::pinsizGovde(std::move(govde)),
                                 .belirtec = belirtec,
                                 .arkaPlan = arkaPlan});
    if (!gonderim.cagri.etkili || cagriSinifi(gonderim.cagri) != UcSinifi::yazma)
        co_return co_await yurut(std::move(gonderim), std::move(yenile));
    const QString id = gonderim.cagri.id;
    GorevKapsami vazgecme;
    const YanGorev<OrtakTasimaSonucu> giden(yurut(std::move(gonderim), std::move(yenile)));
    co_return co_await giden.yanit.iptalde([&] { vazgecme.baslat(geriAldir(id)); });
}

Gorev<void> OrtakIstemci::geriAldir(QString id)
{
    // It may overtake a large document on its way.
    for (bool alindi = false; !alindi; co_await saat_.bekle(geriAlmaAraligiMs)) {
        try {
            const auto sonuc =
                co_await cagir(OrtakYollar::siraIptal, u"POST"_s, JSONDegeri::Nesne{{u"id"_s, id}});
            alindi = bayrak(sonuc.json[u"ok"]);
        } catch (const KovenarHatasi&) {
        }
    }
}

Gorev<OrtakTasimaSonucu> OrtakIstemci::yurut(Gonderim gonderim, BelirtecYenileyici yenile)
{
    OrtakTasimaSonucu sonuc = co_await ilkDeneme(gonderim);
    // Another station may have its old address by now.
    if (sonuc.hataKodu() == OrtakHatalari::eslesmemis().kod && co_await adresYenile(gonderim)) {
        gonderim.ulasti = true;
        sonuc = co_await sonrakiDeneme(gonderim);
    }
    if (sonuc.hataKodu() == OrtakHatalari::saatUyusmuyor().kod) {
        gonderim.ulasti = true;
        co_await merhaba();
        sonuc = co_await sonrakiDeneme(gonderim);
    }
    if (gonderim.cagri.belirtec && yenile && sonuc.hataKodu() == YetkiBelirteci::sureDolduKodu) {
        gonderim.ulasti = true;
        gonderim.cagri.belirtec = co_await yenile();
        sonuc = co_await sonrakiDeneme(gonderim);
    }
    if (sonuc.hataKodu() == OrtakHatalari::eslesmemis().kod)
        uzakDurumuYaz(gonderim.cagri.cihazId, {.hata = sonuc.hataKodu()});
    co_return sonuc;
}

OrtakIstemci::Gonderim OrtakIstemci::hazirla(MuhurluCagri cagri) const
{
    const auto anahtar = ayar_ ? base64Coz(ayar_->anahtar) : std::nullopt;
    if (!anahtar || anahtar->size() != aesGcmAnahtar)
        throw baglantiYok();
    const UcSinifi sinif = cagriSinifi(cagri);
    cagri.cihazId = ayar_->cihazId;
    cagri.anahtar = *anahtar;
    // One identifier for all attempts. The refusals that lead to another are not sealed; were one forged, the
    // station would know the call again and not run it twice.
    cagri.id = onaltilikYaz(rastgele_(16));
    cagri.etkili = cagri.yol == OrtakYollar::uyapGirisImzasi ||
                   UyapSiniflama::degistirebilir(cagri.yol, cagri.govde, uyapOkumaYolu);
    cagri.buluttan = bulutMu();
    const auto sure = sinif == UcSinifi::cihaz ? 12'000ms : OrtakSiniflama::istekSuresi(sinif, cagri.govde);
    return {std::move(cagri), sure, ayar_->adres};
}

Gorev<OrtakTasimaSonucu> OrtakIstemci::istek(Gonderim& gonderim)
{
    MuhurluCagri giden = gonderim.cagri;
    // The station knows the last moment by its own clock.
    if (const auto son = giden.govde[u"sonGecerlilik"].tamsayiDegeri().value_or(0); son > 0)
        giden.govde.ayarla(u"sonGecerlilik"_s, son + saatFarkiMs_);
    QByteArray govde =
        co_await arkaPlanda([cagri = std::move(giden), zaman = saat_.simdiMs() + saatFarkiMs_,
                             nonce = rastgele_(aesGcmNonce)] { return cagri.muhurle(zaman, nonce); });
    if (!ayniEslesme(gonderim.cagri.cihazId))
        throw HttpHatasi(HttpHatasi::Tur::gonderilemedi);
    gonderim.adres = ayar_->adres;
    HttpYanit yanit =
        co_await hat_.gonder(gonderim.adres, OrtakYollar::istek, std::move(govde), gonderim.sure);
    co_return co_await arkaPlanda(
        [cagri = gonderim.cagri, gelen = std::move(yanit)] { return cagri.ac(gelen); });
}

Gorev<OrtakTasimaSonucu> OrtakIstemci::ilkDeneme(Gonderim& gonderim)
{
    try {
        co_return co_await istek(gonderim);
    } catch (const HttpHatasi& hata) {
        if (hata.tur != HttpHatasi::Tur::gonderilemedi)
            throw gonderim.cagri.etkili
                ? MuhurluCagri::belirsiz()
                : KovenarHatasi(u"ORTAK_KOPTU"_s, u"İstasyonla bağlantı koptu. Tekrar deneyin."_s, 503);
    }
    if (!co_await adresYenile(gonderim))
        throw ulasilamadi();
    co_return co_await sonrakiDeneme(gonderim);
}

Gorev<OrtakTasimaSonucu> OrtakIstemci::sonrakiDeneme(Gonderim& gonderim)
{
    bool gitmisOlabilir = true;
    try {
        co_return co_await istek(gonderim);
    } catch (const HttpHatasi& hata) {
        gitmisOlabilir = gonderim.ulasti || hata.tur != HttpHatasi::Tur::gonderilemedi;
    } catch (const KovenarHatasi&) {
    }
    throw gitmisOlabilir && gonderim.cagri.etkili ? MuhurluCagri::belirsiz() : ulasilamadi();
}

Gorev<void> OrtakIstemci::merhaba()
{
    if (!ayar_)
        co_return;
    const qint64 once = saat_.simdiMs();
    try {
        const HttpYanit yanit = co_await hat_.gonder(ayar_->adres, OrtakYollar::merhaba, std::nullopt, 8s);
        const JSONDegeri govde = JSONDegeri::ayristir(yanit.govde).value_or(nullptr);
        const double zaman = govde[u"zaman"].sayiDegeri().value_or(0);
        if (zaman >= 1 && zaman < 1e15)
            saatFarkiMs_ = qint64(zaman) - (once + saat_.simdiMs() + 1) / 2;
    } catch (const HttpHatasi&) {
    }
}

// True when there is another address to try, also one that another call has found meanwhile.
Gorev<bool> OrtakIstemci::adresYenile(const Gonderim& gonderim)
{
    const QString& cihazId = gonderim.cagri.cihazId;
    if (kesif_ && !bulutMu() && ayniEslesme(cihazId) && ayar_->adres == gonderim.adres) {
        const auto bulunan = co_await kesif_->ara(ayar_->istasyonId, quint16(ayar_->port));
        if (bulunan && ayniEslesme(cihazId))
            ayar_->adres = *bulunan;
    }
    co_return ayniEslesme(cihazId) && ayar_->adres != gonderim.adres;
}

Gorev<std::optional<OrtakIstemci::UzakDurum>>
OrtakIstemci::uzakDurumGetir(std::chrono::milliseconds enFazlaYas)
{
    const qint64 yas = saat_.simdiMs() - uzakDurumZamani_;
    if (uzakDurum_ && yas >= 0 && yas < enFazlaYas.count())
        co_return uzakDurum_;
    // A poll that began under an earlier pairing leaves nothing behind.
    while (ayar_) {
        const Bekleyis<void> bitti;
        yoklamayiBekleyenler_.push_back(bitti);
        if (yoklamayiBekleyenler_.size() == 1)
            kapsam_.baslat(uzakDurumYokla());
        co_await bitti;
        if (uzakDurum_)
            break;
    }
    co_return uzakDurum_;
}

Gorev<void> OrtakIstemci::uzakDurumYokla()
{
    const QString cihazId = ayar_->cihazId;
    UzakDurum durum;
    try {
        const OrtakTasimaSonucu sonuc = co_await cagir(OrtakYollar::uzakDurum, u"GET"_s);
        if (sonuc.kod == 200 && bayrak(sonuc.json[u"ok"]))
            durum.veri = sonuc.json;
        else
            durum.hata = sonuc.hataKodu().value_or(OrtakHatalari::beklenmedik().kod);
    } catch (const KovenarHatasi& hata) {
        durum.hata = hata.kod;
    } catch (const std::exception&) {
        durum.hata = ulasilamadi().kod;
    }
    uzakDurumuYaz(cihazId, std::move(durum));
    for (const auto& bekleyen : std::exchange(yoklamayiBekleyenler_, {}))
        bekleyen.coz();
}

void OrtakIstemci::uzakDurumuYaz(const QString& cihazId, UzakDurum durum)
{
    if (!ayniEslesme(cihazId))
        return;
    uzakDurum_ = std::move(durum);
    uzakDurumZamani_ = saat_.simdiMs();
}

} // namespace kovenar::imza
