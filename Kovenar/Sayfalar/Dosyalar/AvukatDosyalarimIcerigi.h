/*
 * Page widget built on the general case browser. It keeps references to the application model and
 * to the lawyer's case model, which must both outlive it, and plain pointers to the widgets it
 * works with for the filters, the connection and the list.
 */
#pragma once

#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayicisi.h"

namespace kovenar::arayuz {

class AvukatDosyalarimModeli;
class DosyaListesi;
class Etiket;
class SecimSeridi;
class UygulamaModeli;

// "Dosyalarım" for a lawyer.
class AvukatDosyalarimIcerigi : public DosyaTarayicisi
{
    Q_OBJECT
public:
    AvukatDosyalarimIcerigi(const ArayuzOrtami& ortam, AvukatDosyalarimModeli& model,
                            EvrakOnizlemesi::EditordeAc editordeAc);

private:
    void goster();
    void baglantiyiGoster();
    QLayout* baglantiIstemi();
    Oge birimAlani();
    QWidget* listeDurumu() const;

    UygulamaModeli& uygulama_;
    AvukatDosyalarimModeli& model_;
    Bolge* baglanti_;
    SecimSeridi* yargiTuru_;
    SecimSeridi* acik_;
    Bolge* birim_;
    QWidget* suzgecler_;
    Bolge* durum_;
    Etiket* cokDosya_;
    DosyaListesi* liste_;
};

} // namespace kovenar::arayuz
