#pragma once

#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarUyap/Avukat/UyapAvukatIstemcisi.h"
#include "KovenarUyap/Uets/UetsIstemcisi.h"
#include "KovenarUyap/Vatandas/VatandasIstemcisi.h"

namespace kovenar::uyap {

struct UyapCagrisi;
struct UyapUcu;

// Answers the local API's requests to the portals.
class UyapModulu
{
public:
    // With `uetsImza`, the lawyer's log-in with the card is followed by one to UETS.
    UyapModulu(UyapAvukatOrtami ortam, std::shared_ptr<BelgeImzaPortu> belgeImza,
               const std::shared_ptr<UetsImzaPortu>& uetsImza = nullptr,
               const PortalAdresleri& adresler = PortalAdresleri::guncel());

    UyapAvukatIstemcisi& avukat() { return avukat_; }
    UetsIstemcisi& uets() { return uets_; }
    VatandasIstemcisi& vatandas() { return vatandas_; }

    // Takes up the citizen's saved session, and looks every `aralikMs` whether one of the lawyer's has ended
    // by itself, to connect again. Now and then the portal is asked.
    void baslat(qint64 aralikMs = 60'000);
    // Ends the sessions without forbidding the next automatic log-in. Requests are refused from now on.
    Gorev<void> durdur();

    // "uyap" and "uyapTempo" of the program's status; with `yoklama` the portal may be asked.
    Gorev<UyapJSON::Nesne> durumOzeti(bool yoklama);
    // Nothing for a route that there is not. Never throws.
    Gorev<std::optional<UyapYaniti>> istek(YerelIstek istek);

private:
    Gorev<void> oturumuSurdur(qint64 aralikMs);
    // After the session has ended by itself; who comes meanwhile shares the outcome.
    Gorev<void> yenidenBaglan();
    Gorev<bool> uetsePinOlur();
    Gorev<void> uetseDeGir(KartPini pin, bool ayniKisi);
    template <class Istemci, class Islem>
    Gorev<std::optional<UyapYaniti>> ilet(Istemci& istemci, Islem islem, YerelIstek istek);
    std::optional<UyapYaniti> sirayaAl(const YerelIstek& istek);
    bool degistirebilir(const YerelIstek& istek) const;
    // An assistant reads no faster than a person would, and not while the portal rests.
    Gorev<std::optional<UyapYaniti>> asistaniBeklet(const YerelIstek& istek);
    // A read that finds the session ended is made again in the next one.
    Gorev<UyapYaniti> yurut(const UyapUcu& uc, YerelIstek istek);
    Gorev<UyapYaniti> calistir(const UyapUcu& uc, YerelIstek istek);
    // Throws when the portal has another case under the identifier than the request names beside it.
    Gorev<void> dosyayiSina(const UyapCagrisi& cagri, const UyapJSON& istenen);
    Gorev<void> dosyayiSor(const UyapCagrisi& cagri, UyapJSON kimlik);

    SaatPortu& saat_;
    const std::shared_ptr<BelgeImzaPortu> belgeImza_;
    UetsIstemcisi uets_;
    VatandasIstemcisi vatandas_;
    UyapAvukatIstemcisi avukat_;
    bool durdu_ = false;
    qint64 sonAsistanIstegi_ = 0;
    SeriKilit baglanma_;
    GorevKutusu surdurme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::uyap
