#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Ortak/OrtakImzaModeli.h"

#include <QPointer>
#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class Oge;
class SecimSeridi;

// The page of the shared signature. It reads the state every four seconds while its window is the active one.
class OrtakImzaEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit OrtakImzaEkrani(const ArayuzOrtami& ortam);

private:
    // What the body shows under its notices; each follows the model by itself.
    enum class Icerik { yok, yukleniyor, kurulum, istasyon, istemci, sira, yetkiler, kayitlar };

    void hesabaUy();
    Gorev<void> izle();
    void goster();
    QLayout* ustBilgi(const QStringList& basliklar);
    QLayout* notlar();
    Icerik secilenIcerik() const;
    Oge icerik(Icerik hangisi);
    QWidget* kayitlarKarti();

    const ArayuzOrtami ortam_;
    OrtakImzaModeli& model_;
    Bolge* ust_;
    Bolge* notlar_;
    Bolge* icerik_;
    QWidget* sayfa_;
    QWidget* kapali_;
    QPointer<SecimSeridi> sekmeler_;
    GorevKutusu izleyici_;
};

} // namespace kovenar::arayuz
