#pragma once

#include "KovenarImza/Istemci/IstasyonHatti.h"
#include "KovenarImza/Kanal/OrtakAyar.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::imza {

// The client's side of one pairing: from an address and the code on the station's screen to a channel key.
class IstemciEslesmesi
{
public:
    using Rastgele = std::function<QByteArray(qsizetype)>;

    // Throws ORTAK_ADRES.
    IstemciEslesmesi(IstasyonHatti& hat, SaatPortu& saat, const Rastgele& rastgele, const QString& adres);

    Gorev<OrtakIstemciAyari> yurut(QString kod, QString cihazAd);

    // The stored form of an address as the user typed it. Throws ORTAK_ADRES.
    static QString adresDogrula(const QString& yazilan);

private:
    struct Yanit
    {
        int durum;
        OrtakIleti ileti;
    };

    Gorev<Yanit> jsonGonder(QString yol, QByteArray govde, std::chrono::seconds sinir, QString hataIletisi);
    Gorev<void> basla(QString kod);
    Gorev<OrtakIleti> onayla(QString cihazAd);
    OrtakIstemciAyari kayit(const OrtakIleti& onay) const;

    IstasyonHatti& hat_;
    SaatPortu& saat_;
    const QString adres_;
    const QByteArray ozel_;
    const QByteArray spki_;
    QByteArray istasyonSpki_;
    QByteArray kodAnahtari_;
};

} // namespace kovenar::imza
