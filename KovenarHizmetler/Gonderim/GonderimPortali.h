#pragma once

#include "KovenarAlan/Portal/AvukatDosyasi.h"
#include "KovenarAlan/Portal/YargiTuru.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Gonderim/GonderimHukmu.h"

namespace kovenar::hizmet {

// What a filing asks of the lawyer portal. Nothing here is answered from a store: the portal's identifiers
// hold only for the session that gave them.
class GonderimPortali
{
public:
    struct Dosya
    {
        DogrulanmisDosya dogrulanmis;
        // A number or a text, as it came.
        JSONDegeri kimlik;
    };
    struct Tur
    {
        SecilebilirTur tur;
        bool harcBelli = false;
        bool operator==(const Tur&) const = default;
    };
    struct Evrak
    {
        DogrulanmisDosya dosya;
        SecilebilirTur tur;
        QString dosyaAdi;
        QByteArray udf;
        // {"ad", "tur", "base64"}
        JSONDegeri::Dizi ekler;
    };

    // Both must outlive it.
    GonderimPortali(UyapIstemciPortu& uyap, SaatPortu& saat)
        : uyap_(uyap)
        , saat_(saat)
    {}

    // The one case of this court and number.
    Gorev<Dosya> dosyaBul(TaslakDosyasi aranan);
    // At least one.
    Gorev<QList<Tur>> turler(Dosya dosya);
    // The route's answer, whatever it says.
    Gorev<YerelYanit> imzala(QString icerikB64, std::shared_ptr<const KartPini> pin);
    // Once, not after `sonAn`, and never fails.
    Gorev<GonderimHukmu> gonder(Evrak evrak, qint64 sonAn);

private:
    struct Birim
    {
        YargiTuru tur;
        QString kod;
    };
    static QList<Birim> adayBirimler(const TaslakDosyasi& aranan);
    Gorev<QList<Dosya>> birimdeAra(TaslakDosyasi aranan, Birim birim, bool acik);
    Gorev<std::optional<AvukatDosyaSayfasi>> sayfadaAra(TaslakDosyasi aranan, bool acik, JSONDegeri sorgu,
                                                        QList<Dosya>& uyanlar);

    UyapIstemciPortu& uyap_;
    SaatPortu& saat_;
};

} // namespace kovenar::hizmet
