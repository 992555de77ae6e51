#pragma once

#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class TaslakAyrintiBolmesi;

// An editor window's second face: its draft as the server has it, to be approved, filed and settled.
class TaslakGonderimi : public QWidget
{
    Q_OBJECT
public:
    TaslakGonderimi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model);

    // Saves first, and stays hidden while the window holds anything that the server has not.
    void ac();
    bool gonderiyor() const;

Q_SIGNALS:
    void gorunurlukDegisti(bool gorunur);

private:
    Gorev<void> kaydetVeAc();
    void modelDegisti();
    void belgeyeDon();

    const ArayuzOrtami ortam_;
    BelgeEditoruModeli& model_;
    Bolge* icerik_;
    TaslakAyrintiBolmesi* bolme_ = nullptr;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
