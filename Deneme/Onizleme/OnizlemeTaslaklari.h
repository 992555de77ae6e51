#pragma once

#include "Deneme/Onizleme/OnizlemeHesabi.h"
#include "Deneme/Sunucu/TaslakDefteri.h"
#include "Kovenar/Servisler/PanelServisleri.h"

namespace kovenar::ornekler {

// The sample agent's drafts, and filings that go nowhere.
class OnizlemeTaslaklari
{
public:
    using AdimBildirimi = arayuz::PanelServisleri::AdimBildirimi;

    inline static const QString sifre = OnizlemeHesabi::sifre;
    inline static const QString isEmriNo = u"4815162342"_s;

    explicit OnizlemeTaslaklari(SaatPortu& saat);

    deneme::TaslakDefteri defter;
    // How long the server and each step of a filing take.
    qint64 gecikmeMs = 300;
    // Takes the place of that time and of `hata` between the steps of a filing.
    std::function<Gorev<void>()> adimYolu;
    // While it is there, every request ends with it.
    std::exception_ptr hata;
    // What the next filings come to.
    GonderimSonucu::Tur sonuc = GonderimSonucu::Tur::gonderildi;
    QList<YerelGonderimKaydi> yerelGonderimler;
    // The cases that UYAP finds.
    bool dosyalarKapali = false;
    bool turlerIkiKez = false;
    // The one that was last asked for.
    TaslakDosyasi aranan;
    // The owner of the office station's card.
    std::optional<QString> imzalayan;

    // A request to the drafts' server.
    template <class F, class... A>
    Gorev<std::invoke_result_t<F, deneme::TaslakDefteri&, A...>> iste(F islem, A... degerler)
    {
        co_await bekle();
        co_return std::invoke(islem, defter, degerler...);
    }
    Gorev<GonderimHedefi> hedefBul(TaslakDosyasi dosya);
    Gorev<GonderimHedefi> taslakHedefiBul(Taslak taslak);
    Gorev<GonderimSonucu> gonder(Taslak taslak, AdimBildirimi adim);
    Gorev<GonderimSonucu> yerelGonder(QString ad, TaslakDosyasi dosya, QString turKodu, AdimBildirimi adim);
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerBul(QString dosyaNo, QString turKodu);

private:
    Gorev<void> bekle();
    Gorev<GonderimSonucu> ilet(QString ad, TaslakDosyasi dosya, SecilebilirTur tur, bool taslakMi,
                               AdimBildirimi adim);

    SaatPortu& saat_;
};

} // namespace kovenar::ornekler
