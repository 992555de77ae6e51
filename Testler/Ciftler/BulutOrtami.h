#pragma once

#include "Deneme/Sunucu/BulutHatti.h"
#include "KovenarAlan/Hesap/KisiOzeti.h"
#include "Testler/Ciftler/ArsivOrtami.h"

namespace kovenar::deneme {

// An archive whose synchronisation is signed in at a cloud.
class BulutluArsiv : public BulutHatti, public ArsivOrtami
{
public:
    using Durum = hizmet::BulutOzeti::Durum;

    explicit BulutluArsiv(ElleSaat& elleSaat)
        : BulutHatti(elleSaat)
        , ArsivOrtami(elleSaat)
    {
        bulutuKur();
    }

    hizmet::BulutSenkron& bulut() { return hizmet->bulut; }
    // After every start of the program.
    void bulutuKur()
    {
        bulut().baslat(istemci);
        girisYap(belirtec);
    }
    void girisYap(const QString& kim)
    {
        belirtec = kim;
        bulut().izinGuncelle(hizmet::BulutSenkron::Hesap{kisiOzeti(kim), BulutIzni{true}});
    }
    // Until it has nothing to do, or nothing that it may do.
    Durum esitle()
    {
        durul();
        for (int i = 0; i < 400 && (bulut().ozet().durum == Durum::calisiyor); ++i)
            gecir(i % 4 == 3 ? 20'000 : 0);
        return bulut().ozet().durum;
    }
    BulutBolumu::Kimlik bulutta(const QString& tc)
    {
        const auto kimlik = std::ranges::find(hesap(), tc, &BulutBolumu::Kimlik::tc);
        return kimlik == hesap().end() ? BulutBolumu::Kimlik() : *kimlik;
    }
};

} // namespace kovenar::deneme
