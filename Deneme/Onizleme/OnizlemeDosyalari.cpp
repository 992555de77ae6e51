/*
 * Plays the lawyer's and the citizen's portal from a list of sample cases held in memory. Methods
 * that await istek() are counted there, and may be held up or made to fail on request; after it
 * they build their answer from the list. The citizen's portal also keeps a session state that its
 * log-in methods move along.
 */
#include "Deneme/Onizleme/OnizlemeDosyalari.h"

#include "Deneme/Portal/SahtePortalVerileri.h"

namespace kovenar::ornekler {

namespace {

namespace veriler = deneme::SahtePortalVerileri;

QString durumu(const veriler::Dosya& dosya)
{
    return dosya.kapali ? u"Kapalı"_s : u"Açık"_s;
}

QString tarihi(const veriler::Evrak& evrak)
{
    return evrak.tarih.toString(u"dd.MM.yyyy"_s);
}

} // namespace

// Both troubles are taken out before the first wait, so they strike one request only. An error set
// while this request is held belongs to the next one.
Gorev<void> OnizlemePortali::istek()
{
    ++istekSayisi;
    const auto buHata = std::exchange(hata, nullptr);
    if (const auto beklenen = std::exchange(bekletme, std::nullopt))
        co_await beklenen->iptalde([] {});
    // Thrown after the wait, so a request can be held first and then fail.
    if (buHata)
        std::rethrow_exception(buHata);
}

// The id must be that of a case in the list; the result is used without a check.
const veriler::Dosya& OnizlemePortali::bul(const QString& dosyaId) const
{
    return *std::ranges::find(dosyaDeposu, dosyaId.toLongLong(), &veriler::Dosya::id);
}

VatandasBelgesi OnizlemePortali::belge(const QString& dosyaId, const QString& evrakId) const
{
    const veriler::Dosya& dosya = bul(dosyaId);
    const veriler::Belge belge = veriler::belge(
        dosya, *std::ranges::find(dosya.evraklar, evrakId.toLongLong(), &veriler::Evrak::id), true);
    return {belge.ad, belge.tur, belge.veri};
}

Gorev<AvukatDosyaSayfasi> OnizlemeAvukatDosyalari::dosyaAra(YargiTuru, QString birimKodu, bool acik,
                                                            int sayfa, int sayfaBoyutu)
{
    // Collected before the wait, so a change to the list while the request is held does not show
    // in this answer. The kind of court is ignored; the unit's code decides.
    QList<AvukatDosyasi> uyanlar;
    for (const veriler::Dosya& d : std::as_const(dosyaDeposu)) {
        if (d.birim == birimKodu && d.kapali != acik)
            uyanlar.append({.kimlik = d.id,
                            .dosyaNo = d.no,
                            .birimAdi = d.birimAdi,
                            .birimId = d.birimId,
                            .tur = d.tur,
                            .turKod = QString::number(d.turKod),
                            .durum = durumu(d)});
    }
    co_await istek();
    // Pages count from 1: page 2 of size 10 takes entries 10 to 19, and a page past the end is
    // empty. The number returned is that of this page, not of all matches.
    const auto gelen = uyanlar.mid((sayfa - 1) * sayfaBoyutu, sayfaBoyutu);
    co_return AvukatDosyaSayfasi{gelen, gelen.size()};
}

Gorev<AvukatEvrakListesi> OnizlemeAvukatDosyalari::evraklar(AvukatDosyasi dosya)
{
    co_await istek();
    QList<AvukatEvraki> sonuc;
    // Repeats get ids of their own: document 42 becomes 2,000,042 in the third round. Ids below a
    // million cannot collide.
    for (int kat = 0; kat < evrakKati; ++kat) {
        for (const veriler::Evrak& e : bul(dosya.id()).evraklar)
            sonuc.append({QString::number(e.id + kat * 1'000'000), e.no, e.tur, tarihi(e), e.gonderen, {}});
    }
    co_return sonuc;
}

Gorev<AvukatEvrakIcerigi> OnizlemeAvukatDosyalari::evrakIndir(AvukatEvraki evrak, AvukatDosyasi dosya)
{
    co_await istek();
    const VatandasBelgesi inen = belge(dosya.id(), evrak.evrakId);
    co_return AvukatEvrakIcerigi{inen.ad, inen.mime, inen.veri};
}

// Answers with the state from before the change: the first look after baglan() still sees
// CONNECTING, the second CONNECTED. It skips istek(), so looking is neither counted nor made to
// fail.
Gorev<VatandasOturumu> OnizlemeVatandasDosyalari::oturum()
{
    const VatandasOturumu simdiki = durum;
    if (durum.baglaniyor())
        durum.status = u"CONNECTED"_s;
    co_return simdiki;
}

Gorev<VatandasOturumu> OnizlemeVatandasDosyalari::baglan()
{
    // Comes before the change of state, so a failed request leaves the session as it was.
    co_await istek();
    durum.status = u"CONNECTING"_s;
    co_return durum;
}

Gorev<VatandasOturumu> OnizlemeVatandasDosyalari::cikis()
{
    co_await istek();
    co_return durum = {};
}

Gorev<VatandasDosyaListesi> OnizlemeVatandasDosyalari::dosyalar()
{
    co_await istek();
    VatandasDosyaListesi liste{{}, JSONDegeri(1'766'000'000'000)};
    if (!durum.bagli())
        liste.saklanan = arsiv;
    // Every thirteenth case is the citizen's: 0, 13, 26 and so on.
    for (qsizetype i = 0; i < dosyaDeposu.size(); i += 13) {
        const veriler::Dosya& d = dosyaDeposu[i];
        const bool icra = d.turKod == 35;
        // The first field is just the first word of the case's type; the whole type comes last.
        liste.dosyalar.append({d.tur.section(u' ', 0, 0), QString::number(d.id), d.no, d.birimAdi,
                               icra ? u"Alacaklı"_s : u"Davacı"_s, durumu(d), d.tur});
    }
    co_return liste;
}

Gorev<VatandasEvrakListesi> OnizlemeVatandasDosyalari::evraklar(QString dosyaId)
{
    co_await istek();
    QList<VatandasEvraki> sonuc;
    for (const veriler::Evrak& e : bul(dosyaId).evraklar)
        sonuc.append({QString::number(e.id), u"evrak_"_s + e.no, e.tur, tarihi(e)});
    co_return sonuc;
}

// The name passed in is not used; the two ids find the document.
Gorev<VatandasBelgesi> OnizlemeVatandasDosyalari::evrak(QString dosyaId, QString evrakId, QString)
{
    co_await istek();
    co_return belge(dosyaId, evrakId);
}

} // namespace kovenar::ornekler
