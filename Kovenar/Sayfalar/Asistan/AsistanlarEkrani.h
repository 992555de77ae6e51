#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// The page on which assistants are connected to the account, and their access is taken back.
class AsistanlarEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit AsistanlarEkrani(const ArayuzOrtami& ortam);

private:
    void goster();

    const ArayuzOrtami ortam_;
    Bolge* adres_;
    Bolge* gelismis_;
    std::optional<QUrl> gosterilenAdres_;
    bool girisli_ = false;
};

} // namespace kovenar::arayuz
