/*
 * Holds the state of the legislation page and runs the coroutines that fill it. The law list, the
 * open law and the search each have their own GorevKutusu, so a search can be dropped without
 * touching a law that is loading. Results and errors are written into the state, from which the
 * views redraw. A query is first tried as a reference to one article and searched for only if that
 * fails.
 */
#include "Kovenar/Sayfalar/Mevzuat/MevzuatModeli.h"

#include "Kovenar/Model/YakalananHata.h"
#include "KovenarAlan/Kaynak/MaddeIfadesi.h"
#include "KovenarAlan/Kaynak/MevzuatKurallari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::arayuz {

std::optional<Kanun> MevzuatDurumu::seciliKanun() const
{
    // While another law loads, kanun still holds the previous one, whose number differs from
    // seciliNo; the list then supplies the chosen law. Without a seciliNo nothing matches.
    if (kanun && kanun->kanun.no == seciliNo)
        return kanun->kanun;
    if (const auto* liste = kanunlar.deger()) {
        for (const Kanun& aday : *liste) {
            if (aday.no == seciliNo)
                return aday;
        }
    }
    return std::nullopt;
}

QList<KanunMaddesi> MevzuatDurumu::gorunenMaddeler() const
{
    return kanun ? MevzuatKurallari::maddeleriSuz(kanun->maddeler, maddeSuzgeci) : QList<KanunMaddesi>();
}

MevzuatModeli::MevzuatModeli(KaynakPortu& kaynak, SaatPortu& saat)
    : ayrinti(kaynak, saat)
    , kaynak_(kaynak)
{}

void MevzuatModeli::kanunlariYukle()
{
    if (!durum().kanunlar.deger() && !liste_.dolu())
        liste_.degistir(listeyiGetir());
}

Gorev<void> MevzuatModeli::listeyiGetir()
{
    using Liste = Yukleme<QList<Kanun>>;
    const QString yuklenemedi = u"Kanun listesi yüklenemedi."_s;
    ata(&Durum::kanunlar, Liste::yukleniyor());
    try {
        const auto kanunlar = co_await kaynak_.kanunlar();
        // An empty answer is reported as an error instead of being stored as a ready list.
        ata(&Durum::kanunlar, kanunlar.isEmpty() ? Liste::hata(yuklenemedi) : Liste::hazir(kanunlar));
    } catch (...) {
        ata(&Durum::kanunlar, Liste::hata(yakalananHata(yuklenemedi).ileti));
    }
}

void MevzuatModeli::kanunSec(std::optional<QString> no)
{
    aramayiBirak();
    kanunGorevi_.iptal();
    degistir([&](Durum& d) {
        d.seciliNo = no;
        d.sonuclar.reset();
        d.hata.reset();
        d.maddeSuzgeci.clear();
        d.kanunYukleniyor = no.has_value();
        // When another law is chosen, the old one stays until kanunuGetir() replaces it or fails.
        if (!no)
            d.kanun.reset();
    });
    if (no)
        kanunGorevi_.degistir(kanunuGetir(*no));
}

Gorev<void> MevzuatModeli::kanunuGetir(QString no)
{
    try {
        const KanunAyrintisi kanun = co_await kaynak_.kanun(no);
        degistir([&](Durum& d) {
            d.kanun = kanun;
            d.kanunYukleniyor = false;
        });
    } catch (...) {
        degistir([](Durum& d) {
            d.kanun.reset();
            d.hata = yakalananHata(u"Kanun yüklenemedi."_s);
            d.kanunYukleniyor = false;
        });
    }
}

void MevzuatModeli::ara()
{
    const QString sorgu = durum().sorgu.trimmed();
    // A query of fewer than two visible characters returns before the running search is dropped.
    if (gorunurUzunluk(sorgu) < 2)
        return;
    aramayiBirak();
    degistir([](Durum& d) {
        d.hata.reset();
        // "Sonuç bulunamadı." was the answer to an older question.
        if (d.sonuclar && d.sonuclar->isEmpty())
            d.sonuclar.reset();
    });
    arama_.degistir(aramayiYurut(sorgu));
}

Gorev<bool> MevzuatModeli::dogrudanAc(QString sorgu)
{
    const auto ifade = MaddeIfadesi::coz(sorgu);
    if (!ifade)
        co_return false;
    const auto oncekiMadde = ayrinti.durum().ref;
    try {
        const MaddeMetni madde = co_await kaynak_.madde(ifade->kanun, ifade->madde);
        // She may have opened another one meanwhile.
        if (ayrinti.durum().ref == oncekiMadde)
            ayrinti.maddeGoster(madde);
        // A found article counts as the answer even if it was not shown, so no search follows.
        co_return true;
    } catch (...) {
        // "madde 49" or "tahliye 2024" only looks like a reference.
        co_return false;
    }
}

Gorev<void> MevzuatModeli::aramayiYurut(QString sorgu)
{
    if (co_await dogrudanAc(sorgu))
        co_return;
    ata(&Durum::araniyor, true);
    try {
        const auto sonuclar =
            co_await kaynak_.maddeAra(sorgu, durum().seciliNo, MevzuatKurallari::aramaSiniri);
        degistir([&](Durum& d) {
            d.sonuclar = sonuclar;
            d.sonuclarEski = false;
            d.araniyor = false;
        });
        // The server may just have come back.
        kanunlariYukle();
    } catch (...) {
        // The earlier hits are kept and marked as old, not cleared.
        degistir([](Durum& d) {
            d.hata = yakalananHata(u"Arama yapılamadı."_s);
            d.sonuclarEski = true;
            d.araniyor = false;
        });
    }
}

void MevzuatModeli::maddeAc(const QString& id)
{
    // The excerpts of all hits go along, not just that of the opened one. Without hits, as when an
    // article is opened from the law, isabetler stays empty.
    Isabetler isabetler;
    for (const MaddeAramaSonucu& sonuc : durum().sonuclar.value_or(QList<MaddeAramaSonucu>()))
        isabetler.ekle(sonuc.ozet);
    ayrinti.ac({KaynakRef::Tur::madde, id}, isabetler);
}

void MevzuatModeli::sonuclariTemizle()
{
    aramayiBirak();
    ata(&Durum::sonuclar, {});
}

void MevzuatModeli::aramayiBirak()
{
    // A cancelled task need not reach its own line that lowers araniyor, so the flag is lowered
    // here.
    arama_.iptal();
    ata(&Durum::araniyor, false);
}

} // namespace kovenar::arayuz
