#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"
#include "KovenarAltyapi/Kurallar/GovdeKurallari.h"
#include "KovenarAltyapi/Kurallar/KokenKurallari.h"
#include "KovenarAltyapi/UygulamaKimligi.h"
#include "KovenarAltyapi/YerelApi/EslesmeDeposu.h"

namespace kovenar::altyapi {

// Pairs a browser panel or an application with this computer after the user has approved it on screen:
// one prompt at a time, and a lock of ten minutes after too many requests or refusals.
class Eslestirme
{
public:
    // `onay` may be absent: a computer that cannot show the prompt.
    Eslestirme(EslesmeDeposu& depo, OnayPortu* onay, KokenKurallari kokenler, UygulamaKimligi kimlik,
               SaatPortu& saat, qint64 zamanAsimi);

    Gorev<YerelYanit> iste(EslesmeTuru tur, HTTPIstegi istek);

private:
    enum class OnaySonucu { onay, ret, zamanAsimi, hata, istemciAyrildi };
    struct Talep
    {
        QString kod;
        std::optional<QString> ad;
    };

    std::optional<YerelYanit> kokenDenetle(EslesmeTuru tur, const HTTPIstegi& istek) const;
    static std::optional<Talep> talepCoz(EslesmeTuru tur, const GovdeDurumu& govde);
    static QString adTemizle(QString ad);
    bool denemeSay(SaatPortu::An simdi);
    Gorev<OnaySonucu> onayBekle(EslesmeTalebi talep);
    YerelYanit sonucYaniti(OnaySonucu sonuc, EslesmeTuru tur, const QString& ad);
    void retKaydet();
    YerelYanit uygulamaTamamla(const QString& ad);
    YerelYanit tarayiciTamamla();

    EslesmeDeposu& depo_;
    OnayPortu* onay_;
    KokenKurallari kokenler_;
    UygulamaKimligi kimlik_;
    SaatPortu& saat_;
    qint64 zamanAsimi_;
    std::optional<SaatPortu::An> kilitBitis_;
    std::vector<SaatPortu::An> istekler_;
    std::vector<SaatPortu::An> retler_;
    bool bekleyenVar_ = false;
};

} // namespace kovenar::altyapi
