/*
 * Builds the sample root from stored preferences: the scenario goes to the other constructor, then
 * the panel's scenario and the kind of account are applied.
 */
#include "Deneme/Onizleme/OnizlemeKoku.h"

namespace kovenar::ornekler {

namespace {

template <class S>
S senaryoOku(const KullaniciTercihleri& tercihler, const QString& anahtar)
{
    // A missing or unknown name gives olagan.
    return hamdan<S>(tercihler.metin(anahtar).value_or(QString())).value_or(S::olagan);
}

} // namespace

OnizlemeKoku::OnizlemeKoku(const KullaniciTercihleri& tercihler, SaatPortu& saat)
    : OnizlemeKoku(senaryoOku<OnizlemeServisleri::Senaryo>(tercihler, u"onizlemeSenaryosu"_s), saat)
{
    panel_.senaryoAyarla(senaryoOku<PanelSenaryosu>(tercihler, u"panelSenaryosu"_s));
    servisler.hesapTuru = hamdan<HesapTuru>(tercihler.metin(u"onizlemeHesapTuru"_s).value_or(u"avukat"_s));
    // A scenario without an account stays signed out.
    if (servisler.hesap)
        servisler.hesap = OnizlemeServisleri::ornekHesap(servisler.hesapTuru);
}

} // namespace kovenar::ornekler
