#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QHash>
#include <QMap>
#include <QString>

#include <optional>

namespace kovenar::uyap {

// In small letters; in digits what the Romans could not write.
QString romaRakami(qint64 sayi);

// Counts the lists of one document, paragraph by paragraph in reading order.
class UdfListeleri
{
public:
    // The number or bullet of a list paragraph, with a blank behind it; nothing for any other paragraph.
    std::optional<QString> onek(const UdfOznitelikler& paragraf);

private:
    struct Liste
    {
        QMap<qint64, qint64> sayaclar; // level to the last number given
        qint64 taban = 0;              // lowest level so far
    };
    QString numaraOneki(const UdfOznitelikler& paragraf);

    QHash<QString, Liste> listeler_;
};

} // namespace kovenar::uyap
