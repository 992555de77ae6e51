#pragma once

#include "KovenarImza/Istasyon/OrtakIstasyonBaglantilari.h"
#include "KovenarImza/Istasyon/OrtakKayitPortu.h"
#include "KovenarImza/Kanal/OrtakAyarKaynagi.h"

namespace kovenar::imza {

// What all parts of one station share.
struct IstasyonOrtami
{
    OrtakAyarKaynagi& kaynak;
    OrtakIcCagriPortu& icCagri;
    const std::shared_ptr<OrtakKayitPortu> kayit;
    const OrtakIstasyonBaglantilari b;

    qint64 simdi() const { return b.saat.simdiMs(); }
    // Nothing unless this computer is an open station.
    std::optional<OrtakIstasyonAyari> acikIstasyon() const;
    // "address:port" for each address of this computer.
    JSONDegeri adresler(qint64 port) const;
    void olayYaz(const QString& olay, JsonDeger::Nesne alanlar = {}) const;
    // The body of a GET to this computer's own application; null when it fails.
    Gorev<JSONDegeri> icOku(QString hedef) const;
    // The station's own portal session.
    Gorev<JSONDegeri> uyapOturumu() const { return icOku(u"/uyap/session?ortakYoklama=1"_s); }
};

// An opened request of a paired computer.
struct IstasyonIstegi
{
    OrtakCihazKaydi cihaz;
    OrtakKaynak kaynak = OrtakKaynak::lan;
    qint64 gelis = 0;
    qsizetype boy = 0;
    QString id;
    QString hedef; // with its query
    QString yol;
    QString yontem;
    JSONDegeri govde; // an object, without "pin"
    QString belirtec;
    bool arkaPlan = false;

    // Whom the token names, once it is verified, and whether they may do more than read.
    QString kullaniciId;
    QString kullanici;
    bool imzalayabilir = false;

    // Tells it from every other request, also in the log.
    QString anahtar() const { return anahtar(cihaz.id, id); }
    static QString anahtar(const QString& cihazId, const QString& id) { return cihazId + u':' + id; }
    bool buluttan() const { return kaynak == OrtakKaynak::bulut; }
    // The audit log's fields for the path, for the computer, and for the computer with its user.
    QString kayitYolu() const { return OrtakMetin::temizle(yol, 120); }
    JsonDeger::Nesne cihazAlanlari() const { return {{u"cihazId"_s, cihaz.id}, {u"cihaz"_s, cihaz.ad}}; }
    JsonDeger::Nesne kimlikAlanlari() const;
};

} // namespace kovenar::imza
