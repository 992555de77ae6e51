#pragma once

#include <QList>
#include <QString>
#include <QUrl>

// The notation in which assistants write, as far as the screen shows it.
namespace kovenar::arayuz::TaslakYazimi {

struct Blok
{
    enum class Tur { baslik, madde, alinti, ayrac, paragraf };

    Tur tur = Tur::paragraf;
    QString metin = {};
    int duzey = 0;       // of a heading
    QString isaret = {}; // of a list item
    bool operator==(const Blok&) const = default;
};
QList<Blok> bloklar(const QString& metin);

struct Parca
{
    QString metin;
    bool kalin = false;
    bool italik = false;
    bool cizili = false;
    bool kod = false;
    QUrl adres = {};
    bool operator==(const Parca&) const = default;
};
// What is not understood stays as it was written; so does a link to anything but the web or an e-mail.
QList<Parca> satirIci(const QString& metin);

} // namespace kovenar::arayuz::TaslakYazimi
