#pragma once

#include "Deneme/Kart/SahteSertifika.h"

#include <QMap>
#include <QTemporaryDir>

namespace kovenar::deneme {

// A signature card made of software (SoftHSM): an RSA key and a qualified-looking certificate in a folder
// of its own, which goes with this object. In a given folder the card stays, and is found there again.
class SahteKart
{
public:
    explicit SahteKart(const SertifikaBilgileri& bilgiler = {}, const QString& klasor = {});

    // What a program needs in its environment to find this card.
    QMap<QString, QString> ortam() const;
    // Sets it in this process.
    void ortamiKur() const;

    static QString surucu();
    const QString& pin() const { return pin_; }
    const QByteArray& sertifika() const { return sertifika_; }

private:
    bool oncekiniOku();
    void kartiYaz(const Anahtar& anahtar) const;

    QTemporaryDir gecici_;
    QString klasor_;
    QString pin_ = QStringLiteral("123456");
    QByteArray sertifika_;
};

} // namespace kovenar::deneme
