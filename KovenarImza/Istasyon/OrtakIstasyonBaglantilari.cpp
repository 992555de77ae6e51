/*
 * Fetches the server's public keys for permission tokens and turns the JSON answer into a list,
 * within ten seconds.
 */
#include "KovenarImza/Istasyon/OrtakIstasyonBaglantilari.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

namespace kovenar::imza {

Gorev<QList<YetkiBelirteci::AcikAnahtar>> sunucuAnahtarlariniCek(HTTPIstemciPortu& istemci, QString kok)
{
    GidenIstek istek;
    istek.adres = kok + u"/ortak-imza/acik-anahtar"_s;
    istek.toplamSinir = std::chrono::seconds(10);
    const GelenYanit yanit = co_await istemci.gonder(std::move(istek));
    const JSONDegeri govde = JSONDegeri::ayristir(yanit.govde).value_or(nullptr);
    QList<YetkiBelirteci::AcikAnahtar> anahtarlar;
    for (const JSONDegeri& oge : govde[u"anahtarlar"].dizi()) {
        // An entry that does not fit AcikAnahtar is left out, so that one of an unfamiliar kind
        // does not cost the others.
        if (const auto anahtar = kesinOku<YetkiBelirteci::AcikAnahtar>(oge))
            anahtarlar.append(*anahtar);
    }
    co_return anahtarlar;
}

} // namespace kovenar::imza
