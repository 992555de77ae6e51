/*
 * Stands in for the program's root by owning one set of sample services and returning references
 * to them. The clock comes from outside and is shared by the agent and the panel, so it must
 * outlive this object.
 */
#pragma once

#include "Deneme/Onizleme/OnizlemeKaynakServisleri.h"
#include "Deneme/Onizleme/OnizlemePanelServisleri.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Servisler/ArayuzKoku.h"

namespace kovenar::ornekler {

// The sample agent in the place of the program's root.
class OnizlemeKoku : public ArayuzKoku
{
    class Gunluk : public GunlukPortu
    {
    public:
        void yaz(GunlukDuzeyi, const QString& metin) override { satirlar.append(metin); }
        // Does nothing, so the lines in satirlar are kept exactly as they were written.
        void gizliEkle(const QString&) override {}
        QStringList satirlar;
    };

public:
    OnizlemeKoku(OnizlemeServisleri::Senaryo senaryo, SaatPortu& saat)
        : saat_(saat)
        , servisler(senaryo, saat)
    {}

    // With the scenarios and the kind of account that the preferences name.
    OnizlemeKoku(const KullaniciTercihleri& tercihler, SaatPortu& saat);

    UygulamaServisleri& uygulama() override { return servisler; }
    PanelServisleri& panel() override { return panel_; }
    KaynakServisleri& kaynaklar() override { return kaynaklar_; }
    SaatPortu& saat() override { return saat_; }
    GunlukPortu& gunluk() override { return gunluk_; }

private:
    // Must stay above servisler and panel_: members are built in the order of declaration, and
    // panel_ takes both.
    SaatPortu& saat_;

public:
    OnizlemeServisleri servisler;

private:
    OnizlemePanelServisleri panel_{servisler, saat_};
    OnizlemeKaynakServisleri kaynaklar_;
    Gunluk gunluk_;
};

} // namespace kovenar::ornekler
