#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Gunluk/Maskeleyici.h"

#include <mutex>

namespace kovenar::altyapi {

// The diagnostic log "ajan.log" with two older generations. Every line is masked, and on disk when
// `yaz` returns. A line that cannot be written is lost: the log never troubles its callers.
class DosyaGunlugu : public GunlukPortu
{
public:
    static constexpr qint64 enBuyukDosya = 5 * 1024 * 1024;
    static constexpr qsizetype enUzunMetin = 8000;

    static QString varsayilanKlasor();

    DosyaGunlugu(QString klasor, const SaatPortu& saat);

    const QString& klasor() const { return klasor_; }
    QString anaDosya() const { return klasor_ + "/ajan.log"_L1; }

    void yaz(GunlukDuzeyi duzey, const QString& metin) override;
    void gizliEkle(const QString& gizli) override;

private:
    void dondur(qint64 eklenecek) const;

    QString klasor_;
    Maskeleyici maskeleyici_;
    const SaatPortu& saat_;
    QStringList gizliler_;
    std::mutex kilit_;
};

} // namespace kovenar::altyapi
