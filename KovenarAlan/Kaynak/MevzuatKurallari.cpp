/*
 * Filters laws and their articles by a typed query and supplies the sentences shown around them.
 * Both filters reduce the query with aramaMetni first, and one that reduces to nothing removes no
 * entry. They work on a list taken by value, so the caller's own list keeps its contents.
 */
#include "KovenarAlan/Kaynak/MevzuatKurallari.h"

#include "KovenarAlan/Kaynak/AramaMetni.h"

#include <algorithm>

namespace kovenar {

QList<Kanun> MevzuatKurallari::kanunlariSuz(QList<Kanun> kanunlar, const QString& sorgu)
{
    if (const QString aranan = aramaMetni(sorgu); !aranan.isEmpty()) {
        kanunlar.removeIf([&](const Kanun& kanun) {
            return !aramadaVar(aranan, {kanun.ad, kanun.kisaltma.value_or(QString()), kanun.no});
        });
    }
    // Runs without a query too; laws whose names compare equal keep the order in which they came.
    std::stable_sort(kanunlar.begin(), kanunlar.end(),
                     [](const Kanun& a, const Kanun& b) { return trKarsilastir(a.ad, b.ad) < 0; });
    return kanunlar;
}

QList<KanunMaddesi> MevzuatKurallari::maddeleriSuz(QList<KanunMaddesi> maddeler, const QString& sorgu)
{
    if (const QString aranan = aramaMetni(sorgu); !aranan.isEmpty()) {
        maddeler.removeIf([&](const KanunMaddesi& madde) {
            // The number has to match whole: 4 does not pick article 49 by its number, only
            // through a hit in its title or text.
            return trKucuk(madde.maddeNo) != aranan &&
                   !aramadaVar(aranan, {madde.baslik.value_or(QString()), madde.icerik});
        });
    }
    return maddeler;
}

QString MevzuatKurallari::baslangicMetni()
{
    return u"Soldan bir kanun seçin, konu yazarak maddelerde arayın ya da “TBK 49”, “HMK m.107”, “İİK 68/a” "
           u"gibi doğrudan madde açın."_s;
}

QString MevzuatKurallari::aramaIpucu(const std::optional<Kanun>& kanun)
{
    if (!kanun)
        return u"Konu yazın (ör. haksız fiil zamanaşımı) veya “TBK 49”, “HMK m.107”"_s;
    return kanun->kisaltma.value_or(kanun->ad) + u" içinde ara veya “TBK 49” yazın"_s;
}

QString MevzuatKurallari::sonucOzeti(qsizetype adet, const std::optional<Kanun>& kanun)
{
    // A count below 1 gives the not-found sentence, and a chosen law is still named after it.
    const QString sayi = adet < 1 ? u"Sonuç bulunamadı."_s : QString::number(adet) + u" madde"_s;
    return kanun ? sayi + u" · "_s + kanun->ad + u" içinde"_s : sayi;
}

QString KaynakMetinleri::bilgiNotu()
{
    return u"Metinler bilgi amaçlıdır; resmî kaynaktan güncelliğini doğrulayın."_s;
}

QString KaynakMetinleri::girisNotu()
{
    return u"Kararın tamamını okumak için ücretsiz giriş yapın."_s;
}

} // namespace kovenar
