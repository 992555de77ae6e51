/*
 * Holds the state of the approval inbox: the loaded drafts, the tab, the search text and the
 * chosen id. Loads go through yukleme_, started by the constructor, by yenile() and by a timed
 * loop. Changing the tab or the search moves the selection to a visible draft, while a load or an
 * update from outside leaves it alone as long as the draft is still in the list.
 */
#include "Kovenar/Sayfalar/Taslak/OnayKutusuModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarAlan/Kaynak/AramaMetni.h"

namespace kovenar::arayuz {

namespace {

using Sekme = OnayKutusuModeli::Sekme;

constexpr qint64 yenilemeAraligiMs = 30'000;

std::optional<Sekme> sekmesi(const Taslak& taslak)
{
    switch (taslak.durum) {
    case TaslakDurumu::gonderildi:
        return Sekme::gonderilen;
    case TaslakDurumu::reddedildi:
    case TaslakDurumu::arsiv:
        return Sekme::diger;
    case TaslakDurumu::bilinmiyor:
        // A draft of unknown status belongs to no tab, so it is neither listed nor counted.
        return std::nullopt;
    // Approved, running, uncertain and failed filings stay here beside those that wait for
    // approval.
    default:
        return Sekme::bekleyen;
    }
}

QString birlesik(const QString& metin)
{
    // The same letter can be one character or a base letter with a combining mark: "ş" also as "s"
    // with a cedilla. Composing both sides makes them match.
    return metin.normalized(QString::NormalizationForm_C);
}

void secimiDuzelt(OnayKutusuDurumu& d)
{
    // A selection that is still visible is kept; otherwise the first visible draft is taken, or
    // none if the tab is empty.
    const QList<Taslak> gorunen = d.gorunenTaslaklar();
    if (std::ranges::none_of(gorunen, [&](const Taslak& t) { return t.id == d.seciliId; }))
        d.seciliId = gorunen.isEmpty() ? std::nullopt : std::optional(gorunen.first().id);
}

} // namespace

OnayKutusuModeli::OnayKutusuModeli(PanelServisleri& servisler, SaatPortu& saat)
    : servisler_(servisler)
{
    yenile();
    kapsam_.baslat(yenilemeDongusu(saat));
}

QList<Taslak> OnayKutusuDurumu::gorunenTaslaklar() const
{
    const QString aranan = aramaMetni(birlesik(arama));
    QList<Taslak> gorunen = taslaklar.value_or(QList<Taslak>());
    gorunen.removeIf([&](const Taslak& t) {
        return sekmesi(t) != sekme || !aramadaVar(aranan, {birlesik(t.baslik), birlesik(t.dosya.birim),
                                                           t.dosya.dosyaNo, birlesik(t.evrakTuru)});
    });
    return gorunen;
}

std::optional<Taslak> OnayKutusuDurumu::secili() const
{
    for (const Taslak& taslak : taslaklar.value_or(QList<Taslak>())) {
        if (taslak.id == seciliId)
            return taslak;
    }
    return std::nullopt;
}

qsizetype OnayKutusuModeli::sayi(Sekme sekme) const
{
    const auto& taslaklar = durum().taslaklar;
    return taslaklar ? std::ranges::count(*taslaklar, std::optional(sekme), sekmesi) : 0;
}

void OnayKutusuModeli::sekmeSec(Sekme sekme)
{
    degistir([&](Durum& d) {
        d.sekme = sekme;
        secimiDuzelt(d);
    });
}

void OnayKutusuModeli::ara(const QString& arama)
{
    degistir([&](Durum& d) {
        d.arama = arama;
        secimiDuzelt(d);
    });
}

void OnayKutusuModeli::sec(const QString& id)
{
    // The id isn't checked against the tab or the search, so a draft can be chosen before the list
    // has loaded.
    ata(&Durum::seciliId, id);
}

void OnayKutusuModeli::guncelle(const Taslak& taslak)
{
    degistir([&](Durum& d) {
        if (d.taslaklar)
            std::ranges::replace(*d.taslaklar, taslak.id, taslak, &Taslak::id);
    });
}

Gorev<void> OnayKutusuModeli::yukle()
{
    ata(&Durum::yukleniyor, true);
    std::optional<TaslakListesi> liste;
    std::optional<QString> hata;
    try {
        liste = co_await servisler_.taslaklariListele();
    } catch (const std::exception& h) {
        hata = panelHataMetni(h);
    }
    degistir([&](Durum& d) {
        d.yukleniyor = false;
        d.hata = hata;
        // A failed load keeps the former drafts. If there were none yet, an empty list marks the
        // first load as ended.
        d.taslaklar = liste ? liste->taslaklar : d.taslaklar.value_or(QList<Taslak>());
        if (!liste)
            return;
        d.toplam = liste->toplam;
        // Looks in the whole list and not just in the tab, so a draft that has moved from waiting
        // to sent stays open at the right.
        if (!d.secili())
            secimiDuzelt(d);
    });
}

Gorev<void> OnayKutusuModeli::yenilemeDongusu(SaatPortu& saat)
{
    for (;;) {
        co_await saat.bekle(yenilemeAraligiMs);
        // A load still running is left to finish instead of being replaced by another.
        if (!yukleme_.dolu())
            yenile();
    }
}

} // namespace kovenar::arayuz
