#pragma once

#include "AjanTesti.h"

#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Deneme/Kart/SahteKart.h"
#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "Deneme/Sunucu/MeslektasBolumu.h"
#include "Deneme/Sunucu/TaslaklarBolumu.h"
#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kok/UygulamaKoku.h"

namespace kovenar {

// The whole program with its windows, signed in at the trial server, with a card whose PIN the user types
// whenever it is asked for.
class ArayuzTesti : public AjanTesti
{
protected:
    ArayuzTesti();
    ~ArayuzTesti() override;

    void programiAc();
    void programiKapat();
    void uyapaBaglan();
    arayuz::UygulamaModeli& model() const { return uygulama->ortam().model; }

    // Presses the button whose name begins so, in any window, as soon as that can be done.
    static void bas(const QString& ad);
    // Waits until a window shows the text.
    static bool yazar(const QString& metin);
    // In the send window: chooses the kind of document and ticks the confirmation.
    static void turuSecVeOnayla(const QString& tur);
    template <class P>
    static P* gorunen(const std::function<bool(const P&)>& uyar = {})
    {
        for (QWidget* parca : parcalar()) {
            if (auto* aday = dynamic_cast<P*>(parca); aday && (!uyar || uyar(*aday)))
                return aday;
        }
        return nullptr;
    }

    SistemSaati saat;
    deneme::TaslaklarBolumu taslaklar{saat};
    deneme::DenemeSunucusu sunucu;
    deneme::MeslektasBolumu meslektas{sunucu.hesaplar(), saat, klasor.filePath(u"meslektasin-takvimi"_s)};
    const deneme::SahteKart kart;
    const deneme::Anahtar adaletAnahtari = deneme::anahtarUret();
    deneme::SahteAdaletEImza adalet{adaletAnahtari, deneme::sertifikaYap(adaletAnahtari)};
    // False: the test types the PIN into its sheet.
    bool pinKendiliginden = true;
    std::unique_ptr<arayuz::UygulamaKoku> kok;
    std::unique_ptr<arayuz::KovenarUygulamasi> uygulama;

private:
    static QWidgetList parcalar();
};

} // namespace kovenar
