#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>
#include <QString>

#include <optional>

namespace kovenar::hizmet {

// Turns the notation that assistants write drafts in (headings with "#", bold with "**", lists, quotes,
// tables with "|") into the "content.xml" of a UDF document.
namespace UdfBelgeYazici {

struct Kosu
{
    QString metin;
    bool kalin = false;
    bool italik = false;
    bool operator==(const Kosu&) const = default;
};

enum class Hizalama { sol = 0, orta = 1, sag = 2, ikiYana = 3 };

struct Paragraf
{
    QList<Kosu> kosular = {Kosu{}};
    std::optional<Hizalama> hizalama = {};
    std::optional<double> ustBosluk = {};
    std::optional<double> solGirinti = {};
    bool operator==(const Paragraf&) const = default;
};

QString icerikXml(const QString& metin);
QList<Paragraf> paragraflar(const QString& metin);
QString xmlYaz(const QList<Paragraf>& paragraflar);

} // namespace UdfBelgeYazici

} // namespace kovenar::hizmet
