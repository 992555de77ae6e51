#include "KovenarImza/HttpTasiyici.h"

namespace kovenar::imza {

Gorev<HttpYanit> DogrudanTasiyici::gonder(GidenIstek istek, std::chrono::milliseconds sinir)
{
    istek.sessizlikSiniri = sinir;
    istek.toplamSinir = sinir;
    istek.baglantiyiKapat = true;
    istek.vekilKullan = false;
    try {
        GelenYanit yanit = co_await istemci_.gonder(std::move(istek));
        co_return HttpYanit{yanit.durum, std::move(yanit.govde)};
    } catch (const TasimaHatasi& hata) {
        if (hata.tur == TasimaHatasi::Tur::zamanAsimi && hata.gonderilmisOlabilir)
            throw HttpHatasi(HttpHatasi::Tur::zamanAsimi);
        throw HttpHatasi(hata.gonderilmisOlabilir ? HttpHatasi::Tur::yanitYok
                                                  : HttpHatasi::Tur::gonderilemedi,
                         hata.aciklama());
    }
}

} // namespace kovenar::imza
