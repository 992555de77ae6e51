/*
 * Declares the page widget that owns the account model and the two regions showing it.
 */
#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Hesap/HesabimModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// The account page.
class HesabimEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit HesabimEkrani(const ArayuzOrtami& ortam);
    ~HesabimEkrani() override;

private:
    void goster();
    void basligiGoster();
    QWidget* bolumler();
    QWidget* yetkiler();

    const ArayuzOrtami ortam_;
    HesabimModeli model_;
    Bolge* baslik_;
    Bolge* icerik_;
    QWidget* govde_;
    // The e-mail the header was last drawn with; a different one in the model causes a redraw.
    std::optional<QString> gosterilenEposta_;
    // Is not set back, so the sections are built once per page.
    bool bolumlerVar_ = false;
};

} // namespace kovenar::arayuz
