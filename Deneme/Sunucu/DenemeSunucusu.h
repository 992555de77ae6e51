#pragma once

#include "Deneme/Sunucu/SunucuBolumu.h"
#include "Deneme/Sunucu/SunucuKapisi.h"
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <QSet>

namespace kovenar::deneme {

// The maker's server of the trial world: one lawyer's account that can sign in by e-mail, by a new
// account or by a code in the browser, the portal's recipe, and a relay that only listens.
class DenemeSunucusu
{
public:
    inline static const QString eposta = u"avukat@deneme.example"_s;
    inline static const QString sifre = u"deneme1234"_s;
    inline static const QString kod = u"123456"_s;

    explicit DenemeSunucusu(quint16 port = 0);

    QString kok() const { return u"http://127.0.0.1:%1"_s.arg(kapi_->serverPort()); }
    // The section outlives the server.
    void bolumEkle(SunucuBolumu& bolum) { bolumler_.append(&bolum); }

private:
    Gorev<HTTPYaniti> isle(HTTPIstegi istek);
    std::optional<Cevap> herkese(const HTTPIstegi& istek, const JSONDegeri& govde);
    Cevap oturumluya(const HTTPIstegi& istek, const JSONDegeri& govde);
    Cevap oturumAc();
    JSONDegeri hesap() const;

    QString ad_ = u"Av. Deniz Örnek"_s;
    int sorgu_ = 0;
    QList<SunucuBolumu*> bolumler_;
    // The token of an earlier run stays good, so that the application finds itself signed in.
    QSet<QString> belirtecler_{u"deneme-belirteci-0"_s};
    HTTPSunucusu http_;
    QWebSocketServer rele_;
    std::unique_ptr<SunucuKapisi> kapi_;
};

} // namespace kovenar::deneme
