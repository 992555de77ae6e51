#pragma once

#include "Kovenar/Kit/SayfaPenceresi.h"
#include "KovenarAlan/Tebligat/Uets.h"

#include <QDeadlineTimer>

namespace kovenar::arayuz {

// Asks before a notification is opened, which is legal service and cannot be taken back. Return always
// means no, and so does the second half of a double click on the row below.
class AcmaSorusu : public SayfaPenceresi
{
    Q_OBJECT
public:
    AcmaSorusu(const UetsTebligati& tebligat, QWidget* ust);

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    QDeadlineTimer ciftTiklama_;
};

} // namespace kovenar::arayuz
