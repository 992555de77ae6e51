#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

class QLineEdit;

namespace kovenar::arayuz {

class Dugme;
class MevzuatModeli;

// The page on which laws are browsed, searched and cited.
class MevzuatEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit MevzuatEkrani(const ArayuzOrtami& ortam);
    explicit MevzuatEkrani(MevzuatModeli& model);

private:
    void goster();

    MevzuatModeli& model_;
    QLineEdit* sorgu_;
    Dugme* ara_;
    QWidget* ayrinti_;
};

} // namespace kovenar::arayuz
