#pragma once

#include "Deneme/Portal/SahteBuro.h"
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

namespace kovenar::deneme {

// The court's registry behind the stand-in portal. It takes a filing to a case that exists, of a type that
// costs no fee, whose signature OpenSSL finds good. Like the real one it takes the same document twice.
class SahteKalem
{
public:
    inline static const QString yol = u"/dosyaya_evrak_gonder_brd.ajx"_s;

    struct Dosya
    {
        QString ad;
        QByteArray veri;
    };
    struct Evrak
    {
        QString isEmriNo;
        // Of the case that has got it.
        QString dosyaNo;
        QMap<QString, QString> alanlar;
        // The document, then its attachments.
        QList<Dosya> dosyalar;
    };

    // The portal's answer to a filing.
    JSONDegeri al(const HTTPIstegi& istek);
    // What it took for this case. Its clerk approves at once.
    QList<SahtePortalVerileri::Evrak> dosyadakiler(const QString& dosyaId) const;

    QList<Evrak> alinanlar;
    // Takes whatever comes, for callers that have no card.
    bool denetimsiz = false;
};

} // namespace kovenar::deneme
