#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class Dugme;
class IctihatModeli;

// The page on which decisions are searched and read.
class IctihatEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit IctihatEkrani(const ArayuzOrtami& ortam);
    explicit IctihatEkrani(IctihatModeli& model);

private:
    void goster();

    IctihatModeli& model_;
    Dugme* ara_;
    Bolge* sag_;
    std::optional<bool> giriste_;
};

} // namespace kovenar::arayuz
