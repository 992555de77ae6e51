/*
 * Plays the portal's inbox and the server's stored notices side by side, with a sync status and a
 * session. The constructor fills both lists relative to the clock's present time. Requests go
 * through `cagri`, which logs the name, waits and raises an error if one is set for that name;
 * only then is the state read or changed, except that `listele` takes its copy beforehand.
 */
#include "Deneme/Onizleme/OnizlemeTebligatlari.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::ornekler {

namespace {

// One error for both an unknown id and an opening that wasn't confirmed.
KovenarHatasi bulunamadi()
{
    return {u"YOK"_s, u"Kayıt bulunamadı."_s, 404};
}

} // namespace

OnizlemeTebligatlari::OnizlemeTebligatlari(SaatPortu& saat)
    : saat_(saat)
{
    using enum TebligatDurumu;
    using Tur = UetsTebligati::Tur;
    constexpr qint64 dakika = 60'000, gun = 1440 * dakika;
    // Read once, so the ages of all samples count from the same moment.
    const qint64 simdi = saat.simdiMs();
    // With `konu`, the server has a copy of it too.
    const auto ekle = [&](int sira, const QString& merci, const QString& no, Tur tur, int yas,
                          TebligatDurumu durum, const QString& konu = {}) {
        // Number 1 becomes the barcode RR000000001TR. The inbox uses the id u1, the server's copy
        // plain 1.
        const QString id = QString::number(sira), barkod = u"RR00000000%1TR"_s.arg(id);
        const qint64 gelis = simdi - yas * gun;
        // A read notice was opened one day after it came: the one aged 12 days was read 11 days
        // ago.
        const auto okunma = durum == okundu ? std::optional(gelis + gun) : std::nullopt;
        kutu.append({u'u' + id, u"%1 [%2]"_s.arg(merci, no), merci, merci, no, tur, barkod,
                     istanbulTarihSaati(gelis),
                     okunma ? std::optional(istanbulTarihSaati(*okunma)) : std::nullopt, durum});
        // The server's copy holds times as numbers where the inbox has text, and adds a date five
        // days after arrival. For the notice aged 6 days that date was yesterday; for the one aged
        // 1 day it is four days ahead.
        if (!konu.isEmpty())
            kayitlilar.append({id,
                               u"%1 %2 Esas — %3"_s.arg(merci, no, konu),
                               merci,
                               merci,
                               no,
                               hamDeger(tur),
                               barkod,
                               gelis,
                               gelis + 5 * gun,
                               okunma,
                               durum,
                               {}});
    };
    // Listed from the newest to the oldest, so the numbers are out of order. Of the five, three
    // have a subject and so a copy on the server.
    ekle(1, u"Ankara 3. Asliye Hukuk Mahkemesi"_s, u"2026/418"_s, Tur::dava, 1, okunmadi,
         u"duruşma gün ve saati"_s);
    ekle(4, u"Örnekkent 5. Noterliği"_s, u"2026/3150"_s, Tur::noter, 2, bilinmiyor);
    ekle(5, u"Bursa 2. Aile Mahkemesi"_s, u"2025/903"_s, Tur::dava, 3, okundu);
    ekle(2, u"İstanbul 9. İcra Dairesi"_s, u"2025/7781"_s, Tur::icra, 6, sayildi, u"ödeme emri"_s);
    ekle(3, u"İzmir 4. İş Mahkemesi"_s, u"2026/77"_s, Tur::dava, 12, okundu, u"bilirkişi raporu"_s);
    esitleme = {true,
                true,
                u"0.2.0"_s,
                {simdi - 30 * dakika, simdi - 30 * dakika, u"tamam"_s, 12},
                {simdi - 60 * dakika, simdi - 10 * dakika, u"uets_bagli_degil"_s, 7}};
}

Gorev<void> OnizlemeTebligatlari::cagri(QString ad)
{
    // Logged before the wait, so calls that fail or are still running are in the list too.
    cagrilar << ad;
    // A name without an entry gives a delay of zero.
    co_await saat_.bekle(gecikmeler.value(ad));
    // Looked up after the wait; the entry stays and fails later calls of that name as well.
    if (const auto hata = hatalar.constFind(ad); hata != hatalar.cend())
        throw KovenarHatasi(*hata);
}

UetsTebligati& OnizlemeTebligatlari::bul(const QString& id)
{
    const auto bulunan = std::ranges::find(kutu, id, &UetsTebligati::id);
    if (bulunan == kutu.end())
        throw bulunamadi();
    // The reference points into `kutu` and is lost when the list changes, so don't keep it across
    // a wait.
    return *bulunan;
}

Gorev<QList<Tebligat>> OnizlemeTebligatlari::kayitli()
{
    co_await cagri(u"kayitli"_s);
    co_return kayitlilar;
}

Gorev<EsitlemeDurumu> OnizlemeTebligatlari::esitlemeDurumu()
{
    co_await cagri(u"esitleme"_s);
    co_return esitleme;
}

Gorev<void> OnizlemeTebligatlari::esitlemeAyari(bool acik)
{
    co_await cagri(u"ayar"_s);
    esitleme.acik = acik;
}

Gorev<EsitlemeSonucu> OnizlemeTebligatlari::esitle()
{
    co_await cagri(u"esitle"_s);
    // Only the hearing part moves forward; the result below reports the notices as not connected.
    esitleme.durusma.sonBasari = esitleme.durusma.sonDeneme = saat_.simdiMs();
    co_return EsitlemeSonucu{u"tamam"_s, u"uets_bagli_degil"_s};
}

Gorev<UetsOturumu> OnizlemeTebligatlari::durum()
{
    co_await cagri(u"durum"_s);
    co_return oturum;
}

Gorev<UetsOturumu> OnizlemeTebligatlari::oturumDegistir(QString ad, UetsOturumu yeni)
{
    co_await cagri(ad);
    // Only the state is kept. The caller gets the full session once, and a later `durum` returns
    // it without the other details.
    oturum = {yeni.durum};
    co_return yeni;
}

Gorev<UetsGelenKutusu> OnizlemeTebligatlari::listele()
{
    // Taken before the wait: a notice opened meanwhile still counts as unread in this answer. At
    // the start the unread count is 1.
    const UetsGelenKutusu istendiginde{
        kutu, kutu.size(), std::ranges::count(kutu, TebligatDurumu::okunmadi, &UetsTebligati::durum)};
    co_await cagri(u"listele"_s);
    co_return istendiginde;
}

Gorev<UetsTebligatDetayi> OnizlemeTebligatlari::ac(QString id, bool onay)
{
    // Opening marks the notice as read, so it needs consent. Without it the call ends before it is
    // logged.
    if (!onay)
        throw bulunamadi();
    co_await cagri(u"ac "_s + id);
    // Looked up after the wait, so that no reference is held while other calls may change the
    // list.
    UetsTebligati& tebligat = bul(id);
    tebligat.durum = TebligatDurumu::okundu;
    // Opening again keeps the first reading time. The server's copy in `kayitlilar` isn't changed.
    tebligat.okunma = tebligat.okunma.value_or(istanbulTarihSaati(saat_.simdiMs()));
    co_return UetsTebligatDetayi{tebligat,
                                 {{u"p1"_s, u"Ödeme emri.pdf"_s, 48'213, u"application/pdf"_s},
                                  {u"p2"_s, u"Ek belge.udf"_s, {}, u"application/octet-stream"_s}}};
}

Gorev<QList<UetsDelilOlayi>> OnizlemeTebligatlari::deliller(QString id)
{
    // The id only serves the name in the log, such as "deliller u2"; the events are the same for
    // every notice.
    co_await cagri(u"deliller "_s + id);
    co_return QList<UetsDelilOlayi>{{0, u"Gönderi sisteme kabul edildi"_s, u"01.12.2026 09:00"_s},
                                    {1, u"Elektronik tebligat adresine ulaştı"_s, u"01.12.2026 09:01"_s}};
}

Gorev<UetsParcaIcerigi> OnizlemeTebligatlari::indir(QString id)
{
    co_await cagri(u"indir "_s + id);
    // The id is that of the notice, not of a part; an unknown one ends in the 404 of `bul`.
    co_return UetsParcaIcerigi{deneme::SahtePortalVerileri::ornekPdf({bul(id).gonderen}, bul(id).konu),
                               u"application/pdf"_s, u"ornek.pdf"_s};
}

} // namespace kovenar::ornekler
