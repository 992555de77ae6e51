/*
 * Asks for a place to save, proposing a name and a folder, and tells whether something stands
 * against writing there. The question and the disk are both waited for, and `belge` is used after
 * them, so it must outlive the task.
 */
#include "Kovenar/Sayfalar/Editor/KayitYeri.h"

#include "Kovenar/Sayfalar/Belge/DiskIsi.h"
#include "Kovenar/Sayfalar/Belge/Indirilenler.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"

#include <QDir>

namespace kovenar::arayuz {

namespace {

// When both obstacles hold, the signature is named; null means that neither was found.
std::optional<QString> yazmaEngeli(const BelgeEditoruModeli& belge, const QString& gercekYol)
{
    if (belge.imzaliAsliMi(gercekYol))
        return u"e-İmzalı asıl dosyanın üstüne yazılmaz; başka bir ad seçin."_s;
    if (belge.baskasindaAcik(gercekYol))
        return u"Bu dosya başka bir pencerede açık; başka bir ad seçin."_s;
    return {};
}

} // namespace

Gorev<std::optional<KayitYeri>> kayitYeriIste(const ArayuzOrtami& ortam, const BelgeEditoruModeli& belge,
                                              QString baslik, QString ek)
{
    // A draft's title comes from outside.
    const QString temiz = dosyaAdiTemizle(belge.baslik().trimmed());
    // `ek` is added after the cleaning and goes in as given.
    const QString ad = (temiz.isEmpty() ? u"Adsız belge"_s : temiz) + ek;
    const auto& komsu = belge.dosya().yol();
    const QString klasor =
        komsu ? QFileInfo(*komsu).path() : YerelUdfBelgeleri::paylasilan(ortam).sonKlasor();
    const auto yol = co_await belge.yerSor(baslik, klasor.isEmpty() ? ad : QDir(klasor).filePath(ad));
    if (!yol)
        co_return std::nullopt;
    // The obstacles are looked up by this path, not by the one she chose.
    const QString gercekYol = co_await diskte([yol] { return UdfDosyasi::gercekYol(*yol); }, diskYanitiMs);
    co_return KayitYeri{*yol, gercekYol, yazmaEngeli(belge, gercekYol)};
}

} // namespace kovenar::arayuz
