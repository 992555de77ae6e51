/*
 * Carries a calendar event through an editable form and back. yeniden and etkinlikten fill the
 * form, baslangicAyarla and gunDegistir keep dependent fields in step, and girdiyeCevir checks
 * everything and gives either the input to store or the first error. While the form is open,
 * dokunuldu marks the changed groups of fields in dokunulan, and tazele renews only the unmarked
 * ones. Clock times are turned into instants in Istanbul's time zone.
 */
#include "KovenarAlan/Takvim/EtkinlikFormu.h"

#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"
#include "KovenarTemel/Metin/SayiOkuma.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <algorithm>
#include <limits>
#include <tuple>

namespace kovenar {

namespace {

using Hata = std::optional<EtkinlikFormHatasi>;
using BitisTuru = EtkinlikFormu::BitisTuru;

bool saatGecerli(const QString& saat)
{
    const int dakika = saatDakikasi(saat);
    // The text must be exactly what dakikaSaati writes for its minute, so another spelling of the
    // same time is refused.
    return dakika >= 0 && dakika < gununDakikasi && dakikaSaati(dakika) == saat;
}

std::optional<QString> doluysa(const QString& metin)
{
    const QString kirpik = metin.trimmed();
    return kirpik.isEmpty() ? std::nullopt : std::optional(kirpik);
}

qint64 araligiSinirla(const EtkinlikFormu& f)
{
    return std::clamp<qint64>(f.aralik, 1, f.enBuyukAralik);
}

qint64 adediSinirla(const EtkinlikFormu& f)
{
    return std::clamp<qint64>(f.adet, 1, f.enBuyukAdet);
}

// Raises the form's limit when a stored value lies above it. With a limit of 100, a stored 500
// makes the limit 500, so the later clamping does not cut the value of an event that is merely
// edited.
int sigdir(qint64 kayitli, int& enBuyuk)
{
    const int deger = int(std::clamp<qint64>(kayitli, 1, std::numeric_limits<int>::max()));
    enBuyuk = std::max(enBuyuk, deger);
    return deger;
}

Hata zamanlariYaz(const EtkinlikFormu& f, EtkinlikGirdisi& girdi)
{
    if (!gunAnahtariGecerli(f.basT) || !gunAnahtariGecerli(f.bitT))
        return EtkinlikFormu::tarihHatasi;
    if (f.tumGun) {
        if (gunFarki(f.basT, f.bitT) < 0)
            return EtkinlikFormHatasi{u"Bitiş tarihi başlangıçtan önce olamaz."_s};
        // An all-day event gets only dates and a timed one only instants; the other pair stays
        // unset.
        girdi.baslangicTarih = f.basT;
        girdi.bitisTarih = f.bitT;
        return std::nullopt;
    }
    if (!saatGecerli(f.basS) || !saatGecerli(f.bitS))
        return EtkinlikFormu::saatHatasi;
    girdi.baslangic = EtkinlikFormu::zaman(f.basT, f.basS);
    girdi.bitis = EtkinlikFormu::zaman(f.bitT, f.bitS);
    // An end equal to the start is allowed.
    if (*girdi.bitis < *girdi.baslangic)
        return EtkinlikFormHatasi{u"Bitiş zamanı başlangıçtan önce olamaz."_s};
    return std::nullopt;
}

Hata tekrarOlustur(const EtkinlikFormu& f, EtkinlikGirdisi& girdi)
{
    if (!f.siklik)
        return std::nullopt;
    TakvimTekrari tekrar{.siklik = *f.siklik, .aralik = araligiSinirla(f)};
    // Weekdays are set for a weekly repeat only, even if the form still holds some from an earlier
    // choice.
    if (f.siklik == TekrarSikligi::hafta)
        tekrar.gunler = f.seciliGunler();
    if (f.bitisTur == BitisTuru::adet)
        tekrar.adet = adediSinirla(f);
    if (f.bitisTur == BitisTuru::tarih) {
        if (!gunAnahtariGecerli(f.tekrarBitis))
            return EtkinlikFormHatasi{u"Tekrarın bitiş tarihini girin."_s};
        // The repeat may end on the day it starts.
        if (gunFarki(f.basT, f.tekrarBitis) < 0)
            return EtkinlikFormHatasi{u"Tekrar bitiş tarihi başlangıçtan önce olamaz."_s};
        tekrar.bitisTarih = f.tekrarBitis;
    }
    girdi.tekrar = std::move(tekrar);
    return std::nullopt;
}

// gruplariGez begins with this bit, so the group of times must stay the first one there.
constexpr quint32 zamanBiti = 1;

// Hands over each group of fields that belong together, with its bit.
template <class I>
void gruplariGez(I islem)
{
    using F = EtkinlikFormu;
    // The bits go out as 1, 2, 4 and so on, in the order of the calls. dokunuldu and tazele both
    // walk this list, so a bit means the same group in each.
    quint32 bit = zamanBiti;
    const auto birlikte = [&](auto... alan) { islem(std::exchange(bit, bit << 1), alan...); };
    // The times stand or fall together: otherwise a refresh could join the user's start with an
    // end from elsewhere.
    birlikte(&F::tumGun, &F::basT, &F::basS, &F::bitT, &F::bitS);
    // The limits travel with their values, so a refreshed interval or count is not clamped to an
    // old limit.
    birlikte(&F::siklik, &F::aralik, &F::gunler, &F::gunlerinGunu, &F::bitisTur, &F::tekrarBitis, &F::adet,
             &F::enBuyukAralik, &F::enBuyukAdet);
    // Each of these is a group of its own, with the bits 4 to 128; the reminders get 256.
    for (const auto alan : {&F::baslik, &F::takvimId, &F::konum, &F::dosya, &F::url, &F::notlar})
        birlikte(alan);
    birlikte(&F::hat);
}

QList<qint64> hatirlatmaDakikalari(const QStringList& satirlar)
{
    QList<qint64> dakikalar;
    for (const QString& satir : satirlar) {
        // Rows that are not whole numbers are left out, and a repeated one counts once, at its
        // first place.
        if (const auto dakika = katiTamsayi(satir); dakika && !dakikalar.contains(*dakika))
            dakikalar.append(*dakika);
    }
    return dakikalar;
}

} // namespace

YeniEtkinlik YeniEtkinlik::surukleyerek(const QString& gun, int bas, int son)
{
    // A click without a drag gives an hour. A drag includes the quarter hour it ends on, in either
    // direction: 600 to 630, or back, gives 10:00–10:45.
    const int bitis = bas == son ? bas + 60 : std::max(bas, son) + 15;
    YeniEtkinlik yeni{.baslangicTarih = gun, .baslangicSaat = dakikaSaati(std::min(bas, son))};
    // An end at or past midnight is cut to 00:00 of the next day: a click at 23:30 would reach
    // minute 1470 but ends at midnight.
    if (bitis >= gununDakikasi)
        yeni.bitisTarih = gunEkle(gun, 1);
    yeni.bitisSaat = dakikaSaati(yeni.bitisTarih ? 0 : bitis);
    return yeni;
}

EtkinlikFormu EtkinlikFormu::yeniden(const YeniEtkinlik& yeni, const QString& varsayilanTakvimId)
{
    const QString saat = yeni.baslangicSaat.value_or(u"10:00"_s);
    // Without a given end the event lasts an hour but stays within its day: a start at 23:30 ends
    // at 23:59.
    return {
        .takvimId = yeni.takvimId.value_or(varsayilanTakvimId),
        .tumGun = yeni.tumGun,
        .basT = yeni.baslangicTarih,
        .basS = saat,
        .bitT = yeni.bitisTarih.value_or(yeni.baslangicTarih),
        .bitS = yeni.bitisSaat.value_or(dakikaSaati(std::min(saatDakikasi(saat) + 60, gununDakikasi - 1))),
    };
}

EtkinlikFormu EtkinlikFormu::etkinlikten(const TakvimEtkinligi& e, const std::optional<QString>& gun)
{
    const auto o = TakvimOrnegi::etkinlikten(e);
    // `gun` is the day the form is to start on, in place of the event's first day. The end moves
    // by as many days: an event from the 3rd to the 5th, opened for the 10th, ends on the 12th.
    const QString ilk = ilkGunAnahtari(o), basT = gun.value_or(ilk);
    const QString son = o.tumGun ? sonGunAnahtari(o) : yerelGunAnahtari(o.bitis);
    // The hours that it gets when it stops being all-day: its own would end it as its last day begins.
    const EtkinlikFormu yeni = yeniden({}, {});
    EtkinlikFormu f{
        .baslik = e.baslik,
        .takvimId = e.takvimId,
        .tumGun = e.tumGun,
        .basT = basT,
        .basS = o.tumGun ? yeni.basS : yerelSaat(o.baslangic),
        .bitT = gunEkle(son, gunFarki(ilk, basT)),
        .bitS = o.tumGun ? yeni.bitS : yerelSaat(o.bitis),
        .konum = e.konum.value_or(QString()),
        .dosya = e.dosya.value_or(QString()),
        .url = e.url.value_or(QString()),
        .notlar = e.notlar.value_or(QString()),
    };
    if (const auto& tekrar = e.tekrar) {
        f.siklik = tekrar->siklik;
        f.aralik = sigdir(tekrar->aralik, f.enBuyukAralik);
        f.gunler = tekrar->gunler.value_or(QList<qint64>());
        // Remembers which weekday the start had for this selection, so that seciliGunler can
        // replace it when the start moves.
        f.gunlerinGunu = haftaGunu(basT);
        f.tekrarBitis = tekrar->bitisTarih.value_or(QString());
        // The count wins if a stored repeat has both a count and an end date.
        f.bitisTur = tekrar->adet ? BitisTuru::adet : tekrar->bitisTarih ? BitisTuru::tarih : BitisTuru::hic;
        f.adet = sigdir(tekrar->adet.value_or(f.adet), f.enBuyukAdet);
    }
    // The form's own default rows stay only when the event has no reminders.
    if (!e.hatirlatmalar.isEmpty())
        f.hat.clear();
    for (const qint64 dakika : e.hatirlatmalar)
        f.hat.append(QString::number(dakika));
    return f;
}

qint64 EtkinlikFormu::zaman(QStringView gun, QStringView saat)
{
    // Needs a valid day and hour; zamanlariYaz checks both before it calls this.
    const QTime vakit = QTime(0, 0).addSecs(60 * saatDakikasi(saat));
    return QDateTime(gunTarihi(gun), vakit, istanbulDilimi()).toMSecsSinceEpoch();
}

void EtkinlikFormu::dokunuldu(const EtkinlikFormu& onceki)
{
    // Marks only add up: typing the old value again does not clear one.
    gruplariGez([&](quint32 bit, auto... alan) {
        if (((this->*alan != onceki.*alan) || ...))
            dokunulan |= bit;
    });
}

void EtkinlikFormu::tazele(const EtkinlikFormu& simdiki)
{
    gruplariGez([&](quint32 bit, auto... alan) {
        if (!(dokunulan & bit))
            ((this->*alan = simdiki.*alan), ...);
    });
}

bool EtkinlikFormu::zamanaDokunuldu() const
{
    return dokunulan & zamanBiti;
}

bool EtkinlikFormu::zamaniAyni(const EtkinlikFormu& diger) const
{
    // Compares the text that is shown, so the hours of two all-day events make no difference.
    return zamanMetni() == diger.zamanMetni();
}

void EtkinlikFormu::zamaniAl(const EtkinlikFormu& simdiki)
{
    std::tie(tumGun, basT, basS, bitT, bitS) =
        std::tie(simdiki.tumGun, simdiki.basT, simdiki.basS, simdiki.bitT, simdiki.bitS);
    // With the mark gone, tazele renews the times again. The fields above must stay the same five
    // as in the first group of gruplariGez.
    dokunulan &= ~zamanBiti;
}

QString EtkinlikFormu::zamanMetni() const
{
    QString metin = gunBasligi(basT);
    if (bitT != basT)
        metin += u" – "_s + gunBasligi(bitT);
    return tumGun ? metin : metin + u' ' + basS + u'–' + bitS;
}

void EtkinlikFormu::baslangicAyarla(QString tarih, QString saat)
{
    if (gunAnahtariGecerli(tarih) && gunAnahtariGecerli(basT) && gunAnahtariGecerli(bitT)) {
        const qint64 gun = gunFarki(basT, bitT);
        if (!tumGun && saatGecerli(saat) && saatGecerli(basS) && saatGecerli(bitS)) {
            // Keeps the length when the start moves. 10:00–11:30 lasts 90 minutes; with a start at
            // 23:00 the end is minute 1470, so it falls on the next day at 00:30.
            const qint64 sure = gun * gununDakikasi + saatDakikasi(bitS) - saatDakikasi(basS);
            // An end before the start counts as length zero and lands on the new start.
            const qint64 son = saatDakikasi(saat) + std::max<qint64>(sure, 0);
            bitT = gunEkle(tarih, son / gununDakikasi);
            bitS = dakikaSaati(son % gununDakikasi);
        } else {
            // For all-day events, or when an hour cannot be read, only the days move and the end's
            // hour stays.
            bitT = gunEkle(tarih, std::max<qint64>(gun, 0));
        }
    }
    // Stored last, since the length above is measured from the old start. This happens even for a
    // date that is not valid, and then the end stays where it was.
    basT = std::move(tarih);
    basS = std::move(saat);
}

QList<qint64> EtkinlikFormu::seciliGunler() const
{
    QList<qint64> secili = gunler;
    if (gunAnahtariGecerli(basT)) {
        const qint64 gun = haftaGunu(basT);
        // The start's weekday follows the start. With Monday and Wednesday chosen for a Monday
        // start, a move to Thursday gives Wednesday and Thursday. If the old start's weekday was
        // not in the selection, the user's choice stays as it is; an empty one becomes the start's
        // weekday.
        if ((secili.isEmpty() || secili.removeAll(gunlerinGunu)) && !secili.contains(gun))
            secili.append(gun);
    }
    std::sort(secili.begin(), secili.end());
    return secili;
}

void EtkinlikFormu::gunDegistir(qint64 gun)
{
    // Works on the resolved days, not the stored ones, and then ties them to the present start.
    // Otherwise the next call of seciliGunler would swap a weekday that has been swapped already.
    const QList<qint64> secili = seciliGunler();
    gunler = secili;
    gunlerinGunu = gunAnahtariGecerli(basT) ? haftaGunu(basT) : 0;
    if (gunler.removeAll(gun) == 0)
        gunler.append(gun);
    // The last weekday cannot be taken away: a weekly repeat needs at least one.
    if (gunler.isEmpty())
        gunler = secili;
}

QString EtkinlikFormu::tekrarOzeti() const
{
    if (!siklik)
        return {};
    // Indexed by the frequency's value, as is the list in tekrarBirimi, so both must keep the
    // enum's order.
    static const QStringList herBiri{u"Her gün"_s, u"Her hafta"_s, u"Her ay"_s, u"Her yıl"_s};
    QString ozet = aralik < 2 ? herBiri[int(*siklik)]
                              : u"Her %1 %2 bir"_s.arg(araligiSinirla(*this)).arg(tekrarBirimi(*siklik));
    // Every month has at least 28 days, so only a start on the 29th or later can skip months.
    if (siklik == TekrarSikligi::ay && gunAnahtariGecerli(basT) && gunTarihi(basT).day() >= 29)
        ozet += u" (%1. günü olmayan aylar atlanır)"_s.arg(gunTarihi(basT).day());
    if (siklik == TekrarSikligi::hafta) {
        QStringList gunAdi;
        for (const qint64 gun : seciliGunler()) {
            // Stored days may lie outside 1 to 7; this keeps them from indexing past the list of
            // names.
            if (gun >= Qt::Monday && gun <= Qt::Sunday)
                gunAdi.append(haftaGunuKisaAdlari()[gun - 1]);
        }
        ozet += u": "_s + gunAdi.join(u", "_s);
    }
    if (bitisTur == BitisTuru::tarih && gunAnahtariGecerli(tekrarBitis))
        ozet += u" · %1 tarihine kadar"_s.arg(gunBasligi(tekrarBitis));
    // Uses the same clamped count as girdiyeCevir, so the summary matches what is stored.
    if (bitisTur == BitisTuru::adet)
        ozet += u" · %1 kez"_s.arg(adediSinirla(*this));
    return ozet;
}

std::variant<EtkinlikGirdisi, EtkinlikFormHatasi> EtkinlikFormu::girdiyeCevir() const
{
    EtkinlikGirdisi girdi{
        .takvimId = takvimId,
        .baslik = baslik.trimmed(),
        .tumGun = tumGun,
        .hatirlatmalar = hatirlatmaDakikalari(hat),
        .konum = doluysa(konum),
        .dosya = doluysa(dosya),
        .url = doluysa(url),
        .notlar = doluysa(notlar),
    };
    if (girdi.baslik.isEmpty())
        return EtkinlikFormHatasi{u"Başlık boş olamaz."_s};
    if (const Hata hata = zamanlariYaz(*this, girdi))
        return *hata;
    if (const Hata hata = tekrarOlustur(*this, girdi))
        return *hata;
    // The address is already trimmed here, and a blank one is unset, so leaving the field empty is
    // no error.
    if (girdi.url && !girdi.url->startsWith(u"http://", Qt::CaseInsensitive) &&
        !girdi.url->startsWith(u"https://", Qt::CaseInsensitive))
        return EtkinlikFormHatasi{u"Bağlantı http:// ya da https:// ile başlamalı."_s};
    return girdi;
}

QString tekrarBirimi(TekrarSikligi siklik)
{
    static const QStringList birimler{u"günde"_s, u"haftada"_s, u"ayda"_s, u"yılda"_s};
    return birimler[int(siklik)];
}

const QList<HatirlatmaSecenegi>& hatirlatmaSecenekleri()
{
    static const auto secenekler = [] {
        // The entry for no reminder has an empty value, because "0" already means at the time of
        // the event.
        QList<HatirlatmaSecenegi> liste{{QString(), u"Yok"_s}};
        for (const int dakika : {0, 5, 15, 30, 60, 120, 1440, 2880, 10080})
            liste.append({QString::number(dakika), hatirlatmaEtiketi(dakika)});
        return liste;
    }();
    return secenekler;
}

QString hatirlatmaEtiketi(qint64 dakika)
{
    if (dakika == 0)
        return u"Etkinlik anında"_s;
    // Must come before the test for whole days: 10080 minutes would otherwise read as 7 days. Zero
    // is taken out first for the same reason, as it divides evenly too.
    if (dakika == 7 * gununDakikasi)
        return u"1 hafta önce"_s;
    if (dakika % gununDakikasi == 0)
        return u"%1 gün önce"_s.arg(dakika / gununDakikasi);
    // Only full hours are shown as hours: 120 gives 2 hours, while 90 stays 90 minutes.
    return dakika % 60 == 0 ? u"%1 saat önce"_s.arg(dakika / 60) : u"%1 dakika önce"_s.arg(dakika);
}

} // namespace kovenar
