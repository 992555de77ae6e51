/*
 * Builds the view that stands in for results before a search: the detailed search form, the recent
 * searches and some example queries. A click on a suggestion puts its text into the shared model
 * as the query, and the Ara button starts the search there. Changes of the model come back through
 * degisti to goster(), which keeps the recent searches current.
 */
#include "Kovenar/Sayfalar/Ictihat/IctihatGirisi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Ictihat/AkisDuzeni.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatAyrintiAlanlari.h"

namespace kovenar::arayuz {

namespace {

constexpr int enGenis = 600;

} // namespace

IctihatGirisi::IctihatGirisi(IctihatModeli& model)
    : model_(model)
    , gecmis_(new Bolge)
{
    setLayout(dikey(
        0, {pay(ekranGovdesi(
               enGenis, {sayfaBasligi(u"Kaynaklar"_s, u"İçtihat arama"_s, IctihatMetinleri::aramaIpucu()),
                         ayrintiliArama(), gecmis_,
                         oneriler(u"Örnek aramalar"_s, IctihatMetinleri::ornekSorgular(), {})}))}));
    connect(&model_, &IctihatModeli::degisti, this, &IctihatGirisi::goster);
    goster();
}

QWidget* IctihatGirisi::ayrintiliArama()
{
    return kartYuzeyi(dikey(
        14, {baslik(u"Ayrıntılı arama"_s), new IctihatAyrintiAlanlari(model_, true),
             yatay(8, {birincilDugme(u"Ara"_s, [this] { model_.ara(); }), suzgeciTemizleDugmesi(model_)}),
             aciklama(IctihatMetinleri::tarihNotu(), Yazi::dipnot)}));
}

QLayout* IctihatGirisi::oneriler(const QString& ad, const QStringList& sorgular, const QString& simge)
{
    const QFontMetrics olcu(yaziTipi(Yazi::aciklamaOrta));
    auto* akis = new AkisDuzeni(6);
    for (const QString& sorgu : sorgular) {
        // The text may take 540 of the column's 600 pixels. simplified() also folds line breaks,
        // so even a short query gets the tooltip below when its spacing was changed.
        const QString kisa = olcu.elidedText(sorgu.simplified(), Qt::ElideRight, enGenis - 60);
        auto* oneri = dugme(kisa, [this, sorgu] { model_.ata(&IctihatDurumu::sorgu, sorgu); },
                            {.boy = Boy::kucuk, .simge = simge});
        if (kisa != sorgu)
            ipucuVer(oneri, sorgu);
        akis->addWidget(oneri);
    }
    return dikey(8, {etiketMetni(ad), akis});
}

void IctihatGirisi::goster()
{
    const QStringList& gecmis = model_.durum().gecmis;
    gecmis_->setVisible(!gecmis.isEmpty());
    // exchange() returns the list shown before, so the buttons are rebuilt only when the history
    // has changed.
    if (std::exchange(gosterilenGecmis_, gecmis) != gecmis)
        gecmis_->goster(oneriler(u"Son aramalarınız"_s, gecmis, u"clock.arrow.circlepath"_s));
}

} // namespace kovenar::arayuz
