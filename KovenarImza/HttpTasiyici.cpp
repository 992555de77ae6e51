/*
 * Sends a request through the client port with one limit for both silence and total time, and
 * sorts a transport failure by whether the request may have left.
 */
#include "KovenarImza/HttpTasiyici.h"

#include "KovenarAlan/Yanit/YanitSekli.h"

namespace kovenar::imza {

Gorev<HttpYanit> DogrudanTasiyici::gonder(GidenIstek istek, std::chrono::milliseconds sinir)
{
    istek.sessizlikSiniri = sinir;
    istek.toplamSinir = sinir;
    istek.baglantiyiKapat = true;
    istek.vekilKullan = false;
    // Copied out first, because the request is moved away below and both the log and the error
    // need them.
    const QString yontem = QString::fromLatin1(istek.yontem), adres = istek.adres;
    try {
        GelenYanit yanit = co_await istemci_.gonder(std::move(istek));
        yanitiKaydet(yontem, adres, yanit);
        co_return HttpYanit{yanit.durum, std::move(yanit.govde)};
    } catch (const TasimaHatasi& hata) {
        kapidaOlan(yontem + u' ' + kapiAdresi(adres), hata.aciklama());
        // A timeout is reported as one if the request may have gone out, otherwise as not sent.
        if (hata.tur == TasimaHatasi::Tur::zamanAsimi && hata.gonderilmisOlabilir)
            throw HttpHatasi(HttpHatasi::Tur::zamanAsimi);
        throw HttpHatasi(hata.gonderilmisOlabilir ? HttpHatasi::Tur::yanitYok
                                                  : HttpHatasi::Tur::gonderilemedi,
                         hata.aciklama());
    }
}

} // namespace kovenar::imza
