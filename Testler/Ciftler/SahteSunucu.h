#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <deque>

namespace kovenar::deneme {

// The maker's server as a test scripts it: real HTTP on loopback. A request is named by its method and
// target, as in "POST /uygulama/ben"; without a script the answer is 404.
class SahteSunucu
{
public:
    SahteSunucu();

    quint16 port() const { return http_.port(); }
    QString kok() const { return u"http://127.0.0.1:%1"_s.arg(port()); }

    // Answers are given in this order; the last one stays.
    void yanitla(const QString& istek, int durum, const JSONDegeri& govde);
    void yanitla(const QString& istek, HTTPYaniti yanit);
    // From now on this is the answer.
    void degistir(const QString& istek, int durum, const JSONDegeri& govde);
    // Closes the connection without an answer.
    void kapat(const QString& istek);
    // Never answers.
    void sus(const QString& istek);

    int sayi(const QString& istek) const;
    const HTTPIstegi& son() const { return istekler.back(); }
    // The body of the last request.
    JSONDegeri sonGovde() const;

    std::vector<HTTPIstegi> istekler;

private:
    struct Yanit
    {
        enum class Tur { var, kapat, sus } tur = Tur::var;
        HTTPYaniti yanit;
    };

    static Gorev<HTTPYaniti> ver(Yanit yanit);
    Yanit sec(const QString& istek);

    QMap<QString, std::deque<Yanit>> yanitlar_;
    HTTPSunucusu http_;
};

} // namespace kovenar::deneme
