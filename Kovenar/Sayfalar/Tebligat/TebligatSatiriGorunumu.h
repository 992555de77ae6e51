#pragma once

#include "Kovenar/Kit/Parca/SecilirSatir.h"
#include "KovenarAlan/Tebligat/TebligatSatiri.h"

namespace kovenar::arayuz {

// The column titles above the rows.
QWidget* listeBasligi();

// One notification in the list. It paints its texts itself and is used again for other ones, so that a
// typed key makes no widgets.
class TebligatSatiriGorunumu : public SecilirSatir
{
    Q_OBJECT
public:
    TebligatSatiriGorunumu();

    const TebligatSatiri& satir() const { return satir_; }
    void ayarla(const TebligatSatiri& satir, qint64 simdi);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent* olay) override;
    void contextMenuEvent(QContextMenuEvent* olay) override;

private:
    TebligatSatiri satir_;
    QString altBaslik_, konu_, turBarkodMetni_, dusmeMetni_, sayilmaMetni_, acilmaMetni_;
    bool tebligBekleniyor_ = false;
};

} // namespace kovenar::arayuz
