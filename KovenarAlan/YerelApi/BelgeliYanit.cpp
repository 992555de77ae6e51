#include "KovenarAlan/YerelApi/BelgeliYanit.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar {

QByteArray BelgeliYanit::govdeMetni() const
{
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    if (!belge)
        return govde.veri();
    JSONDegeri::Nesne oncekiler{{u"base64"_s, QString()}};
    for (const auto& [ad, deger] : govde.nesne()) {
        if (ad < u"base64"_s)
            oncekiler.ayarla(ad, deger);
    }
    // Up to the opening quote of the empty text.
    const qsizetype yer = JSONDegeri(oncekiler).veri().size() - 2;
    const QByteArray belgesiz = govde.birlestir(oncekiler).veri();
    QByteArray metin = belgesiz.first(yer);
    metin.reserve(belgesiz.size() + (belge->size() + 2) / 3 * 4);
    base64Ekle(metin, *belge);
    metin += belgesiz.sliced(yer);
    return metin;
}

Gorev<YerelYanit> metinle(Gorev<BelgeliYanit> istek)
{
    BelgeliYanit gelen = co_await std::move(istek);
    if (gelen.belge)
        gelen.yanit.govde->ayarla(u"base64"_s,
                                  co_await arkaPlanda([veri = *gelen.belge] { return base64Yaz(veri); }));
    co_return gelen.yanit;
}

} // namespace kovenar
