#pragma once

#include "KovenarTemel/Metin.h"

#include <QStringList>

namespace kovenar {

// The program's own settings, kept in "ayarlar.json".
struct Ayarlar
{
    static inline const QString varsayilanApiKoku = u"https://api.kovenar.example"_s;
    static inline const QString varsayilanWebKoku = u"https://kovenar.example"_s;

    QString apiKoku = varsayilanApiKoku;
    QString webKoku = varsayilanWebKoku;
    bool releAcik = true;
    // The account was opened on another computer: the relay stays off after a restart.
    bool releBaskaCihazdaKapatildi = false;
    bool oturumAcilisindaBaslat = true;
    // Web origins that the local API accepts besides its own.
    QStringList ekKokenler;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"apiKoku", x.apiKoku);
        alan(u"webKoku", x.webKoku);
        alan(u"releAcik", x.releAcik);
        alan(u"releBaskaCihazdaKapatildi", x.releBaskaCihazdaKapatildi);
        alan(u"oturumAcilisindaBaslat", x.oturumAcilisindaBaslat);
        alan(u"ekKokenler", x.ekKokenler);
    }

    // Without one slash at the end: paths are appended to it.
    QString apiKokuDuzgun() const { return apiKoku.endsWith(u'/') ? apiKoku.chopped(1) : apiKoku; }

    bool operator==(const Ayarlar&) const = default;
};

} // namespace kovenar
