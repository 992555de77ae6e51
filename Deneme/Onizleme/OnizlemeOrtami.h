/*
 * Assembles a whole screen environment around the sample agent, with preferences in a temporary
 * folder and notifications collected in a list. The members are built from one another, so their
 * order of declaration is the order of construction. Call baslat once the object is complete to
 * load the model.
 */
#pragma once

#include "Deneme/Onizleme/OnizlemeKaynakServisleri.h"
#include "Deneme/Onizleme/OnizlemePanelServisleri.h"
#include "Kovenar/Model/ArayuzOrtami.h"

#include <QTemporaryDir>

namespace kovenar::ornekler {

// Keeps what would be posted.
class OnizlemeBildirimleri : public BildirimGosterici
{
public:
    OnizlemeBildirimleri()
        : BildirimGosterici(QDBusConnection(u"onizleme"_s))
    {}
    QList<YerelBildirim> gosterilenler;

    void kur() override {}
    void goster(const YerelBildirim& bildirim) override { gosterilenler.append(bildirim); }
};

// Everything that a screen is given, around the sample agent:
//     OnizlemeOrtami onizleme(OnizlemeServisleri::Senaryo::olagan);
//     onizleme.baslat();
//     auto* ekran = new DurumEkrani(onizleme.ortam);
class OnizlemeOrtami
{
    // Declared first so that it is destroyed last: the folder is deleted with it, and tercihler
    // uses its path.
    QTemporaryDir klasor_;
    SistemSaati sistemSaati_;

public:
    explicit OnizlemeOrtami(OnizlemeServisleri::Senaryo senaryo, SaatPortu* saat = nullptr)
        : saat(saat ? *saat : sistemSaati_)
        , servisler(senaryo, this->saat)
    {
        // Every scenario but ilkAcilis starts with the wizard marked as finished.
        tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, senaryo != OnizlemeServisleri::Senaryo::ilkAcilis);
    }

    // Reads the agent's state into the model.
    void baslat() { kapsam_.baslat(model.baslat()); }

    // Refers to the caller's clock or to sistemSaati_; a caller's clock must outlive this object.
    SaatPortu& saat;
    KullaniciTercihleri tercihler{klasor_.path()};
    OnizlemeServisleri servisler;
    OnizlemePanelServisleri panelServisleri{servisler, saat};
    OnizlemeKaynakServisleri kaynakServisleri;
    OnizlemeBildirimleri bildirimler;
    UygulamaModeli model{servisler, tercihler, bildirimler, saat};
    KaynakDeposu kaynakDeposu{kaynakServisleri};
    Guncelleyici guncelleyici{tercihler, saat};
    OrtakYetkiRozeti ortakYetkiRozeti{tercihler, kaynakServisleri, bildirimler, saat};
    SayfaModelleri modeller;
    ArayuzOrtami ortam{model,     panelServisleri,  kaynakDeposu, guncelleyici,
                       tercihler, ortakYetkiRozeti, modeller,     saat};

private:
    // Last, so it is destroyed first, while the model that its task works on still exists.
    GorevKapsami kapsam_;
};

} // namespace kovenar::ornekler
