#pragma once

#include "Kovenar/Kit/Parca/Yukleme.h"
#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiModeli.h"
#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar::arayuz {

struct MevzuatDurumu
{
    Yukleme<QList<Kanun>> kanunlar;
    QString kanunSuzgeci;
    std::optional<QString> seciliNo;
    std::optional<KanunAyrintisi> kanun; // the one before, while another loads
    QString maddeSuzgeci;
    QString sorgu;
    std::optional<QList<MaddeAramaSonucu>> sonuclar; // they hide the law's articles
    bool sonuclarEski = false;                       // a search has failed since
    std::optional<KovenarHatasi> hata;
    bool kanunYukleniyor = false;
    bool araniyor = false;

    bool yukleniyor() const { return kanunYukleniyor || araniyor; }
    // The law that a search is limited to.
    std::optional<Kanun> seciliKanun() const;
    QList<KanunMaddesi> gorunenMaddeler() const;

    bool operator==(const MevzuatDurumu&) const = default;
};

// The laws and the search in them. It outlives its page, and goes with the account.
class MevzuatModeli : public DurumluModel<MevzuatDurumu>
{
public:
    MevzuatModeli(KaynakPortu& kaynak, SaatPortu& saat);

    KaynakAyrintiModeli ayrinti;

    // Unless they are there.
    void kanunlariYukle();
    // Nothing: no law is selected.
    void kanunSec(std::optional<QString> no);
    // Opens the article that the query names, or else searches for the query.
    void ara();
    void maddeAc(const QString& id);
    void sonuclariTemizle();

private:
    void aramayiBirak();
    Gorev<void> listeyiGetir();
    Gorev<void> kanunuGetir(QString no);
    Gorev<bool> dogrudanAc(QString sorgu);
    Gorev<void> aramayiYurut(QString sorgu);

    KaynakPortu& kaynak_;
    GorevKutusu liste_, kanunGorevi_, arama_;
};

} // namespace kovenar::arayuz
