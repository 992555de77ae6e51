#include "KovenarHizmetler/Indirme/IndirmePlani.h"

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarHizmetler/Indirme/IndirmeKuyrugu.h"

#include <QSet>

#include <algorithm>

namespace kovenar::hizmet {

using namespace IndirmeKuyrugu;

QString kapsamBasligi(IndirmeKapsami kapsam)
{
    switch (kapsam) {
    case IndirmeKapsami::acik:
        return u"Açık dosyalar"_s;
    case IndirmeKapsami::kapali:
        return u"Kapalı dosyalar"_s;
    case IndirmeKapsami::tumu:
        break;
    }
    return u"Tümü"_s;
}

QStringList listeDurumlari(IndirmeKapsami kapsam)
{
    if (kapsam == IndirmeKapsami::tumu)
        return {hamDeger(IndirmeKapsami::acik), hamDeger(IndirmeKapsami::kapali)};
    return {hamDeger(kapsam)};
}

IndirmePlani::Dosya IndirmePlani::Dosya::dan(const AvukatDosyasi& dosya)
{
    const auto kalici = ArsivKurallari::Dosya::dan(dosya);
    return {dosya.id(), kalici.birimId, kalici.birimAdi, kalici.dosyaNo};
}

QList<IndirmePlani::Dosya> IndirmePlani::Dosya::listeden(const JSONDegeri& satirlar)
{
    QList<Dosya> dosyalar;
    for (const AvukatDosyasi& dosya : AvukatDosyaAyristirici::dosyalar(satirlar))
        dosyalar << dan(dosya);
    return dosyalar;
}

std::optional<IndirmePlani> IndirmePlani::kayittan(const JSONDegeri& kayit)
{
    auto plan = kesinOku<IndirmePlani>(kayit);
    if (!plan || plan->siradaki < 0 || plan->taranan.value_or(0) < 0)
        return std::nullopt;
    plan->oturumuUnut();
    return plan;
}

void IndirmePlani::oturumuUnut()
{
    dosyaDamgasi = -1;
    listeAlindi = false;
}

std::optional<IndirmePlani::Is> IndirmePlani::siradakiIs(qint64 damga)
{
    if (calismali())
        durum = Durum::calisiyor;
    if (taraniyor())
        return Is{.tur = Is::Tur::dosyaListesi, .listeAnahtari = taranacak->at(taranan.value_or(0))};
    if (kalanDosya() > 0 && listeAlindi && kuyruk.isEmpty())
        dosyaBitti();
    if (kalanDosya() == 0) {
        durum = Durum::bitti;
        sebep.reset();
        return std::nullopt;
    }
    if (listeDamgasi != damga)
        listeAlindi = false;
    if (!listeAlindi)
        return Is{.tur = Is::Tur::evrakListesi, .dosya = dosyalar.at(siradaki)};
    return Is{.tur = Is::Tur::belge, .dosya = dosyalar.at(siradaki), .evrak = kuyruk.constFirst()};
}

void IndirmePlani::uygula(const Sonuc& sonuc, const Is& is, qint64 simdi, qint64 damga)
{
    switch (sonuc.tur) {
    case Sonuc::Tur::sinir:
        return sinirGeldi(sonuc.kod, simdi);
    case Sonuc::Tur::tempo:
        durum = Durum::tempoBekliyor;
        sebep = u"TEMPO"_s;
        bekleBitis = std::max(sonuc.bitis, simdi + 1000);
        return;
    case Sonuc::Tur::oturumYok:
        durum = Durum::oturumBekliyor;
        return;
    case Sonuc::Tur::saklanamaz:
        durum = Durum::durdu;
        sebep = sonuc.kod;
        return;
    case Sonuc::Tur::hata:
        return atla(is);
    case Sonuc::Tur::dosyalar:
        dosyaEkle(sonuc.dosyalar);
        if (sonuc.yarim)
            atlananListe = atlananListe.value_or(0) + 1;
        taranan = taranan.value_or(0) + 1;
        break;
    case Sonuc::Tur::liste:
        listeyiAl(sonuc.liste, damga);
        break;
    case Sonuc::Tur::belgeIndirildi:
        ++indirilen;
        evrakBitti();
        break;
    case Sonuc::Tur::belgeMevcut:
        evrakBitti();
        break;
    }
    ardisikSinir = 0;
}

void IndirmePlani::dosyaEkle(const QList<Dosya>& yeniler)
{
    QSet<QString> olanlar;
    for (const Dosya& dosya : std::as_const(dosyalar))
        olanlar.insert(dosya.arsivde().ayirtEdici());
    for (const Dosya& dosya : yeniler) {
        const QString ayirtEdici = dosya.arsivde().ayirtEdici();
        if (!dosya.dosyaNo.isEmpty() && !olanlar.contains(ayirtEdici))
            dosyalar << dosya;
        olanlar.insert(ayirtEdici);
    }
}

void IndirmePlani::listeyiAl(const Liste& liste, qint64 damga)
{
    if (std::exchange(sayilanDosya, siradaki) != siradaki) {
        toplamEvrak += liste.eksik.size() + liste.mevcut + liste.saklanamaz;
        tamamlanan += liste.mevcut + liste.saklanamaz;
        atlanan += liste.saklanamaz;
    }
    kuyruk = liste.eksik;
    listeAlindi = true;
    listeDamgasi = damga;
}

void IndirmePlani::sinirGeldi(const QString& kod, qint64 simdi)
{
    sebep = kod;
    if (++ardisikSinir >= ardisikSinirTavan) {
        durum = Durum::durdu;
        return;
    }
    durum = Durum::sinirBekliyor;
    bekleBitis = simdi + sinirBeklemeMs;
}

void IndirmePlani::evrakBitti()
{
    if (!kuyruk.isEmpty())
        kuyruk.removeFirst();
    ++tamamlanan;
}

void IndirmePlani::dosyaBitti()
{
    ++siradaki;
    listeAlindi = false;
    kuyruk.clear();
}

void IndirmePlani::atla(const Is& is)
{
    switch (is.tur) {
    case Is::Tur::dosyaListesi:
        atlananListe = atlananListe.value_or(0) + 1;
        taranan = taranan.value_or(0) + 1;
        return;
    case Is::Tur::evrakListesi:
        atlananDosya = atlananDosya.value_or(0) + 1;
        return dosyaBitti();
    case Is::Tur::belge:
        ++atlanan;
        return evrakBitti();
    }
}

qint64 IndirmePlani::sonrakiIstek(qint64 simdi, qint64 ek, qsizetype adet) const
{
    // A clock that was set back does not lengthen the wait.
    qint64 enErken = sonIstek == 0 ? simdi : std::min(sonIstek, simdi) + enAzAraMs + ek;
    const qsizetype fazla = istekler.size() + adet - saatlikTavan;
    if (fazla > 0 && sonIstek <= simdi)
        enErken = std::max(enErken, istekler.at(fazla - 1) + pencereMs);
    return std::max(enErken, simdi);
}

void IndirmePlani::istekKaydet(qint64 simdi, qsizetype adet)
{
    sonIstek = simdi;
    istekler.append(QList<qint64>(adet, simdi));
    istekler.removeIf([simdi](qint64 zaman) { return zaman <= simdi - pencereMs || zaman > simdi; });
}

void IndirmePlani::duraklat()
{
    if (bittiMi())
        return;
    durum = Durum::duraklatildi;
    kullaniciDuraklatti = true;
}

void IndirmePlani::devamEt()
{
    if (bittiMi())
        return;
    durum = Durum::calisiyor;
    kullaniciDuraklatti = false;
    ardisikSinir = 0;
    sebep.reset();
}

std::optional<qint64> IndirmePlani::bekleBitisi(qint64 simdi) const
{
    const bool bekliyor = durum == Durum::sinirBekliyor || durum == Durum::tempoBekliyor;
    return bekliyor && simdi < bekleBitis ? std::optional(bekleBitis) : std::nullopt;
}

} // namespace kovenar::hizmet
