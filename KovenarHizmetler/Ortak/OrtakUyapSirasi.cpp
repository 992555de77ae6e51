#include "KovenarHizmetler/Ortak/OrtakUyapSirasi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

#include <algorithm>
#include <vector>

namespace kovenar::hizmet {

namespace {

bool sinirKoduMu(const QString& kod)
{
    return kod == u"KOTA" || kod == u"ROBOT" || kod == u"BAKIM";
}

QString yanittakiKod(const YerelYanit& yanit)
{
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    const QString kod = metinYaDaBos(govde[u"code"]);
    return sinirKoduMu(kod) ? kod : metinYaDaBos(govde[u"uyapHata"][u"kod"]);
}

YerelYanit geriAlindi()
{
    return imza::baslamadiYaniti(imza::OrtakHatalari::siradanCikarildi());
}

} // namespace

struct OrtakUyapSirasi::Hat
{
    const Yer* calisan = nullptr;
    // The background's request that is on its way.
    const Yer* arkadaki = nullptr;
    std::vector<const Yer*> bekleyenler;
    bool sonUzak = true;
    int geriCevirme = 0;
};

// A request's place in the line, given up however its task ends.
class OrtakUyapSirasi::Yer
{
public:
    Yer(std::shared_ptr<Hat> hat, bool uzakMi, bool arkaPlanMi)
        : uzak(uzakMi)
        , arkaPlan(arkaPlanMi)
        , hat_(std::move(hat))
    {
        hat_->bekleyenler.push_back(this);
        if (!hat_->calisan)
            sirayiVer();
    }
    Yer(const Yer&) = delete;
    Yer& operator=(const Yer&) = delete;
    ~Yer()
    {
        std::erase(hat_->bekleyenler, this);
        const bool arkadaydi = hat_->arkadaki == this;
        if (arkadaydi)
            hat_->arkadaki = nullptr;
        if (hat_->calisan == this || (arkadaydi && !hat_->calisan))
            sirayiVer();
    }

    // The portal's client lets the foreground pass, and a document needs no turn there.
    void yolaCik(bool belge) const
    {
        if (arkaPlan)
            hat_->arkadaki = this;
        if (arkaPlan || belge)
            sirayiVer();
    }

    const bool uzak;
    const bool arkaPlan;
    // The refusal, or nothing when its turn has come.
    const Bekleyis<std::optional<YerelYanit>> devam;

private:
    void sirayiVer() const
    {
        auto& bekleyenler = hat_->bekleyenler;
        hat_->calisan = nullptr;
        // Neither the owner nor her colleagues must keep the other from the portal, nor the background
        // anyone.
        const auto ilk = std::ranges::min_element(bekleyenler, {}, [this](const Yer* yer) {
            return std::pair(yer->arkaPlan, yer->uzak == hat_->sonUzak);
        });
        if (ilk == bekleyenler.end() || ((*ilk)->arkaPlan && hat_->arkadaki))
            return;
        hat_->calisan = *ilk;
        hat_->sonUzak = hat_->calisan->uzak;
        std::erase(bekleyenler, hat_->calisan);
        hat_->calisan->devam.coz(std::nullopt);
    }

    const std::shared_ptr<Hat> hat_;
};

OrtakUyapSirasi::OrtakUyapSirasi(SaatPortu& saat, qint64 aralikMs, qint64 duraklamaMs)
    : saat_(saat)
    , aralikMs_(aralikMs)
    , duraklamaMs_(duraklamaMs)
    , hat_(std::make_shared<Hat>())
{}

Gorev<YerelYanit> OrtakUyapSirasi::sirayla(IstekBaglami baglam, std::function<Gorev<YerelYanit>()> islem)
{
    const bool uzak = baglam.ortakIc;
    if (uzak && duraklamaDurumu())
        co_return sinirYaniti();
    const Yer yer(hat_, uzak, baglam.arkaPlan);
    const int geriCevirme = hat_->geriCevirme;
    try {
        if (const auto ret = co_await yer.devam)
            co_return *ret;
        co_await aralikBekle();
        co_await iptalNoktasi();
        if (geriCevirme != hat_->geriCevirme)
            co_return geriAlindi();
    } catch (const IptalEdildi&) {
        if (!uzak)
            throw;
        // The station has taken its job back, and has to know that it was in time.
        co_return geriAlindi();
    }
    sonBaslangic_ = saat_.simdiMs();
    yer.yolaCik(baglam.yol == hamDeger(UyapIslemi::belge));
    try {
        YerelYanit yanit = co_await islem();
        sinirsaDuraklat(yanittakiKod(yanit));
        co_return yanit;
    } catch (const KovenarHatasi& hata) {
        sinirsaDuraklat(hata.kod);
        throw;
    }
}

void OrtakUyapSirasi::bekleyenleriGeriCevir()
{
    // Also the one whose turn has come, but not its time.
    ++hat_->geriCevirme;
    for (const Yer* yer : std::exchange(hat_->bekleyenler, {}))
        yer->devam.coz(geriAlindi());
}

std::size_t OrtakUyapSirasi::bekleyenSayisi() const
{
    return hat_->bekleyenler.size();
}

std::optional<OrtakUyapSirasi::Duraklama> OrtakUyapSirasi::duraklamaDurumu() const
{
    const qint64 kalan = duraklamaBitisi_ - saat_.simdiMs();
    // As below: a clock that was set back must not prolong it.
    return kalan > 0 && kalan <= duraklamaMs_ ? std::optional(Duraklama{duraklamaKodu_, kalan})
                                              : std::nullopt;
}

Gorev<void> OrtakUyapSirasi::aralikBekle()
{
    // A clock that was set back must not stop the office.
    if (sonBaslangic_)
        co_await saat_.bekle(std::min(*sonBaslangic_ + aralikMs_ - saat_.simdiMs(), aralikMs_));
}

void OrtakUyapSirasi::sinirsaDuraklat(const QString& kod)
{
    if (!sinirKoduMu(kod))
        return;
    duraklamaBitisi_ = saat_.simdiMs() + duraklamaMs_;
    duraklamaKodu_ = kod;
    std::erase_if(hat_->bekleyenler, [this](const Yer* yer) {
        if (yer->uzak)
            yer->devam.coz(sinirYaniti());
        return yer->uzak;
    });
}

YerelYanit OrtakUyapSirasi::sinirYaniti() const
{
    const auto [kod, kalanMs] = duraklamaDurumu().value_or(Duraklama{duraklamaKodu_, duraklamaMs_});
    const QString dakika = QString::number((kalanMs + 59'999) / 60'000);
    return YerelYanit::hata(503, u"ORTAK_UYAP_SINIR"_s,
                            u"UYAP istek sınırına ulaşıldı (%1); istasyon UYAP isteklerini %2 dk durdurdu. "
                            u"İşlem yapılmadı; %2 dk sonra tekrar deneyin."_s.arg(kod, dakika),
                            {{u"kalanMs"_s, kalanMs}, {u"uyapKod"_s, kod}, {u"gonderilmedi"_s, true}});
}

} // namespace kovenar::hizmet
