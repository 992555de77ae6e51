#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

class Dugme;

// An older agent of the maker holds this computer's port.
class EskiAracEkrani : public QWidget
{
    Q_OBJECT
public:
    EskiAracEkrani(const ArayuzOrtami& ortam, const QString& ad);

private:
    void yenidenDene();
    Gorev<void> dene();

    const ArayuzOrtami ortam_;
    Dugme* dugme_;
    GorevKapsami kapsam_;
};

// The server no longer serves this version.
class GuncellemeGerekliEkrani : public QWidget
{
    Q_OBJECT
public:
    GuncellemeGerekliEkrani(const ArayuzOrtami& ortam, const QString& enDusukSurum);

private:
    void goster();

    const ArayuzOrtami ortam_;
    Bolge* hata_ = new Bolge;
};

// This computer was removed from the account.
class BaglantiKaldirildiEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit BaglantiKaldirildiEkrani(const ArayuzOrtami& ortam);
};

// Null for the state that the status page shows itself.
QWidget* ozelDurumEkrani(const ArayuzOrtami& ortam, const OzelDurum& durum);

// On the status page, while the account is served by another computer (`cihazAd`, empty when unknown).
QWidget* baskaBilgisayardaEtkinKarti(UygulamaModeli& model, const QString& cihazAd);

} // namespace kovenar::arayuz
