#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// Where the lawyer opens, watches and closes the session with the lawyer portal.
class UyapEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit UyapEkrani(const ArayuzOrtami& ortam);

private:
    void goster();
    QWidget* oturumKarti();
    QWidget* eylem(BaglantiDurumu durum);
    QWidget* kartYonergesi();
    void cikisYap();

    UygulamaModeli& model_;
    Bolge* bolge_;
};

} // namespace kovenar::arayuz
