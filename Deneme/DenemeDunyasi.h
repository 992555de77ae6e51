#pragma once

#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Deneme/Kart/SahteKart.h"
#include "Deneme/Portal/SahtePortal.h"
#include "Deneme/Sunucu/BulutBolumu.h"
#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "Deneme/Sunucu/KisiselBolumler.h"
#include "Deneme/Sunucu/MeslektasBolumu.h"
#include "Deneme/Sunucu/Takvim/TakvimBolumu.h"
#include "Deneme/Sunucu/TaslaklarBolumu.h"
#include "Deneme/Sunucu/TebligatBolumu.h"
#include "Deneme/Vatandas/SahteVatandasPortali.h"

namespace kovenar::deneme {

// Everything outside the program, on this computer: the maker's server, the three portals, the judiciary's
// signing application and two cards. What the program stores goes into the given folder and is there next
// time.
class DenemeDunyasi
{
public:
    explicit DenemeDunyasi(const QString& klasor);

    // What a program started into this world needs in its environment.
    const QMap<QString, QString>& ortam() const { return ortam_; }
    // Sets it in this process, before anything of the program has read it.
    void ortamiKur() const;

    // The same for a colleague's computer: folders of its own, and no card.
    QMap<QString, QString> meslektasOrtami() const;

    // The three portals cannot be reached, or can again; their sessions stay.
    void portallariDurdur(bool durdu);

    // The next of what can be in the readers: this lawyer's card, the colleague's, both, and the colleague's
    // for the driver beside this lawyer's for the signing application. Gives it in words.
    QString kartiDegistir();

    const SahteKart& kart() const { return kart_; }
    const SahteKart& meslektasinKarti() const { return meslektasinKarti_; }
    DenemeSunucusu& sunucu() { return sunucu_; }

private:
    QMap<QString, QString> bilgisayarKur(const QString& klasor) const;
    void tak(const QList<const SahteKart*>& surucude, const QList<const SahteKart*>& uygulamada);
    void ayarlariYaz(const QString& veriKlasoru) const;

    const QString klasor_;
    SistemSaati saat_;
    TakvimBolumu takvim_;
    TaslaklarBolumu taslaklar_{saat_};
    SahteUets uets_{saat_};
    TebligatBolumu tebligatlar_{uets_, saat_};
    BulutBolumu bulut_{saat_};
    DenemeSunucusu sunucu_;
    KisiselBolumler kisisel_{sunucu_, saat_};
    MeslektasBolumu meslektas_{sunucu_.hesaplar(), saat_, klasor_ + u"/takvim-istekleri.log"_s};
    SahtePortal portal_;
    SahteVatandasPortali vatandas_;
    SahteKart meslektasinKarti_;
    SahteKart kart_;
    SahteOkuyucu okuyucu_;
    int duzen_ = 0;
    const Anahtar adaletAnahtari_ = anahtarUret();
    SahteAdaletEImza adalet_;
    QMap<QString, QString> ortam_;
};

} // namespace kovenar::deneme
