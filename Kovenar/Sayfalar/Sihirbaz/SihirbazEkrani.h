#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

// What a step is called where steps are listed.
QString adimAdi(SihirbazAdimi adim);

// How far the set-up has come.
class AdimCubugu : public QWidget
{
    Q_OBJECT
public:
    AdimCubugu(const QList<SihirbazAdimi>& adimlar, SihirbazAdimi etkin);
};

// Leads a new user through sign-in and connections, in place of the pages. The root state knows the steps.
class SihirbazEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit SihirbazEkrani(const ArayuzOrtami& ortam);

private:
    using Yer = std::pair<QList<SihirbazAdimi>, SihirbazAdimi>;

    void goster();
    void yumusakAc();

    const ArayuzOrtami ortam_;
    Bolge* cubuk_ = new Bolge;
    Bolge* adim_ = new Bolge;
    std::optional<Yer> gosterilen_;
};

} // namespace kovenar::arayuz
