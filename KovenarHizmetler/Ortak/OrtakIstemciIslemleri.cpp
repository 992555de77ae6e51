#include "KovenarHizmetler/Ortak/OrtakIstemciIslemleri.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"
#include "KovenarAlan/Portal/UyapGirisMetni.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarHizmetler/Ortak/OrtakPencereHatasi.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarImza/Kanal/OrtakSiniflama.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::hizmet {

using namespace imza;
using Nesne = JSONDegeri::Nesne;

namespace {

QString metin(const JSONDegeri& deger)
{
    return deger.esnekMetin().value_or(QString());
}

QString hedefYaz(const IstekBaglami& baglam)
{
    QList<std::pair<QString, QString>> ciftler;
    for (const auto& [ad, deger] : baglam.sorgu.asKeyValueRange())
        ciftler.append({ad, deger});
    return ciftler.isEmpty() ? baglam.yol : baglam.yol + u'?' + sorguYaz(ciftler);
}

YerelYanit iletmeHatasi(const KovenarHatasi& hata, bool yolaCikti)
{
    const auto ayrinti = [&hata](const QString& ad) { return hata.ayrinti.value(ad) == u"true"; };
    if (yolaCikti && (hata.kod == u"BELIRSIZ" || ayrinti(u"belirsiz"_s)))
        return YerelYanit::hata(hata.httpDurum, hata.kod, hata.ileti, {{u"belirsiz"_s, true}});
    const bool gonderilmedi = !yolaCikti || hata.kod == u"ORTAK_ULASILAMADI" || ayrinti(u"gonderilmedi"_s);
    return YerelYanit::hata(hata.httpDurum, hata.kod, hata.ileti, {{u"gonderilmedi"_s, gonderilmedi}});
}

bool yetkiYokMu(const YerelYanit& yanit)
{
    const QString kod = metinYaDaBos((*yanit.govde)[u"code"]);
    return kod == u"ORTAK_YETKI" || kod == OrtakUzakKurallari::uzakYetkiHatasi().kod;
}

bool hakYok(const KovenarHatasi& hata)
{
    return hata.httpDurum == 401 || hata.httpDurum == 403;
}

void istasyonOlmamali(const OrtakAyarKaynagi& kaynak)
{
    if (kaynak.ayar().istasyonMu())
        throw KovenarHatasi(u"ORTAK_MOD"_s,
                            u"Bu bilgisayar ortak e-imza istasyonu. Önce istasyonu kapatın."_s, 409);
}

} // namespace

OrtakIstemciIslemleri::OrtakIstemciIslemleri(OrtakAyarKaynagi& kaynak, Ortam o)
    : belirtecler(o.saat)
    , kaynak_(kaynak)
    , cihazAdi_(o.cihazAdi)
    , istemci_({}, o.tasiyici, o.kesif, o.saat)
{
    if (o.web)
        pencereler_.emplace(
            OrtakUyapPencereleri::Ortam{o.saat, o.http, o.web, o.uyapKoku,
                                        std::bind_front(&OrtakIstemciIslemleri::ortakGirisImzasiIste, this),
                                        std::bind_front(&OrtakIstemciIslemleri::ortakPencereBildir, this)});
    istemci_.uyapOkumaYolu = o.uyapOkumaYolu;
    ayardanYukle();
}

void OrtakIstemciIslemleri::ayardanYukle()
{
    const OrtakAyar ayar = kaynak_.ayar();
    istemci_.ayarla(ayar.istemciMi() ? ayar.istemci : std::nullopt);
    eslesme.ata(ayar.istemciMi() ? std::optional(ayar.istemci->cihazId) : std::nullopt);
}

// --- The pairing

Gorev<QString> OrtakIstemciIslemleri::istasyonaBaglan(JSONDegeri govde)
{
    // The code is spent once the station has it: what was begun is stored.
    return kapsam_.yurut(iptalsiz(eslestir(std::move(govde))));
}

Gorev<QString> OrtakIstemciIslemleri::eslestir(JSONDegeri govde)
{
    if (!kaynak_.kullanilabilir())
        throw OrtakAyarKaynagi::saklamaHatasi();
    istasyonOlmamali(kaynak_);
    const auto ad = duzMetin(govde[u"cihazAd"]);
    const auto sonuc = co_await istemci_.eslestir(metin(govde[u"adres"]), metin(govde[u"kod"]),
                                                  ad ? ilkGorunur(*ad, 60).toString() : cihazAdi_);
    if (kaynak_.ayar().istasyonMu())
        istemci_.ayril();
    istasyonOlmamali(kaynak_);
    // Windows of an earlier pairing are logged in as another lawyer.
    kapsam_.baslat(pencereleriKapat());
    eslesmeyiYaz(sonuc.ayar);
    co_return sonuc.dogrulama;
}

Gorev<void> OrtakIstemciIslemleri::istasyondanAyril()
{
    return kapsam_.yurut(iptalsiz(ayril()));
}

Gorev<void> OrtakIstemciIslemleri::ayril()
{
    co_await pencereleriKapat();
    if (!*eslesme)
        co_return;
    istemci_.ayril();
    eslesmeyiYaz(std::nullopt);
}

void OrtakIstemciIslemleri::eslesmeyiYaz(const std::optional<OrtakIstemciAyari>& yeni)
{
    kaynak_.degistir([&](OrtakAyar& ayar) {
        ayar.mod = yeni ? OrtakMod::istemci : OrtakMod::kapali;
        ayar.istemci = yeni;
    });
    belirtecler.unut();
    // Whose cases were shown until now, another station's owner's perhaps.
    yetkiBekleniyor_ = false;
    yetkiGitti();
    eslesme.ata(yeni ? std::optional(yeni->cihazId) : std::nullopt);
    kaynak_.kaydet();
}

// The client may have found its station at a new address.
void OrtakIstemciIslemleri::istemciAyariniEsitle()
{
    const auto& guncel = istemci_.ayar();
    if (!guncel || guncel->cihazId != *eslesme || kaynak_.ayar().istemci == guncel)
        return;
    kaynak_.degistir([&](OrtakAyar& ayar) { ayar.istemci = guncel; });
    kaynak_.arkaPlandaKaydet();
}

void OrtakIstemciIslemleri::kisiAyrildi()
{
    belirtecler.unut();
    yetkiBekleniyor_ = true;
    kapsam_.baslat(pencereleriKapat());
}

// --- Calls

void OrtakIstemciIslemleri::yetkiGitti()
{
    if (!std::exchange(yetkiBekleniyor_, true) && yetkiGidince)
        yetkiGidince();
}

Gorev<YerelYanit> OrtakIstemciIslemleri::ilet(JSONDegeri govde, IstekBaglami baglam)
{
    if (const auto yerel = OrtakSiniflama::istemcideYerelYanit(baglam.yol))
        co_return YerelYanit::tamam(*yerel);
    const bool okuma = baglam.yontem.toUpper() == u"GET";
    const UcSinifi sinif = UyapSiniflama::sinifla(baglam.yol, govde);
    bool yolaCikti = false;
    try {
        auto belirtec = baglam.ortakBelirtec;
        if (sinif != UcSinifi::cihaz)
            belirtec = co_await kullaniciBelirteci(baglam);
        if (belirtec != baglam.ortakBelirtec && std::exchange(yetkiBekleniyor_, false) && yetkiGelince)
            yetkiGelince();
        yolaCikti = true;
        auto yanit = co_await gonder(hedefYaz(baglam), okuma ? u"GET"_s : u"POST"_s,
                                     okuma ? JSONDegeri() : std::move(govde), belirtec, baglam.arkaPlan);
        if (sinif == UcSinifi::sorgu && belirtec != baglam.ortakBelirtec &&
            (*yanit.govde)[u"code"].metinDegeri() == u"ORTAK_YETKI"_s)
            yetkiGitti();
        co_return yanit;
    } catch (const IptalEdildi&) {
        throw;
    } catch (const KovenarHatasi& hata) {
        co_return iletmeHatasi(hata, yolaCikti);
    } catch (const std::exception&) {
        co_return YerelYanit::hata(500, u"ORTAK_HATA"_s, u"İstasyonda beklenmedik bir hata oluştu."_s);
    }
}

Gorev<YerelYanit> OrtakIstemciIslemleri::istasyonaSor(QString yol, QString yontem, JSONDegeri govde)
{
    return gonder(std::move(yol), std::move(yontem), std::move(govde), {}, false);
}

Gorev<YerelYanit> OrtakIstemciIslemleri::gonder(QString hedef, QString yontem, JSONDegeri govde,
                                                std::optional<QString> belirtec, bool arkaPlan)
{
    // The token was kept by this computer's clock, which may be slow.
    const auto yenile = [this, belirtec]() -> Gorev<std::optional<QString>> {
        belirtecler.birak(belirtec);
        return belirtecler.al(istemci_.ayar() ? istemci_.ayar()->sahipId : std::nullopt);
    };
    auto sonuc = co_await istemci_.cagir(hedef, yontem, std::move(govde), belirtec, arkaPlan, yenile);
    istemciAyariniEsitle();
    const YerelYanit yanit{sonuc.kod, std::move(sonuc.json)};
    if (yetkiYokMu(yanit))
        belirtecler.birak(belirtec);
    if (metinYaDaBos((*yanit.govde)[u"code"]) == OrtakHatalari::eslesmemis().kod)
        yetkiGitti();
    co_return yanit;
}

Gorev<std::optional<QString>> OrtakIstemciIslemleri::kullaniciBelirteci(IstekBaglami baglam)
{
    if (baglam.ortakBelirtec && !baglam.ortakBelirtec->isEmpty())
        co_return baglam.ortakBelirtec;
    try {
        co_return co_await belirtecler.al(istemci_.ayar() ? istemci_.ayar()->sahipId : std::nullopt);
    } catch (const KovenarHatasi& hata) {
        if (hakYok(hata))
            yetkiGitti();
        throw;
    }
}

// --- Portal windows

Gorev<YerelYanit> OrtakIstemciIslemleri::uyapPenceresi(ImzaIslemi islem, JSONDegeri govde,
                                                       IstekBaglami baglam)
{
    if (!*eslesme)
        co_return YerelYanit::hata(
            409, u"ORTAK_MOD"_s,
            u"Bu bilgisayar ortak e-imza istemcisi değil. Kart bu bilgisayardaysa UYAP'a normal bağlanın."_s);
    if (!pencereler_)
        co_return YerelYanit::hata(500, u"TARAYICI_ACILAMADI"_s, u"Tarayıcı açılamadı."_s);
    if (islem == ImzaIslemi::ortakUyapKapat)
        co_await pencereler_->kapat(metin(govde[u"pencereId"]));
    if (islem != ImzaIslemi::ortakUyapAc)
        co_return YerelYanit::tamam(co_await pencereler_->durum());

    if (istemci_.bulutMu())
        co_return YerelYanit::hata(403, u"ORTAK_UZAK_PENCERE_YOK"_s, OrtakImzaMetinleri::uzakPencereYok());
    const auto belirtec = co_await kullaniciBelirteci(baglam);
    if (!belirtec)
        co_return YerelYanit::hata(401, u"ORTAK_BELIRTEC_YOK"_s,
                                   u"Oturum belirteci yok; paneli yenileyin."_s);
    co_return YerelYanit::tamam(co_await pencereler_->ac(*belirtec));
}

Gorev<void> OrtakIstemciIslemleri::pencereleriKapat()
{
    if (pencereler_)
        co_await pencereler_->tumunuKapat();
}

Gorev<OrtakGirisImzasi> OrtakIstemciIslemleri::ortakGirisImzasiIste(QString pencereId, QString belirtec)
{
    const auto yanit =
        co_await gonder(u"/ortak/uyap-giris-imza"_s, u"POST"_s,
                        Nesne{{u"icerik"_s, uyapGirisMetni}, {u"pencereId"_s, pencereId}}, belirtec, false);
    const JSONDegeri& govde = *yanit.govde;
    const auto veri = govde[u"imzaliVeri"].metinDegeri(), txId = govde[u"txId"].metinDegeri();
    if (yanit.durum == 200 && bayrak(govde[u"ok"]) && veri && txId)
        co_return OrtakGirisImzasi{*veri, *txId, {}};
    throw OrtakPencereHatasi(duzMetin(govde[u"code"]).value_or(u"SIGN_FAIL"_s),
                             duzMetin(govde[u"error"]).value_or(u"İstasyondan giriş imzası alınamadı."_s),
                             yanit.durum, nullDegilse(govde[u"oturum"]));
}

Gorev<JSONDegeri> OrtakIstemciIslemleri::ortakPencereBildir(QStringList acik)
{
    const auto yanit = co_await istasyonaSor(u"/ortak/uyap-pencere"_s, u"POST"_s,
                                             Nesne{{u"acik"_s, JSONDegeri::Dizi(acik.begin(), acik.end())}});
    // A refusal would be read as a count of no sessions.
    co_return yanit.durum == 200 ? *yanit.govde : JSONDegeri();
}

// --- The station's state

Gorev<std::optional<OrtakIstemciIslemleri::UzakDurum>> OrtakIstemciIslemleri::uzakDurum()
{
    if (!*eslesme)
        co_return std::nullopt;
    auto uzak = co_await istemci_.uzakDurumGetir(std::chrono::seconds(4));
    istemciAyariniEsitle();
    if (uzak && uzak->hata == OrtakHatalari::eslesmemis().kod)
        yetkiGitti();
    co_return uzak;
}

Gorev<std::optional<ArsivKimligi>> OrtakIstemciIslemleri::istasyonKimligi(bool arsivAcik)
{
    // The pairing is the computer's, the right to read the user's. Without the server's word an archive
    // stays as open or as hidden as it is.
    std::optional<QString> belirtec;
    try {
        belirtec = co_await kullaniciBelirteci({});
        const auto yuk = YetkiBelirteci::yukuOku(belirtec.value_or(QString()));
        const QStringList haklar = metinDizisi(yuk.value_or(nullptr)[u"yetki"]);
        yetkiBekleniyor_ = yuk && !haklar.contains(u"sorgu") && !haklar.contains(u"sahip");
    } catch (const KovenarHatasi& hata) {
        yetkiBekleniyor_ = !arsivAcik || hakYok(hata);
    }
    if (yetkiBekleniyor_)
        co_return std::nullopt;
    // The station tells its owner's number only to whom she has given a right.
    JSONDegeri uyap;
    try {
        uyap = (*(co_await gonder(OrtakYollar::uzakDurum, u"GET"_s, {}, belirtec, false)).govde)[u"uyap"];
    } catch (const KovenarHatasi&) {
        // Out of reach.
    }
    const auto& ayar = istemci_.ayar();
    if (!ayar || yetkiBekleniyor_)
        co_return std::nullopt;
    if (const auto tc = uyap[u"tc"].metinDegeri(); tc && ArsivKurallari::tcGecerli(*tc)) {
        const auto ad = uyap[u"ad"].metinDegeri();
        co_return ArsivKimligi::tc(*tc, ad ? ad : ayar->sahipAd, ArsivTuru::avukat);
    }
    if (ayar->sahipId && !ayar->sahipId->isEmpty())
        co_return ArsivKimligi::ortak(*ayar->sahipId, ayar->sahipAd);
    co_return std::nullopt;
}

JSONDegeri OrtakIstemciIslemleri::durum() const
{
    const auto& a = istemci_.ayar();
    if (!a)
        return {};
    const auto uzak = istemci_.sonUzakDurum().value_or(UzakDurum());
    const auto yaDaNull = JSONDegeri::metinYaDaNull;
    return Nesne{{u"istasyonId"_s, a->istasyonId},
                 {u"istasyonAd"_s, yaDaNull(a->istasyonAd)},
                 {u"adres"_s, a->adres},
                 {u"tenantId"_s, yaDaNull(a->tenantId)},
                 {u"sahipId"_s, yaDaNull(a->sahipId)},
                 {u"sahipAd"_s, yaDaNull(a->sahipAd)},
                 {u"eslesti"_s, a->eslesti},
                 {u"bulut"_s, istemci_.bulutMu()},
                 {u"dogrulama"_s, yaDaNull(istemci_.dogrulama())},
                 {u"bagli"_s, uzak.veri.has_value()},
                 {u"hata"_s, yaDaNull(uzak.hata)},
                 {u"uzak"_s, uzak.veri.value_or(JSONDegeri())}};
}

JSONDegeri OrtakIstemciIslemleri::ortakOzeti(const UzakDurum& uzak) const
{
    const JSONDegeri bilgi = durum();
    return Nesne{{u"mod"_s, u"istemci"_s},
                 {u"bagli"_s, uzak.veri.has_value()},
                 {u"hata"_s, JSONDegeri::metinYaDaNull(uzak.hata)},
                 {u"istasyonAd"_s, bilgi[u"istasyonAd"]},
                 {u"sahipAd"_s, bilgi[u"sahipAd"]}};
}

} // namespace kovenar::hizmet
