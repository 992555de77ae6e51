#pragma once

#include <QList>
#include <QString>

#include <functional>

namespace kovenar {

// What the log may know of an answer's contents.
struct KapiSekli
{
    QString metin;
    // Each part with its kind; the kind is empty where this answer doesn't tell.
    QList<std::pair<QString, QString>> parcalar;
};

// Tells the diagnostic log what came through one of the doors to the world outside: `kapi` names the door and
// the route, `olan` what happened there. A line is written when that differs from the last time, or when the
// shape has a part that is new there; each day begins anew.
// Nothing of a client belongs into any of them: no query, no value of a body, no name. From any thread.
void kapidaOlan(const QString& kapi, const QString& olan, const KapiSekli& sekil = {});

// What somebody else's words, or an error's, may tell the log: what stands in quotes, file names and people's
// stay out. A portal may greet her.
QString adsiz(const QString& ileti);

// A warning for developers, of the program or of Qt.
void uyariKaydet(const QString& ileti);

// An address as a door's name: without its query, and with "*" for each part of its path that may be an
// identifier.
QString kapiAdresi(const QString& adres);

// Whether the name of a member is a programmer's, and no identifier, number or person.
bool kapiAdiMi(const QString& ad);

// Gets these lines, on the thread that wrote them. Set once at start; an empty one ends it, and returns when
// the last line has been taken.
void kapilariDinle(std::function<void(const QString& satir)> dinleyici);

} // namespace kovenar
