/*
 * Passes each lawyer request to the inner port and uses the archive around it. An ArsivliCagri is
 * opened before the portal is asked, so that afterwards it can tell whether the session is still
 * the same. A good answer then feeds the shared map harita_ and the stored lists; a failed one may
 * be replaced by what is stored. The map also links the methods: the case list registers ids that
 * the document list needs, and the document list supplies the ids under which documents are
 * fetched. Documents differ in that a stored copy of the right format answers before the portal is
 * asked.
 */
#include "KovenarHizmetler/Arsivli/ArsivliUyapPortu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "KovenarHizmetler/Arsivli/ArsivBulucu.h"
#include "KovenarHizmetler/Arsivli/ArsivliCagri.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/HataYaniti.h"

namespace kovenar::hizmet {

namespace {

using Nesne = JSONDegeri::Nesne;
constexpr auto avukat = ArsivTuru::avukat;

// Unreadable values become an empty text, so callers test for emptiness instead of handling an
// optional.
QString metin(const JSONDegeri& deger)
{
    return deger.esnekMetin().value_or(QString());
}

// One page of a case list, as the portal reads the request: numbers may come as texts.
struct ListeSayfasi
{
    QString yargiTuru;
    bool acik = true;
    QString birim;
    qint64 boy = 0;
    qint64 no = 1;

    // None for a request whose answer fits no list of the archive.
    static std::optional<ListeSayfasi> coz(const JSONDegeri& govde)
    {
        // One unreadable number spoils the whole request, because the page could then be filed
        // under a wrong key. A missing member gives the default, and so does zero or a negative
        // number: pageNumber "3" gives 3, "0" gives 1, and "abc" makes coz return none.
        bool okundu = true;
        const auto sayi = [&](QStringView ad, qint64 yoksa) {
            bool tamam = true;
            const qint64 deger = govde[ad].nullMu() ? 0 : metin(govde[ad]).trimmed().toLongLong(&tamam);
            okundu = okundu && tamam;
            return deger > 0 ? deger : yoksa;
        };
        // A missing or zero dosyaDurumKod means open cases, and a positive one means closed cases.
        // The missing yargiTuru falls back to "1".
        const ListeSayfasi sayfa{govde[u"yargiTuru"].esnekMetin().value_or(u"1"_s),
                                 sayi(u"dosyaDurumKod", 0) == 0, metin(govde[u"birim"]),
                                 sayi(u"pageSize", AvukatDosyaKurallari::sayfaBoyutu),
                                 sayi(u"pageNumber", 1)};
        return okundu ? std::optional(sayfa) : std::nullopt;
    }
    QString anahtar() const { return ArsivKurallari::listeAnahtari(yargiTuru, acik, birim, no); }
};

// The key does not tell the page's size: a page of another size is kept only when it is the whole list.
JSONDegeri sayfayiEkle(const JSONDegeri& listeler, ListeSayfasi sayfa, const JSONDegeri& kayit)
{
    Nesne yeni = listeler.nesne();
    // None of forty cases is no list.
    const auto gelen = AvukatDosyaAyristirici::sayfa(kayit[u"satirlar"]);
    if (sayfa.no == 1 && gelen.satirSayisi == 0 && gelen.toplam > 0)
        return yeni;
    // The page goes in before the test for the last page, because that test reads the lists with
    // this page among them.
    yeni.ayarla(sayfa.anahtar(), kayit);
    const bool sonSayfa = ArsivKurallari::sonSayfaMi(yeni, sayfa.anahtar(), sayfa.boy);
    // Dropping the changed copy and returning the lists as they came leaves the archive untouched
    // by such a page.
    if (sayfa.boy != AvukatDosyaKurallari::sayfaBoyutu && !(sayfa.no == 1 && sonSayfa))
        return listeler.nesne();
    // Of the days when the list was longer.
    while (sonSayfa && sayfa.no < AvukatDosyaKurallari::azamiButunSayfa) {
        // If page 2 turns out to be the last, pages 3, 4 and so on up to azamiButunSayfa are
        // removed. Otherwise cases that have left the list would still be read from those old
        // pages.
        ++sayfa.no;
        yeni.sil(sayfa.anahtar());
    }
    return yeni;
}

// Reads the case from the caller's own words. Unit id and case number are both required, while the
// unit's name may stay empty.
std::optional<ArsivHaritasi::Dosya> govdedekiDosya(const JSONDegeri& govde)
{
    const ArsivHaritasi::Dosya dosya{
        metin(govde[u"birimId"]),
        ilkOkunan(govde, {u"birimAdi", u"birim"}, &JSONDegeri::esnekMetin).value_or(QString()),
        metin(govde[u"dosyaNo"])};
    return dosya.birimId.isEmpty() || dosya.dosyaNo.isEmpty() ? std::nullopt : std::optional(dosya);
}

BelgeliYanit kopyadanYanit(const ArsivliCagri& cagri, const ArsivBelgesi& kopya)
{
    const Nesne uyeler{{u"contentType"_s, uyeYaDa(kopya.meta, u"tur", bilinmeyenIcerikTuru)},
                       {u"size"_s, kopya.veri.size()}};
    return {cagri.arsivYaniti(uyeler, kopya.meta), kopya.veri};
}

// Right after a start the client misses its recipe before it misses the session, and says so in three ways.
void tarifsizligiOturumsuzlukSay(ArsivliCagri& cagri)
{
    // Looks at the answer, so it must run after sor and before the outcome is tested. An answer
    // with ok false and any other code keeps its own meaning, as does every answer of a call that
    // began connected.
    const QString kod = metinYaDaBos(cagri.govde()[u"code"]);
    if (!cagri.bagliydi() && cagri.govde()[u"ok"] == JSONDegeri(false) &&
        (kod.isEmpty() || kod == "UC_YOK"_L1 || kod == "UC_TARIFI_YOK"_L1))
        cagri.oturumYokSay();
}

} // namespace

// The watcher forwards the inner port's events and reports each change of connection to the
// resolver under the lawyer's kind. Its callbacks capture this, so the object must stay where it
// was built.
ArsivliUyapPortu::ArsivliUyapPortu(UyapIstemciPortu& ic, YerelArsivHizmeti& hizmet)
    : ic_(ic)
    , hizmet_(hizmet)
    , harita_(hizmet.harita)
    , izleyici_([this] { return ic_.durumAkisi(); },
                [this](bool bagli) { hizmet_.cozucu.bagliIsaretle(avukat, bagli); })
{}

Gorev<YerelYanit> ArsivliUyapPortu::isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    switch (islem) {
    case UyapIslemi::dosyaAra:
        return dosyaAra(std::move(govde), std::move(baglam));
    case UyapIslemi::dosyaEvraklar:
        return evraklar(std::move(govde), std::move(baglam));
    case UyapIslemi::belge:
        return metinle(belgeIste(std::move(govde), std::move(baglam)));
    case UyapIslemi::onbellekDurum:
        return onbellekDurumu(std::move(govde), std::move(baglam));
    case UyapIslemi::dosyaDurusmalar:
    case UyapIslemi::fetch:
        return listele(islem, std::move(govde), std::move(baglam));
    default:
        return ic_.isle(islem, std::move(govde), std::move(baglam));
    }
}

// Only learns from the answer: the cases are registered as live, but nothing is written to the
// archive and a failure is passed on as it is.
Gorev<YerelYanit> ArsivliUyapPortu::listele(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    // Opened before the request, since ayniOturum compares with the session at this point. Ids
    // from an answer that arrives after a change of session must not enter the map.
    const auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, avukat);
    const YerelYanit yanit = co_await ic_.isle(islem, std::move(govde), std::move(baglam));
    const QStringView liste = islem == UyapIslemi::fetch ? u"json" : u"data";
    if (yanit.govde && cagri.ayniOturum())
        harita_.dosyalariKaydet(AvukatDosyaAyristirici::dosyalar((*yanit.govde)[liste]), true);
    co_return yanit;
}

Gorev<YerelYanit> ArsivliUyapPortu::dosyaAra(JSONDegeri govde, IstekBaglami baglam)
{
    // A request that can't be read still goes to the portal, but its answer is neither stored nor
    // replaced from the archive.
    const auto sayfa = ListeSayfasi::coz(govde);
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, avukat);
    co_await cagri.sor(ic_.isle(UyapIslemi::dosyaAra, govde, baglam));
    tarifsizligiOturumsuzlukSay(cagri);
    if (cagri.basarili() && cagri.ayniOturum()) {
        const JSONDegeri& satirlar = cagri.govde()[u"data"];
        harita_.dosyalariKaydet(AvukatDosyaAyristirici::dosyalar(satirlar), !cagri.baskaArsivden());
        // A list that succeeds ends the refusal remembered below, so evraklar stops reporting it.
        harita_.listeEngeli.reset();
        const JSONDegeri kayit = Nesne{{u"ts"_s, cagri.simdi()}, {u"satirlar"_s, satirlar}};
        if (sayfa && AvukatDosyaAyristirici::dosyaListesiMi(satirlar))
            co_await cagri.guncelle(ArsivAdi::dosyalar, [sayfa, kayit](const JSONDegeri& listeler) {
                return sayfayiEkle(listeler, *sayfa, kayit);
            });
    } else if (sayfa && cagri.arsivYanitlar(baglam)) {
        const JSONDegeri listeler = co_await cagri.oku(ArsivAdi::dosyalar);
        if (const JSONDegeri* kayit = listeler.uye(sayfa->anahtar())) {
            // Registered as not live: these ids come from an earlier answer, and evraklar and
            // belgeIste treat such ids differently.
            harita_.dosyalariKaydet(AvukatDosyaAyristirici::dosyalar((*kayit)[u"satirlar"]), false);
            // The client gets stored rows here, whose ids the portal may reject as belonging to
            // another session. Keeping the real reason lets evraklar report that instead.
            if (cagri.sonuc().tur == ArsivKurallari::Sonuc::Tur::sinir)
                harita_.listeEngeli = cagri.sonuc();
            co_return cagri.arsivYaniti({{u"data"_s, (*kayit)[u"satirlar"]}}, *kayit);
        }
    }
    co_return cagri.canliYanit();
}

// Resolves the case first, then asks the portal, then either stores the answer or looks for a
// stored list. Only the first page takes part: with sayfa 2, dosya stays empty and the portal's
// answer is returned without touching the archive.
Gorev<YerelYanit> ArsivliUyapPortu::evraklar(JSONDegeri govde, IstekBaglami baglam)
{
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, avukat);
    const QString dosyaId = metin(govde[u"dosyaId"]);
    ArsivBulucu bulucu(cagri, avukat, harita_);
    std::optional<ArsivHaritasi::Dosya> dosya;
    if (govde[u"sayfa"].tamsayiDegeri().value_or(1) == 1) {
        // A caller's word finds a stored list; under which case an answer is kept only the portal's tells.
        dosya = harita_.canliMi(dosyaId) ? std::nullopt : govdedekiDosya(govde);
        if (!dosya)
            dosya = co_await bulucu.dosyaBul(dosyaId);
    }
    co_await cagri.sor(ic_.isle(UyapIslemi::dosyaEvraklar, govde, baglam));
    // Two cases that can't be told apart would share one stored list, so such a case is neither
    // stored nor answered from the archive.
    if (!dosya || harita_.esiVar(*dosya))
        co_return cagri.isaretliYanit();
    // The id failed only because the case list came from the archive after a refusal, so that
    // earlier outcome takes the place of the changed session.
    if (cagri.sonuc().tur == ArsivKurallari::Sonuc::Tur::oturumDegisti && harita_.listeEngeli)
        cagri.say(*harita_.listeEngeli);
    tarifsizligiOturumsuzlukSay(cagri);

    if (cagri.basarili() && cagri.ayniOturum()) {
        // The id must be live and must still name the case found before the request. Otherwise one
        // case's documents could be filed under another.
        if (harita_.canliMi(dosyaId) && harita_.dosya(dosyaId) == dosya &&
            AvukatDosyaAyristirici::evrakListesiMi(cagri.govde()[u"data"]))
            co_await bulucu.evraklariSakla(dosyaId, *dosya, cagri.govde()[u"data"]);
    } else if (cagri.arsivYanitlar(baglam)) {
        if (const JSONDegeri kayit = co_await bulucu.saklananEvraklar(dosyaId, *dosya); !kayit.nullMu())
            co_return cagri.arsivYaniti({{u"data"_s, kayit[u"satirlar"]}}, kayit);
    }
    co_return cagri.canliYanit();
}

// Fetches a document by an id that is valid in this session. If the given evrakId is not live, the
// case's documents are listed first and the same document is looked up in the map under its new
// id.
Gorev<YerelYanit> ArsivliUyapPortu::canliBelge(ArsivHaritasi::Belge belge, JSONDegeri govde,
                                               IstekBaglami baglam)
{
    const QString dosyaId = metin(govde[u"dosyaId"]);
    if (!harita_.canliMi(dosyaId, metin(govde[u"evrakId"]))) {
        IstekBaglami liste = baglam;
        liste.yol = hamDeger(UyapIslemi::dosyaEvraklar);
        // A stored list would be of no use here, as its ids are the ones being replaced.
        liste.sorgu.insert(ArsivKurallari::yalnizCanli, u"1"_s);
        const YerelYanit yanit = co_await evraklar(govde, liste);
        // Without a fresh list there is no id to ask with, so the failed listing becomes the
        // answer to the document request.
        if (ArsivKurallari::sonuc(yanit.durum, yanit.govde).tur != ArsivKurallari::Sonuc::Tur::basarili)
            co_return yanit;
        const auto evrakId = harita_.canliId(dosyaId, belge);
        // The listing succeeded but no longer leads to this document, and the caller is told that
        // the session changed.
        if (!evrakId) {
            const auto ret = uyap::hataYaniti(uyap::UyapHatalari::oturumDegisti());
            co_return YerelYanit{ret.durum, ret.govde};
        }
        govde.ayarla(u"evrakId"_s, *evrakId);
    }
    co_return co_await ic_.isle(UyapIslemi::belge, govde, baglam);
}

// Tries the stored copy, then the portal, then the stored copy again in whatever format it has. A
// copy kept as "pdf" answers a "pdf" request at once; for another format it is held back and used
// only if the portal fails and the archive may answer.
Gorev<BelgeliYanit> ArsivliUyapPortu::belgeIste(JSONDegeri govde, IstekBaglami baglam)
{
    const QString format = metinYaDaBos(govde[u"format"]);
    auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, avukat);
    const QString dosyaId = metin(govde[u"dosyaId"]);
    ArsivBulucu bulucu(cagri, avukat, harita_);
    const auto belge = co_await bulucu.belgeBul(dosyaId, metin(govde[u"evrakId"]));
    const QString ad = belge ? ArsivAdi::belge(avukat, belge->anahtar) : QString();
    std::optional<ArsivBelgesi> kopya;
    if (belge)
        kopya = co_await cagri.belgeOku(ad, belge->kunye);
    if (kopya && metinYaDaBos(kopya->meta[u"format"]) == format)
        co_return kopyadanYanit(cagri, *kopya);

    // The detour through the document list makes sense only for a known document of a live case
    // while connected. In other cases the request goes on unchanged, and its answer is not stored.
    const bool listeden = belge && cagri.bagliydi() && harita_.canliMi(dosyaId);
    co_await cagri.sor(listeden ? canliBelge(*belge, govde, baglam)
                                : ic_.isle(UyapIslemi::belge, govde, baglam));
    if (kopya && cagri.arsivYanitlar(baglam)) {
        co_await iptalNoktasi();
        co_return kopyadanYanit(cagri, *kopya);
    }
    // Whose document came under an id that only stored rows name, nobody can tell.
    if (listeden && !kopya && cagri.basarili()) {
        // Reached only when no copy exists, so a fetch in a second format does not replace the
        // first. The format is saved because the next request compares against it.
        const JSONDegeri meta =
            Nesne{{u"ad"_s, belge->ad},
                  {u"tur"_s, uyeYaDa(cagri.govde(), u"contentType", bilinmeyenIcerikTuru)},
                  {u"format"_s, format}};
        // The kunye is merged into the metadata because belgeOku is given the same kunye when the
        // copy is looked up later.
        co_await cagri.gelenBelgeyiYaz(ad, meta.birlestir(belge->kunye).nesne());
    }
    co_return cagri.canliYanit();
}

// Adds a yerelArsiv member to the inner port's own status. An answer without a JSON object is
// returned unchanged, as there is nothing to add to.
Gorev<YerelYanit> ArsivliUyapPortu::onbellekDurumu(JSONDegeri govde, IstekBaglami baglam)
{
    YerelYanit yanit = co_await ic_.isle(UyapIslemi::onbellekDurum, govde, baglam);
    if (!yanit.govde || !yanit.govde->nesneDegeri())
        co_return yanit;
    const bool acik = co_await hizmet_.arsiv.kullanilabilir();
    const auto cagri = co_await ArsivliCagri::portalIcin(hizmet_, avukat);
    // Stays at its default values when no identity is known or the archive has no information on
    // it.
    ArsivKimlikBilgisi bilgi;
    if (cagri.kimlik())
        bilgi = (co_await hizmet_.arsiv.kimlikBilgisi(cagri.kimlik()->klasor)).value_or(bilgi);
    yanit.govde->ayarla(u"yerelArsiv"_s, Nesne{{u"acik"_s, acik},
                                               {u"kimlik"_s, cagri.kimlikDegeri()},
                                               {u"dosya"_s, bilgi.dosyaSayisi},
                                               {u"evrak"_s, bilgi.evrakSayisi},
                                               {u"tebligat"_s, bilgi.tebligatSayisi}});
    co_return yanit;
}

} // namespace kovenar::hizmet
