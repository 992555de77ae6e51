#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QObject>

#include <atomic>
#include <optional>

namespace kovenar {
class SaatPortu;
namespace hizmet {
class KurulumKlasoru;
}
} // namespace kovenar

namespace kovenar::arayuz {

class KullaniciTercihleri;
struct YerelBildirim;

// What the build says about itself.
struct ProgramSurumu
{
    QString surum;
    QString yapimNo;
    // The update feed, and its public key in Base64. Without them nothing is fetched.
    QString akis;
    QString akisAnahtari;
};
void surumuKur(const ProgramSurumu& surum);
// "?" when there is none.
QString uygulamaSurumu();
// With the build in parentheses.
QString surumEtiketi();

// Keeps a program in the user's own folder up to date: looks once a day, downloads, and installs at quitting,
// when the user asks, or at night. A program in the system's folders is left to the package manager.
class Guncelleyici : public QObject
{
    Q_OBJECT
public:
    enum class Asama { bos, denetleniyor, guncel, indiriliyor, hazir };
    struct Baglar
    {
        ProgramSurumu surum;
        QString programYolu;
        std::function<bool()> mesgul;
        std::function<void(const YerelBildirim&)> bildir;
        std::function<void(const QString&)> uyar;
        // Quits as usual, and then starts the program again. `sor`: may the user be asked?
        std::function<void(bool sor)> yenidenBaslat;
        // Is there a UETS session, in which new notifications are watched for? It ends with the program.
        std::function<bool()> tebligatIzleniyor = [] { return false; };
    };

    Guncelleyici(KullaniciTercihleri& tercihler, SaatPortu& saat);
    ~Guncelleyici() override;

    // Starts it where it can run; elsewhere nothing is said until the user asks.
    void kur(Baglar baglar);
    // False, with `hata` set, when updates can't be looked for.
    bool baslat();

    // The last failure.
    const std::optional<QString>& hata() const { return hata_; }
    // Not a failure: the package manager updates this program.
    bool sistemde() const { return sistemde_; }
    Asama asama() const { return asama_; }
    // Does a downloaded and checked update wait?
    bool guncellemeHazir() const { return asama_ == Asama::hazir; }
    // Of the update that is being downloaded, or waits.
    const QString& yeniSurum() const { return yeniSurum_; }
    int yuzde() const { return yuzde_; }

    bool otomatikDenetim() const;
    void otomatikDenetimAyarla(bool acik);
    // Installs the update that waits, or looks for one.
    void kullaniciDenetimi();
    // The same, unless another version already stands in the running one's place: then that starts.
    void guncelle();
    void simdiKur();
    // The last step of quitting.
    void cikarkenKur(bool yenidenBaslat);

Q_SIGNALS:
    void degisti();
    // The user wants to see how the check goes.
    void denetimIstendi();

private:
    std::optional<QString> engel() const;
    void yenidenBasla(bool sor);
    void asamayaGec(Asama asama);
    void hazirOldu(const QString& surum);
    void hataOldu(const KovenarHatasi& hata);
    Gorev<void> izle();
    Gorev<void> denetle();
    Gorev<void> yenisiniGetir();
    Gorev<void> ilerlemeyiIzle(std::shared_ptr<std::atomic<qint64>> inen, qint64 boyut);

    KullaniciTercihleri& tercihler_;
    SaatPortu& saat_;
    Baglar baglar_;
    std::unique_ptr<const hizmet::KurulumKlasoru> klasor_;
    std::optional<QString> hata_;
    bool sistemde_ = false;
    Asama asama_ = Asama::bos;
    QString yeniSurum_;
    int yuzde_ = 0;
    std::optional<qint64> sonDenetim_;
    bool tebligatIzleniyordu_ = false;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
