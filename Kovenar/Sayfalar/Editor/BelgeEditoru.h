#pragma once

#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"

#include <QWidget>

class QBoxLayout;

namespace kovenar::arayuz {

class BelgeDugmeleri;
class Bolge;
class DuzenlenebilirSayfa;
class TaslakGonderimi;

// What fills an editor window: header, toolbar, a bar for conflicts and notices, and the page. For a draft,
// its approval and filing can take their place.
class BelgeEditoru : public QWidget
{
    Q_OBJECT
public:
    BelgeEditoru(const ArayuzOrtami& ortam, BelgeEditoruModeli& model);

protected:
    void resizeEvent(QResizeEvent* olay) override;

private:
    void goster();
    void cubuktanBaslat(Gorev<void> gorev);
    QLayout* catismaCubugu();
    QLayout* bildirimCubugu();
    QLayout* taslakCubugu();
    Gorev<void> gonder();
    Gorev<bool> guncelMi(uyap::UdfBelge okunan);

    const ArayuzOrtami ortam_;
    BelgeEditoruModeli& model_;
    DuzenlenebilirSayfa* sayfa_;
    BelgeDugmeleri* dugmeler_;
    QBoxLayout *baslikSatiri_, *aracSatiri_;
    QWidget* araclar_;
    Bolge *cubuk_, *taslakCubugu_;
    TaslakGonderimi* taslakGonderimi_;
    GorevKapsami gonderim_;
};

} // namespace kovenar::arayuz
