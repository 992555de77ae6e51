#pragma once

#include "KovenarAlan/Hesap/GirisKayitlari.h"
#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"

namespace kovenar::altyapi {

// Signs the user in or up from this computer. It stores nothing: the caller adopts the session answer.
class GirisIstemcisi
{
public:
    // `ag` must outlive this.
    GirisIstemcisi(const AgIstemcisi& ag, UygulamaKimligi kimlik, QString cihazAd);

    Gorev<GirisSonucu> epostaIleGiris(QString eposta, QString sifre) const;
    Gorev<GirisSonucu> sosyalGiris(SosyalGirdi girdi) const;
    Gorev<GirisSonucu> kayit(KayitGirdisi girdi) const;
    // The session answer.
    Gorev<JSONDegeri> kayitDogrula(QString eposta, QString kod) const;
    Gorev<void> koduYenidenGonder(QString eposta) const;
    Gorev<void> sifreSifirlamaIste(QString eposta) const;

private:
    Gorev<AgYaniti> gonder(QString yol, JSONDegeri govde) const;
    // An operation without a result, and one whose answer is read.
    Gorev<void> yap(QString yol, JSONDegeri govde) const;
    Gorev<JSONDegeri> al(QString yol, JSONDegeri govde) const;
    JSONDegeri cihazla(std::initializer_list<std::pair<QString, std::optional<JSONDegeri>>> uyeler) const;

    const AgIstemcisi& ag_;
    UygulamaKimligi kimlik_;
    QString cihazAd_;
};

} // namespace kovenar::altyapi
