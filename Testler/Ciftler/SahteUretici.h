#pragma once

#include "Deneme/Sunucu/SunucuKapisi.h"
#include "Testler/Ciftler/SahteRele.h"
#include "Testler/Ciftler/SahteSunucu.h"

namespace kovenar::deneme {

// The maker's server as a test scripts it, its relay included, at one address. It can go and come back.
class SahteUretici
{
public:
    SahteUretici()
        : kapi_(rele.yuvalar(), http.port())
        , port_(kapi_.serverPort())
    {}

    QString kok() const { return u"http://127.0.0.1:%1"_s.arg(port_); }

    void git()
    {
        kapi_.close();
        hattiKes();
    }
    bool don() { return kapi_.listen(QHostAddress::LocalHost, port_); }

    // Writes these bytes into the relay's line, past all its rules.
    void hattaYaz(const QByteArray& baytlar)
    {
        kapi_.sonHat()->write(baytlar);
        kapi_.sonHat()->flush();
    }
    void hattiKes()
    {
        if (kapi_.sonHat())
            kapi_.sonHat()->abort();
    }

    SahteSunucu http;
    SahteRele rele;

private:
    SunucuKapisi kapi_;
    quint16 port_;
};

} // namespace kovenar::deneme
