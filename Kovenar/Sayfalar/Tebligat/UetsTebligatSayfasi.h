#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatEkranDurumu.h"

namespace kovenar::arayuz {

class TebligatlarModeli;

// An opened notification: its details, its documents and, when asked for, its evidence of delivery.
class UetsTebligatSayfasi : public SayfaPenceresi
{
    Q_OBJECT
public:
    UetsTebligatSayfasi(TebligatlarModeli& model, UetsTebligati tebligat, QWidget* ust);

private:
    void goster();
    QLayout* ayrintilar(const UetsTebligati& acilan) const;
    QLayout* belgeler(const QList<UetsParcasi>& parcalar);
    QLayout* deliller();

    TebligatlarModeli& model_;
    const UetsTebligati tebligat_;
    AcikTebligat gosterilen_;
    Bolge* bolge_;
};

} // namespace kovenar::arayuz
