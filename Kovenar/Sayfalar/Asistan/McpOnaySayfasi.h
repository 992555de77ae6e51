#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

class Bolge;
class Dugme;
class OnayCumlesi;
class SatirIletisi;

// An assistant asks for access to the account. The answer goes to the request that is shown; an approval
// keeps the sheet until it has arrived or failed.
class McpOnaySayfasi : public SayfaPenceresi
{
    Q_OBJECT
public:
    McpOnaySayfasi(const ArayuzOrtami& ortam, McpOnayIstegi istek, QWidget* ust);

    // Escape: refuses at first, and leaves after an answer.
    void reject() override;

protected:
    void closeEvent(QCloseEvent* olay) override;

private:
    QLayout* istekIcerigi(int pencereBoyu);
    QLayout* baslikIcerigi();
    QLayout* izinler();
    QWidget* aktarimKutusu();
    void sonucuGoster(bool onay);
    void dugmeleriAyarla();
    void yanitla(bool onay);
    Gorev<void> yanitGorevi(bool onay);

    UygulamaModeli& model_;
    const McpOnayIstegi istek_;
    std::optional<bool> mesgul_; // the answer that is under way
    bool bitti_ = false;
    bool kapanir_ = false;
    Bolge* bolge_;
    // Gone with the request's content.
    OnayCumlesi* kvkk_ = nullptr;
    SatirIletisi* hata_ = nullptr;
    Dugme* reddet_ = nullptr;
    Dugme* onayla_ = nullptr;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
