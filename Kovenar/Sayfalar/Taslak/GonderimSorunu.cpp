/*
 * Turns an exception from a filing into the message the lawyer reads, and decides whether the
 * document may have gone out all the same. That flag also picks a warning note over an error note.
 */
#include "Kovenar/Sayfalar/Taslak/GonderimSorunu.h"

#include "Kovenar/Kit/Parca/Kutular.h"
#include "KovenarAlan/Taslak/Gonderim.h"

namespace kovenar::arayuz {

GonderimSorunu GonderimSorunu::hatadan(const std::exception& hata)
{
    // With these the server tells of an earlier filing of the same draft.
    static const QStringList gitmisOlabilir{u"BELIRSIZ"_s, u"GONDERIM_SURUYOR"_s, u"ZATEN_GONDERILDI"_s};
    static const QString kontrolEdin =
        u" Evrakın gidip gitmediğini UYAP'ta (İşlemlerim) kontrol edin; yeniden göndermeyin."_s;
    // Tested before the general KovenarHatasi, so its message is shown as it is, with neither
    // addition.
    if (const auto* gonderim = dynamic_cast<const GonderimHatasi*>(&hata))
        return {gonderim->ileti, false};
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    // An error of a foreign type doesn't tell how far the filing got, so it counts as uncertain.
    if (!bizim)
        return {u"Beklenmeyen bir hata oluştu."_s + kontrolEdin, true};
    if (gitmisOlabilir.contains(bizim->kod))
        return {bizim->ileti + kontrolEdin, true};
    return {bizim->ileti + u" Hiçbir şey gönderilmedi."_s, false};
}

QWidget* GonderimSorunu::gorunum() const
{
    return notKutusu(belirsiz ? NotKutusu::Tur::uyari : NotKutusu::Tur::hata, ileti);
}

} // namespace kovenar::arayuz
