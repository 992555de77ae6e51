#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Sayfalar/Taslak/GonderimSorunu.h"
#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

class TaslakAyrintiModeli;
class UygulamaModeli;

// Files an approved draft. What it has to say of a filing stays when the draft has moved on; otherwise it is
// hidden then.
class GonderimBolumu : public Bolge
{
    Q_OBJECT
public:
    GonderimBolumu(UygulamaModeli& uygulama, TaslakAyrintiModeli& model);

    bool gonderiyor() const { return adim_.has_value(); }

Q_SIGNALS:
    // The draft's own state tells again what comes next.
    void bitti();

private:
    void goster();
    bool gonderilebilir() const;
    bool uyapBagli() const;
    QLayout* gondermeSatirlari();
    Gorev<void> gonder();
    Gorev<std::optional<GonderimOnayi>> onayIste(Taslak taslak);

    UygulamaModeli& uygulama_;
    TaslakAyrintiModeli& model_;
    // There exactly while a filing runs.
    std::optional<QString> adim_;
    std::optional<GonderimSonucu> sonuc_;
    std::optional<GonderimSorunu> hata_;
    TaslakDurumu sonDurum_ = TaslakDurumu::bilinmiyor;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
