#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarUyap/WebOturumu/BelgeBoyu.h"
#include "KovenarUyap/WebOturumu/YerlesimAdi.h"

#include <QMimeDatabase>

namespace kovenar::uyap {

bool SayfaYaniti::yarim() const
{
    return !boyuBelli(*this) && BelgeBicimi::yarim(govde);
}

QString SayfaYaniti::icerikTuru() const
{
    const QString kendi = BelgeBicimi::icerikTuru(govde), soylenen = basliklar.value(u"content-type"_s);
    if (!kendi.isEmpty())
        return kendi;
    // Markup too: what came from others must not run as a page where it is shown.
    if (BelgeBicimi::metinMi(govde))
        return u"text/plain"_s;
    // Servers seldom know more than "a file".
    const QMimeType adinki =
        QMimeDatabase().mimeTypeForFile(yerlesimAdi(*this), QMimeDatabase::MatchExtension);
    return adinki.isDefault() && !soylenen.isEmpty() ? soylenen : adinki.name();
}

} // namespace kovenar::uyap
