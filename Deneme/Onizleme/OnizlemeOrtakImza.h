#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Ortak/OrtakImzaKaynakPortu.h"

namespace kovenar::ornekler {

// The shared signature of the sample computer: its role can be set, nothing can be changed.
class OnizlemeOrtakImza : public OrtakImzaKaynakPortu
{
public:
    OrtakDurum ortakDurum;

    // Uses the card in another computer of the office.
    void istemciYap()
    {
        ortakDurum.mod = OrtakDurum::Mod::istemci;
        ortakDurum.istemci = OrtakIstemciBilgisi{
            .istasyonAd = u"Büro istasyonu"_s,
            .adres = u"192.168.1.20:8443"_s,
            .sahipId = u"ornek"_s,
            .sahipAd = u"Av. Elif Şahinoğlu"_s,
            .dogrulama = u"4F2A"_s,
            .bagli = true,
            .hata = {},
            .uzak = OrtakUzakDurum{true, true, true, {}, u"Av. Elif Şahinoğlu"_s},
            .bulut = false,
        };
    }

    Gorev<OrtakDurum> durum() override { co_return ortakDurum; }
    Gorev<OrtakDurum> istasyonAc(QString, QString, std::optional<QString>) override
    {
        return yok<OrtakDurum>();
    }
    Gorev<OrtakDurum> istasyonKapat(bool) override { return yok<OrtakDurum>(); }
    Gorev<OrtakEslesmeKodu> eslesmeKoduUret() override { return yok<OrtakEslesmeKodu>(); }
    Gorev<void> cihazKaldir(QString) override { return yok<void>(); }
    Gorev<QList<OrtakKayit>> kayitlar(int) override { return yok<QList<OrtakKayit>>(); }
    Gorev<OrtakSira> sira() override { return yok<OrtakSira>(); }
    Gorev<void> siradanCikar(QString) override { return yok<void>(); }
    Gorev<OrtakDurum> istasyonaBaglan(QString, QString, QString) override { return yok<OrtakDurum>(); }
    Gorev<OrtakDurum> istasyondanAyril() override { return yok<OrtakDurum>(); }
    Gorev<OrtakUyapAcYaniti> uyapAc(std::optional<QString>) override { return yok<OrtakUyapAcYaniti>(); }
    Gorev<OrtakUyapOturumlari> uyapOturumlari() override { return yok<OrtakUyapOturumlari>(); }
    Gorev<OrtakUyapOturumlari> uyapKapat(QString) override { return yok<OrtakUyapOturumlari>(); }
    Gorev<OrtakDurum> bulutAyarla(std::optional<bool>, std::optional<bool>) override
    {
        return yok<OrtakDurum>();
    }

private:
    template <class T>
    static Gorev<T> yok()
    {
        co_await iptalNoktasi();
        throw KovenarHatasi(u"ONIZLEME"_s, u"Önizlemede bu işlem yok."_s, 404);
    }
};

} // namespace kovenar::ornekler
