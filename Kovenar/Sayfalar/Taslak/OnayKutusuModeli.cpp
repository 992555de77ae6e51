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
        return std::nullopt;
    default:
        return Sekme::bekleyen;
    }
}

QString birlesik(const QString& metin)
{
    return metin.normalized(QString::NormalizationForm_C);
}

} // namespace

OnayKutusuModeli::OnayKutusuModeli(PanelServisleri& servisler, SaatPortu& saat)
    : servisler_(servisler)
{
    yenile();
    kapsam_.baslat(yenilemeDongusu(saat));
}

QList<Taslak> OnayKutusuModeli::gorunenTaslaklar() const
{
    const QString aranan = aramaMetni(birlesik(d_.arama));
    QList<Taslak> gorunen = d_.taslaklar.value_or(QList<Taslak>());
    gorunen.removeIf([&](const Taslak& t) {
        return sekmesi(t) != d_.sekme || !aramadaVar(aranan, {birlesik(t.baslik), birlesik(t.dosya.birim),
                                                              t.dosya.dosyaNo, birlesik(t.evrakTuru)});
    });
    return gorunen;
}

qsizetype OnayKutusuModeli::sayi(Sekme sekme) const
{
    return d_.taslaklar ? std::ranges::count(*d_.taslaklar, std::optional(sekme), sekmesi) : 0;
}

std::optional<Taslak> OnayKutusuModeli::secili() const
{
    for (const Taslak& taslak : d_.taslaklar.value_or(QList<Taslak>())) {
        if (taslak.id == d_.seciliId)
            return taslak;
    }
    return std::nullopt;
}

void OnayKutusuModeli::sekmeSec(Sekme sekme)
{
    d_.sekme = sekme;
    secimiDuzelt();
    Q_EMIT degisti();
}

void OnayKutusuModeli::ara(const QString& arama)
{
    d_.arama = arama;
    secimiDuzelt();
    Q_EMIT degisti();
}

void OnayKutusuModeli::sec(const QString& id)
{
    if (std::exchange(d_.seciliId, id) != id)
        Q_EMIT degisti();
}

void OnayKutusuModeli::guncelle(const Taslak& taslak)
{
    if (!d_.taslaklar)
        return;
    const auto eski = std::ranges::find(*d_.taslaklar, taslak.id, &Taslak::id);
    if (eski != d_.taslaklar->end() && std::exchange(*eski, taslak) != taslak)
        Q_EMIT degisti();
}

void OnayKutusuModeli::secimiDuzelt()
{
    const QList<Taslak> gorunen = gorunenTaslaklar();
    if (std::ranges::none_of(gorunen, [this](const Taslak& t) { return t.id == d_.seciliId; }))
        d_.seciliId = gorunen.isEmpty() ? std::nullopt : std::optional(gorunen.first().id);
}

Gorev<void> OnayKutusuModeli::yukle()
{
    d_.yukleniyor = true;
    Q_EMIT degisti();
    std::optional<TaslakListesi> liste;
    std::optional<QString> hata;
    try {
        liste = co_await servisler_.taslaklariListele();
    } catch (const std::exception& h) {
        hata = panelHataMetni(h);
    }
    d_.yukleniyor = false;
    d_.hata = hata;
    d_.taslaklar = liste ? liste->taslaklar : d_.taslaklar.value_or(QList<Taslak>());
    if (liste) {
        d_.toplam = liste->toplam;
        if (!secili())
            secimiDuzelt();
    }
    Q_EMIT degisti();
}

Gorev<void> OnayKutusuModeli::yenilemeDongusu(SaatPortu& saat)
{
    for (;;) {
        co_await saat.bekle(yenilemeAraligiMs);
        if (!yukleme_.dolu())
            yenile();
    }
}

} // namespace kovenar::arayuz
