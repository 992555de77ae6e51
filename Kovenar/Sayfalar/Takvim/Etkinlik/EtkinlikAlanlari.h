#pragma once

#include <QWidget>

class QLineEdit;

namespace kovenar {
struct EtkinlikFormu;
}

namespace kovenar::arayuz {

class EtkinlikModeli;

// The fields of an event, from its title to its notes. Made when the form has its values.
class EtkinlikAlanlari : public QWidget
{
    Q_OBJECT
public:
    explicit EtkinlikAlanlari(EtkinlikModeli& model);

    void basligaOdaklan();

private:
    QLineEdit* yaziAlani(const QString& ad, const QString& yer, QString EtkinlikFormu::*alan, int sinir);
    QWidget* notAlani();
    QLayout* takvimSatiri();
    QLayout* zamanSatiri(bool baslangic);

    EtkinlikModeli& model_;
    QLineEdit* baslik_;
};

} // namespace kovenar::arayuz
