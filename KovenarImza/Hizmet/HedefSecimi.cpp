#include "KovenarImza/Hizmet/HedefSecimi.h"

#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <algorithm>

namespace kovenar::imza {

namespace {

// Beside the driver's answer, and where the driver has none.
constexpr qint64 yandaBekleme = 1'000;
constexpr qint64 tekBasinaBekleme = 5'000;
constexpr qint64 susmaSuresi = 60'000;

KovenarHatasi cokKart()
{
    return {u"COK_KART"_s,
            u"Birden çok kişinin kartı takılı; PIN'in hangisine ait olduğu bilinmediği için gönderilmedi. "
            u"Yalnız kendi kartınızı takılı bırakıp yeniden deneyin. Öteki kart Adalet E-İmza'da hâlâ "
            u"görünüyorsa o uygulamayı kapatıp açın."_s,
            409};
}

QList<KartHedefi> hedefleri(const QList<TakiliKart>& kartlar)
{
    QList<KartHedefi> hedefler;
    std::ranges::transform(kartlar, std::back_inserter(hedefler), &TakiliKart::hedef);
    return hedefler;
}

QList<Sahip> sahipleri(const QList<TakiliKart>& kartlar)
{
    QList<Sahip> sahipler;
    std::ranges::transform(hedefleri(kartlar), std::back_inserter(sahipler), &KartHedefi::sahip);
    return sahipler;
}

// Certainly, and not one that two drivers show.
bool ikiKartMi(const TakiliKart& biri, const TakiliKart& oteki)
{
    const bool ikiSurucude = biri.hedef.yol == oteki.hedef.yol && biri.surucuYolu != oteki.surucuYolu;
    return !ikiSurucude && baskaKartMi(biri.hedef, oteki.hedef);
}

// Whether its holder has another one there.
bool ikincisiVarMi(const QList<TakiliKart>& kartlar, const TakiliKart& kart)
{
    return kart.hedef.sahip && std::ranges::any_of(kartlar, [&](const TakiliKart& oteki) {
               return oteki.hedef.sahip == kart.hedef.sahip && ikiKartMi(kart, oteki);
           });
}

// Beside another card one that hides its holder may be anybody's.
bool gizliKartVarMi(const QList<TakiliKart>& kartlar)
{
    return std::ranges::any_of(kartlar, [&](const TakiliKart& gizli) {
        return gizli.hedef.yol == KartYolu::surucu && !gizli.hedef.sahip &&
               std::ranges::any_of(kartlar, std::bind_front(ikiKartMi, gizli));
    });
}

QString gunu(const TakiliKart& kart)
{
    return kart.hedef.bitis ? istanbulTarihi(*kart.hedef.bitis) : QString();
}

// Of two cards of one person the question must tell which it is for.
void ayirt(QList<TakiliKart>& kartlar)
{
    for (TakiliKart& kart : kartlar) {
        KartHedefi& hedef = kart.hedef;
        if (!ikincisiVarMi(kartlar, kart))
            continue;
        // Nobody knows a card's number; but two that were made together end together.
        auto birlikteBitenler = kartlar;
        birlikteBitenler.removeIf([&](const TakiliKart& oteki) { return gunu(oteki) != gunu(kart); });
        const bool ayirir = hedef.bitis && !ikincisiVarMi(birlikteBitenler, kart);
        hedef.ad +=
            ayirir ? u" (sertifika bitişi %1)"_s.arg(gunu(kart)) : u" (kart no %1)"_s.arg(hedef.seriNo);
    }
}

// Of her cards that the driver shows the application may know one alone, and would send it the other's PIN.
void imzalamayaniCikar(QList<TakiliKart>& kartlar, const QList<TakiliKart>& uygulamadakiler)
{
    const auto gorulur = [gorulen = hedefleri(uygulamadakiler)](KartHedefi kart) {
        kart.yol = KartYolu::uygulama;
        return kartiBul(gorulen, kart).has_value();
    };
    QList<Sahip> gorulenler;
    for (const KartHedefi& kart : hedefleri(kartlar)) {
        if (kart.sahip && gorulur(kart))
            gorulenler.append(kart.sahip);
    }
    kartlar.removeIf(
        [&](const TakiliKart& k) { return gorulenler.contains(k.hedef.sahip) && !gorulur(k.hedef); });
}

// Each card once: the driver, which may show it too, tells more of it.
QList<TakiliKart> birlestir(QList<TakiliKart> kartlar, const QList<TakiliKart>& uygulamadakiler)
{
    const QList<KartHedefi> surucudekiler = hedefleri(kartlar);
    std::ranges::copy_if(uygulamadakiler, std::back_inserter(kartlar),
                         [&](const TakiliKart& kart) { return !kartiBul(surucudekiler, kart.hedef); });
    ayirt(kartlar);
    imzalamayaniCikar(kartlar, uygulamadakiler);
    return kartlar;
}

bool acilmazMi(const HedefIstegi& istek, const TakiliKart& kart)
{
    return istek.yanit(kart.hedef) > KartYaniti::acti;
}

// The first that tells its holder, or her other one when the PIN isn't that one's.
TakiliKart birKisininkinden(const QList<TakiliKart>& kartlar, const HedefIstegi& istek)
{
    const auto acilmaz = std::bind_front(acilmazMi, std::cref(istek));
    const auto belli = std::ranges::find_if(kartlar, [](const TakiliKart& k) { return !!k.hedef.sahip; });
    const TakiliKart& ilk = belli == kartlar.end() ? kartlar.first() : *belli;
    const auto oteki =
        std::ranges::find_if(kartlar, [&](const TakiliKart& k) { return ikiKartMi(ilk, k) && !acilmaz(k); });
    return acilmaz(ilk) && oteki != kartlar.end() ? *oteki : ilk;
}

} // namespace

Gorev<TakiliKart> HedefSecimi::sec(HedefIstegi istek)
{
    auto kartlar = co_await takililar(istek, istek.yol == KartYolu::uygulama);
    kartlar.removeIf([&](const TakiliKart& k) { return baskasiMi(k.hedef.sahip, istek.imzaci); });
    if (kartlar.isEmpty())
        throw baskaKisininKarti();
    const auto acar = [&](const TakiliKart& k) { return istek.yanit(k.hedef) == KartYaniti::acti; };
    if (std::ranges::any_of(kartlar, acar))
        kartlar.removeIf(std::not_fn(acar));
    const bool ikinciVar = std::ranges::any_of(kartlar, std::bind_front(ikincisiVarMi, kartlar));
    const bool sorulur = istek.sorulur && secimPortu_;
    const bool birKisinin = birKisininMi(sahipleri(kartlar)) && !gizliKartVarMi(kartlar);
    if (birKisinin && !(ikinciVar && sorulur))
        co_return birKisininkinden(kartlar, istek);
    if (!sorulur)
        throw cokKart();
    co_return co_await sordur(std::move(kartlar));
}

Gorev<TakiliKart> HedefSecimi::sordur(QList<TakiliKart> kartlar)
{
    // Each card once; no driver waits for the answer.
    QList<TakiliKart> adaylar;
    for (const TakiliKart& kart : kartlar) {
        const bool listede = std::ranges::any_of(adaylar, [&](const TakiliKart& aday) {
            return kart.hedef.sahip && kart.hedef.sahip == aday.hedef.sahip && !ikiKartMi(kart, aday);
        });
        if (!listede)
            adaylar.append({kart.hedef, kart.bayraklar, {}, kart.surucuYolu});
    }
    kartlar.clear();
    const auto ilk =
        co_await ilkBiten(secimPortu_->kartSec(hedefleri(adaylar)), saat_.bekle(SertifikaSecimPortu::sureMs));
    const auto secilen = ilk.index() == 0 ? std::get<0>(ilk) : std::nullopt;
    if (!secilen)
        throw KovenarHatasi(u"KART_SECILMEDI"_s, u"Kart seçilmedi; işlem yapılmadı."_s, 500);
    co_return adaylar.at(*secilen);
}

Gorev<QList<TakiliKart>> HedefSecimi::takililar(HedefIstegi istek, bool acikOlmali)
{
    QList<TakiliKart> kartlar;
    QList<TakiliKart> gorulenler;
    std::optional<KovenarHatasi> hata;
    // First: while the application answers, the card can be exchanged.
    try {
        kartlar = co_await kart_.takililar();
    } catch (const KovenarHatasi& surucununki) {
        // It was exchanged meanwhile: what the application shows by now is another one.
        if (surucununki.kod == u"PIN_KORUMA")
            throw;
        hata = surucununki;
    }
    const bool sahipli = std::ranges::any_of(kartlar, [](const TakiliKart& k) { return !!k.hedef.sahip; });
    // Then it may be for one that the application alone shows.
    const bool hicbirininDegil =
        sahipli && std::ranges::all_of(kartlar, std::bind_front(acilmazMi, std::cref(istek)));
    const bool uygulamaSorulur =
        istek.yol == KartYolu::uygulama || (!istek.yol && !sahipli) || hicbirininDegil;
    // Without a card in the driver a silent application may still be the only one to sign.
    if (uygulamaSorulur && (hata || saat_.simdiMs() >= susuyor_)) {
        try {
            std::optional sinir = hata ? tekBasinaBekleme : yandaBekleme;
            if (hata && istek.yol)
                sinir.reset();
            if (const auto yanit = co_await uygulamadakiler(sinir)) {
                gorulenler = *yanit;
                // What a driver says of a card that is there tells more, or why it doesn't start.
                if (hata && Pkcs11Hatalari::oncelik(hata->kod) < 4 &&
                    !Pkcs11Hatalari::surucuAcilmadiMi(hata->kod))
                    hata = Pkcs11Hatalari::kartYok();
            }
        } catch (const KovenarHatasi&) {
            if (acikOlmali)
                throw;
        }
    }
    if (kartlar.isEmpty() && gorulenler.isEmpty())
        throw *hata;
    kartlar = birlestir(std::move(kartlar), gorulenler);
    // One whose certificate has ended signs nothing.
    std::ranges::stable_partition(kartlar, [simdi = saat_.simdiMs()](const TakiliKart& kart) {
        return kart.hedef.bitis.value_or(simdi) >= simdi;
    });
    co_return kartlar;
}

// Nothing while it is silent; without a limit it has as long as its client gives it.
Gorev<std::optional<QList<TakiliKart>>> HedefSecimi::uygulamadakiler(std::optional<qint64> sinir)
{
    QList<KartHedefi> gorulenler;
    if (!sinir) {
        gorulenler = co_await adalet_.kartlar(uyapKoku_);
    } else {
        const auto ilk = co_await ilkBiten(adalet_.kartlar(uyapKoku_), saat_.bekle(*sinir));
        if (ilk.index() == 1) {
            susuyor_ = saat_.simdiMs() + susmaSuresi;
            co_return std::nullopt;
        }
        gorulenler = std::get<0>(ilk);
    }
    QList<TakiliKart> kartlar;
    for (const KartHedefi& kart : gorulenler)
        kartlar.append({kart, PinBayraklari::okunmadi(u"HATA"_s)});
    co_return kartlar;
}

} // namespace kovenar::imza
