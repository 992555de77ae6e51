#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Sayfalar/Dosyalar/ListeSatirlari.h"

class QLineEdit;

namespace kovenar::arayuz {

// The documents of the open case, under its row.
class EvrakListesiGorunumu : public QWidget
{
    Q_OBJECT
public:
    explicit EvrakListesiGorunumu(DosyaTarayiciModeli& model);

    void goster();
    // Lets Tab go through it behind `onceki`, and gives its last control.
    QWidget* sirala(QWidget* onceki);

private:
    DosyaTarayiciModeli& model_;
    Bolge* durum_;
    QLineEdit* arama_;
    Etiket* eksik_;
    QBoxLayout* sutun_;
    SayfaAltBilgisi* alt_;
    QList<EvrakDugmesi*> satirlar_;
};

// The case files that match the search, with the search field; `yani` stands beside that.
class DosyaListesi : public QWidget
{
    Q_OBJECT
public:
    DosyaListesi(DosyaTarayiciModeli& model, const QString& aramaIpucu, Oge yani);

    void goster();
    void aramayaGec();

private:
    void sirala(const QWidget* acik);

    DosyaTarayiciModeli& model_;
    QLineEdit* arama_;
    QBoxLayout* sutun_;
    QWidget* cerceve_;
    EvrakListesiGorunumu* evraklar_;
    SayfaAltBilgisi* alt_;
    QList<DosyaDugmesi*> satirlar_;
};

} // namespace kovenar::arayuz
