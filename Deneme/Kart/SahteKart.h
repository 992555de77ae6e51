#pragma once

#include "Deneme/Kart/KartSayaci.h"
#include "Deneme/Kart/SahteSertifika.h"

#include <QMap>
#include <QTemporaryDir>

namespace kovenar::deneme {

// A signature card made of software (SoftHSM): an RSA key and a qualified-looking certificate in a folder
// of its own, which goes with this object. In a given folder the card stays, and is found there again. Its
// folder is a reader with this card alone; SahteOkuyucu takes several.
class SahteKart
{
public:
    explicit SahteKart(const SertifikaBilgileri& bilgiler = {}, const QString& klasor = {},
                       const QString& pin = QStringLiteral("123456"));

    // What a program needs in its environment to find this card.
    QMap<QString, QString> ortam() const;
    // Sets it in this process.
    void ortamiKur() const;

    static QString surucu();
    KartSayaci sayac() const { return {(klasor_ + QStringLiteral("/yanlis-pin")).toStdString()}; }
    const QString& pin() const { return pin_; }
    const SertifikaBilgileri& bilgiler() const { return bilgiler_; }
    const QByteArray& sertifika() const { return sertifika_; }

private:
    friend class SahteOkuyucu;

    bool oncekiniOku();
    QByteArray okuyucuSatiri() const;
    void kartiYaz(const Anahtar& anahtar, bool gizli) const;

    const std::unique_ptr<QTemporaryDir> gecici_;
    QString klasor_;
    QString pin_;
    SertifikaBilgileri bilgiler_;
    QByteArray sertifika_;
    QByteArray seriNo_;
};

// The readers of one computer, with the cards that are in.
class SahteOkuyucu
{
public:
    explicit SahteOkuyucu(const QString& klasor = {});

    // These cards and no others, in the order in which the driver lists them.
    void tak(const QList<const SahteKart*>& kartlar) const;
    QMap<QString, QString> ortam() const;

private:
    const std::unique_ptr<QTemporaryDir> gecici_;
    QString klasor_;
};

} // namespace kovenar::deneme
