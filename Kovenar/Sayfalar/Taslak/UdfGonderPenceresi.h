/*
 * Declares a dialog that owns its model and a set of fixed widgets, with `bolge_` as the one part
 * that is refilled as the state changes.
 */
#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Sayfalar/Taslak/UdfGonderModeli.h"

class QLineEdit;

namespace kovenar::arayuz {

struct ArayuzOrtami;
class Dugme;
class SecimSeridi;
class UygulamaModeli;

// The sheet that files the editor's document. It stays open while the filing runs.
//     SayfaTutucu sayfa(new UdfGonderPenceresi(ortam, this, belge));
//     co_await sayfa->sor();
class UdfGonderPenceresi : public SayfaPenceresi
{
    Q_OBJECT
public:
    UdfGonderPenceresi(const ArayuzOrtami& ortam, QWidget* ust, GonderilecekBelge belge);

    bool gonderiyor() const { return model_.durum().adim.has_value(); }
    void reject() override;

private:
    void alanlariOku();
    void goster();
    void dugmeleriGoster();
    bool uyapBagli() const;
    QLayout* dogrulamaSatiri();
    QWidget* dosyaSecimi();
    QLayout* turBolumu();
    QWidget* sonucKutusu(const GonderimSonucu& sonuc) const;

    UygulamaModeli& uygulama_;
    // Stands before the widgets, as their initialisers read from it.
    UdfGonderModeli model_;
    QWidget* uyari_;
    QWidget* baglanNotu_;
    SecimSeridi* yargiTuru_;
    QLineEdit* birim_;
    QLineEdit* dosyaNo_;
    QWidget* form_;
    Bolge* bolge_;
    // This list and the next live inside `bolge_`; the pointers turn null once their widget is
    // destroyed.
    QPointer<QWidget> dosyalar_;
    QPointer<QWidget> turler_;
    // What `dogrulaniyor` was at the last goster(), to notice the end of a search.
    bool araniyor_ = false;
    Dugme* vazgec_;
    Dugme* gonder_;
};

} // namespace kovenar::arayuz
