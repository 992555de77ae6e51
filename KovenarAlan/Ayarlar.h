#pragma once

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QStringList>
#include <QUrl>

namespace kovenar {

// The settings of this computer; anything unreadable takes its default.
struct Ayarlar
{
    // The maker's server and its web panel.
    inline static const QString varsayilanApiKoku = u"https://api.kovenar.example"_s;
    inline static const QString varsayilanWebKoku = u"https://kovenar.example"_s;

    QString apiKoku = varsayilanApiKoku;
    QString webKoku = varsayilanWebKoku;
    bool releAcik = true;
    // While it is set the relay does not connect at start.
    bool releBaskaCihazdaKapatildi = false;
    bool oturumAcilisindaBaslat = true;
    // Web origins that the local API accepts besides its own.
    QStringList ekKokenler;
    // The bridge for assistants on this computer: its bundle's path under the web root, and its npm package.
    // It is handed the account's key, so the package has no default that somebody else could publish under.
    QString mcpIndirmeYolu = u"indir/kovenar-mcp.mcpb"_s;
    std::optional<QString> mcpPaketi;

    // Without one trailing "/".
    QString apiKokuDuzgun() const { return apiKoku.endsWith(u'/') ? apiKoku.chopped(1) : apiKoku; }
    // Nobody's server can have a name under ".example".
    bool sunucuAyarli() const { return !QUrl(apiKoku).host().endsWith(".example"_L1); }

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"apiKoku", x.apiKoku);
        alan(u"webKoku", x.webKoku);
        alan(u"releAcik", x.releAcik);
        alan(u"releBaskaCihazdaKapatildi", x.releBaskaCihazdaKapatildi);
        alan(u"oturumAcilisindaBaslat", x.oturumAcilisindaBaslat);
        alan(u"ekKokenler", x.ekKokenler);
        alan(u"mcpIndirmeYolu", x.mcpIndirmeYolu);
        alan(u"mcpPaketi", x.mcpPaketi);
    }
    // None for anything but an object.
    static std::optional<Ayarlar> coz(const JSONDegeri& deger)
    {
        return deger.nesneDegeri() ? std::optional(hosgoruluOku<Ayarlar>(deger)) : std::nullopt;
    }
    JSONDegeri jsonDegeri() const { return jsonYap(*this); }

    bool operator==(const Ayarlar&) const = default;
};

} // namespace kovenar
