#include "KovenarUyap/Avukat/UyapOnbellegi.h"

#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <algorithm>
#include <limits>
#include <mutex>

namespace kovenar::uyap {

namespace {

const QString dosyaAdi = u"uyap-cache.json.enc"_s;
// These stand among the entries; no entry can have such a key, since each names a court unit.
const QString sahipAnahtari = u"||sahip"_s;
// Earlier versions kept the identifiers of earlier log-ins here.
const QString kimliklerAnahtari = u"||kimlikler"_s;

constexpr qint64 saat = 3'600'000;
constexpr qint64 hicEskimez = std::numeric_limits<qint64>::max();

qint64 omur(const QString& tur)
{
    static const QHash<QString, qint64> omurler{{u"safahat"_s, 24 * saat},  {u"kesinlesme"_s, 48 * saat},
                                                {u"tahsilat"_s, 24 * saat}, {u"malvarligi"_s, 72 * saat},
                                                {u"detay"_s, hicEskimez},   {u"ptt"_s, 12 * saat}};
    return omurler.value(tur, 0);
}

bool yazilabilir(const QString& tur)
{
    return tur == "safahat"_L1 || tur == "ptt"_L1;
}

QString anahtar(const QString& birim, const QString& dosyaNo, const QString& tur)
{
    return birim + u'|' + dosyaNo + u'|' + tur;
}

std::optional<QHash<QString, UyapOnbellegi::Kayit>> coz(const QByteArray& veri)
{
    const auto json = UyapJSON::ayristir(QByteArrayView(veri));
    if (!json || !json->nesneDegeri())
        return std::nullopt;
    QHash<QString, UyapOnbellegi::Kayit> kayitlar;
    for (const auto& [ad, uye] : json->nesne()) {
        const auto ts = uye[u"ts"].tamsayiDegeri();
        const UyapJSON* data = uye.uye(u"data");
        if (!ts || !data)
            return std::nullopt;
        kayitlar.insert(ad, {*ts, *data});
    }
    return kayitlar;
}

QByteArray kodla(const QHash<QString, UyapOnbellegi::Kayit>& kayitlar)
{
    QStringList adlar = kayitlar.keys();
    adlar.sort();
    UyapJSON::Nesne nesne;
    for (const QString& ad : std::as_const(adlar)) {
        const auto kayit = kayitlar.value(ad);
        nesne.ayarla(ad, UyapJSON::Nesne{{u"ts"_s, kayit.ts}, {u"data"_s, kayit.data}});
    }
    return UyapJSON(nesne).veri();
}

} // namespace

// The file, for worker threads: of two operations that overlap, the newer one counts.
class UyapOnbellegi::Dosya
{
public:
    explicit Dosya(std::shared_ptr<UyapDepoPortu> depo)
        : depo_(std::move(depo))
    {}

    DepoOkuma oku() const { return depo_->oku(dosyaAdi); }
    // Called on the main thread, when the operation is ordered.
    qint64 siraAl() { return ++siradaki_; }
    void yaz(qint64 sira, const QByteArray& veri)
    {
        const std::lock_guard kilit(kilit_);
        if (std::exchange(son_, std::max(son_, sira)) < sira)
            depo_->yaz(dosyaAdi, veri);
    }
    void sil(qint64 sira)
    {
        const std::lock_guard kilit(kilit_);
        if (std::exchange(son_, std::max(son_, sira)) < sira)
            depo_->sil(dosyaAdi);
    }

private:
    std::shared_ptr<UyapDepoPortu> depo_;
    std::mutex kilit_;
    qint64 siradaki_ = 0;
    qint64 son_ = 0;
};

UyapOnbellegi::UyapOnbellegi(SaatPortu& saatPortu, std::shared_ptr<UyapDepoPortu> depo)
    : saat_(saatPortu)
    , dosya_(depo ? std::make_shared<Dosya>(std::move(depo)) : nullptr)
{}

void UyapOnbellegi::yukle() const
{
    if (yuklendi_ || !dosya_)
        return;
    const DepoOkuma okuma = dosya_->oku();
    // A closed keyring may open later, and what is new by then stays.
    yuklendi_ = okuma.durum != DepoOkuma::Durum::erisilemedi;
    if (okuma.durum != DepoOkuma::Durum::veri)
        return;
    auto kayitlar = coz(okuma.veri);
    if (!kayitlar)
        return dosya_->sil(dosya_->siraAl());
    kayitlar->remove(kimliklerAnahtari);
    const auto sahip = kayitlar->take(sahipAnahtari).data.metinDegeri();
    if (sahip_ && sahip_ != sahip)
        return;
    sahip_ = sahip;
    kayitlar->insert(kayitlar_);
    kayitlar_ = *std::move(kayitlar);
}

bool UyapOnbellegi::tazeMi(qint64 ts, const QString& tur, qint64 simdi)
{
    const qint64 sure = omur(tur);
    // A clock that was set back must not keep an old answer.
    return sure == hicEskimez || std::abs(simdi - ts) < sure;
}

std::optional<UyapOnbellegi::Kayit> UyapOnbellegi::oku(const QString& birim, const QString& dosyaNo,
                                                       const QString& tur) const
{
    yukle();
    const auto kayit = kayitlar_.constFind(anahtar(birim, dosyaNo, tur));
    if (!sahipBelli_ || kayit == kayitlar_.cend() || !tazeMi(kayit->ts, tur, saat_.simdiMs()))
        return std::nullopt;
    return *kayit;
}

bool UyapOnbellegi::yaz(const QString& birim, const QString& dosyaNo, const QString& tur,
                        const UyapJSON& veri)
{
    yukle();
    if (!sahipBelli_ || !yazilabilir(tur) || birim.isEmpty() || dosyaNo.isEmpty())
        return false;
    kayitlar_.insert(anahtar(birim, dosyaNo, tur), {saat_.simdiMs(), veri});
    kaydetmeyiPlanla();
    return true;
}

UyapJSON UyapOnbellegi::ozet() const
{
    yukle();
    const qint64 simdi = saat_.simdiMs();
    qint64 taze = 0;
    for (auto kayit = kayitlar_.cbegin(); kayit != kayitlar_.cend(); ++kayit) {
        const QStringList parcalar = kayit.key().split(u'|', Qt::SkipEmptyParts);
        taze += tazeMi(kayit->ts, parcalar.isEmpty() ? QString() : parcalar.last(), simdi) ? 1 : 0;
    }
    return UyapJSON::Nesne{{u"adet"_s, qint64(kayitlar_.size())}, {u"taze"_s, taze}};
}

Gorev<void> UyapOnbellegi::temizle()
{
    yukle();
    yazim_.iptal();
    ilkBekleyen_.reset();
    kayitlar_.clear();
    co_await dosyayaYaz();
}

Gorev<void> UyapOnbellegi::unut()
{
    yukle();
    sahip_.reset();
    return temizle();
}

Gorev<void> UyapOnbellegi::kaydet()
{
    if (!yuklendi_)
        co_return;
    yazim_.iptal();
    ilkBekleyen_.reset();
    co_await dosyayaYaz();
}

void UyapOnbellegi::sahipAyarla(const std::optional<QString>& sahip)
{
    yukle();
    sahipBelli_ = sahip.has_value();
    if (!sahip)
        taninanlar_.clear();
    if (!sahip || sahip == sahip_)
        return;
    sahip_ = sahip;
    ilkBekleyen_.reset();
    if (!kayitlar_.isEmpty()) {
        kayitlar_.clear();
        yazim_.degistir(dosyayaYaz());
    }
}

std::optional<AvukatDosyasi> UyapOnbellegi::taninan(const QString& dosyaId) const
{
    const auto dosya = taninanlar_.constFind(dosyaId);
    return dosya == taninanlar_.cend() ? std::nullopt : std::optional(*dosya);
}

void UyapOnbellegi::kaydetmeyiPlanla()
{
    if (!dosya_)
        return;
    const qint64 simdi = saat_.simdiMs();
    if (!ilkBekleyen_)
        ilkBekleyen_ = simdi;
    yazim_.degistir(gecikmeliKaydet(std::clamp<qint64>(*ilkBekleyen_ + 30'000 - simdi, 0, 5'000)));
}

Gorev<void> UyapOnbellegi::gecikmeliKaydet(qint64 ms)
{
    co_await saat_.bekle(ms);
    ilkBekleyen_.reset();
    co_await dosyayaYaz();
}

Gorev<void> UyapOnbellegi::dosyayaYaz()
{
    if (!dosya_)
        co_return;
    yukle();
    const Kayit sahip{saat_.simdiMs(), UyapJSON::metinYaDaNull(sahip_)};
    co_await iptalsiz(
        arkaPlanda([dosya = dosya_, sira = dosya_->siraAl(), sahip, kayitlar = kayitlar_]() mutable {
            if (kayitlar.isEmpty())
                return dosya->sil(sira);
            kayitlar.insert(sahipAnahtari, sahip);
            dosya->yaz(sira, kodla(kayitlar));
        }));
}

} // namespace kovenar::uyap
