#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Ortak/IstasyonHazirlikModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

// The station's section of the settings page; hidden for an account without the lawyer portal.
class OrtakIstasyonBolumu : public QWidget
{
    Q_OBJECT
public:
    explicit OrtakIstasyonBolumu(const ArayuzOrtami& ortam);

private:
    void goster();

    const ArayuzOrtami ortam_;
    IstasyonHazirlikModeli model_;
};

} // namespace kovenar::arayuz
