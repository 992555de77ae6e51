/*
 * Puts the archive around another UETS port. The inbox and a notification's details are asked for
 * live and fall back on what is stored, while a part is looked up in the archive first and fetched
 * only when there is no copy. The inbox and the details share one stored document, under "liste"
 * and "detaylar", so an update of one has to carry the other along. Opening a notification and
 * fetching a part are also refused once the log-in has changed since the call began.
 */
#include "KovenarHizmetler/Arsivli/ArsivliUetsPortu.h"

#include "KovenarAlan/Tebligat/TebligatKutusu.h"
#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarHizmetler/Arsivli/ArsivliCagri.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarUyap/Uets/UetsUclari.h"

namespace kovenar::hizmet {

namespace {

using Nesne = JSONDegeri::Nesne;

// The live items come first, so the cut falls on the stored ones at the end: 50 live and 980
// others make 1030, and the last 30 are dropped.
constexpr qsizetype enCokTebligat = 1000;

// As UETS gives them.
Nesne canliBicimde(const JSONDegeri& kayit)
{
    namespace Uye = uyap::UetsUclari::Uye;
    return {{u"liste"_s, Nesne{{Uye::ogeler, kayit[u"liste"]},
                               {Uye::toplam, kayit[u"toplam"]},
                               {Uye::okunmamis, kayit[u"okunmamis"]}}},
            {u"toplam"_s, kayit[u"toplam"]},
            {u"okunmamis"_s, kayit[u"okunmamis"]}};
}

// The live items, then the stored ones that they do not replace. Those that should be among them have left
// the inbox.
JSONDegeri listeBirlestir(const JSONDegeri& kayitli, const JSONDegeri& canli, bool enYeniler, qint64 simdi)
{
    // With A and B stored and B and C live, the result is B and C as they came, then A.
    JSONDegeri::Dizi liste = UetsKutusu::ogeler(canli[u"liste"]);
    QSet<QString> gelenler;
    for (const JSONDegeri& oge : std::as_const(liste))
        gelenler.insert(UetsKutusu::ogeOzeti(oge).id);
    const UetsGelenKutusu kutu = UetsKutusu::satirlar(canli);
    for (const JSONDegeri& oge : kayitli[u"liste"].dizi()) {
        const UetsTebligati t = UetsKutusu::ogeOzeti(oge);
        if (gelenler.contains(t.id))
            continue;
        // Absence proves something only for an item that was unread when stored, and only if the
        // answer shows the newest items or the complete box and reaches as far as this item's
        // place. Otherwise it may merely lie on another page, and it stays unmarked.
        const bool gitti = t.durum == TebligatDurumu::okunmadi &&
                           (enYeniler || TebligatKutusu::tamMi(kutu)) &&
                           TebligatKutusu::kapsarMi(kutu, TebligatSatiri{t, {}}.dusme());
        liste.append(gitti ? oge.birlestir({{UetsKutusu::kutudanGitti, true}}) : oge);
    }
    // Merging into the stored record keeps its other members, above all "detaylar"; a record built
    // afresh would lose the stored details with every refresh.
    return kayitli.birlestir({{u"ts"_s, simdi},
                              {u"liste"_s, liste.mid(0, enCokTebligat)},
                              {u"toplam"_s, canli[u"toplam"]},
                              {u"okunmamis"_s, canli[u"okunmamis"]}});
}

} // namespace

ArsivliUetsPortu::ArsivliUetsPortu(UetsPortu& ic, YerelArsivHizmeti& hizmet,
                                   std::function<PortalOturumBilgisi()> oturum)
    : ic_(ic)
    , hizmet_(hizmet)
    , oturum_(std::move(oturum))
    , izleyici_([this] { return ic_.durumAkisi(); }, [this](bool) { girisKimligiBildir(); })
{}

// Runs on changes of the inner port's state, so the lawyer's identity can become known before any
// request needs it. Without a holder there is nothing to tell.
void ArsivliUetsPortu::girisKimligiBildir()
{
    if (const auto kimlik = ArsivKimligi::sahibin(oturum_().sahip, {}, ArsivTuru::avukat))
        kapsam_.baslat(hizmet_.cozucu.avukatKimligiAyarla(*kimlik));
}

Gorev<YerelYanit> ArsivliUetsPortu::isle(UetsIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    if (islem == UetsIslemi::mesajlar && UetsKutusu::gelenKutusundaMi(govde))
        return gelenKutusu(std::move(govde), std::move(baglam));
    return ic_.isle(islem, std::move(govde), std::move(baglam));
}

Gorev<YerelYanit> ArsivliUetsPortu::gelenKutusu(JSONDegeri govde, IstekBaglami baglam)
{
    auto cagri = co_await ArsivliCagri::uetsIcin(hizmet_, oturum_);
    co_await cagri.sor(ic_.isle(UetsIslemi::mesajlar, govde, baglam));
    // A good answer without a readable list counts as a missing session. Otherwise it would be
    // merged as if it were an inbox; this way a stored list may stand in.
    if (cagri.basarili() && !UetsKutusu::listeCoz(cagri.govde()))
        cagri.oturumYokSay();
    if (cagri.basarili()) {
        if (!UetsKutusu::gelenKutusuMu(govde))
            co_return cagri.canliYanit();
        // The merge runs on the archive's thread against what is stored at that moment, so it
        // captures everything by value, the time included.
        co_await cagri.guncelle(ArsivAdi::tebligatlar,
                                [canli = cagri.govde(), enYeniler = UetsKutusu::enYenilerMi(govde),
                                 simdi = cagri.simdi()](const JSONDegeri& kayitli) {
                                    return listeBirlestir(kayitli, canli, enYeniler, simdi);
                                });
    } else if (cagri.arsivYanitlar(baglam)) {
        // An empty stored list does not stand in: the reader gets the failure and not an inbox
        // that seems to have nothing in it.
        if (const JSONDegeri kayit = co_await cagri.oku(ArsivAdi::tebligatlar);
            !kayit[u"liste"].dizi().isEmpty())
            co_return cagri.arsivYaniti(canliBicimde(kayit), kayit);
    }
    co_return cagri.canliYanit();
}

// Opening is legal service, and the next person's notification may have the same identifier.
void ArsivliUetsPortu::oturumSurmeli(qint64 no) const
{
    if (no != oturum_().no)
        throw KovenarHatasi(u"UETS_OTURUM_YOK"_s,
                            u"UETS'e bu arada yeniden giriş yapıldı. Tebligatı listeden yeniden açın."_s,
                            409);
}

Gorev<JSONDegeri> ArsivliUetsPortu::tebligatDetayi(QString id, bool onay)
{
    // Noted before the first wait, because a new log-in may happen while uetsIcin runs; the check
    // follows right before the live call.
    const qint64 oturumNo = oturum_().no;
    const auto cagri = co_await ArsivliCagri::uetsIcin(hizmet_, oturum_);
    std::exception_ptr hata;
    try {
        oturumSurmeli(oturumNo);
        const JSONDegeri detay = co_await ic_.tebligatDetayi(id, onay);
        const Nesne yeni{{id, Nesne{{u"ts"_s, cagri.simdi()}, {u"detay"_s, detay}}}};
        // An answer that tells of a failure is handed on, but must not replace a good stored
        // detail.
        if (!YanitBicimi::hata(detay))
            co_await cagri.guncelle(ArsivAdi::tebligatlar, [yeni](const JSONDegeri& kayitli) {
                // Merged at both levels: with details for 7 and 9 stored, a new one for 9 replaces
                // only that entry, and the list beside them stays.
                return kayitli.birlestir({{u"detaylar"_s, kayitli[u"detaylar"].birlestir(yeni)}});
            });
        co_return detay;
    } catch (const IptalEdildi&) {
        throw;
    } catch (const std::exception&) {
        hata = std::current_exception();
    }
    // Reading waits, and co_await is not allowed inside a catch handler, hence the kept exception.
    // It is thrown on if no detail is stored.
    const JSONDegeri kayit = co_await cagri.oku(ArsivAdi::tebligatlar);
    if (const JSONDegeri* detay = kayit[u"detaylar"][id].uye(u"detay"))
        co_return *detay;
    std::rethrow_exception(hata);
}

Gorev<UetsParcaIcerigi> ArsivliUetsPortu::tebligatParcasi(QString id, UetsParcasi parca)
{
    const QString ad = ArsivAdi::tebligatParcasi(id, parca.id);
    const qint64 oturumNo = oturum_().no;
    const auto cagri = co_await ArsivliCagri::uetsIcin(hizmet_, oturum_);
    // A stored copy is returned without asking UETS, so the check of the log-in guards only the
    // live fetch below.
    if (const auto kopya = co_await cagri.belgeOku(ad))
        co_return UetsParcaIcerigi{kopya->veri,
                                   kopya->meta[u"tur"].metinDegeri().value_or(bilinmeyenIcerikTuru),
                                   kopya->meta[u"ad"].metinDegeri()};
    oturumSurmeli(oturumNo);
    const UetsParcaIcerigi gelen = co_await ic_.tebligatParcasi(id, parca);
    const Nesne meta{{u"ad"_s, JSONDegeri::metinYaDaNull(gelen.dosyaAdi)}, {u"tur"_s, gelen.icerikTuru}};
    // Another is whole, and the part, when it has the length that the notification names.
    if (BelgeBicimi::sonuBelli(gelen.veri) || parca.boyut == gelen.veri.size())
        co_await cagri.belgeYaz(ad, gelen.veri, meta);
    co_return gelen;
}

} // namespace kovenar::hizmet
