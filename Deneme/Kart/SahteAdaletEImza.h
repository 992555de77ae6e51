#pragma once

#include "Deneme/Kart/SahteSertifika.h"

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <vector>

namespace kovenar::deneme {

// The judiciary's signing application with a card in its reader. Its signatures are real ones.
class SahteAdaletEImza
{
public:
    SahteAdaletEImza(Anahtar anahtar, QByteArray sertifika, const SertifikaBilgileri& kart = {},
                     quint16 port = 0);

    // What TZ_ESIGN_APP is set to.
    QString adres() const;
    void kartTak(Anahtar anahtar, QByteArray sertifika, const SertifikaBilgileri& kart);

    QString pin = QStringLiteral("123456");
    // The answer to the list of certificates; without any "data" the card is out.
    JSONDegeri sertifikalar;
    // Targets that get a fixed answer.
    QMap<QString, HTTPYaniti> yanitlar;
    std::vector<HTTPIstegi> istekler;

private:
    static Gorev<HTTPYaniti> yanitla(SahteAdaletEImza& uygulama, HTTPIstegi istek);
    JSONDegeri isle(const HTTPIstegi& istek) const;

    Anahtar anahtar_;
    QByteArray sertifika_;
    HTTPSunucusu sunucu_;
};

// A detached CMS signature over content with this SHA-256.
QByteArray cmsImzala(const Anahtar& anahtar, const QByteArray& sertifika, const QByteArray& ozet);

} // namespace kovenar::deneme
