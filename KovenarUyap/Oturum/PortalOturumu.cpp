#include "KovenarUyap/Oturum/PortalOturumu.h"

#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/SiraVer.h"
#include "KovenarUyap/Desen.h"
#include "KovenarUyap/WebOturumu/TekrarliAc.h"
#include "KovenarUyap/WebOturumu/YerlesimAdi.h"
#include "KovenarUyap/Yanit/YanitSinifi.h"

namespace kovenar::uyap {

namespace {

constexpr qint64 cikisSiniriMs = 4'000;
constexpr qint64 pencereYoklamaMs = 2'000;
// The screens stop asking after 360 s.
constexpr qint64 pencereSiniriMs = 350'000;
constexpr qint64 soruAraligiMs = 600'000;

UyapHatasi girisIptal(const QString& ileti)
{
    return UyapHatasi(u"GIRIS_IPTAL"_s, ileti);
}

} // namespace

PortalOturumu::PortalOturumu(SaatPortu& saat, std::shared_ptr<WebOturumuFabrikasi> web, PortalTanimi tanim,
                             std::function<void()> dusunce)
    : saat_(saat)
    , web_(std::move(web))
    , tanim_(std::move(tanim))
    , dusunce_(std::move(dusunce))
{}

PortalOturumu::~PortalOturumu()
{
    sayfayiKapat();
}

void PortalOturumu::durumAyarla(UyapOturumDurumu durum)
{
    durum_ = durum;
    yayin_.yayinla(baglantiDurumu(durum));
}

// Log-in

void PortalOturumu::girisBaslat(Gorev<void> adimlar, bool pencereli)
{
    auto oncekiniKapat = oncekiniBitir(true);
    const auto giris = giris_ = std::make_shared<Giris>();
    giris->pencereli = pencereli;
    giris->kopuktan = !pencereli && durum_ == UyapOturumDurumu::suresiDoldu;
    durumAyarla(UyapOturumDurumu::baglaniyor);
    giris->gorev = kapsam_.baslat(girisiYurut(giris, std::move(oncekiniKapat), std::move(adimlar)));
}

Gorev<void> PortalOturumu::girisiYurut(std::shared_ptr<Giris> giris, Gorev<void> oncekiniKapat,
                                       Gorev<void> adimlar)
{
    try {
        // Its caller learns of the log-in before a step can end it.
        co_await siraVer();
        co_await std::move(oncekiniKapat);
        co_await iptalNoktasi();
        co_await std::move(adimlar);
    } catch (...) {
        if (giris == giris_)
            girisBasarisiz(UyapHatasi::hatadan(std::current_exception()));
    }
    if (giris != giris_)
        co_return;
    girisiBitir(std::nullopt);
    sonYanit_ = saat_.simdiMs();
    durumAyarla(UyapOturumDurumu::bagli);
}

void PortalOturumu::girisiBitir(std::optional<UyapHatasi> hata)
{
    const auto giris = std::exchange(giris_, nullptr);
    if (!giris)
        return;
    giris->hata = std::move(hata);
    giris->evre.yayinla(Evre::bitti);
    giris->gorev.iptalEt();
}

void PortalOturumu::girisBasarisiz(const UyapHatasi& hata)
{
    const bool kopuk = giris_->kopuktan || hata.kod == tanim_.oturumDustu.kod;
    girisiBitir(hata);
    sayfayiKapat();
    sonHata_ = hata;
    durumAyarla(kopuk ? UyapOturumDurumu::suresiDoldu : UyapOturumDurumu::bagliDegil);
}

Gorev<void> PortalOturumu::evreyiBekle(std::shared_ptr<Giris> giris, Evre evre)
{
    if (!giris)
        co_return;
    auto evreler = giris->evre.akis();
    while (co_await evreler.sonraki() < evre) {
    }
    if (giris->hata)
        throw UyapHatasi(*giris->hata);
}

bool PortalOturumu::pencereyeKatil()
{
    if (!giris_ || !giris_->pencereli)
        return false;
    if (giris_->evre.son() == Evre::pencerede)
        kanal_->sayfa->goster();
    return true;
}

Gorev<PortalKanali> PortalOturumu::gizliSayfaAc(std::vector<WebCerezi> cerezler)
{
    const PortalKanali kanal = co_await sayfaAc(false);
    if (!cerezler.empty())
        co_await kanal.sayfa->cerezleriYaz(std::move(cerezler));
    co_await yukle(kanal);
    co_return kanal;
}

Gorev<UyapJSON> PortalOturumu::penceredeGir()
{
    const PortalKanali kanal = co_await sayfaAc(true);
    giris_->evre.yayinla(Evre::pencerede);
    auto sonuc = co_await ilkBiten(kullaniciyiBekle(kanal), saat_.bekle(pencereSiniriMs));
    co_await iptalNoktasi();
    if (sonuc.index() == 1)
        throw UyapHatasi(u"ZAMAN_ASIMI"_s, u"Giriş süresi doldu (6 dakika)."_s);
    kanal.sayfa->gizle();
    giris_->evre.yayinla(Evre::girildi);
    co_return std::get<0>(std::move(sonuc));
}

Gorev<UyapJSON> PortalOturumu::kullaniciyiBekle(PortalKanali kanal)
{
    co_await yukle(kanal);
    for (;;) {
        co_await saat_.bekle(pencereYoklamaMs);
        try {
            if (const auto kisi = kanal.girisSayfasinda() ? std::nullopt : co_await kanal.benKimim())
                co_return *kisi;
        } catch (const UyapHatasi&) {
            // It is asked again.
        }
    }
}

// The page

Gorev<PortalKanali> PortalOturumu::sayfaAc(bool goster)
{
    std::shared_ptr<WebOturumuPortu> sayfa;
    try {
        sayfa = co_await web_->oturumAc(tanim_.tur, goster);
    } catch (const IptalEdildi&) {
        throw;
    } catch (const std::exception&) {
        throw UyapHatasi(u"NO_BROWSER"_s, u"Web görünümü oluşturulamadı."_s);
    }
    if ((co_await iptalBayragi()).kurulu()) {
        sayfa->kapat();
        throw IptalEdildi();
    }
    sayfa->gizleKapatincaAyarla(false);
    const PortalKanali kanal(sayfa, tanim_);
    kanal_ = kanal;
    kapsam_.baslat(sayfayiIzle(sayfa, sayfa->olaylar()));
    co_return kanal;
}

Gorev<void> PortalOturumu::yukle(PortalKanali kanal)
{
    try {
        if (!co_await tekrarliAc(kanal.sayfa, QUrl(tanim_.kok + u'/'), saat_))
            throw kanal.ulasilamadi();
    } catch (const SayfaHatasi&) {
        throw girisIptal(u"Giriş penceresi kapatıldı."_s);
    }
}

Gorev<void> PortalOturumu::sayfayiIzle(std::weak_ptr<WebOturumuPortu> sayfa, Akis<SayfaOlayi> olaylar)
{
    while (const auto olay = co_await olaylar.sonraki()) {
        if (!std::holds_alternative<SayfaKapandi>(*olay) || !kanal_ || kanal_->sayfa != sayfa.lock())
            continue;
        if (giris_)
            girisBasarisiz(girisIptal(u"Giriş penceresi kapatıldı."_s));
        else
            dustu(*kanal_);
    }
}

Gorev<void> PortalOturumu::kapat(bool cikisYap)
{
    auto kapanis = oncekiniBitir(cikisYap);
    durumAyarla(UyapOturumDurumu::bagliDegil);
    return kapanis;
}

// The log-out has begun when this returns, and needs nobody to wait for it.
Gorev<void> PortalOturumu::oncekiniBitir(bool cikisYap)
{
    girisiBitir(girisIptal(u"Giriş iptal edildi."_s));
    sonHata_.reset();
    return kapsam_.yurut(iptalsiz(cikipKapat(std::exchange(kanal_, std::nullopt), cikisYap && bagli())));
}

Gorev<void> PortalOturumu::cikipKapat(std::optional<PortalKanali> kanal, bool cikisYap)
{
    if (!kanal)
        co_return;
    const auto sonunda = qScopeGuard([sayfa = kanal->sayfa] { sayfa->kapat(); });
    try {
        if (cikisYap)
            co_await kanal->giristeGonder(
                {.yol = tanim_.cikisYolu, .yontem = u"POST"_s, .sinirMs = cikisSiniriMs});
    } catch (const UyapHatasi&) {
        // The session's cookies go with the page in any case.
    }
}

void PortalOturumu::sayfayiKapat()
{
    if (const auto kanal = std::exchange(kanal_, std::nullopt))
        kanal->sayfa->kapat();
}

// Requests

PortalKanali PortalOturumu::acikKanal() const
{
    if (!bagli())
        throw UyapHatasi(tanim_.oturumYok);
    return *kanal_;
}

// What an earlier session's page says does not touch the present one.
UyapHatasi PortalOturumu::dustu(const PortalKanali& kanal)
{
    if (acikMi(kanal)) {
        sayfayiKapat();
        if (dusunce_)
            dusunce_();
        durumAyarla(UyapOturumDurumu::suresiDoldu);
    }
    return tanim_.oturumDustu;
}

// A request belongs to the session in which it was made: it never goes out as the next person's.
Gorev<KilitTutamaci> PortalOturumu::sirayaGir(PortalKanali kanal, Ayrildi ayrildi)
{
    KilitTutamaci tutamac = co_await kilit_.al();
    if (ayrildi && ayrildi())
        throw UyapHatasi(HataKodlari::istemciAyrildi, u"İstek gönderilmedi: istemci ayrıldı."_s);
    if (!acikMi(kanal))
        throw UyapHatasi(tanim_.oturumYok);
    co_return tutamac;
}

Gorev<SayfaYaniti> PortalOturumu::iste(PortalKanali kanal, PortalCagrisi cagri, Ayrildi ayrildi)
{
    const KilitTutamaci tutamac = co_await sirayaGir(kanal, std::move(ayrildi));
    try {
        SayfaYaniti yanit = co_await kanal.gonder(std::move(cagri));
        if (!acikMi(kanal) || kanal.oturumsuzMu(yanit))
            throw dustu(kanal);
        sonYanit_ = saat_.simdiMs();
        co_return yanit;
    } catch (const SayfaHatasi& hata) {
        throw hata.tur == SayfaHatasi::Tur::kapandi ? dustu(kanal) : kanal.ulasilamadi();
    }
}

// Only the service's own answer tells that a write was carried out, or that it was not.
Gorev<UyapJSON> PortalOturumu::yaz(PortalKanali kanal, PortalCagrisi cagri)
{
    const KilitTutamaci tutamac = co_await sirayaGir(kanal, {});
    const UyapHatasi belirsiz = *cagri.belirsiz;
    SayfaYaniti yanit;
    try {
        yanit = co_await kanal.gonder(std::move(cagri));
    } catch (const SayfaHatasi& hata) {
        throw hata.gonderilmedi ? kanal.ulasilamadi() : belirsiz;
    }
    try {
        if (yanit.yonlendirildi() ? !co_await kanal.benKimim() : kanal.oturumsuzMu(yanit))
            throw dustu(kanal);
        co_return kanal.jsonOku(yanit);
    } catch (const UyapHatasi&) {
        if (yazmaHukmu(yanit.durum, std::nullopt) == YazmaHukmu::reddedildi)
            throw;
        throw UyapHatasi(belirsiz);
    }
}

Gorev<void> PortalOturumu::yokla()
{
    if (!bagli() || std::abs(saat_.simdiMs() - sonYanit_) < soruAraligiMs)
        co_return;
    try {
        co_await json({tanim_.benYolu});
    } catch (const UyapHatasi&) {
        // The state tells.
    }
}

Gorev<UyapJSON> PortalOturumu::json(PortalCagrisi cagri, Ayrildi ayrildi)
{
    const PortalKanali kanal = acikKanal();
    if (cagri.belirsiz)
        co_return co_await kapsam_.yurut(iptalsiz(yaz(kanal, std::move(cagri))));
    const ListeAdlari adlar = cagri.liste;
    co_return kanal.jsonOku(co_await iste(kanal, std::move(cagri), std::move(ayrildi)), adlar);
}

Gorev<SayfaYaniti> PortalOturumu::belge(QString yol, Ayrildi ayrildi, std::optional<qint64> boyut)
{
    const PortalKanali kanal = acikKanal();
    const SayfaYaniti yanit = co_await iste(kanal, {.yol = yol, .ikili = true}, std::move(ayrildi));
    kanal.basariliOlmali(yanit);
    const auto sinif = YanitSinifi::belgeSinifla(yanit.durum, yanit.basliklar.value(u"content-type"_s),
                                                 yerlesimAdi(yanit), yanit.govde);
    if (sinif && (yanit.govde.isEmpty() || yanit.govde.size() != boyut)) {
        QString mesaj = sinif->mesaj;
        if (tanim_.tur == WebOturumuTuru::uets)
            mesaj.replace(u"UYAP"_s, u"UETS"_s);
        throw sinif->oturum ? dustu(kanal) : kanal.portalHatasi(mesaj);
    }
    if (yanit.yarim())
        throw kanal.ulasilamadi();
    co_return yanit;
}

} // namespace kovenar::uyap
