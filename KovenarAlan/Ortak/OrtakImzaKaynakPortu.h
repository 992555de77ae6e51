#pragma once

#include "KovenarAlan/Ortak/OrtakDurum.h"
#include "KovenarAlan/Ortak/OrtakUyap.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// The shared signature of this computer, for the screens. Every task may throw a KovenarHatasi.
class OrtakImzaKaynakPortu
{
public:
    virtual ~OrtakImzaKaynakPortu() = default;

    virtual Gorev<OrtakDurum> durum() = 0;

    // On the card owner's computer. `belirtec` is the owner's permission from the maker's server `api`.
    virtual Gorev<OrtakDurum> istasyonAc(QString belirtec, QString api, std::optional<QString> ad) = 0;
    virtual Gorev<OrtakDurum> istasyonKapat(bool cihazlariSil) = 0;
    virtual Gorev<OrtakEslesmeKodu> eslesmeKoduUret() = 0;
    virtual Gorev<void> cihazKaldir(QString id) = 0;
    virtual Gorev<QList<OrtakKayit>> kayitlar(int adet) = 0;
    virtual Gorev<OrtakSira> sira() = 0;
    virtual Gorev<void> siradanCikar(QString id) = 0;

    // On a client computer.
    virtual Gorev<OrtakDurum> istasyonaBaglan(QString adres, QString kod, QString cihazAd) = 0;
    virtual Gorev<OrtakDurum> istasyondanAyril() = 0;
    virtual Gorev<OrtakUyapAcYaniti> uyapAc(std::optional<QString> belirtec) = 0;
    virtual Gorev<OrtakUyapOturumlari> uyapOturumlari() = 0;
    virtual Gorev<OrtakUyapOturumlari> uyapKapat(QString pencereId) = 0;

    // Access through the maker's server; absent values stay as they are.
    virtual Gorev<OrtakDurum> bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay) = 0;
};

} // namespace kovenar
