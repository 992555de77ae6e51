#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

class TaslakAyrintiModeli;

// A draft's attachments. One is shown only when it is the file that the draft's digest names, and only by the
// program itself: an assistant chose it.
class EklerBolumu : public Bolge
{
    Q_OBJECT
public:
    explicit EklerBolumu(TaslakAyrintiModeli& model);

private:
    void goster();
    QLayout* satir(const TaslakEki& ek);
    Gorev<void> onizle(TaslakEki ek);

    TaslakAyrintiModeli& model_;
    std::optional<qint64> indiriliyor_;
    std::optional<QString> hata_;
    GorevKapsami kapsam_;
};

// The server's chained record of approval and filing.
QLayout* kanitListesi(const QList<KanitSatiri>& satirlar);

} // namespace kovenar::arayuz
