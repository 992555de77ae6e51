#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>
#include <QRegularExpression>
#include <QStringList>

#include <optional>

namespace kovenar::altyapi {

// Takes secrets and personal data out of a text that goes into the log; its shape stays readable.
class Maskeleyici
{
public:
    struct Kural
    {
        QRegularExpression desen;
        QString sablon;
        // The rule runs only on texts that hold this character.
        std::optional<QChar> kosul;
    };

    // The order counts: a token inside a header must be taken before the rule for long numbers sees it.
    static const QList<Kural>& varsayilanKurallar();

    static constexpr qsizetype enKisaGizli = 8;
    // Registered secrets first (those shorter than 8 characters are left out), then the rules.
    QString maskele(QString metin, const QStringList& gizliler) const;
};

} // namespace kovenar::altyapi
