#pragma once

#include "Deneme/Kart/KartSayaci.h"
#include "Deneme/Kart/SahteSertifika.h"

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <vector>

namespace kovenar::deneme {

// The judiciary's signing application with cards in its readers. Its signatures are real ones, and each card
// counts its wrong PINs.
class SahteAdaletEImza
{
public:
    SahteAdaletEImza(Anahtar anahtar, QByteArray sertifika, const SertifikaBilgileri& kart = {},
                     quint16 port = 0);

    // What TZ_ESIGN_APP is set to.
    QString adres() const;
    struct Kart
    {
        Anahtar anahtar;
        QByteArray sertifika;
        SertifikaBilgileri bilgiler = {};
        // Empty: `pin`.
        QString kendiPini = {};
        // Where the driver counts too.
        KartSayaci sayac = {};
        qint64 kimlik = 0;
    };
    // These cards and no others, in their order; the first one is the user's choice.
    void tak(const QList<Kart>& kartlar);
    void kartTak(Anahtar anahtar, QByteArray sertifika, const SertifikaBilgileri& kart)
    {
        tak({{std::move(anahtar), std::move(sertifika), kart}});
    }

    QString pin = QStringLiteral("123456");
    // The answer to the list of certificates; without any "data" the card is out.
    JSONDegeri sertifikalar;
    // Targets that get a fixed answer.
    QMap<QString, HTTPYaniti> yanitlar;
    std::vector<HTTPIstegi> istekler;
    // Before each answer; a negative one never comes.
    int beklemeMs = 0;

private:
    static Gorev<HTTPYaniti> yanitla(SahteAdaletEImza& uygulama, HTTPIstegi istek);
    JSONDegeri isle(const HTTPIstegi& istek) const;

    QList<Kart> kartlar_;
    // Never used twice: a card that is out is not taken for the next one.
    qint64 sonKimlik_ = 0;
    HTTPSunucusu sunucu_;
};

// A detached CMS signature over content with this SHA-256.
QByteArray cmsImzala(const Anahtar& anahtar, const QByteArray& sertifika, const QByteArray& ozet);

} // namespace kovenar::deneme
