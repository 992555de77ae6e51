/*
 * Judges whether the macOS firewall may block this program and writes the result, with the
 * commands that help, as JSON.
 */
#include "KovenarAlan/Ortak/IstasyonHazirlikDurumu.h"

namespace kovenar {

std::optional<bool> MacGuvenlikDuvariDurumu::engelliOlabilir() const
{
    // Off gives false and unknown stays unknown; the later tests matter only when the firewall is
    // on.
    if (etkin != true)
        return etkin;
    // Blocking everything outranks the program's own entry.
    if (tumunuEngelle == true)
        return true;
    switch (uygulama) {
    case Uygulama::izinli:
        return false;
    case Uygulama::engelli:
        return true;
    case Uygulama::listedeYok:
        // Only a known true lets an unlisted program through; an unknown setting counts as
        // possibly blocked.
        return imzaliOtomatik != true;
    case Uygulama::bilinmiyor:
        break;
    }
    return std::nullopt;
}

QString MacGuvenlikDuvariDurumu::komutlar(const QString& uygulamaYolu)
{
    // A quote in the path closes the string, is escaped and opens it again: a'b becomes 'a'\''b'.
    const QString yol = u'\'' + QString(uygulamaYolu).replace(u'\'', u"'\\''"_s) + u'\'';
    return u"sudo %1 --add %2\nsudo %1 --unblockapp %2"_s.arg(arac, yol);
}

JSONDegeri MacGuvenlikDuvariDurumu::json(const QString& uygulamaYolu) const
{
    const auto yaDaNull = [](std::optional<bool> deger) { return deger ? JSONDegeri(*deger) : JSONDegeri(); };
    return JSONDegeri::Nesne{{u"engelliOlabilir"_s, yaDaNull(engelliOlabilir())},
                             {u"etkin"_s, yaDaNull(etkin)},
                             {u"tumunuEngelle"_s, yaDaNull(tumunuEngelle)},
                             {u"uygulama"_s, hamDeger(uygulama)},
                             // Where the tool has not answered, its commands can do nothing.
                             {u"komutlar"_s, etkin ? JSONDegeri(komutlar(uygulamaYolu)) : JSONDegeri()}};
}

} // namespace kovenar
