#include "KovenarImza/Istasyon/OrtakIstasyonBaglantilari.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

#include <algorithm>

namespace kovenar::imza {

IsSonucu OrtakIcCagriPortu::sonuc(const QString& yol, const YerelYanit& yanit) const
{
    const JSONDegeri govde = yanit.govde.value_or(nullptr);
    if (bayrak(govde[u"belirsiz"]) || govde[u"code"].metinDegeri() == "BELIRSIZ"_L1)
        return IsSonucu::belirsiz;
    if (bayrak(govde[u"gonderilmedi"]) || yanit.durum == 404)
        return IsSonucu::gonderilmedi;
    if (const auto& tekler = govde[u"sonuclar"].nesne(); !tekler.isEmpty()) {
        // A row of paid queries has cost money as soon as one was answered.
        IsSonucu enIyisi = IsSonucu::hata;
        for (const auto& [tip, tek] : tekler)
            enIyisi = std::min(enIyisi, sonuc(yol, YerelYanit::tamam(tek)));
        return enIyisi;
    }
    if (yanit.durum / 100 != 2)
        return IsSonucu::hata;
    // The pass-through route calls the portal's own answer "json".
    const JSONDegeri& portal = govde.uye(u"json") ? govde[u"json"] : govde[u"data"];
    const bool red = govde[u"uyapHata"].jsDogru() || govde[u"status"].tamsayiDegeri().value_or(200) >= 400 ||
                     portal[u"success"] == JSONDegeri(false) || AvukatDosyaAyristirici::veriHatasi(portal);
    if (red)
        return IsSonucu::reddedildi;
    return govde[u"ok"] == JSONDegeri(false) ? IsSonucu::hata : IsSonucu::tamam;
}

Gorev<QList<YetkiBelirteci::AcikAnahtar>> sunucuAnahtarlariniCek(HTTPIstemciPortu& istemci, QString kok)
{
    GidenIstek istek;
    istek.adres = kok + u"/ortak-imza/acik-anahtar"_s;
    istek.toplamSinir = std::chrono::seconds(10);
    const GelenYanit yanit = co_await istemci.gonder(std::move(istek));
    const JSONDegeri govde = JSONDegeri::ayristir(yanit.govde).value_or(nullptr);
    QList<YetkiBelirteci::AcikAnahtar> anahtarlar;
    for (const JSONDegeri& oge : govde[u"anahtarlar"].dizi()) {
        if (const auto anahtar = kesinOku<YetkiBelirteci::AcikAnahtar>(oge))
            anahtarlar.append(*anahtar);
    }
    co_return anahtarlar;
}

} // namespace kovenar::imza
