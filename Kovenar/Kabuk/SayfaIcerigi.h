#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

namespace kovenar::arayuz {

// The router: one page of the main window. Nothing of it is kept when another takes its place.
class SayfaIcerigi : public QWidget
{
    Q_OBJECT
public:
    SayfaIcerigi(const ArayuzOrtami& ortam, Sayfa sayfa);
};

} // namespace kovenar::arayuz
