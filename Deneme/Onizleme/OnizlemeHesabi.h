#pragma once

#include "Deneme/Onizleme/OnizlemeServisleri.h"
#include "KovenarAlan/Hesap/PanelHesabi.h"

namespace kovenar::ornekler {

// The sample account as the server keeps it.
class OnizlemeHesabi
{
public:
    // Every other password is right.
    inline static const QString yanlisSifre = u"yanlis"_s;
    inline static const QString kod = u"123456"_s;

    explicit OnizlemeHesabi(OnizlemeServisleri& uygulama)
        : uygulama_(uygulama)
    {}

    // The changes that were asked for.
    QStringList istekler;
    // The server is away.
    bool kopuk = false;

    Gorev<PanelHesapOzeti> ozet();
    Gorev<HesapTercihleri> tercihler();
    Gorev<QList<SosyalBaglanti>> sosyalHesaplar();

    Gorev<void> iste(QString istek, QString sifre = {});
    Gorev<void> adDegistir(QString ad);
    Gorev<void> tercihKaydet(bool acik);
    Gorev<void> sosyalKaldir(QString saglayici);
    Gorev<void> sifreDegistir(QString eski, QString yeni) { return iste(u"sifre "_s + yeni, eski); }
    Gorev<void> epostaDegistir(QString yeni, QString sifre);
    Gorev<void> epostaDogrula(QString girilen);
    Gorev<void> sil(QString sifre, QString onay);

private:
    Gorev<void> ulas() const;
    HesapGorunumu gorunum() const { return uygulama_.hesap.value_or(OnizlemeServisleri::ornekHesap()); }

    OnizlemeServisleri& uygulama_;
    HesapTercihleri tercih_{true};
    QList<SosyalBaglanti> sosyal_{{u"google"_s, OnizlemeServisleri::ornekHesap().eposta, false, {}}};
    QString bekleyenEposta_;
};

} // namespace kovenar::ornekler
