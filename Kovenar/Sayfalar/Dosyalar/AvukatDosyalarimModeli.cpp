/*
 * Chooses where a lawyer's case list comes from and keeps the filters, the list and the documents
 * of its cases in step. A changed filter is saved, and listele then picks the portal, the cache or
 * the archive. While the portal's list is outstanding, d_.dosyalar has no value and liste() falls
 * back on eskisi_, the archive's. Requests tied to the shown list run in dosyaSorgusu_, which
 * yeniSorgu replaces; work that must outlast a list runs in kapsam_. The list may change during a
 * co_await, so several coroutines look at the state again afterwards.
 */
#include "Kovenar/Sayfalar/Dosyalar/AvukatDosyalarimModeli.h"

#include "Kovenar/Model/ArayuzOrtami.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::arayuz {

namespace {

namespace kurallar = AvukatDosyaKurallari;

const QString yargiTuruAnahtari = u"dosyalarim.avukat.yargiTuru"_s;
const QString birimAnahtari = u"dosyalarim.avukat.birim"_s;
const QString acikAnahtari = u"dosyalarim.avukat.acik"_s;
// A lost session comes back by itself within this.
constexpr qint64 enUzunKopuklukMs = 120'000;

// "(Kapatılan) Ankara 2. …" has a badge in front of its name.
DosyaSatiri dosyaSatiri(const AvukatDosyasi& dosya)
{
    DosyaSatiri satir{.id = dosya.id(),
                      .birim = dosya.birimAdi.trimmed(),
                      .no = dosya.dosyaNo,
                      .tur = dosya.tur,
                      .durum = dosya.durum};
    // "(Kapatılan) Ankara 2. …" gives the badge "Kapatılan" and the name "Ankara 2. …". Without a
    // closing bracket, or with nothing behind it, ad is empty and the name stays whole.
    const QString rozet = satir.birim.section(u')', 0, 0).mid(1).trimmed();
    const QString ad = satir.birim.section(u')', 1).trimmed();
    if (satir.birim.startsWith(u'(') && !rozet.isEmpty() && !ad.isEmpty()) {
        satir.birim = ad;
        satir.rozet = rozet;
    }
    return satir;
}

} // namespace

// d_ is read from kayit_, so kayit_ must stay declared before it. A missing or unknown
// jurisdiction becomes hukuk, a missing unit all units, and a missing state open cases. Whether
// the saved unit still exists is checked in kaynagiHazirla, once the units are there.
AvukatDosyalarimModeli::AvukatDosyalarimModeli(const ArayuzOrtami& ortam, AvukatDosyaOnbellegi& onbellek)
    : DosyaTarayiciModeli(ortam, Bilesen::uyapAvukat)
    , kayit_(ortam.tercihler)
    , onbellek_(onbellek)
    , d_{hamdan<YargiTuru>(kayit_.metin(yargiTuruAnahtari).value_or(QString())).value_or(YargiTuru::hukuk),
         kayit_.metin(birimAnahtari).value_or(kurallar::tumBirimler), kayit_.acikMi(acikAnahtari, true)}
{}

void AvukatDosyalarimModeli::oturumDegisti()
{
    const auto kimlik = arsiv() ? arsiv()->cozucu.simdiki(hizmet::ArsivTuru::avukat).kimlik : std::nullopt;
    // A value in d_.tarama means that a scan was running. This must be noted before yeniSorgu
    // resets it.
    if (kimlik && d_.tarama)
        yarimKalan_ = {kimlik->girdi, saat_.simdiMs()};
    onbellek_.temizle();
    birimSorgusu_.iptal();
    // Both lists go before yeniSorgu, which would otherwise carry the source of the old list over
    // into the new empty one.
    d_.dosyalar = {};
    eskisi_ = {};
    yeniSorgu();
    d_.birimler = {};
    Q_EMIT sifirlandi();
    // Without a session the note stays for the next change; with one it is used up, whether or not
    // it is still fresh. A scan cut off 90 s ago is taken up again, one cut off 120 s ago is not.
    // The task runs in kapsam_ because the page may call yeniSorgu while it waits.
    const auto yarim = bagli() ? std::exchange(yarimKalan_, {}) : std::nullopt;
    if (yarim && saat_.simdiMs() - yarim->second < enUzunKopuklukMs)
        kapsam_.baslat(yenidenGetir(yarim->first));
}

void AvukatDosyalarimModeli::yeniSorgu()
{
    // Replacing the scope drops the requests that still run for the old list, so that none of them
    // can write into the new one.
    dosyaSorgusu_.emplace();
    // Without a session the next list is a stored one too.
    const auto kaynak = bagli() ? std::nullopt : saklanan();
    d_.dosyalar = {};
    eskisi_ = AvukatDosyaListesi(QList<AvukatDosyasi>(), kaynak);
    d_.tarama.reset();
    d_.eksikBirimler.clear();
    // Documents and the open case are kept by case id, and an id counts within its own list only.
    evraklar_.clear();
    acikDosya_.reset();
    hata_.reset();
}

// Empties the list and the search even when the unit stays the same, but fetches nothing: the
// caller has to call listele or kaynagiHazirla afterwards.
void AvukatDosyalarimModeli::birimAyarla(const QString& kod)
{
    if (std::exchange(d_.birimKod, kod) != kod)
        kayit_.yaz(birimAnahtari, kod);
    yeniSorgu();
    suzgecAyarla({});
}

// With a session, the units read and a list that is not a stored one, this does nothing, so
// showing the page again costs no request.
void AvukatDosyalarimModeli::hazirla()
{
    // The archive may have been deleted, or be another person's by now.
    if (!bagli() || !d_.birimler.deger())
        birimSorgusu_.degistir(kaynagiHazirla());
    else if (saklanan())
        dosyaSorgusu_->baslat(silindiyseUnut());
}

Gorev<void> AvukatDosyalarimModeli::silindiyseUnut()
{
    if (!(co_await arsivdekiler()).saklanan) {
        yeniSorgu();
        Q_EMIT degisti();
    }
}

void AvukatDosyalarimModeli::yargiTuruSec(YargiTuru tur)
{
    if (std::exchange(d_.yargiTuru, tur) == tur)
        return;
    kayit_.yaz(yargiTuruAnahtari, hamDeger(tur));
    // Unit codes belong to a jurisdiction, so the chosen one can't be kept. The units of the new
    // jurisdiction are read next, and that also lists the cases.
    birimAyarla(kurallar::tumBirimler);
    birimSorgusu_.degistir(kaynagiHazirla());
}

void AvukatDosyalarimModeli::acikSec(bool acik)
{
    if (std::exchange(d_.acik, acik) == acik)
        return;
    kayit_.yaz(acikAnahtari, acik);
    // For all units, false lets the cache answer but starts no scan; a single unit is still asked
    // of the portal.
    listele(false);
}

void AvukatDosyalarimModeli::birimSec(const QString& kod)
{
    if (kod == d_.birimKod)
        return;
    birimAyarla(kod);
    listele(true);
}

void AvukatDosyalarimModeli::onbellegiUnut()
{
    // For all units the code of each unit is forgotten too, as the list can be put together from
    // the units' own entries.
    QStringList kodlar{d_.birimKod};
    if (d_.birimKod == kurallar::tumBirimler && d_.birimler.deger())
        std::ranges::transform(*d_.birimler.deger(), std::back_inserter(kodlar), &YargiBirimi::kod);
    onbellek_.unut(d_.yargiTuru, kodlar, d_.acik);
}

void AvukatDosyalarimModeli::dosyalariGetir()
{
    // Nothing has been asked yet, so the cache may stay, and the case opened in the stored list is
    // handed on to be opened again. acikKayit gives a copy, taken before listele clears the open
    // case. In the other states the lawyer wants fresh data, and the cache has to go first.
    if (d_.dosyalar.durum() == Dosyalar::Durum::bekliyor)
        return listele(true, acikKayit());
    onbellegiUnut();
    listele(true);
}

Gorev<void> AvukatDosyalarimModeli::kaynagiHazirla()
{
    yeniSorgu();
    d_.birimler = Birimler::yukleniyor();
    Q_EMIT degisti();
    Birimler birimler;
    try {
        birimler = Birimler::hazir(co_await servisler_.avukatDosya().birimler(d_.yargiTuru));
    } catch (const std::exception& hata) {
        birimler = Birimler::hata(hataMetni(hata));
    }
    // Must be set before listele, which reads the units from d_.
    d_.birimler = birimler;
    const auto* liste = birimler.deger();
    // The unit may come from the preferences of an earlier run and be gone from the portal's list
    // by now.
    if (liste && d_.birimKod != kurallar::tumBirimler &&
        !std::ranges::count(*liste, d_.birimKod, &YargiBirimi::kod))
        birimAyarla(kurallar::tumBirimler);
    // The archive can be listed without the units. With a session but no units nothing is listed,
    // and the page is left with the error.
    if (birimler.deger() || !bagli())
        listele(false);
    Q_EMIT degisti();
}

// `taranabilir` allows a scan of all units, one request after another at the portal; `acik` is the
// case to open again in the stored list.
void AvukatDosyalarimModeli::listele(bool taranabilir, std::optional<AvukatDosyasi> acik)
{
    yeniSorgu();
    const auto* birimler = d_.birimler.deger();
    if (!bagli()) {
        if (arsiv())
            dosyaSorgusu_->baslat(arsivdenGetir());
    } else if (d_.birimKod != kurallar::tumBirimler || (birimler && taranabilir)) {
        dosyaSorgusu_->baslat(portaldanGetir());
    } else if (birimler) {
        if (const auto hazir = kurallar::onbellektenGetir(onbellek_, d_.yargiTuru, *birimler, d_.acik))
            d_.dosyalar = Dosyalar::hazir(*hazir);
    }
    // Stands in until the portal's list is there. It is also what the page shows while all units
    // wait for the lawyer's request.
    if (bagli() && arsiv() && !d_.dosyalar.deger())
        dosyaSorgusu_->baslat(eskisiniGoster(std::move(acik)));
    Q_EMIT degisti();
}

Gorev<void> AvukatDosyalarimModeli::portaldanGetir()
{
    d_.dosyalar = Dosyalar::yukleniyor();
    // The result is gathered in a local, so that liste() goes on giving the stored list until the
    // portal has answered.
    Dosyalar sonuc;
    try {
        if (d_.birimKod == kurallar::tumBirimler)
            sonuc = Dosyalar::hazir(co_await tara());
        else
            sonuc = Dosyalar::hazir(co_await kurallar::dosyalariGetir(servisler_.avukatDosya(), d_.yargiTuru,
                                                                      d_.birimKod, d_.acik, &onbellek_));
    } catch (const std::exception& hata) {
        sonuc = Dosyalar::hata(hataMetni(hata));
    }
    // The documents that were shown meanwhile are the stored ones too.
    std::optional<AvukatDosyasi> acik;
    // The open case must be looked up before d_.dosyalar changes, because acikKayit searches the
    // list shown now. After an error the stored list stays on the page, and its open case with it.
    if (sonuc.deger() && eskisi_.saklanan) {
        acik = acikKayit();
        evraklar_.clear();
        acikDosya_.reset();
    }
    d_.dosyalar = sonuc;
    d_.tarama.reset();
    yenidenAc(acik);
    Q_EMIT degisti();
}

void AvukatDosyalarimModeli::yenidenAc(const std::optional<AvukatDosyasi>& acik)
{
    // The two lists may give the same case different ids, so the comparison is by case. Without an
    // earlier case, or when the new list lacks it, nothing is opened.
    const auto ayni = [&](const AvukatDosyasi& d) { return acik && kurallar::ayniDosya(d, *acik); };
    if (const auto yeni = std::ranges::find_if(liste(), ayni); yeni != liste().end())
        dosyaAcKapa(yeni->id());
}

Gorev<AvukatDosyaListesi> AvukatDosyalarimModeli::tara()
{
    QStringList eksikler;
    // The callback for skipped units writes to a local by reference; that holds because this
    // coroutine keeps it alive until the scan has ended.
    kurallar::Tarama tarama{.tur = d_.yargiTuru,
                            .birimler = *d_.birimler.deger(),
                            .acik = d_.acik,
                            .ilerleme =
                                [this](int biten, int toplam) {
                                    d_.tarama = {biten, toplam};
                                    Q_EMIT degisti();
                                },
                            .atlandi = [&eksikler](const YargiBirimi& birim) { eksikler << birim.ad; }};
    if (arsiv())
        tarama.saklananlar = std::bind_front(&AvukatDosyalarimModeli::arsivdekiler, this);
    // Set before the first unit is done: the page can show 0 of all, and oturumDegisti can tell
    // that a scan was cut off.
    d_.tarama = {0, int(tarama.birimler.size())};
    const auto dosyalar =
        co_await kurallar::tumBirimlerdenGetir(servisler_.avukatDosya(), tarama, &onbellek_, saat_);
    // A list that came from the archive instead says nothing about which units the portal failed
    // to give.
    if (!dosyalar.saklanan)
        d_.eksikBirimler = eksikler;
    co_return dosyalar;
}

Gorev<AvukatDosyaListesi> AvukatDosyalarimModeli::arsivdekiler()
{
    // All units means no restriction; otherwise the set holds the one chosen code.
    const auto birimler =
        d_.birimKod == kurallar::tumBirimler ? std::nullopt : std::optional(QSet{d_.birimKod});
    return arsiv()->arsivDosyalari(d_.yargiTuru, d_.acik, birimler);
}

Gorev<void> AvukatDosyalarimModeli::arsivdenGetir()
{
    // Without a session the stored list is the result itself and goes into d_.dosyalar, not into
    // eskisi_.
    d_.dosyalar = Dosyalar::yukleniyor();
    const auto dosyalar = co_await arsivdekiler();
    d_.dosyalar = Dosyalar::hazir(dosyalar);
    Q_EMIT degisti();
}

Gorev<void> AvukatDosyalarimModeli::eskisiniGoster(std::optional<AvukatDosyasi> acik)
{
    // Asks once a second whose session it is, and gives up waiting as soon as the portal's list is
    // there.
    while (!d_.dosyalar.deger() && !co_await sahibiBelli())
        co_await saat_.bekle(1'000);
    const auto dosyalar = co_await arsivdekiler();
    // Checked again because the portal may have answered while the archive was read; its list must
    // not get a stored one beside it.
    if (dosyalar.isEmpty() || d_.dosyalar.deger())
        co_return;
    eskisi_ = dosyalar;
    eskisi_.saklanan->neden = u"Liste henüz yenilenmedi"_s;
    yenidenAc(acik);
    Q_EMIT degisti();
}

// A log-in by window tells only later whose session it is, and the stored cases may be another lawyer's.
Gorev<bool> AvukatDosyalarimModeli::sahibiBelli()
{
    const auto oturum = co_await arsiv()->cozucu.oturum(hizmet::ArsivTuru::avukat);
    // Without a session there is no owner to wait for, so the answer is yes and the waiting loops
    // end.
    co_return !bagli() || oturum.kimlik;
}

// `kimden` is taken by value, as the caller's copy is gone while this waits.
Gorev<void> AvukatDosyalarimModeli::yenidenGetir(QString kimden)
{
    while (bagli() && !co_await sahibiBelli())
        co_await saat_.bekle(1'000);
    const auto kimlik = arsiv()->cozucu.simdiki(hizmet::ArsivTuru::avukat).kimlik;
    // Goes on only for the same lawyer and while nothing has been asked for. If she has already
    // started a fetch herself, a second call would empty the cache and begin again.
    if (bagli() && kimlik && kimlik->girdi == kimden && d_.dosyalar.durum() == Dosyalar::Durum::bekliyor)
        dosyalariGetir();
}

void AvukatDosyalarimModeli::suzgecDegisti()
{
    bulunanSekmeler_.clear();
    // A new search text replaces the search that still runs, so its late hits don't mix with the
    // new ones.
    if (arsiv() && !suzgec().trimmed().isEmpty())
        sekmeAramasi_.degistir(sekmelerdeAra(suzgec()));
    else
        sekmeAramasi_.iptal();
}

Gorev<void> AvukatDosyalarimModeli::sekmelerdeAra(QString sorgu)
{
    // One look is enough here: while the owner is unknown the other tabs are left out and not
    // waited for.
    if (!co_await sahibiBelli())
        co_return;
    for (const YargiTuru tur : butunDegerler<YargiTuru>()) {
        for (const bool acik : {true, false}) {
            const QList<AvukatDosyasi> dosyalar = co_await arsiv()->arsivDosyalari(tur, acik);
            // The lambda holds its own copies of the list and the query, since it runs in the
            // background while the page goes on.
            if (co_await arkaPlanda([=] { return !kurallar::dosyaAra(dosyalar, sorgu).isEmpty(); }))
                bulunanSekmeler_.append({tur, acik});
        }
    }
    Q_EMIT degisti();
}

QString AvukatDosyalarimModeli::bulunamadiMetni() const
{
    QStringList baskalari;
    for (const auto& [tur, acik] : bulunanSekmeler_) {
        // The tabs were searched over all their units. A hit in the current tab is therefore news
        // only when a single unit is chosen, for it may lie in another one.
        const bool bu = tur == d_.yargiTuru && acik == d_.acik;
        if (!bu || d_.birimKod != kurallar::tumBirimler)
            baskalari << u"%1 (%2)"_s.arg(yargiTuruBasligi(tur), acik ? u"açık"_s : u"kapalı"_s);
    }
    QString metin = u"Bu listede birimi, numarası ya da türü aramanıza uyan dosya yok."_s;
    if (!yalnizBirimler().isEmpty() || !d_.eksikBirimler.isEmpty())
        metin += u' ' + tumuIcin();
    return baskalari.isEmpty() ? metin : metin + u" Şuralarda var: %1."_s.arg(baskalari.join(u", "_s));
}

QString AvukatDosyalarimModeli::tumuIcin() const
{
    if (!bagli())
        return u"Tümü için UYAP'a bağlanın."_s;
    return d_.dosyalar.durum() == Dosyalar::Durum::bekliyor ? u"Tümü için “Dosyaları getir”e basın."_s
                                                            : u"Tümü için “Yenile”ye basın."_s;
}

QStringList AvukatDosyalarimModeli::yalnizBirimler() const
{
    const QStringList& saklananlar = liste().saklananBirimler;
    const auto birimler = d_.birimler.deger() ? *d_.birimler.deger() : QList<YargiBirimi>();
    QStringList adlar;
    for (const YargiBirimi& birim : birimler) {
        if (saklananlar.contains(birim.kod))
            adlar << birim.ad;
    }
    // An empty answer means that there is nothing to point out. With 3 of 12 units stored it gives
    // 3 names, with all 12 none. If the units aren't known, both sizes are 0 and it stays empty
    // too.
    const bool hepsi = adlar.size() == birimler.size() || saklananlar.contains(u"tum"_s);
    return hepsi || liste().isEmpty() || d_.birimKod != kurallar::tumBirimler ? QStringList() : adlar;
}

SatirKesiti<DosyaSatiri> AvukatDosyalarimModeli::gorunenDosyalar() const
{
    return kesit(kurallar::dosyaAra(liste(), suzgec()), liste().size(), dosyaSiniri_, dosyaSatiri);
}

Yukleme<SatirKesiti<EvrakSatiri>> AvukatDosyalarimModeli::gorunenEvraklar() const
{
    return evrakKesiti(evraklar_, kurallar::evrakAra, [](const AvukatEvraki& evrak) {
        return EvrakSatiri{evrak.evrakId, evrak.gorunenAd(), evrak.tarih.value_or(QString())};
    });
}

QString AvukatDosyalarimModeli::evrakEksigi() const
{
    const auto evraklar = evraklar_.value(acikDosya_.value_or(QString()));
    // A list exactly at the limit can't be told from one that was cut off there, so it gets the
    // note as well.
    if (!evraklar.deger() || evraklar.deger()->size() < kurallar::azamiEvrak)
        return {};
    return u"Bu dosyanın ilk %1 evrakı getirildi; aradığınız evrak yoksa dosyayı UYAP Avukat Portalı'nda açın."_s
        .arg(kurallar::azamiEvrak);
}

// Gives a copy, because the list may be replaced while a request for the case is under way.
std::optional<AvukatDosyasi> AvukatDosyalarimModeli::dosya(const QString& id) const
{
    const auto bulunan = std::ranges::find(liste(), id, &AvukatDosyasi::id);
    return bulunan == liste().end() ? std::nullopt : std::optional(*bulunan);
}

std::optional<AvukatDosyasi> AvukatDosyalarimModeli::acikKayit() const
{
    return dosya(acikDosya_.value_or(QString()));
}

void AvukatDosyalarimModeli::evraklariYukle(const QString& dosyaId)
{
    const auto istenen = dosya(dosyaId);
    const auto eldeki = evraklar_.value(dosyaId);
    // Stored documents that are being renewed have a request under way already, so opening the
    // case again starts no second one.
    if (istenen && evraklarGerekli(evraklar_, dosyaId) && !(eldeki.deger() && eldeki.deger()->yenileniyor))
        dosyaSorgusu_->baslat(evraklariGetir(*istenen));
}

Gorev<void> AvukatDosyalarimModeli::evraklariGetir(AvukatDosyasi dosya)
{
    const QString id = dosya.id();
    const auto koy = [this, dosya, id](const Yukleme<Evraklari>& evraklar) {
        // In the list that has come meanwhile the id may be another case's.
        if (this->dosya(id) != dosya)
            return;
        evraklar_[id] = evraklar;
        evraklarGeldi(id);
        Q_EMIT degisti();
    };
    // Set only for a stored list shown during a session. The archive's documents then come first
    // and the portal's replace them.
    const auto listeninki = bagli() ? saklanan() : std::nullopt;
    evraklar_[id] = Yukleme<Evraklari>::yukleniyor();
    std::optional<AvukatEvrakListesi> eski;
    if (listeninki)
        eski = co_await arsiv()->arsivEvraklari(dosya);
    if (eski) {
        // A page that says why the portal doesn't answer waits for it again only after "Yenile".
        const bool yenilenir = !d_.dosyalar.deger();
        eski->saklanan->neden = yenilenir ? u"Evraklar yenileniyor"_s : listeninki->neden;
        koy(Yukleme<Evraklari>::hazir({*eski, dosya, yenilenir}));
        if (!yenilenir)
            co_return;
    }
    Yukleme<Evraklari> sonuc;
    try {
        sonuc = Yukleme<Evraklari>::hazir(co_await portaldakiler(dosya, listeninki.has_value()));
    } catch (const std::exception& hata) {
        const QString neden = evrakListesiHatasi(hata);
        // Stored documents outlive a failed request and carry the error as their reason.
        // `yenileniyor` is false again, so a later opening may ask once more.
        if (eski)
            eski->saklanan->neden = neden;
        sonuc = eski ? Yukleme<Evraklari>::hazir({*eski, dosya}) : Yukleme<Evraklari>::hata(neden);
    }
    koy(sonuc);
}

Gorev<AvukatDosyalarimModeli::Evraklari> AvukatDosyalarimModeli::portaldakiler(AvukatDosyasi dosya,
                                                                               bool saklanan)
{
    auto& kaynak = servisler_.avukatDosya();
    // The id of a stored case is from an earlier session. The current one is looked up first and
    // returned with the documents, as the download needs it too.
    if (saklanan)
        dosya = co_await kurallar::simdikiDosya(kaynak, d_.yargiTuru, d_.acik, dosya, &onbellek_, saat_);
    co_return Evraklari{co_await kaynak.evraklar(dosya), dosya};
}

void AvukatDosyalarimModeli::evrakAc(const QString& evrakId)
{
    const auto evraklar = evraklar_.value(acikDosya_.value_or(QString()));
    if (!evraklar.deger())
        return;
    const auto evrak = std::ranges::find(*evraklar.deger(), evrakId, &AvukatEvraki::evrakId);
    // Runs in kapsam_ with its own copies, so a new list doesn't break off a document that is
    // being opened.
    if (evrak != evraklar.deger()->end())
        kapsam_.baslat(evrakiGetir(*evrak, *evraklar.deger()));
}

Gorev<void> AvukatDosyalarimModeli::evrakiGetir(AvukatEvraki evrak, Evraklari evraklar)
{
    co_await onizle(evrak.evrakId, indir(evrak, evraklar), evrak.gorunenAd(),
                    {evraklar.dosya.birimAdi, evraklar.dosya.dosyaNo});
}

Gorev<VatandasBelgesi> AvukatDosyalarimModeli::indir(AvukatEvraki evrak, Evraklari evraklar)
{
    const auto belge = [](const AvukatEvrakIcerigi& icerik) {
        return VatandasBelgesi{icerik.dosyaAdi, icerik.icerikTuru, icerik.veri};
    };
    if (bagli() && evraklar.saklanan) {
        if (const auto kopya = co_await arsiv()->arsivBelgesi(evraklar.dosya, evrak))
            co_return belge(*kopya);
        // Their ids are an earlier session's.
        evraklar = co_await portaldakiler(evraklar.dosya, true);
        // Takes its argument by value to put the old id into the copy; what is then compared is
        // everything but the id.
        const auto ayni = [&evrak](AvukatEvraki e) {
            e.evrakId = evrak.evrakId;
            return e == evrak;
        };
        // None means that the document is gone, and two alike can't be told apart, so both end in
        // the error rather than in a wrong document.
        if (std::ranges::count_if(evraklar, ayni) != 1)
            throw KovenarHatasi(u"EVRAK_YOK"_s, u"Evrak UYAP'ın güncel listesinde bulunamadı."_s, 404);
        evrak = *std::ranges::find_if(evraklar, ayni);
    }
    co_return belge(co_await servisler_.avukatDosya().evrakIndir(evrak, evraklar.dosya));
}

} // namespace kovenar::arayuz
