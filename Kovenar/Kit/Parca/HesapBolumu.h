#pragma once

#include "Kovenar/Kit/Parca/Kart.h"

namespace kovenar::arayuz {

// The card of a section: title, explanation and a column of content.
class HesapBolumu : public KartYuzeyi
{
    Q_OBJECT
public:
    explicit HesapBolumu(const QString& baslik, const QString& aciklama = {}, const QList<Oge>& icerik = {});

protected:
    // For a section that makes its controls first.
    void icerikEkle(const QList<Oge>& icerik);

private:
    QBoxLayout* icerik_;
};

} // namespace kovenar::arayuz
