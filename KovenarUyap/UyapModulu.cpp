#include "KovenarUyap/UyapModulu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"
#include "KovenarUyap/HataYaniti.h"
#include "KovenarUyap/Yanit/YanitSinifi.h"

namespace kovenar::uyap {

namespace {

constexpr qint64 soruAraligiMs = 600'000;
// A caller doesn't wait longer for a new session.
constexpr qint64 enUzunBaglanmaMs = 60'000;
constexpr qint64 asistanAraligiMs = 1'000;

bool oturumBitmis(const UyapJSON& yanit)
{
    const QString kod = yanit[u"code"].metinHali();
    return yanit[u"expired"].jsDogru() || yanit[u"uyapHata"][u"kod"] == UyapJSON(SinifKodu::oturum) ||
           kod == "EXPIRED"_L1 || kod == "OTURUM_YOK"_L1;
}

} // namespace

UyapModulu::UyapModulu(UyapAvukatOrtami ortam, std::shared_ptr<BelgeImzaPortu> belgeImza,
                       const std::shared_ptr<UetsImzaPortu>& uetsImza, const PortalAdresleri& adresler)
    : saat_(ortam.saat)
    , belgeImza_(std::move(belgeImza))
    , uets_({ortam.saat, ortam.web, ortam.pinKoruma, uetsImza, adresler.uets, ortam.girisSinirMs})
    , vatandas_(ortam.saat, ortam.web, ortam.sifreliDepo, adresler.vatandas)
    , avukat_(std::move(ortam))
{
    if (uetsImza)
        avukat_.eimzaGirisiSonrasiAyarla(std::bind_front(&UyapModulu::uetseDeGir, this));
}

void UyapModulu::baslat(qint64 aralikMs)
{
    durdu_ = false;
    if (surdurme_.dolu())
        return;
    surdurme_.degistir(oturumuSurdur(aralikMs));
    vatandas_.baslat();
}

Gorev<void> UyapModulu::durdur()
{
    durdu_ = true;
    surdurme_.iptal();
    // Side by side: each has begun before the first is awaited.
    for (auto& bitis : std::array{kapsam_.yurut(avukat_.durdur()), kapsam_.yurut(uets_.durdur()),
                                  kapsam_.yurut(vatandas_.durdur())})
        co_await std::move(bitis);
}

// So that new notifications are seen without a second prompt.
Gorev<void> UyapModulu::uetseDeGir(KartPini pin, bool ayniKisi)
{
    // The former lawyer's inbox must not stay open beside this one's cases.
    if (!ayniKisi && baskasiMi(pin.sahip(), uets_.girisTc()))
        kapsam_.baslat(uets_.kes());
    // Her UYAP session only goes on.
    if (ayniKisi && uets_.elleKesildi())
        co_return;
    // The two mostly end together.
    co_await uets_.yokla();
    try {
        if (!durdu_)
            co_await uets_.eimzaIleGiris(std::move(pin));
    } catch (const UyapHatasi&) {
        // The notification page shows why.
    }
}

Gorev<void> UyapModulu::oturumuSurdur(qint64 aralikMs)
{
    co_await avukat_.tarifiGeriYukle();
    qint64 sonSoru = saat_.simdiMs();
    for (;;) {
        co_await saat_.bekle(aralikMs);
        // After a sleep and after the night's rest it is long ago, too. The line may come back a little
        // later: what got no answer is asked again.
        if (std::abs(saat_.simdiMs() - std::min(sonSoru, avukat_.sonYanit())) >= soruAraligiMs &&
            !avukat_.arkaPlanDenetle(UcTarifi::yoklama)) {
            co_await avukat_.sinirliYokla();
            sonSoru = saat_.simdiMs();
        }
        kapsam_.baslat(uets_.yenidenBaglan(uetsePinOlur()));
        co_await yenidenBaglan();
    }
}

Gorev<void> UyapModulu::yenidenBaglan()
{
    const bool deneniyor = baglanma_.mesgul();
    const auto tutamac = co_await baglanma_.al();
    if (!deneniyor && avukat_.durum() == UyapOturumDurumu::suresiDoldu)
        co_await avukat_.otoBaglan();
}

// There the card's own driver signs.
Gorev<bool> UyapModulu::uetsePinOlur()
{
    const auto engel = co_await avukat_.pinEngeli();
    co_return !engel || engel->first == "UYGULAMA_KAPALI"_L1;
}

Gorev<UyapJSON::Nesne> UyapModulu::durumOzeti(bool yoklama)
{
    const UyapJSON oturum = co_await avukat_.oturumDurumu(yoklama);
    co_return UyapJSON::Nesne{{u"uyap"_s, oturum}, {u"uyapTempo"_s, avukat_.tempoDurumu()}};
}

template <class Istemci, class Islem>
Gorev<std::optional<UyapYaniti>> UyapModulu::ilet(Istemci& istemci, Islem islem, YerelIstek istek)
{
    if (durdu_)
        co_return hataYaniti(UyapHatalari::oturumYok());
    co_return co_await kapsam_.yurut(istemci.yanitla(islem, std::move(istek)));
}

Gorev<std::optional<UyapYaniti>> UyapModulu::istek(YerelIstek istek)
{
    if (const auto islem = UetsIstemcisi::islemBul(istek))
        co_return co_await ilet(uets_, *islem, std::move(istek));
    if (const auto islem = VatandasIstemcisi::islemBul(istek))
        co_return co_await ilet(vatandas_, *islem, std::move(istek));
    const UyapUcu* uc = UyapUclari::bul(istek.yontem, istek.yol);
    if (!uc)
        co_return std::nullopt;
    // A log-in would leave a session behind, with nobody to end it.
    if (durdu_)
        co_return hataYaniti(UyapHatalari::oturumYok());
    if (auto engel = sirayaAl(istek))
        co_return engel;
    co_return co_await kapsam_.yurut(yurut(*uc, std::move(istek)));
}

// Tells the lawyer's own requests from the background's. Those may have to wait; the lawyer's never do.
std::optional<UyapYaniti> UyapModulu::sirayaAl(const YerelIstek& istek)
{
    const UcSinifi sinif = UyapSiniflama::sinifla(istek.yol);
    if (!istek.arkaPlanda()) {
        const bool ortakIc = istek.meslektasin();
        // The recipe is renewed while nobody is there, too.
        if (istek.yol != hamDeger(UyapIslemi::onbellekDurum) && istek.yol != hamDeger(UyapIslemi::tarif) &&
            (!ortakIc || sinif != UcSinifi::cihaz))
            avukat_.onPlanIstekIsaretle();
        return std::nullopt;
    }
    if (sinif != UcSinifi::yazma && sinif != UcSinifi::sorgu)
        return std::nullopt;
    const auto engel = avukat_.arkaPlanDenetle(istek.yol);
    return engel ? std::optional(engel->yanit()) : std::nullopt;
}

Gorev<UyapYaniti> UyapModulu::yurut(const UyapUcu& uc, YerelIstek istek)
{
    const qint64 kesmeNo = avukat_.kesmeNo();
    UyapYaniti yanit = co_await calistir(uc, istek);
    if (UyapSiniflama::sinifla(istek.yol) == UcSinifi::yazma)
        avukat_.gunlukle(istek.yol + u": "_s + hamDeger(yazmaHukmu(YerelYanit{yanit.durum, yanit.govde})));
    if (!oturumBitmis(yanit.govde) || avukat_.durum() == UyapOturumDurumu::bagliDegil ||
        degistirebilir(istek))
        co_return yanit;
    co_await ilkBiten(yenidenBaglan(), saat_.bekle(enUzunBaglanmaMs));
    // Whoever asked may have gone meanwhile, and another person come.
    if (avukat_.durum() == UyapOturumDurumu::bagli && kesmeNo == avukat_.kesmeNo())
        yanit = co_await calistir(uc, std::move(istek));
    co_return yanit;
}

bool UyapModulu::degistirebilir(const YerelIstek& istek) const
{
    return UyapSiniflama::degistirebilir(istek.yol, istek.govde.value_or(UyapJSON()),
                                         std::bind_front(&UcTarifi::yalnizOkur, &avukat_.tarif()));
}

Gorev<std::optional<UyapYaniti>> UyapModulu::asistaniBeklet(const YerelIstek& istek)
{
    const UcSinifi sinif = UyapSiniflama::sinifla(istek.yol);
    if (istek.kapsam != YerelIstek::Kapsam::mcp || sinif != UcSinifi::sorgu ||
        avukat_.durum() != UyapOturumDurumu::bagli)
        co_return std::nullopt;
    const qint64 simdi = saat_.simdiMs();
    // The clock may have been set back.
    sonAsistanIstegi_ = std::clamp(sonAsistanIstegi_ + asistanAraligiMs, simdi, simdi + enUzunBaglanmaMs);
    co_await saat_.bekle(sonAsistanIstegi_ - simdi);
    // The hour's documents are the download's.
    const auto engel = avukat_.arkaPlanDenetle(UcTarifi::yoklama);
    co_return engel ? std::optional(engel->yanit()) : std::nullopt;
}

Gorev<UyapYaniti> UyapModulu::calistir(const UyapUcu& uc, YerelIstek istek)
{
    UyapJSON govde = istek.govde.value_or(UyapJSON(UyapJSON::Nesne()));
    // A panel may word it as for the browser's own fetch, with a text, in which nobody sees the case.
    const auto icerik = UyapJSON::ayristir(govde[u"body"].metinDegeri().value_or(QString()));
    if (icerik && icerik->nesneDegeri())
        govde.ayarla(u"body"_s, *icerik);
    const QString oturum = govde[u"oturum"].metinDegeri().value_or(avukat_.oturumImi());
    const UyapCagrisi cagri{avukat_, *belgeImza_, saat_, std::move(istek), govde, oturum};
    std::exception_ptr hata;
    try {
        if (const auto yanit = uc.saklanan ? uc.saklanan(cagri) : std::nullopt)
            co_return UyapYaniti{200, *yanit};
        if (cagri.istek.arkaPlanda())
            co_await avukat_.penceredenCekil();
        else if (auto engel = co_await asistaniBeklet(cagri.istek))
            co_return *std::move(engel);
        // The pass-through carries another request.
        for (const UyapJSON& istenen : {govde, govde[u"body"], govde[u"multipart"]})
            co_await dosyayiSina(cagri, istenen);
        co_return UyapYaniti{200, co_await uc.calistir(cagri)};
    } catch (...) {
        hata = std::current_exception();
    }
    co_return hataYaniti(UyapHatasi::hatadan(hata), cagri.istek.kapsam);
}

Gorev<void> UyapModulu::dosyayiSina(const UyapCagrisi& cagri, const UyapJSON& istenen)
{
    const UyapJSON& kimlik = istenen[u"dosyaId"];
    if (!kimlik.jsDogru() || avukat_.durum() != UyapOturumDurumu::bagli)
        co_return;
    if (cagri.oturum != avukat_.oturumImi())
        throw UyapHatalari::oturumDegisti();
    // One that comes alone is the portal's to judge.
    if (!ilkOkunan(istenen, {u"dosyaNo", u"birimId", u"birimAdi", u"birim"},
                   AvukatDosyaAyristirici::doluMetin))
        co_return;
    const UyapOnbellegi& onbellek = avukat_.onbellek();
    const QString id = kimlik.metinHali();
    if (!onbellek.taninan(id))
        co_await dosyayiSor(cagri, kimlik);
    if (const auto dosya = onbellek.taninan(id); dosya && baskaDosyaMi(istenen, *dosya))
        throw UyapHatalari::oturumDegisti();
}

Gorev<void> UyapModulu::dosyayiSor(const UyapCagrisi& cagri, UyapJSON kimlik)
{
    const UyapJSON::Nesne soru{{u"dosyaId"_s, kimlik}};
    UyapHamYanit yanit;
    try {
        yanit = co_await PortalIstegi::iste(cagri, PortalIstegi::tarifle(avukat_, u"dosyaAyrinti"_s, soru));
    } catch (const UyapHatasi&) {
        // The request itself will tell.
    }
    if (yanit.basarili())
        avukat_.onbellek().dosyayiTani(
            AvukatDosyaAyristirici::dosyalar(UyapJSON::Dizi{yanit.json->birlestir(soru)}).value(0));
    // A signed document isn't uploaded in vain.
    if (yanit.uyapHata && yanit.uyapHata->uyapKodu == eskiDosyaKodu && cagri.govde.uye(u"udfB64")) {
        UyapHatasi hata = UyapHatalari::oturumDegisti();
        hata.ekler.ayarla(u"uyapHata"_s, yanit.uyapHata->json());
        throw hata;
    }
}

} // namespace kovenar::uyap
