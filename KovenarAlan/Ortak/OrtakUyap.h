#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar {

// The station's count of the lawyer's portal sessions.
struct UyapOturumSayimi
{
    qint64 sinir = 5;
    qint64 toplam = 0;
    qint64 buCihaz = 0; // of those, this computer's windows

    static UyapOturumSayimi coz(const JSONDegeri& deger);
    bool operator==(const UyapOturumSayimi&) const = default;
};

// The portal windows that this client computer opened with the station's card.
struct OrtakUyapOturumlari
{
    struct Pencere
    {
        QString id;
        std::optional<JSONDegeri> acilis; // a time as the answer carries it

        static std::optional<Pencere> coz(const JSONDegeri& deger);
        bool operator==(const Pencere&) const = default;
    };

    qint64 yerel = 0;
    qint64 sinir = 5;
    bool aciliyor = false;
    QList<Pencere> pencereler;
    std::optional<UyapOturumSayimi> oturum;

    static OrtakUyapOturumlari coz(const JSONDegeri& deger);
    qint64 etkinSinir() const { return oturum ? oturum->sinir : sinir; }
    qint64 kullanilan() const { return oturum ? oturum->toplam : yerel; }
    bool dolu() const { return kullanilan() >= etkinSinir(); }
    QString ozetMetni() const;
    bool operator==(const OrtakUyapOturumlari&) const = default;
};

struct OrtakUyapAcYaniti
{
    qint64 yerel = 0;
    qint64 sinir = 5;
    std::optional<UyapOturumSayimi> oturum;

    static OrtakUyapAcYaniti coz(const JSONDegeri& deger);
    bool operator==(const OrtakUyapAcYaniti&) const = default;
};

// One row of the station's audit log.
struct OrtakKayit
{
    std::optional<JSONDegeri> z; // the time as the log wrote it
    QString olay;
    std::optional<QString> kullanici;
    std::optional<QString> cihaz;
    std::optional<QString> yol; // the request's route
    std::optional<QString> sonuc;
    std::optional<QString> dosya = {}; // the case that it was about
    std::optional<QString> isEmriNo = {};

    static std::optional<OrtakKayit> coz(const JSONDegeri& deger);
    // These two may have a second line: the case, and the number of what was filed.
    QString olayEtiketi() const;
    QString sonucMetni() const;
    bool uyariMi() const;
    bool operator==(const OrtakKayit&) const = default;
};

} // namespace kovenar
