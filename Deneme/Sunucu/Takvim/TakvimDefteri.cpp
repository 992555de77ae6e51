/*
 * Keeps calendars and events in plain lists and expands repeating events into occurrences when a
 * time range is asked for. A change or deletion of an event first passes kapsamiDenetle, which
 * matches the scope to the event. A single changed day becomes an event of its own, tied to its
 * series by anaId and anaOrnek, while the series lists that day in istisnalar. Calendars and
 * events draw their ids from one counter.
 */
#include "Deneme/Sunucu/Takvim/TakvimDefteri.h"

#include "Deneme/Sunucu/Takvim/OrnekTakvim.h"
#include "Deneme/Sunucu/Takvim/Seriler.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QUuid>

namespace kovenar::deneme {

namespace {

// The reference points into the list itself, so it must not be used after an entry is added or
// removed. An unknown id gives 404.
template <class K>
K& kimlikle(QList<K>& kayitlar, const QString& id)
{
    const auto kayit = std::ranges::find(kayitlar, id, &K::id);
    if (kayit == kayitlar.end())
        throw KovenarHatasi(u"YOK"_s, u"Kayıt bulunamadı."_s, 404);
    return *kayit;
}

void gerekli(bool kosul, const QString& ileti)
{
    if (!kosul)
        throw KovenarHatasi(u"GECERSIZ"_s, ileti, 400);
}

} // namespace

// Members are set in the order of their declaration and saat_ comes after the lists, so the sample
// events read the clock through the parameter.
TakvimDefteri::TakvimDefteri(const SaatPortu& saat)
    : takvimler(ornekTakvimler())
    , etkinlikler(ornekEtkinlikler(yerelGunAnahtari(saat.simdiMs())))
    , saat_(saat)
{}

TakvimListesi TakvimDefteri::liste() const
{
    return {takvimler, {TatilTakvimi::kimlik.toString(), u"Tatiller ve adli tatil"_s, u"#6B7280"_s}};
}

Takvim TakvimDefteri::takvimOlustur(QString ad, QString renk)
{
    takvimler.append({u"takvim-%1"_s.arg(++sonKimlik_), ad, renk, u"ozel"_s, true, takvimler.size()});
    return takvimler.last();
}

Takvim TakvimDefteri::takvimGuncelle(QString id, TakvimDegisikligi degisiklik)
{
    Takvim& takvim = kimlikle(takvimler, id);
    takvim.ad = degisiklik.ad.value_or(takvim.ad);
    takvim.renk = degisiklik.renk.value_or(takvim.renk);
    takvim.gorunur = degisiklik.gorunur.value_or(takvim.gorunur);
    return takvim;
}

void TakvimDefteri::takvimSil(QString id)
{
    takvimler.removeIf([&](const Takvim& t) { return t.id == id; });
    etkinlikler.removeIf([&](const TakvimEtkinligi& e) { return e.takvimId == id; });
}

QList<TakvimOrnegi> TakvimDefteri::ornekler(qint64 bas, qint64 son, bool tatil) const
{
    QList<TakvimEtkinligi> hepsi = tatil ? etkinlikler + ekTatiller : etkinlikler;
    const auto yili = [](qint64 an) { return gunTarihi(yerelGunAnahtari(an)).year(); };
    // Each year the range touches adds its holidays: December 2025 to January 2027 takes in 2025,
    // 2026 and 2027.
    for (int yil = yili(bas); tatil && yil <= yili(son); ++yil)
        hepsi += yilinTatilleri(yil);
    QList<TakvimOrnegi> sonuc;
    for (const TakvimEtkinligi& e : std::as_const(hepsi))
        sonuc += ornekleriAc(e, bas, son);
    for (TakvimOrnegi& o : sonuc) {
        if (o.tatilMi())
            o.salt = true;
    }
    return sonuc;
}

QList<TakvimEtkinligi> TakvimDefteri::ara(QString sorgu) const
{
    QList<TakvimEtkinligi> sonuc = etkinlikler;
    sonuc.removeIf([&](const TakvimEtkinligi& e) {
        const QStringList yazilar{e.baslik, e.konum.value_or(QString()), e.dosya.value_or(QString()),
                                  e.notlar.value_or(QString())};
        return !trKucuk(yazilar.join(u' ')).contains(trKucuk(sorgu));
    });
    return sonuc;
}

TakvimEtkinligi& TakvimDefteri::bul(const QString& id)
{
    return kimlikle(etkinlikler, id);
}

TakvimEtkinligi TakvimDefteri::etkinlikYap(const EtkinlikGirdisi& g)
{
    gerekli(std::ranges::count(takvimler, g.takvimId, &Takvim::id), u"Takvim bulunamadı."_s);
    gerekli(g.tumGun ? g.baslangicTarih && g.bitisTarih : g.baslangic && g.bitis, u"Tarihler eksik."_s);
    // The number is drawn after the checks, so refused input uses none. Absent times become 0
    // here; an all-day event is then built from its dates.
    const TakvimEtkinligi e{.id = u"etkinlik-%1"_s.arg(++sonKimlik_),
                            .takvimId = g.takvimId,
                            .baslik = g.baslik,
                            .konum = g.konum,
                            .notlar = g.notlar,
                            .url = g.url,
                            .dosya = g.dosya,
                            .baslangic = g.baslangic.value_or(0),
                            .bitis = g.bitis.value_or(0),
                            .tekrar = g.tekrar,
                            .hatirlatmalar = g.hatirlatmalar,
                            .kaynak = u"elle"_s,
                            .surum = 1};
    return g.tumGun ? tumGunluk(e, *g.baslangicTarih, *g.bitisTarih) : e;
}

TakvimEtkinligi TakvimDefteri::olustur(EtkinlikGirdisi girdi)
{
    return etkinlikler.emplaceBack(etkinlikYap(girdi));
}

// With a day, a scope must be given, the event must repeat, and its days up to that one must end
// with it. Without a day, a changed occurrence needs the scope bu and any other event needs none.
TakvimEtkinligi& TakvimDefteri::kapsamiDenetle(const QString& id, Kapsam kapsam,
                                               const std::optional<QString>& ornek)
{
    TakvimEtkinligi& e = bul(id);
    if (ornek)
        gerekli(kapsam && e.tekrar && seriGunleri(e, *ornek).endsWith(*ornek),
                u"Serinin böyle bir örneği yok."_s);
    else
        gerekli(kapsam == (e.anaId ? Kapsam(EtkinlikKapsami::bu) : Kapsam()),
                u"Kapsam bu etkinliğe uymuyor."_s);
    return e;
}

// The series ends before that day.
void TakvimDefteri::seriyiKes(TakvimEtkinligi& seri, const QString& gun)
{
    // Copied because seri lies in the list that removeIf shifts below. The caller's reference is
    // no longer good after this method.
    const QString id = seri.id;
    seri.tekrar->bitisTarih = gunEkle(gun, -1);
    seri.tekrar->adet.reset();
    // No days are left when the cut falls on the first one; then the series itself is removed.
    // Changed occurrences go from that day on, and earlier ones stay.
    const bool bos = seriGunleri(seri, gun).isEmpty();
    etkinlikler.removeIf([&](const TakvimEtkinligi& e) {
        return (e.id == id && bos) || (e.anaId == id && e.anaOrnek >= gun);
    });
}

void TakvimDefteri::guncelle(QString id, EtkinlikGirdisi girdi, Kapsam kapsam, std::optional<QString> ornek)
{
    TakvimEtkinligi& eski = kapsamiDenetle(id, kapsam, ornek);
    TakvimEtkinligi yeni = etkinlikYap(girdi);
    yeni.kaynak = eski.kaynak;
    if (ornek && kapsam == EtkinlikKapsami::bu) {
        gerekli(!yeni.tekrar, u"Tek örnek tekrarlanamaz."_s);
        eski.istisnalar.append(*ornek);
        yeni.anaId = id;
        yeni.anaOrnek = ornek;
        etkinlikler.append(yeni);
    } else if (ornek && kapsam == EtkinlikKapsami::sonraki) {
        // An unchanged count still stands for the whole old series, so the days before the cut are
        // deducted: with 10 repeats cut at the 4th, seriGunleri gives 4 days and 10 - 3 = 7
        // remain. This must precede seriyiKes, which clears the old count.
        if (yeni.tekrar && yeni.tekrar->adet && yeni.tekrar->adet == eski.tekrar->adet)
            *yeni.tekrar->adet -= seriGunleri(eski, *ornek).size() - 1;
        seriyiKes(eski, *ornek);
        etkinlikler.append(yeni);
    } else {
        // The dates are those of the opened occurrence: the series moves by as much as that did.
        const qint64 kayma = ornek ? gunFarki(*ornek, yerelGunAnahtari(yeni.baslangic)) : 0;
        // Takes the edited occurrence back to the start of the series. If a series from 1 June is
        // opened at 15 June and moved to 16 June, kayma is 1 and the new start is 16 - 14 = 2
        // June; an exception on 8 June becomes 9 June.
        if (ornek)
            yeni = gunKaydir(yeni, gunFarki(*ornek, yerelGunAnahtari(eski.baslangic)));
        for (const QString& gun : std::as_const(eski.istisnalar))
            yeni.istisnalar.append(gunEkle(gun, kayma));
        // The fresh id from etkinlikYap is dropped: the entry keeps its id and its tie to a
        // series, and its version rises by one.
        std::tie(yeni.id, yeni.anaId, yeni.anaOrnek, yeni.surum) =
            std::tuple(id, eski.anaId, eski.anaOrnek, eski.surum + 1);
        eski = yeni;
    }
}

// Removing a whole series takes its changed occurrences along. A changed occurrence deleted by its
// own id leaves its day in the series' istisnalar, so the original does not come back.
void TakvimDefteri::sil(QString id, Kapsam kapsam, std::optional<QString> ornek)
{
    TakvimEtkinligi& eski = kapsamiDenetle(id, kapsam, ornek);
    if (ornek && kapsam == EtkinlikKapsami::bu)
        eski.istisnalar.append(*ornek);
    else if (ornek && kapsam == EtkinlikKapsami::sonraki)
        seriyiKes(eski, *ornek);
    else
        etkinlikler.removeIf([&](const TakvimEtkinligi& e) { return e.id == id || e.anaId == id; });
}

TakvimAboneligi TakvimDefteri::abonelikOlustur()
{
    besleme = {.var = true, .olusturma = saat_.simdiMs()};
    const QString yol = u"://api.kovenar.example/takvim/ics/deneme-%1.ics"_s.arg(
        QUuid::createUuid().toString(QUuid::Id128).left(8));
    // The address goes into this copy and not into besleme, so abonelik() later answers without
    // it.
    TakvimAboneligi yanit = besleme;
    yanit.adres = {u"https"_s + yol, u"webcal"_s + yol};
    return yanit;
}

} // namespace kovenar::deneme
