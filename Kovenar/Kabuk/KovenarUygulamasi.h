#pragma once

#include "Kovenar/Kabuk/AnaPencere.h"
#include "Kovenar/Kabuk/MenuCubuguSimgesi.h"
#include "Kovenar/Kabuk/TekOrnek.h"
#include "Kovenar/Kabuk/UygulamaTemsilcisi.h"
#include "Kovenar/Sayfalar/Taslak/TaslakIzleyici.h"
#include "Kovenar/Servisler/ArayuzKoku.h"

#include <QThreadPool>

namespace kovenar::arayuz {

// The running interface: what it reads, its window and its tray icon.
class KovenarUygulamasi : public QObject
{
    Q_OBJECT
public:
    KovenarUygulamasi(ArayuzKoku& kok, KullaniciTercihleri& tercihler);

    // Shows the window and starts the agent's state; links and files of the start itself come first.
    void baslat(const AcilisIstegi& ilk);
    void isle(const AcilisIstegi& istek);
    void guncellemeleriKur(const ProgramSurumu& surum);
    void cikisIste(bool sor) { temsilci_.cikisIste(sor); }
    // For an update; refused while a filing or the like is under way.
    void yenidenBaslat(bool sor);
    // Called when the screens are gone from the desktop, before the agent stops.
    std::function<void()> gizlenince = [] {};
    // The last step of quitting.
    std::function<void(bool temiz)> bitince = UygulamaTemsilcisi::surecBitir;

    const ArayuzOrtami& ortam() const { return ortam_; }
    AnaPencere& pencere() { return pencere_; }
    UygulamaTemsilcisi& temsilci() { return temsilci_; }

private:
    void kurtarilanlariAc();
    Gorev<void> kurtarilanlariGetir();
    void baglantilariAc();
    void kisininIzleriniSil();
    void gizle();
    bool mesgul() const;

    ArayuzKoku& kok_;
    Guncelleyici guncelleyici_;
    BildirimGosterici bildirimler_;
    UygulamaModeli model_;
    KaynakDeposu kaynakDeposu_;
    OrtakYetkiRozeti ortakYetkiRozeti_;
    SayfaModelleri modeller_;
    ArayuzOrtami ortam_;
    AnaPencere pencere_;
    MenuCubuguSimgesi menuSimgesi_;
    std::optional<TaslakIzleyici> taslakIzleyici_;
    Abonelik hesapAboneligi_;
    QThreadPool kurtarmaOkuyucu_;
    GorevKutusu kurtarma_;
    QStringList bekleyenAdresler_;
    QStringList sayfaciginAdresleri_; // those that wait for a sheet to close
    GorevKapsami kapsam_;
    UygulamaTemsilcisi temsilci_;
};

// The program from its first line to its exit status. `kok` is made once this is the only running copy.
using KokFabrikasi = std::function<std::unique_ptr<ArayuzKoku>(KullaniciTercihleri& tercihler)>;
int kovenariCalistir(int argc, char** argv, const ProgramSurumu& surum, const KokFabrikasi& kok);

} // namespace kovenar::arayuz
