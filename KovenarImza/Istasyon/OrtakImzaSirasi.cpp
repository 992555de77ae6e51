/*
 * Runs signing jobs one at a time in order of arrival. ekle queues a job with a timer for its
 * wait; siradakiniBaslat moves the front one into aktif_, swaps that timer for the ceiling and
 * starts yurut; bitir frees the slot and starts the next. The caller waits on the job's devam,
 * which yurut, a timer or a cancellation settles. A job can be taken out while it is in sira_;
 * once it is in aktif_, siradanCikar no longer finds it.
 */
#include "KovenarImza/Istasyon/OrtakImzaSirasi.h"

#include "KovenarImza/Kanal/OrtakHatalari.h"

#include <algorithm>

namespace kovenar::imza {

namespace {

constexpr std::size_t enCokBekleyen = 200;

} // namespace

Gorev<YerelYanit> OrtakImzaSirasi::ekle(SiraBilgisi bilgi, Gorev<YerelYanit> calistir,
                                        std::optional<std::chrono::milliseconds> enCokBekleme)
{
    co_await iptalNoktasi();
    // The running job is not counted, so 200 can wait behind it.
    if (sira_.size() >= enCokBekleyen)
        throw OrtakHatalari::siraDolu();
    const auto is = std::make_shared<Is>(Is{std::move(bilgi), std::move(calistir), saat_.simdiMs()});
    sira_.push_back(is);
    // The timer must be set before siradakiniBaslat, which may start this very job and put the
    // ceiling in its place. A caller can shorten the wait but not lengthen it: with 240 s here, 20
    // s gives 20 and 300 s still gives 240.
    is->zamanlayici =
        kapsam_.baslat(beklemeyiSinirla(is, std::min(bekleme_, enCokBekleme.value_or(bekleme_))));
    siradakiniBaslat();
    co_return co_await is->devam.iptalde([this, is] { siradanCikar(is, OrtakHatalari::siradanCikarildi()); });
}

Gorev<void> OrtakImzaSirasi::beklemeyiSinirla(IsTutamaci is, std::chrono::milliseconds sure)
{
    co_await saat_.bekle(sure.count());
    siradanCikar(is, OrtakHatalari::siraSuresi());
}

Gorev<void> OrtakImzaSirasi::calismayiSinirla(IsTutamaci is)
{
    co_await saat_.bekle(tavan_.count());
    is->devam.hataVer(OrtakHatalari::belirsiz(
        u"İmza işlemi çok uzun sürdü; sonucu bilinmiyor. Tekrarlamadan önce UYAP'tan kontrol edin."_s));
    bitir(is);
}

Gorev<void> OrtakImzaSirasi::yurut(IsTutamaci is)
{
    Gorev<YerelYanit> calistir = std::move(is->calistir);
    try {
        is->devam.coz(co_await std::move(calistir));
    } catch (...) {
        is->devam.hataVer(std::current_exception());
    }
    bitir(is);
}

void OrtakImzaSirasi::siradakiniBaslat()
{
    if (aktif_ || sira_.empty())
        return;
    const IsTutamaci is = sira_.front();
    sira_.pop_front();
    aktif_ = is;
    is->zamanlayici.iptalEt();
    is->zamanlayici = kapsam_.baslat(calismayiSinirla(is));
    kapsam_.baslat(yurut(is));
}

void OrtakImzaSirasi::bitir(const IsTutamaci& is)
{
    // Both yurut and the ceiling end here. Whichever comes second finds its job no longer active
    // and must not free the slot of the one that followed.
    if (is != aktif_)
        return;
    is->zamanlayici.iptalEt();
    aktif_.reset();
    siradakiniBaslat();
}

void OrtakImzaSirasi::siradanCikar(const IsTutamaci& is, const KovenarHatasi& hata)
{
    // Nothing erased means that the job has started or was taken out already, so its caller is not
    // answered from here.
    if (std::erase(sira_, is) == 0)
        return;
    is->zamanlayici.iptalEt();
    is->devam.hataVer(hata);
}

JsonDeger OrtakImzaSirasi::iptal(const QString& id, const std::optional<QString>& cihazId)
{
    const auto bulunan = std::ranges::find_if(sira_, [&](const IsTutamaci& is) {
        return is->bilgi.id == id && (!cihazId || is->bilgi.cihazId == *cihazId);
    });
    if (bulunan == sira_.end())
        return ortakHataUyeleri(
            {u"ORTAK_SIRADA_YOK"_s, u"İş sırada değil (başlamış ya da bitmiş olabilir)."_s, 200});
    // A handle of its own, because siradanCikar erases the element that bulunan points to and then
    // still uses the job.
    siradanCikar(IsTutamaci(*bulunan), OrtakHatalari::siradanCikarildi());
    return JsonDeger::Nesne{{u"ok"_s, true}};
}

void OrtakImzaSirasi::cihazIsleriniIptal(const QString& cihazId)
{
    // Loops over a copy, since siradanCikar erases from sira_.
    for (const IsTutamaci& is : std::deque(sira_)) {
        if (is->bilgi.cihazId == cihazId)
            siradanCikar(is, OrtakHatalari::siradanCikarildi());
    }
}

void OrtakImzaSirasi::tumunuIptal(const KovenarHatasi& hata)
{
    for (const IsTutamaci& is : std::deque(sira_))
        siradanCikar(is, hata);
}

JsonDeger OrtakImzaSirasi::durum() const
{
    JsonDeger::Dizi bekleyenler;
    // Places among the waiting begin at 1; satir takes 0 for the running job.
    for (const IsTutamaci& is : sira_)
        bekleyenler.append(satir(*is, bekleyenler.size() + 1));
    return JsonDeger::Nesne{{u"aktif"_s, aktif_ ? satir(*aktif_, 0) : JsonDeger()},
                            {u"bekleyen"_s, bekleyenler},
                            {u"uzunluk"_s, uzunluk()}};
}

JsonDeger OrtakImzaSirasi::satir(const Is& is, qsizetype yer) const
{
    return JsonDeger::Nesne{{u"id"_s, is.bilgi.id},
                            {u"kullanici"_s, is.bilgi.kullaniciAd},
                            {u"bilgisayar"_s, is.bilgi.cihazAd},
                            {u"is"_s, is.bilgi.is_},
                            {u"durum"_s, yer == 0 ? u"imzalanıyor"_s : u"sırada"_s},
                            {u"sira"_s, yer},
                            {u"bekleme"_s, saat_.simdiMs() - is.eklendi}};
}

} // namespace kovenar::imza
