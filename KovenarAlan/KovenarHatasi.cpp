/*
 * Builds and compares the error that carries a code, a message, an HTTP status and details.
 */
#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar {

// ne_ is declared last, so description() finds kod and ileti already set; what() points into it.
KovenarHatasi::KovenarHatasi(QString kodu, QString iletisi, int httpDurumu, QMap<QString, QString> ayrintisi)
    : kod(std::move(kodu))
    , ileti(std::move(iletisi))
    , httpDurum(httpDurumu)
    , ayrinti(std::move(ayrintisi))
    , ne_(description().toUtf8())
{}

bool KovenarHatasi::operator==(const KovenarHatasi& diger) const
{
    return kod == diger.kod && ileti == diger.ileti && httpDurum == diger.httpDurum &&
           ayrinti == diger.ayrinti;
}

} // namespace kovenar
