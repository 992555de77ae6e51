#pragma once

#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiModeli.h"
#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::arayuz {

struct IctihatDurumu
{
    QList<Merci> merciler;
    std::optional<QString> merciHatasi;
    // Of the next search.
    QString sorgu;
    AramaKipi kip = AramaKipi::hibrit;
    IctihatSiralamasi siralama = IctihatSiralamasi::alaka;
    IctihatFiltresi filtre;

    std::optional<IctihatYaniti> yanit;
    bool yanitEski = false; // another question has failed since
    std::optional<KovenarHatasi> hata;
    bool yukleniyor = false;
    QStringList gecmis;
    std::optional<QString> seciliSonuc;

    bool girisGorunur() const { return !yanit && !yukleniyor && !hata; }
    bool daireliMerciSecili() const;

    bool operator==(const IctihatDurumu&) const = default;
};

// The search for decisions. It outlives its page, and goes with the account.
class IctihatModeli : public DurumluModel<IctihatDurumu>
{
public:
    IctihatModeli(KaynakPortu& kaynak, SaatPortu& saat)
        : ayrinti(kaynak, saat)
        , kaynak_(kaynak)
    {}

    KaynakAyrintiModeli ayrinti;

    // Loads the courts and the history, as far as they are not there yet.
    void baslat();
    // Takes the place of a search that is under way.
    void ara(int sayfa = 1);
    // Searches again when results are shown.
    void sirala(IctihatSiralamasi siralama);
    void merciSec(const QString& anahtar, bool secili);
    // Of a date that was typed by half the filter still has the day before it: nothing is searched.
    void yarimAyarla(const QString& alan, bool yarim);
    void sonucSec(const QString& id);

private:
    Gorev<void> mercileriYukle();
    Gorev<void> gecmisiYukle();
    Gorev<void> gonder(IctihatAramaIstegi istek);
    void basarisiz(const IctihatAramaIstegi& istek, const KovenarHatasi& hata);

    KaynakPortu& kaynak_;
    IctihatAramaIstegi yanitlanan_;
    QSet<QString> yarimlar_;
    bool mercilerYuklendi_ = false;
    bool gecmisYuklendi_ = false;
    GorevKutusu merciler_, gecmis_, arama_;
};

} // namespace kovenar::arayuz
