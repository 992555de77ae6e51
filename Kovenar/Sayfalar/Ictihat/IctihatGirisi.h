#pragma once

#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// What stands in the results' place before the first search.
class IctihatGirisi : public QWidget
{
    Q_OBJECT
public:
    explicit IctihatGirisi(IctihatModeli& model);

private:
    QWidget* ayrintiliArama();
    QLayout* oneriler(const QString& baslik, const QStringList& sorgular, const QString& simge);
    void goster();

    IctihatModeli& model_;
    Bolge* gecmis_;
    QStringList gosterilenGecmis_;
};

} // namespace kovenar::arayuz
