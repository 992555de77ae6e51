#pragma once

#include "KovenarAlan/Hesap/BaglantiKayitlari.h"
#include "KovenarAlan/Ortak/OrtakYetki.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <QByteArray>

namespace kovenar {

// The account's connections and grants on the maker's server. Every task may throw a KovenarHatasi.
class BaglantiPortu
{
public:
    struct UzakYanit
    {
        int durum = 0;
        QByteArray govde;
        bool operator==(const UzakYanit&) const = default;
    };

    virtual ~BaglantiPortu() = default;

    virtual Gorev<BaglantiHesapDurumu> durum() = 0;
    virtual Gorev<ApiAnahtarListesi> apiAnahtarlari() = 0;
    virtual Gorev<UretilenApiAnahtari> apiAnahtariUret(QString ad) = 0;
    virtual Gorev<void> apiAnahtariSil(QString id) = 0;
    virtual Gorev<QList<BagliUygulama>> bagliUygulamalar() = 0;
    virtual Gorev<void> bagliUygulamaSil(QString istemciId) = 0;
    // Whether assistants get national identity numbers masked; saving answers what was stored.
    virtual Gorev<bool> tcknMaskesi() = 0;
    virtual Gorev<bool> tcknMaskesiKaydet(bool acik) = 0;
    virtual Gorev<QList<HesapCihazi>> cihazlar() = 0;
    virtual Gorev<void> cihazSil(QString id) = 0;

    // Permission to use a card owner's station.
    virtual Gorev<OrtakBelirteci> ortakBelirtec(std::optional<QString> sahipId) = 0;
    // As a card owner: grants to colleagues, the first by address, later ones by identifier.
    virtual Gorev<QList<OrtakYetkiSatiri>> ortakYetkiler() = 0;
    virtual Gorev<void> ortakYetkiEkle(QString eposta, bool sorgu, bool imza) = 0;
    virtual Gorev<OrtakYetkiSatiri::Yetkiler> ortakYetkiVer(QString kullaniciId, bool sorgu, bool imza) = 0;
    // As a colleague.
    virtual Gorev<OrtakBanaVerilen> ortakBanaVerilen() = 0;
    virtual Gorev<int> ortakBekleyenYetkiSayisi();
    virtual Gorev<void> ortakYetkiKabul(QString sahipId);
    virtual Gorev<void> ortakYetkiBirak(QString sahipId);
    // Use from outside the office, through the server; answers what was stored.
    virtual Gorev<bool> ortakYetkiUzak(QString kullaniciId, bool sorgu, bool imza, bool uzak);
    virtual Gorev<void> ortakIstasyonBulut(QString istasyonId, QString ad, bool acik);
    virtual Gorev<UzakYanit> ortakUzak(QString istasyonId, QString yol, std::optional<QByteArray> govde,
                                       double zamanAsimiSn);
};

} // namespace kovenar
