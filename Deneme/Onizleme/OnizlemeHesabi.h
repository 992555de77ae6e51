#pragma once

#include "Deneme/Onizleme/OnizlemeServisleri.h"
#include "KovenarAlan/Hesap/PanelHesabi.h"

namespace kovenar::ornekler {

// The sample account as the server keeps it.
class OnizlemeHesabi
{
public:
    // The only password and the only code that it accepts.
    inline static const QString sifre = u"onizleme"_s;
    inline static const QString kod = u"123456"_s;

    static void koduDenetle(const QString& girilen);

    OnizlemeHesabi(OnizlemeServisleri& uygulama, SaatPortu& saat);

    // The changes that were asked for.
    QStringList istekler;
    // The server is away.
    bool kopuk = false;

    Gorev<PanelHesapOzeti> ozet();
    Gorev<HesapTercihleri> tercihler();
    Gorev<QList<SosyalBaglanti>> sosyalHesaplar();

    Gorev<void> iste(QString istek);
    Gorev<void> adDegistir(QString ad);
    Gorev<void> tercihKaydet(bool acik);
    Gorev<void> sosyalKaldir(QString saglayici);
    Gorev<void> sifreDegistir(QString eski, QString yeni);
    Gorev<void> epostaDegistir(QString yeni, QString girilen);
    Gorev<void> epostaDogrula(QString girilen);
    Gorev<void> sil(QString girilen, QString onay);

private:
    Gorev<void> ulas() const;
    HesapGorunumu gorunum() const { return uygulama_.hesap.value_or(OnizlemeServisleri::ornekHesap()); }

    OnizlemeServisleri& uygulama_;
    SaatPortu& saat_;
    HesapTercihleri tercih_{true};
    QList<SosyalBaglanti> sosyal_;
    QString bekleyenEposta_;
};

} // namespace kovenar::ornekler
