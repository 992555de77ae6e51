#include "KovenarUyap/Avukat/UyapAvukatIstemcisi.h"

#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPIletisi.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"
#include "KovenarTemel/Zaman/IsoZaman.h"
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/Desen.h"
#include "KovenarUyap/WebOturumu/AgHatasi.h"
#include "KovenarUyap/WebOturumu/BelgeBoyu.h"
#include "KovenarUyap/WebOturumu/SayfaHataMetni.h"
#include "KovenarUyap/WebOturumu/YerlesimAdi.h"
#include "KovenarUyap/Yanit/YanitSinifi.h"

#include <QScopedValueRollback>

// How the lawyer-portal client sends requests: the gateway, documents and the liveness probe.
namespace kovenar::uyap {

namespace {

constexpr int enCokTekrar = 2;
constexpr qint64 ilkSoruAraligiMs = 15'000;
constexpr qint64 enUzunSoruAraligiMs = 600'000;
constexpr qsizetype enCokYazmaKaydi = 20;
constexpr qint64 enUzunSecimMs = 10'000;
constexpr qint64 onSoruSuresiMs = 10'000;

const QString belirsiz = u"belirsiz"_s;
const QString oturumDusmus = u"oturum düşmüş"_s;

// A failed write may have been carried out.
UyapHatasi belirsizHatasi(bool sayfaKapandi)
{
    const QString neden = sayfaKapandi ? u"UYAP oturum penceresi istek sırasında kapandı"_s
                                       : u"İstek UYAP'a gönderildi ama yanıt alınamadı"_s;
    return UyapHatasi(
        u"BELIRSIZ"_s,
        neden + u" — işlemin yapılıp yapılmadığı BELİRSİZ. Tekrar göndermeden önce UYAP'ta kontrol edin."_s,
        {{u"neden"_s, neden}});
}

UyapHatasi sureDoldu()
{
    return UyapHatasi(
        u"GONDERILMEDI_SURE"_s,
        u"İstek UYAP'a gönderilmedi: Araç sırası beklerken istek süresi doldu. İşlem yapılmadı — tekrar deneyebilirsiniz."_s);
}

UyapHatasi tarifYok(std::optional<QString> kod)
{
    return UyapHatasi(std::move(kod),
                      u"UYAP uç tarifi henüz yüklenmedi. Paneli yenileyip tekrar bağlanın."_s);
}

UyapHatasi izinsizAdres()
{
    return UyapHatasi(std::nullopt, u"İzin verilmeyen adres (yalnız UYAP)."_s);
}

bool tamAdresMi(const QString& yol)
{
    return yol.startsWith("http://"_L1, Qt::CaseInsensitive) ||
           yol.startsWith("https://"_L1, Qt::CaseInsensitive);
}

UyapHatasi okumaHatasi(const QString& metin)
{
    return UyapHatasi(std::nullopt, AgHatasi::zamanAsimiMi(metin) ? UyapHatalari::zamanAsimiMesaji
                                                                  : UyapHatalari::ulasilamadiMesaji);
}

bool yazar(const UyapFetchGirdisi& girdi)
{
    return girdi.yazmaMi() && girdi.degistirebilir();
}

bool belirsizMi(const UyapFetchGirdisi& girdi, const UyapHamYanit& yanit)
{
    // What is only not known to read may find nothing.
    const bool bulamamis = !yazar(girdi) && yanit.status >= 200 && yanit.status < 300;
    const QString sinif = yanit.uyapHata ? yanit.uyapHata->kod : QString();
    return girdi.degistirebilir() && !bulamamis &&
           yazmaHukmu(yanit.status, yanit.json, sinif) == YazmaHukmu::belirsiz;
}

// What the portal refused, and does not say in its own way.
std::optional<UyapHataSinifi> reddi(const UyapHamYanit& yanit)
{
    if (yanit.status < 400)
        return std::nullopt;
    const auto hata = yanit.json ? YanitBicimi::hata(*yanit.json) : std::nullopt;
    const QString ileti = hata ? hata->ileti : QString();
    return UyapHataSinifi::yap(SinifKodu::diger,
                               ileti.isEmpty() ? u"UYAP isteği tamamlayamadı (HTTP %1)."_s.arg(yanit.status)
                                               : ileti,
                               hata ? hata->kod : QString());
}

QString sifresizMetin(QString metin);

// The lawyer's own data hold the portal password, which leaves this program on no road.
UyapJSON sifresiz(const UyapJSON& veri)
{
    if (const auto metin = veri.metinDegeri())
        return sifresizMetin(*metin);
    if (veri.diziDegeri()) {
        UyapJSON::Dizi ogeler;
        for (const UyapJSON& oge : veri.dizi())
            ogeler.append(sifresiz(oge));
        return ogeler;
    }
    if (!veri.nesneDegeri())
        return veri;
    UyapJSON::Nesne uyeler;
    for (const auto& [ad, deger] : veri.nesne()) {
        if (ad != "sifre"_L1)
            uyeler.ayarla(ad, sifresiz(deger));
    }
    return uyeler;
}

// The same for JSON in a text, and for what is cut or damaged.
QString sifresizMetin(QString metin)
{
    if (!metin.contains("sifre"_L1) && !metin.contains("\\u00"_L1))
        return metin;
    if (const auto json = UyapJSON::ayristir(metin); json && !json->nullMu()) {
        const UyapJSON temiz = sifresiz(*json);
        return temiz == *json ? metin : temiz.jsonMetni();
    }
    static const QRegularExpression uye(uR"("sifre"\s*:\s*("(\\.|[^"\\])*+"?|[^,}]*))"_s);
    static const QRegularExpression ictekiUye(uR"((?s)\\"sifre\\.*)"_s);
    return metin.replace(uye, uR"("sifre":null)"_s).remove(ictekiUye);
}

// The page would fail on such a file only when the request already counts as sent, or send it without one.
bool dosyalarOkunur(const UyapJSON::Nesne& alanlar)
{
    return std::all_of(alanlar.begin(), alanlar.end(), [](const auto& alan) {
        if (!alan.deger.uye(u"base64") && !alan.deger.uye(u"mimeType"))
            return true;
        const auto metin = alan.deger[u"base64"].metinDegeri();
        return metin && base64Coz(*metin);
    });
}

// Whoever is sent to a notice of maintenance may still be logged in. The log-in page may speak of it, too.
bool bakimDuyurusuMu(const SayfaYaniti& yanit, bool giriste)
{
    const auto sinif = YanitSinifi::belgeSinifla(yanit.durum, yanit.icerikTuru(), {}, yanit.govde);
    const QByteArray sayfa = yanit.govde.toLower();
    return sinif && sinif->kod == SinifKodu::bakim && !sayfa.contains("<input") &&
           !(giriste && sayfa.contains("<script"));
}

// An identifier as the portal takes it: without the quotes that its pages put around it.
QString belgeKimligi(QString kimlik)
{
    static const QRegularExpression tirnak(u"^\"+|\"+$"_s);
    return sorguDegeriKodla(kimlik.remove(tirnak));
}

} // namespace

// --- The gateway

Gorev<UyapHamYanit> UyapAvukatIstemcisi::fetch(UyapFetchGirdisi girdi)
{
    try {
        co_return co_await gecir(girdi);
    } catch (const UyapHatasi& h) {
        if (!girdi.degistirebilir() || h.kod == u"BELIRSIZ"_s)
            throw;
        // A write that has left gives no other error.
        UyapHatasi hata = h;
        hata.ekler.ayarla(u"gonderilmedi"_s, true);
        throw hata;
    }
}

Gorev<UyapHamYanit> UyapAvukatIstemcisi::gecir(UyapFetchGirdisi girdi)
{
    fetchDenetle(girdi);
    if (!oturumVar())
        throw UyapHatalari::oturumYok();
    const qint64 oturumNo = oturum().no;
    if (girdi.multipart &&
        !co_await arkaPlanda([alanlar = *girdi.multipart] { return dosyalarOkunur(alanlar); }))
        throw UyapHatasi(u"DOSYA_OKUNAMADI"_s, u"Gönderilecek dosya okunamadı (Base64 değil)."_s);
    // The queue's task has a flag of its own, and would send before it hears of this one's.
    co_await iptalNoktasi();
    co_return co_await istekler_.yurut(sirayaGir(oturumNo, std::move(girdi)));
}

Gorev<KilitTutamaci> UyapAvukatIstemcisi::siraBekle(qint64 oturumNo, PortalOnceligi oncelik,
                                                    std::function<bool()> istemciAyrildi,
                                                    KilitTutamaci eldeki)
{
    return siraBekle(kilit_.al(int(oncelik), std::move(eldeki)), oturumNo, std::move(istemciAyrildi));
}

Gorev<KilitTutamaci> UyapAvukatIstemcisi::siraBekle(Gorev<KilitTutamaci> sira, qint64 oturumNo,
                                                    std::function<bool()> istemciAyrildi)
{
    const qint64 kesmeNo = kesmeNo_;
    KilitTutamaci tutamac;
    try {
        tutamac = co_await std::move(sira);
    } catch (const IptalEdildi&) {
        if (kesmeNo == kesmeNo_)
            throw;
        throw UyapHatalari::oturumYok();
    }
    if (oturumNo != oturum().no || !oturumVar() || duruyor_)
        throw UyapHatalari::oturumYok();
    if (istemciAyrildi())
        throw UyapHatalari::istemciAyrildi();
    co_return tutamac;
}

Gorev<std::shared_ptr<PortalSirasi>> UyapAvukatIstemcisi::sirayiTut(PortalOnceligi oncelik,
                                                                    std::function<bool()> istemciAyrildi)
{
    if (!oturumVar())
        co_return nullptr;
    const qint64 no = oturum().no;
    KilitTutamaci kilit = co_await siraBekle(no, oncelik, std::move(istemciAyrildi));
    co_return std::make_shared<PortalSirasi>(PortalSirasi{std::move(kilit), no, kesmeNo_});
}

Gorev<void> UyapAvukatIstemcisi::yolVer(std::shared_ptr<PortalSirasi> sira)
{
    if (sira)
        sira->kilit = co_await siraBekle(
            sira->oturumNo, PortalOnceligi::surenArkaPlan, [] { return false; }, std::move(sira->kilit));
}

void UyapAvukatIstemcisi::fetchDenetle(const UyapFetchGirdisi& girdi) const
{
    static const Desen tanimsizYol(uR"(^(undefined|null)(\b|$))"_s);
    if (girdi.sonGecerlilik > 0 && girdi.sonGecerlilik < simdi())
        throw sureDoldu();
    const QString yol = girdi.path.value_or(QString());
    if (yol.isEmpty() || tanimsizYol.bulur(yol)) {
        if (!tarif_.yuklu)
            throw tarifYok({});
        throw UyapHatasi(
            u"UC_YOK"_s,
            u"Bu işlem hesabınızdaki modüllerde yok ya da işlem listesi güncel değil — sayfayı yenileyin (İcra Takibi modülü gerekir)."_s);
    }
    if (girdi.kapsam == YerelIstek::Kapsam::mcp && girdi.yazmaMi())
        throw UyapHatalari::mcpYazmaYasak();
    adresDenetle(yol, girdi.referer);
    if (!tarif_.yuklu)
        throw tarifYok(u"UC_TARIFI_YOK"_s);
    if (girdi.istemciAyrildi())
        throw UyapHatalari::istemciAyrildi();
}

QUrl UyapAvukatIstemcisi::portalAdresi(const QString& yol) const
{
    return QUrl(tamAdresMi(yol) ? yol : adres_.guncel() + yol);
}

void UyapAvukatIstemcisi::adresDenetle(const QString& yol, const std::optional<QString>& referer) const
{
    if (!adres_.uyapAdresiMi(portalAdresi(yol)))
        throw izinsizAdres();
    if (!referer || referer->isEmpty())
        return;
    if ((!tamAdresMi(*referer) && !referer->startsWith(u'/')) || !adres_.uyapAdresiMi(portalAdresi(*referer)))
        throw UyapHatasi(std::nullopt, u"İzin verilmeyen referer (yalnız UYAP)."_s);
}

SayfaIstegi UyapAvukatIstemcisi::sayfaIstegiKur(const UyapFetchGirdisi& girdi) const
{
    SayfaIstegi istek;
    istek.url = portalAdresi(*girdi.path);
    istek.yontem = girdi.method;
    const bool refererVar = girdi.referer && !girdi.referer->isEmpty();
    const QString referer = refererVar ? *girdi.referer : u"/dosya-sorgulama"_s;
    istek.referer = tamAdresMi(referer) ? referer : adres_.guncel() + referer;
    istek.yazma = girdi.degistirebilir();
    istek.sonGecerlilik = girdi.sonGecerlilik;
    istek.zamanAsimiMs = std::clamp<qint64>(girdi.zamanAsimiMs, 60'000, 240'000);
    if (girdi.multipart) {
        istek.govde = cokParcaliAlanlar(*girdi.multipart);
        return istek;
    }
    istek.basliklar = {{u"content-type"_s, u"application/json"_s}};
    if (girdi.body && !girdi.body->nullMu())
        istek.govde = girdi.body->metinDegeri().value_or(girdi.body->jsonMetni());
    return istek;
}

bool UyapAvukatIstemcisi::dosyaSecerMi(const QString& yol) const
{
    const QString secen = yalinYol(tarif_.ep.value(u"dosyaAyrinti"_s));
    return !secen.isEmpty() && yalinYol(yol) == secen;
}

Gorev<UyapHamYanit> UyapAvukatIstemcisi::sirayaGir(qint64 oturumNo, UyapFetchGirdisi girdi, bool yeniden)
{
    UyapHamYanit yanit;
    {
        KilitTutamaci tutamac;
        if (!girdi.sira)
            tutamac = co_await siraBekle(oturumNo, girdi.oncelik, girdi.istemciAyrildi);
        else if (!sayfa_ || girdi.sira->oturumNo != oturum().no || girdi.sira->kesmeNo != kesmeNo_)
            throw UyapHatalari::oturumYok();
        const bool secer = dosyaSecerMi(girdi.path.value_or(QString()));
        const QString dosyaId = girdi.body.value_or(UyapJSON())[u"dosyaId"].metinHali();
        // It may arrive, and its answer not.
        if (secer)
            secili_ = secili_.value_or(dosyaId) == dosyaId ? dosyaId : QString();
        const qint64 elleSecimNo = elleSecimNo_;
        // From here on the request may have left: its outcome counts, whether or not anyone still waits.
        yanit = co_await iptalsiz(istekGonder(girdi));
        // The user's may have come after it.
        if (secer && yanit.basarili() && elleSecimNo == elleSecimNo_ && simdi() - elleSecim_ > enUzunSecimMs)
            secili_ = dosyaId;
    }
    avukatiTani(yanit, girdi.path.value_or(QString()));
    const bool belirsizdir = belirsizMi(girdi, yanit);
    const auto sinif = yanit.uyapHata;
    bool bitti = false;
    // A write's redirect is mostly to the log-in page.
    if (yanit.status == 0 || (sinif && sinif->kod == SinifKodu::oturum)) {
        if (girdi.path == UcTarifi::yoklama)
            oturumDustu();
        bitti = co_await oturumBittiMi(oturumNo, girdi.sira);
        if (!bitti && !yeniden && !girdi.degistirebilir())
            co_return co_await sirayaGir(oturumNo, std::move(girdi), true);
        if (!bitti) {
            yanit.expired = false;
            yanit.uyapHata.reset();
        }
    }
    if (!belirsizdir) {
        if (!yanit.uyapHata)
            yanit.uyapHata = reddi(yanit);
        co_return yanit;
    }
    UyapHatasi hata = belirsizHatasi(false);
    if (sinif)
        hata.ekler.ayarla(u"uyapHata"_s, sinif->json());
    if (bitti)
        hata.ekler.ayarla(u"expired"_s, true);
    throw hata;
}

// Where the portal answers nobody, documents would only end as uncertain. One odd answer is none.
Gorev<void> UyapAvukatIstemcisi::gonderimdenOnceSor(Sayfa sayfa)
{
    const UyapFetchGirdisi soru(UcTarifi::yoklama, u"POST"_s, UyapJSON::Nesne());
    SayfaIstegi istek = sayfaIstegiKur(soru);
    istek.zamanAsimiMs = onSoruSuresiMs;
    UyapHatasi engel = UyapHatalari::oturumBitti();
    for (int tekrar = 0; tekrar <= enCokTekrar; ++tekrar) {
        co_await ortam_.saat.bekle(1'500 * tekrar);
        try {
            UyapHamYanit okunan = yanitIsle(co_await sayfa->istekYap(istek), soru);
            siniflandir(okunan, soru);
            const QString sinif = okunan.uyapHata ? okunan.uyapHata->kod : QString();
            if (sinif != SinifKodu::oturum && sinif != SinifKodu::bakim)
                co_return;
            engel = sinif == SinifKodu::oturum ? UyapHatalari::oturumBitti()
                                               : UyapHatasi(sinif, okunan.uyapHata->mesaj);
        } catch (const SayfaHatasi& hata) {
            if (hata.tur == SayfaHatasi::Tur::kapandi) {
                sayfaKapandi(sayfa);
                throw UyapHatalari::oturumYok();
            }
            // A slow one may still take them.
            if (hata.tur != SayfaHatasi::Tur::ag)
                co_return;
            engel = UyapHatasi(std::nullopt, UyapHatalari::ulasilamadiMesaji);
        }
    }
    if (engel == UyapHatalari::oturumBitti())
        oturumDustu();
    throw engel;
}

Gorev<UyapHamYanit> UyapAvukatIstemcisi::istekGonder(UyapFetchGirdisi girdi)
{
    const Sayfa sayfa = sayfa_;
    const qint64 oturumNo = oturum().no;
    if (girdi.multipart) {
        co_await gonderimdenOnceSor(sayfa);
        if (girdi.istemciAyrildi())
            throw UyapHatalari::istemciAyrildi();
    }
    // The time may have run out in the queue, and another log-in may have come.
    if (girdi.sonGecerlilik > 0 && girdi.sonGecerlilik < simdi())
        throw sureDoldu();
    if (girdi.oturum && girdi.oturum != oturumImi())
        throw UyapHatalari::oturumDegisti();

    const bool yazma = girdi.degistirebilir();
    const QScopedValueRollback yazarken(yazmaSuruyor_, yazma);
    const SayfaIstegi istek = sayfaIstegiKur(girdi);
    for (int tekrar = 0;; ++tekrar) {
        if (sayfa != sayfa_ || oturumNo != oturum().no)
            throw UyapHatalari::oturumYok();
        std::exception_ptr hata;
        std::optional<SayfaYaniti> yanit;
        bool kapandi = false, gonderilmedi = false;
        try {
            yanit = co_await sayfa->istekYap(istek);
        } catch (const SayfaHatasi& h) {
            hata = std::current_exception();
            kapandi = h.tur == SayfaHatasi::Tur::kapandi;
            gonderilmedi = h.gonderilmedi;
        } catch (...) {
            hata = std::current_exception();
        }
        if (yanit) {
            UyapHamYanit okunan = yanitIsle(*yanit, girdi);
            siniflandir(okunan, girdi);
            const QString sonuc = belirsizMi(girdi, okunan) ? belirsiz : u"yanıt alındı"_s;
            iletilemeyenYazmaEkle(girdi, okunan.expired ? oturumDusmus : sonuc);
            co_return okunan;
        }
        if (kapandi)
            sayfaKapandi(sayfa);
        if (gonderilmedi)
            throw kapandi ? UyapHatalari::oturumYok() : sureDoldu();
        if (yazma) {
            iletilemeyenYazmaEkle(girdi, belirsiz);
            throw belirsizHatasi(kapandi);
        }
        if (kapandi) {
            UyapHamYanit kapali{401, {}, u"browser-closed"_s, true, {}, {}};
            siniflandir(kapali, girdi);
            co_return kapali;
        }

        const QString metin = hataMetni(hata);
        if (girdi.istemciAyrildi())
            throw UyapHatalari::istemciAyrildi();
        if (tekrar == enCokTekrar || !AgHatasi::agHatasiMi(metin))
            throw okumaHatasi(metin);
        co_await ortam_.saat.bekle(1'500 * (tekrar + 1));
    }
}

UyapHamYanit UyapAvukatIstemcisi::yanitIsle(const SayfaYaniti& yanit, const UyapFetchGirdisi& girdi)
{
    auto json = UyapJSON::ayristir(QByteArrayView(yanit.govde));
    // The log-in page may have any address. Only the usual question is sure to stay at its own.
    const bool sapti = !json && yanit.sonUrl.path() != portalAdresi(girdi.path.value_or(QString())).path();
    const bool giriste = adres_.girisSayfasiMi(yanit.sonUrl);
    const bool girise =
        (giriste || (sapti && girdi.path == UcTarifi::yoklama)) && !bakimDuyurusuMu(yanit, giriste);
    if (girise)
        json.reset();
    if (json && json->nullMu())
        json.reset();
    if (json && (yanit.govde.contains("sifre") || yanit.govde.contains("\\u00")))
        json = sifresiz(*json);
    const QString metin = json ? yanit.metin() : sifresizMetin(yanit.metin());
    if (girise)
        return {401, {}, u"login-redirect"_s, true, {}, {}};
    if (YanitSinifi::oturumDustuMu(yanit.durum, metin, yazar(girdi), json))
        return {yanit.durum, {}, sifresizMetin(ilkGorunur(metin, 120).toString()), true, {}, {}};
    if (!sapti)
        sonYoklama_ = {simdi(), true};
    UyapHamYanit sonuc{yanit.durum, std::move(json), {}, false, {}, {}};
    if (!sonuc.json) {
        sonuc.text = ilkGorunur(metin, 2'000).toString();
        sonuc.hamMetin = metin;
    }
    return sonuc;
}

void UyapAvukatIstemcisi::siniflandir(UyapHamYanit& yanit, const UyapFetchGirdisi& girdi)
{
    // A write may be answered with a bare text, which is a number or tells of an error.
    const auto yalin = yazar(girdi) && yanit.json ? yanit.json->metinDegeri() : std::nullopt;
    const auto json = yalin ? std::nullopt : yanit.json;
    const QString metin = yalin.value_or(yanit.hamMetin.value_or(yanit.text.value_or(QString())));
    yanit.uyapHata = yanit.expired ? UyapHataSinifi::yap(SinifKodu::oturum)
                                   : YanitSinifi::sinifla(yanit.status, json, metin);
    hataKaydet(yanit.uyapHata, girdi.path.value_or(QString()), yanit.status);
}

// The portal's own answer tells whose session it is, also after a log-in in its window.
void UyapAvukatIstemcisi::avukatiTani(UyapHamYanit& yanit, const QString& yol)
{
    if (yol != UcTarifi::kisiselBilgiler || !yanit.json)
        return;
    const auto kisi = portalKisisi(*yanit.json);
    if (!kisi)
        return;
    if (baskasiMi(oturum().sahip, kisi->tc)) {
        baskasiGirebilir(pencereden_);
        yanit = {401, {}, u"other-person"_s, true, UyapHataSinifi::yap(SinifKodu::oturum), {}};
        return;
    }
    sahipAyarla(kisi->tc, kisi->ad);
}

void UyapAvukatIstemcisi::sahibiSor()
{
    if (oturumVar() && tarif_.yuklu && !oturum().ad)
        sahipSorusu_.degistir(sahibiOgren(oturum().no));
}

// The one place that asks whose session it is. Until the answer is there it works for whoever sits at this
// computer, feeds no archive and serves no colleague.
Gorev<void> UyapAvukatIstemcisi::sahibiOgren(qint64 no)
{
    for (qint64 aralik = ilkSoruAraligiMs; no == oturum().no && oturumVar();
         aralik = std::min(2 * aralik, enUzunSoruAraligiMs)) {
        try {
            const auto yanit = co_await fetch(UyapFetchGirdisi(
                UcTarifi::kisiselBilgiler, u"POST"_s, UyapJSON(UyapJSON::Nesne()), u"/uyap-bilgilerim"_s));
            if (yanit.json && portalKisisi(*yanit.json))
                co_return;
        } catch (const UyapHatasi&) {
            // Later, then.
        }
        co_await ortam_.saat.bekle(aralik);
    }
}

Gorev<Sahip> UyapAvukatIstemcisi::oturumSahibi(qint64 enCokMs)
{
    if (sahibiBeklenir()) {
        co_await ilkBiten(sahibiBekle(oturumlar_.akis()), ortam_.saat.bekle(enCokMs));
        beklenenSahip_ = oturum().no;
    }
    co_return oturum().sahip;
}

Gorev<void> UyapAvukatIstemcisi::sahibiBekle(Akis<PortalOturumBilgisi> oturumlar)
{
    while (const auto o = co_await oturumlar.sonraki()) {
        if (o->sahip || o->durum != BaglantiDurumu::bagli)
            co_return;
    }
}

void UyapAvukatIstemcisi::iletilemeyenYazmaEkle(const UyapFetchGirdisi& girdi, const QString& sonuc)
{
    if (!girdi.degistirebilir() || !girdi.istemciAyrildi())
        return;
    iletilemeyenYazma_.append(
        UyapJSON::Nesne{{u"yol"_s, ilkGorunur(yalinYol(girdi.path.value_or(QString())), 120).toString()},
                        {u"durum"_s, hamDeger(durum_)},
                        {u"sonuc"_s, sonuc},
                        {u"zaman"_s, isoZamanYaz(simdi())}});
    while (iletilemeyenYazma_.size() > enCokYazmaKaydi)
        iletilemeyenYazma_.removeFirst();
}

// One address may answer as if nobody were logged in while the session lives: the usual question tells.
Gorev<bool> UyapAvukatIstemcisi::oturumBittiMi(qint64 oturumNo, std::shared_ptr<PortalSirasi> sira)
{
    if (oturumNo == oturum().no && oturumVar()) {
        sonYoklama_ = {};
        co_await iptalsiz(yokla(std::move(sira)));
        if (oturumNo == oturum().no && !sonYoklama_.canli)
            oturumDustu();
    }
    co_return oturumNo != oturum().no || !oturumVar();
}

void UyapAvukatIstemcisi::oturumDustu()
{
    if (durum_ == UyapOturumDurumu::baglaniyor || durum_ == UyapOturumDurumu::bagli)
        durumAyarla(UyapOturumDurumu::suresiDoldu);
    sonYoklama_ = {};
}

// --- Documents

Gorev<UyapJSON> UyapAvukatIstemcisi::belge(std::optional<QString> evrakId, std::optional<QString> dosyaId,
                                           std::optional<QString> format,
                                           std::function<bool()> istemciAyrildi)
{
    if (!evrakId || evrakId->isEmpty() || !dosyaId || dosyaId->isEmpty())
        throw UyapHatasi(std::nullopt, u"evrakId ve dosyaId gerekli."_s);
    if (!oturumVar())
        throw UyapHatalari::oturumYok();
    const QString yol = format == u"udf"_s ? tarif_.indirmeYolu() : u"/view_document_brd.uyap"_s;
    adresDenetle(yol, {});

    SayfaIstegi istek;
    istek.url =
        portalAdresi(yol + u"?evrakId="_s + belgeKimligi(*evrakId) + u"&dosyaId="_s + belgeKimligi(*dosyaId));
    istek.basliklar = {{u"x-requested-with"_s, u"XMLHttpRequest"_s}};
    istek.referer = adres_.guncel();
    istek.ikili = true;
    co_await iptalNoktasi();
    const qint64 oturumNo = oturum().no;
    const SayfaYaniti yanit =
        co_await istekler_.yurut(belgeIste(oturumNo, std::move(istek), std::move(istemciAyrildi)));

    auto sinif = YanitSinifi::belgeSinifla(yanit.durum, yanit.basliklar.value(u"content-type"_s),
                                           yerlesimAdi(yanit), yanit.govde);
    if (adres_.girisSayfasiMi(yanit.sonUrl) || (sinif && sinif->oturum)) {
        if (co_await oturumBittiMi(oturumNo))
            throw UyapHatalari::oturumBitti();
        sinif = UyapHataSinifi::yap(SinifKodu::belgeDegil);
    }
    if (sinif)
        belgeYok(*sinif, yanit, yol);
    if (yanit.yarim())
        throw UyapHatasi(std::nullopt, UyapHatalari::ulasilamadiMesaji);
    sonYoklama_ = {simdi(), true};
    // Some documents are large enough to be felt at the screen.
    const QString base64 = co_await arkaPlanda([govde = yanit.govde] { return base64Yaz(govde); });
    UyapJSON::Nesne belge{{u"ok"_s, true},
                          {u"contentType"_s, yanit.icerikTuru()},
                          {u"base64"_s, base64},
                          {u"size"_s, yanit.govde.size()}};
    if (yarimOlabilir(yanit))
        belge.ayarla(u"yarimOlabilir"_s, true);
    co_return belge;
}

// Asked for by its own numbers, it waits for no other kind of request, nor any for it.
Gorev<SayfaYaniti> UyapAvukatIstemcisi::belgeIste(qint64 oturumNo, SayfaIstegi istek,
                                                  std::function<bool()> istemciAyrildi)
{
    const auto tutamac = co_await siraBekle(belgeKilidi_.al(), oturumNo, std::move(istemciAyrildi));
    co_return co_await iptalsiz(belgeIstegi(std::move(istek)));
}

Gorev<SayfaYaniti> UyapAvukatIstemcisi::belgeIstegi(SayfaIstegi istek)
{
    const Sayfa sayfa = sayfa_;
    try {
        co_return co_await sayfa->istekYap(std::move(istek));
    } catch (const SayfaHatasi& hata) {
        if (hata.tur != SayfaHatasi::Tur::kapandi)
            throw UyapHatasi(std::nullopt, hataMetni(std::current_exception()));
        sayfaKapandi(sayfa);
    }
    throw UyapHatalari::oturumBitti();
}

void UyapAvukatIstemcisi::belgeYok(const UyapHataSinifi& sinif, const SayfaYaniti& yanit, const QString& yol)
{
    hataKaydet(sinif, yol, yanit.durum);
    UyapJSON::Nesne ekler;
    if (Soguma::sogutur(sinif.kod) || sinif.kod == SinifKodu::oturum)
        ekler.ayarla(u"uyapHata"_s, sinif.json());
    throw UyapHatasi(sinif.kod, sinif.mesaj, ekler);
}

// --- The liveness probe

Gorev<bool> UyapAvukatIstemcisi::canliMi()
{
    if (durum_ != UyapOturumDurumu::bagli)
        co_return false;
    const qint64 an = simdi();
    if (soguma_.aktifMi(an) || (sonYoklama_.canli && std::abs(an - sonYoklama_.an) < 45'000))
        co_return true;
    const Bekleyis<bool> sonuc;
    yoklamaBekleyenleri_.push_back(sonuc);
    if (yoklamaBekleyenleri_.size() == 1)
        kapsam_.baslat(yokla());
    co_return co_await sonuc;
}

// One probe for all who ask meanwhile.
Gorev<void> UyapAvukatIstemcisi::yokla(std::shared_ptr<PortalSirasi> sira)
{
    bool canli = false;
    try {
        UyapFetchGirdisi girdi(UcTarifi::yoklama, u"POST"_s, UyapJSON::Nesne());
        girdi.sira = std::move(sira);
        co_await fetch(std::move(girdi));
        canli = durum_ == UyapOturumDurumu::bagli;
        sonYoklama_ = {simdi(), canli};
    } catch (const std::exception&) {
        // No answer says nothing about the session.
        canli = durum_ == UyapOturumDurumu::bagli;
    }
    for (const auto& bekleyen : std::exchange(yoklamaBekleyenleri_, {}))
        bekleyen.coz(canli);
}

Gorev<void> UyapAvukatIstemcisi::sinirliYokla()
{
    if (durum_ == UyapOturumDurumu::bagli)
        co_await ilkBiten(canliMi(), ortam_.saat.bekle(6'000));
}

} // namespace kovenar::uyap
