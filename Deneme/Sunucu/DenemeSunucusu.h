#pragma once

#include "Deneme/Sunucu/OrtakImzaSunucusu.h"
#include "Deneme/Sunucu/SunucuBolumu.h"
#include "Deneme/Sunucu/SunucuKapisi.h"
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

namespace kovenar::deneme {

// The maker's server of the trial world: the accounts, which sign in by e-mail (the lawyer's also as a new
// account or by a code in the browser), the portal's recipe, the relay, and the sections.
class DenemeSunucusu
{
public:
    inline static const QString eposta = DenemeHesaplari::avukatEpostasi;
    inline static const QString sifre = DenemeHesaplari::ilkSifre;
    inline static const QString kod = u"123456"_s;

    explicit DenemeSunucusu(quint16 port = 0);

    QString kok() const { return u"http://127.0.0.1:%1"_s.arg(kapi_->serverPort()); }
    // The section outlives the server.
    void bolumEkle(SunucuBolumu& bolum) { bolumler_.append(&bolum); }
    DenemeHesaplari& hesaplar() { return hesaplar_; }
    DenemeRelesi& rele() { return rele_; }
    OrtakImzaSunucusu& ortakImza() { return ortakImza_; }

    // Awaited between making an answer and sending it.
    std::function<Gorev<void>(HTTPIstegi)> yanittanOnce;

private:
    Gorev<HTTPYaniti> isle(HTTPIstegi istek);
    std::optional<Cevap> herkese(const HTTPIstegi& istek, const JSONDegeri& govde);
    Cevap girisYap(const JSONDegeri& govde);
    Cevap appleIleKatil(const JSONDegeri& govde);
    Cevap uyeOl(const JSONDegeri& govde);
    Cevap uyeligiDogrula(const JSONDegeri& govde);
    Cevap oturumluya(DenemeHesabi& arayan, const HTTPIstegi& istek, const JSONDegeri& govde);
    JSONDegeri::Nesne baglantilar(HTTPIstegi istek);
    Cevap oturumAc(DenemeHesabi& kisi);
    JSONDegeri hesap(const DenemeHesabi& kisi) const;

    DenemeHesaplari hesaplar_;
    std::optional<DenemeHesabi> basvuran_;
    // A new member takes the lawyer's place, with the card and the cases. Signing in as the other swaps them.
    std::optional<DenemeHesabi> oteki_;
    int sorgu_ = 0;
    QList<SunucuBolumu*> bolumler_;
    DenemeRelesi rele_{hesaplar_};
    OrtakImzaSunucusu ortakImza_{hesaplar_, rele_};
    HTTPSunucusu http_;
    std::unique_ptr<SunucuKapisi> kapi_;
};

} // namespace kovenar::deneme
