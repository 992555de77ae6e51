#pragma once

#include "Kovenar/Kit/Parca/HesapBolumu.h"
#include "Kovenar/Sayfalar/Hesap/BolumIslemi.h"
#include "Kovenar/Sayfalar/Hesap/HesabimModeli.h"

namespace kovenar::arayuz {

// A section of the account page that changes something on the server.
class IslemliBolum : public HesapBolumu
{
    Q_OBJECT
protected:
    IslemliBolum(HesabimModeli& model, const QString& baslik, const QString& aciklama = {});

    // Shows the state of the model, the action and the fields.
    virtual void goster() = 0;
    // Ends the section's constructor; `mesaj_` is somewhere in the content.
    void basla(const QList<Oge>& icerik);
    // Left to itself the focus would go to the next button, and the next Return with it.
    void etkinAyarla(QWidget* parca, bool etkin);

    HesabimModeli& model_;
    BolumMesajiGorunumu* mesaj_ = new BolumMesajiGorunumu;
    BolumIslemi islem_{[this] { model_.yukle(); }};
    GorevKapsami sorular_;
};

} // namespace kovenar::arayuz
