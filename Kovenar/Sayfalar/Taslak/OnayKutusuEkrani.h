#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Taslak/OnayKutusuModeli.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAcici.h"

#include <QPointer>
#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class TaslakAyrintiBolmesi;

// The approval inbox: the assistants' drafts at the left, the chosen one at the right.
class OnayKutusuEkrani : public QWidget
{
    Q_OBJECT
public:
    OnayKutusuEkrani(const ArayuzOrtami& ortam, TaslakAcici editordeAc);

private:
    void ayrintiyiGoster();
    TaslakBildirimi listeyeBildiren();
    void istenenTaslagiAl();
    Gorev<void> getirVeAc(QString id);

    const ArayuzOrtami ortam_;
    const TaslakAcici editordeAc_;
    OnayKutusuModeli model_;
    Bolge* ayrinti_;
    QPointer<TaslakAyrintiBolmesi> bolme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
