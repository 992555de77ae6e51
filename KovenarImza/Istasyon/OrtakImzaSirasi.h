#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <deque>

namespace kovenar::imza {

struct SiraBilgisi
{
    QString id;
    QString cihazId;
    QString cihazAd;
    QString kullaniciAd;
    QString is_;
};

// The card does one job at a time, first come first served. What has started runs to its end; what still
// waits can be taken out, and then never runs.
class OrtakImzaSirasi
{
public:
    OrtakImzaSirasi(SaatPortu& saat, std::chrono::milliseconds bekleme, std::chrono::milliseconds tavan)
        : saat_(saat)
        , bekleme_(bekleme)
        , tavan_(tavan)
    {}

    // The job's answer or error; or ORTAK_SIRA_DOLU, ORTAK_SIRA_SURE, ORTAK_IPTAL (also for a cancelled
    // caller), and BELIRSIZ when it runs past the ceiling. `enCokBekleme` shortens the wait.
    Gorev<YerelYanit> ekle(SiraBilgisi bilgi, Gorev<YerelYanit> calistir,
                           std::optional<std::chrono::milliseconds> enCokBekleme = std::nullopt);

    // With `cihazId`, only that computer's own job.
    JsonDeger iptal(const QString& id, const std::optional<QString>& cihazId = std::nullopt);
    void cihazIsleriniIptal(const QString& cihazId);
    void tumunuIptal(const KovenarHatasi& hata);

    JsonDeger durum() const;
    qsizetype uzunluk() const { return qsizetype(sira_.size()) + (aktif_ ? 1 : 0); }

private:
    struct Is
    {
        SiraBilgisi bilgi;
        Gorev<YerelYanit> calistir;
        qint64 eklendi;
        Bekleyis<YerelYanit> devam;
        GorevTutamaci zamanlayici;
    };
    using IsTutamaci = std::shared_ptr<Is>;

    Gorev<void> beklemeyiSinirla(IsTutamaci is, std::chrono::milliseconds sure);
    Gorev<void> calismayiSinirla(IsTutamaci is);
    Gorev<void> yurut(IsTutamaci is);
    void siradanCikar(const IsTutamaci& is, const KovenarHatasi& hata);
    void siradakiniBaslat();
    void bitir(const IsTutamaci& is);
    JsonDeger satir(const Is& is, qsizetype yer) const;

    SaatPortu& saat_;
    const std::chrono::milliseconds bekleme_;
    const std::chrono::milliseconds tavan_;
    std::deque<IsTutamaci> sira_;
    IsTutamaci aktif_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::imza
