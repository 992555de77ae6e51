/*
 * Holds the state behind the notification page: the sources of the list, the UETS session, the
 * server's synchronisation and the notification that is open. Coroutines fetch from the services
 * and store through yaz() or kaynakYaz(), which gather changes into one degisti signal; changed
 * sources also rebuild the merged and filtered lists. Answers can arrive late, so oturumNo_ and
 * acmaNo_ are noted before a wait and compared after it. uetsMesgul keeps session actions apart,
 * and yol stays set until the log-in has ended. An opening asked for without a live list waits in
 * bekleyenAcma_ until that list arrives.
 */
#include "Kovenar/Sayfalar/Tebligat/TebligatlarModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Sayfalar/Belge/Indirilenler.h"
#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::arayuz {

namespace {

using Durum = UetsOturumu::Durum;

constexpr qint64 durumAraligiMs = 60'000;
// A live list older than 15 minutes is read again by the loop that wakes once a minute.
constexpr qint64 canliOmruMs = 900'000;
constexpr qint64 yoklamaAraligiMs = 3'000;
// A log-in is followed for 6 minutes. At one look in 3 seconds that is about 120 looks.
constexpr qint64 yoklamaSiniriMs = 360'000;

// The answer, or the user's text for its failure.
template <class T>
Gorev<Yukleme<Kap<T>>> dene(Gorev<T> gorev)
{
    using Sonuc = Yukleme<Kap<T>>;
    // A failure becomes a value here, so callers branch on deger() and need no try block of their
    // own.
    try {
        if constexpr (std::is_void_v<T>) {
            co_await std::move(gorev);
            co_return Sonuc::hazir({});
        } else {
            co_return Sonuc::hazir(co_await std::move(gorev));
        }
    } catch (const std::exception& hata) {
        co_return Sonuc::hata(panelHataMetni(hata));
    }
}

// A row waits as the server's rows do: whether it is unread, and there at all, the live list decides.
TebligatSatiri bekleyenSatir(const TebligatSatiri& satir)
{
    // The live part stays empty. The id and the barcode are what finds the notification again once
    // the live list is there.
    return {std::nullopt, Tebligat{.id = satir.id(), .barkod = satir.barkod()}};
}

} // namespace

TebligatlarModeli::TebligatlarModeli(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , servisler_(ortam.panelServisleri)
    , arsiv_(ortam.kaynakDeposu.servisler().arsiv())
    , saat_(ortam.saat)
{
    // The timer has no interval set, so it fires when control is back in the event loop. Several
    // writes in a row therefore cause one signal.
    haber_.setSingleShot(true);
    connect(&haber_, &QTimer::timeout, this, &TebligatlarModeli::degisti);
}

// Returns whether the value changed. Callers use that as a condition for further work, and an
// equal value causes no signal.
template <class T, class D>
bool TebligatlarModeli::yaz(T& alan, D&& deger)
{
    if (alan == deger)
        return false;
    alan = std::forward<D>(deger);
    haber_.start();
    return true;
}

// Sources must be written through here. With yaz() alone the merged and filtered lists would still
// show the old ones.
template <class T, class D>
void TebligatlarModeli::kaynakYaz(T& alan, D&& deger)
{
    if (!yaz(alan, std::forward<D>(deger)))
        return;
    birlesim_ = kaynaklar_.birlesim();
    suz();
}

bool TebligatlarModeli::uetsVarMi() const
{
    return servisler_.uetsVarMi();
}

// The list

void TebligatlarModeli::suz()
{
    suzulen_ = TebligatKutusu::suz(birlesim_.satirlar, arama_, filtre_);
}

qint64 TebligatlarModeli::okunmamisSayisi() const
{
    // Counts in the merged list, before search and filter.
    return std::ranges::count_if(birlesim_.satirlar, TebligatKutusu::acilmamisMi, &TebligatSatiri::durum);
}

QList<TebligatSatiri> TebligatlarModeli::sayfaSatirlari() const
{
    // The end is exclusive: a range of 40 to 60 takes 20 rows, starting at index 40.
    const auto [bas, son] = listeSayfasi().aralik();
    return suzulen_.mid(bas, son - bas);
}

void TebligatlarModeli::ara(const QString& arama)
{
    if (!yaz(arama_, arama))
        return;
    // The new search may have fewer pages. The signal is already on its way from the search text,
    // so the page is set directly.
    sayfa_ = 1;
    suz();
}

void TebligatlarModeli::filtreSec(TebligatFiltresi filtre)
{
    // Goes back to the first page even when the filter stays the same.
    yaz(sayfa_, 1);
    if (yaz(filtre_, filtre))
        suz();
}

void TebligatlarModeli::sayfayaGit(qint64 sayfa)
{
    // Stores the page that ListeSayfasi settles on for the current list, not the number as it was
    // asked for.
    yaz(sayfa_, ListeSayfasi(suzulen_.size(), sayfa, TebligatKutusu::sayfaBoyutu).sayfa);
}

// Side by side: a server that does not answer must not keep the inbox away.
void TebligatlarModeli::baslat()
{
    kapsam_.baslat(esitlemeIzle());
    kapsam_.baslat(kayitliYukle());
    kapsam_.baslat(ilkYukleme());
}

Gorev<void> TebligatlarModeli::ilkYukleme()
{
    // The archive comes first, so there can be rows before UETS has answered. A log-in found under
    // way is followed; otherwise the automatic one gets its chance.
    co_await yerelYukle();
    co_await uetsDurumuYenile();
    if (baglanti_.durum() == Durum::baglaniyor)
        yoklama_.degistir(yokla());
    else
        otomatikBaglan();
}

Gorev<void> TebligatlarModeli::kayitliYukle()
{
    // The loading state is for the first time. A later refresh keeps the rows that are there until
    // the answer comes.
    if (!kaynaklar_.kayitli.deger())
        kaynakYaz(kaynaklar_.kayitli, Yukleme<QList<Tebligat>>::yukleniyor());
    const auto yeni = co_await dene(servisler_.kayitliTebligatlar());
    // In a session they only add to the live list.
    if (yeni.deger() || !baglanti_.uetsBagli() || !kaynaklar_.kayitli.deger())
        kaynakYaz(kaynaklar_.kayitli, yeni);
}

Gorev<void> TebligatlarModeli::yerelYukle()
{
    if (!arsiv_)
        co_return;
    const qint64 oturumNo = oturumNo_;
    TebligatKaynaklari::Arsiv arsiv{co_await arsiv_->uetsKonukMu(),
                                    co_await arsiv_->baskalarininTebligatlari()};
    // An archived list without entries counts as no copy at all.
    if (const auto liste = co_await arsiv_->tebligatListesi(); liste && !liste->tebligatlar.isEmpty())
        arsiv.yerel = {liste->tebligatlar, liste->kimlik.tcMaske, liste->zaman};
    // Read again for the session that has begun meanwhile.
    if (oturumNo != oturumNo_)
        co_return;
    // What is open was the lawyer's, or the guest's who has gone.
    if (arsiv.konuk != kaynaklar_.arsiv.konuk)
        uetsSayfasiniKapat();
    kaynakYaz(kaynaklar_.arsiv, arsiv);
    // The mark set when the session changed is taken back now that the archive has been read for
    // this session.
    kaynakYaz(kaynaklar_.arsivEski, false);
}

Gorev<void> TebligatlarModeli::canliYukle()
{
    const qint64 oturumNo = oturumNo_;
    // Noted before the request, so a failed attempt also counts and the periodic reload waits its
    // full time again.
    sonCanliMs_ = saat_.simdiMs();
    const auto liste = co_await dene(servisler_.uetsTebligatlariListele());
    if (oturumNo != oturumNo_)
        co_return;
    // It has older ones than the live list.
    kapsam_.baslat(yerelYukle());
    if (!liste.deger()) {
        yaz(baglanti_.baglanHata, liste.ileti());
        // Copied first, because letting go of the waiting opening clears it. What the user wanted
        // to see may still be in the archive.
        const auto bekleyen = bekleyenAcma_;
        bekleyenAcmayiBirak();
        if (bekleyen)
            co_await arsivdekiniGoster(*bekleyen);
        co_return;
    }
    yaz(baglanti_.baglanHata, std::nullopt);
    kaynakYaz(kaynaklar_.canli, *liste.deger());
    // The fresh list has to be stored by now, since the waiting opening is looked up in it.
    bekleyenAcmayiSurdur();
}

Gorev<void> TebligatlarModeli::hepsiniYenile()
{
    // The live list needs a session with no action running. The server's list and the
    // synchronisation state are refreshed in either case.
    if (baglanti_.uetsBagli() && !baglanti_.uetsMesgul) {
        yaz(baglanti_.uetsMesgul, Eylem::yenile);
        co_await canliYukle();
        eylemiBitir();
    }
    co_await kayitliYukle();
    co_await esitlemeDurumunuOku();
}

// The server's synchronisation

Gorev<void> TebligatlarModeli::esitlemeIzle()
{
    for (;;) {
        co_await esitlemeDurumunuOku();
        co_await saat_.bekle(durumAraligiMs);
        co_await uetsDurumuYenile();
        // The absolute value covers a clock that was set back. An hour back gives -3,600,000,
        // which would otherwise stay below the limit until the clock had caught up.
        if (std::abs(saat_.simdiMs() - sonCanliMs_) >= canliOmruMs)
            tebligatGeldi();
        otomatikBaglan();
    }
}

Gorev<void> TebligatlarModeli::esitlemeDurumunuOku()
{
    const auto durum = co_await dene(servisler_.esitlemeDurumu());
    // A failed reading keeps the last known state and shows no error.
    if (!durum.deger())
        co_return;
    const auto onceki = esitleme_.esitleme;
    yaz(esitleme_.esitleme, *durum.deger());
    // A new time of success means the server may hold new records. The first reading has nothing
    // to compare with, and baslat() loads the list at that point anyway.
    if (onceki && onceki->uets.sonBasari != durum.deger()->uets.sonBasari)
        co_await kayitliYukle();
}

// Switches it on or off, or without a value runs it now.
Gorev<void> TebligatlarModeli::esitlemeEylemi(std::optional<bool> acik)
{
    // Also serves as the lock: when the flag is already set, nothing changes and the second
    // request ends here.
    if (!yaz(esitleme_.esitlemeMesgul, true))
        co_return;
    const auto hatayiYaz = [this](const QString& ileti, const QString& varsayilan) {
        yaz(esitleme_.esitlemeIletisi, ileti.isEmpty() ? varsayilan : ileti);
    };
    if (acik) {
        if (const auto sonuc = co_await dene(servisler_.esitlemeAyariKaydet(*acik)); sonuc.deger())
            co_await esitlemeDurumunuOku();
        else
            hatayiYaz(sonuc.ileti(), u"Değiştirilemedi."_s);
    } else {
        yaz(esitleme_.esitlemeIletisi, std::nullopt);
        if (const auto sonuc = co_await dene(servisler_.simdiEsitle()); sonuc.deger()) {
            // Without a result code for UETS there was nothing to synchronise, which gets a text
            // of its own.
            const auto& kod = sonuc.deger()->uets;
            yaz(esitleme_.esitlemeIletisi,
                kod ? QString(u"e-Tebligat: "_s + EsitlemeParcasi::sonucMetni(*kod))
                    : u"Eşitlenecek bir şey yok."_s);
            co_await esitlemeDurumunuOku();
            co_await kayitliYukle();
        } else {
            hatayiYaz(sonuc.ileti(), u"Eşitlenemedi."_s);
        }
    }
    yaz(esitleme_.esitlemeMesgul, false);
}

// The session

Gorev<std::optional<UetsOturumu>> TebligatlarModeli::oturumuOku()
{
    const auto oturum = co_await dene(servisler_.uetsDurumu());
    co_return oturum.deger() ? std::optional(*oturum.deger()) : std::nullopt;
}

// Going from closed to connecting just stores the state. When a session begins or ends, the live
// list and the open question are dropped and the archive is read again for the new situation.
void TebligatlarModeli::oturumYaz(const std::optional<UetsOturumu>& oturum)
{
    const bool bagliydi = baglanti_.uetsBagli();
    yaz(baglanti_.uets, oturum);
    if (bagliydi == baglanti_.uetsBagli())
        return;
    listeyiBirak();
    kaynakYaz(kaynaklar_.arsivEski, arsiv_ != nullptr);
    // Past the check above the state has flipped, so the opposite of the old value is the new one.
    kaynakYaz(kaynaklar_.uetsBagli, !bagliydi);
    kapsam_.baslat(yerelYukle());
}

// The next session may be another person's: nothing that was listed or asked goes over into it.
void TebligatlarModeli::listeyiBirak()
{
    // Requests still under way compare this number when they return, and drop their answer if it
    // has moved on.
    ++oturumNo_;
    kaynakYaz(kaynaklar_.canli, std::nullopt);
    yaz(uetsOnayBekleyen_, std::nullopt);
    // When a session begins, the waiting opening stays: it may be the very reason for the log-in.
    if (!baglanti_.uetsBagli())
        bekleyenAcmayiBirak();
}

Gorev<void> TebligatlarModeli::baglandi()
{
    yaz(baglanti_.pinUyari, std::nullopt);
    yaz(baglanti_.baglanHata, std::nullopt);
    co_await canliYukle();
}

void TebligatlarModeli::tebligatGeldi()
{
    if (baglanti_.uetsBagli())
        kapsam_.baslat(canliYukle());
}

void TebligatlarModeli::oturumDegisti()
{
    // While an action or a log-in runs, the reading below steps aside. The flag makes
    // eylemiBitir() do it afterwards.
    oturumOkunacak_ = baglanti_.uetsMesgul || baglanti_.yol;
    kapsam_.baslat(uetsDurumuYenile());
}

Gorev<void> TebligatlarModeli::uetsDurumuYenile()
{
    const auto baskasiOkuyor = [this] { return baglanti_.uetsMesgul || baglanti_.yol; };
    if (!uetsVarMi() || baskasiOkuyor())
        co_return;
    const auto oturum = co_await oturumuOku();
    // Checked again after the wait, since an action may have begun meanwhile. Its own result is
    // the newer one then.
    if (!oturum || baskasiOkuyor())
        co_return;
    const bool bagliydi = baglanti_.uetsBagli();
    oturumYaz(oturum);
    if (!baglanti_.uetsBagli())
        co_return;
    // A session that was seen alive earns a new automatic attempt after it ends. The list is
    // loaded here just when the session is new.
    otoDenendi_ = false;
    if (!bagliydi)
        co_await baglandi();
}

void TebligatlarModeli::otomatikBaglan()
{
    if (!uetsVarMi() ||
        !TebligatKutusu::otomatikBaglanmali(baglanti_.durum(), servisler_.uyapBagliMi(), otoDenendi_,
                                            otoDurdu_, baglanti_.uetsMesgul || baglanti_.yol))
        return;
    // Set before the attempt, so that the next round of the minute loop does not start another.
    otoDenendi_ = true;
    baglan(Yol::otomatik);
}

// uetsMesgul covers the request itself, while yol stays until the log-in has been decided, which
// may be after polling. An automatic attempt leaves an earlier PIN warning standing; one chosen by
// the user clears it.
Gorev<void> TebligatlarModeli::baglanti(Yol yol)
{
    if (baglanti_.uetsMesgul)
        co_return;
    const bool otomatik = yol == Yol::otomatik;
    if (!otomatik)
        yaz(baglanti_.pinUyari, std::nullopt);
    yaz(baglanti_.baglanHata, std::nullopt);
    yaz(baglanti_.yol, yol);
    yaz(baglanti_.uetsMesgul, otomatik ? Eylem::oto : yol == Yol::eimza ? Eylem::eimza : Eylem::pencere);

    auto giris = otomatik            ? servisler_.uetsEimzaIleGirisDene()
                 : yol == Yol::eimza ? servisler_.uetsEimzaIleGiris()
                                     : servisler_.uetsBaglan();
    if (const auto sonuc = co_await dene(std::move(giris)); sonuc.deger())
        co_await sonucuIsle(*sonuc.deger(), otomatik);
    else
        co_await eylemHatasi(sonuc.ileti());

    // Polling takes over yol and the waiting opening. If the log-in is already decided, both are
    // cleared here; after a successful list load the opening has been dealt with before this
    // point.
    if (baglanti_.durum() == Durum::baglaniyor) {
        yoklama_.degistir(yokla());
    } else {
        yaz(baglanti_.yol, std::nullopt);
        bekleyenAcmayiBirak();
    }
    eylemiBitir();
}

Gorev<void> TebligatlarModeli::sonucuIsle(UetsOturumu sonuc, bool otomatik)
{
    // UETS_MESGUL is taken as a log-in under way. A bare state replaces the answer, so its error
    // text is not carried along.
    if (sonuc.durum == Durum::baglaniyor || sonuc.kod == u"UETS_MESGUL")
        sonuc = {Durum::baglaniyor};
    oturumYaz(sonuc);
    if (baglanti_.uetsBagli()) {
        // A log-in chosen by the user lifts the stop on automatic ones. A successful automatic one
        // leaves the stop as it was.
        otoDurdu_ = otoDurdu_ && otomatik;
        co_await baglandi();
    } else if (TebligatKutusu::pinHatasiMi(sonuc.kod, sonuc.hata, sonuc.pinKoruma)) {
        // After a PIN error the automatic log-in stops, so the same PIN is not tried again
        // unasked. NO_PIN stops it as well but leaves no warning.
        otoDurdu_ = true;
        if (sonuc.kod != u"NO_PIN")
            yaz(baglanti_.pinUyari, sonuc.hata.value_or(TebligatKutusu::kayitliPinReddedildi));
    } else {
        yaz(baglanti_.baglanHata, sonuc.hata ? sonuc.hata : sonuc.sonHata);
    }
}

// Follows a log-in that is under way.
Gorev<void> TebligatlarModeli::yokla()
{
    // The state is read before the first wait, and the loop ends when the log-in is decided or the
    // time is up.
    const qint64 son = saat_.simdiMs() + yoklamaSiniriMs;
    for (;;) {
        oturumYaz(co_await oturumuOku());
        if (baglanti_.durum() != Durum::baglaniyor || saat_.simdiMs() > son)
            break;
        co_await saat_.bekle(yoklamaAraligiMs);
    }
    // Cleared before anything else is loaded, because uetsDurumuYenile() steps aside for as long
    // as a path is set.
    yaz(baglanti_.yol, std::nullopt);
    if (baglanti_.uetsBagli())
        co_return co_await baglandi();
    if (baglanti_.uets && baglanti_.uets->sonHata)
        yaz(baglanti_.baglanHata, baglanti_.uets->sonHata);
    bekleyenAcmayiBirak();
}

Gorev<void> TebligatlarModeli::oturumuKapat()
{
    if (baglanti_.uetsMesgul)
        co_return;
    yaz(baglanti_.uetsMesgul, Eylem::kes);
    // Polling is stopped before the request, so it cannot write an older session state over the
    // result.
    yoklama_.iptal();
    bekleyenAcmayiBirak();
    yaz(baglanti_.yol, std::nullopt);
    if (const auto sonuc = co_await dene(servisler_.uetsBaglantiyiKes()); sonuc.deger()) {
        oturumYaz(*sonuc.deger());
        yaz(baglanti_.baglanHata, std::nullopt);
        // Counts as if the automatic attempt had been made. Otherwise the minute loop could soon
        // undo the user's own disconnection.
        otoDenendi_ = true;
    } else {
        co_await eylemHatasi(sonuc.ileti());
    }
    eylemiBitir();
}

Gorev<void> TebligatlarModeli::eylemHatasi(QString ileti)
{
    yaz(baglanti_.baglanHata, ileti);
    const bool bagliydi = baglanti_.uetsBagli();
    // The action may have taken effect in spite of its error, so the real state is read. If a
    // session came out of it, it is set up like one that began normally.
    if (const auto oturum = co_await oturumuOku())
        oturumYaz(oturum);
    if (baglanti_.uetsBagli() && !bagliydi)
        co_await baglandi();
}

void TebligatlarModeli::eylemiBitir()
{
    // Has to be cleared first, since the reading started below returns at once while an action is
    // marked.
    yaz(baglanti_.uetsMesgul, std::nullopt);
    if (std::exchange(oturumOkunacak_, false))
        kapsam_.baslat(uetsDurumuYenile());
}

// Opening

void TebligatlarModeli::satirAc(const TebligatSatiri& satir)
{
    yaz(baglanti_.bilgi, std::nullopt);
    if (!baglanti_.uetsBagli()) {
        kapsam_.baslat(arsivdenAc(satir));
    } else if (!baglanti_.uetsMesgul) {
        bekleyenAcma_ = kaynaklar_.canli ? satir : bekleyenSatir(satir);
        if (kaynaklar_.canli)
            bekleyenAcmayiSurdur();
        else
            kapsam_.baslat(canliYukle());
    }
}

// What the archive holds has been opened before.
Gorev<void> TebligatlarModeli::arsivdenAc(TebligatSatiri satir)
{
    const qint64 oturumNo = oturumNo_;
    // The checks run from left to right, so the archive is asked just when there is one and the
    // row has a live part. A stored detail lets the notification open without the question.
    const bool acilmis = arsiv_ && satir.canli && co_await arsiv_->tebligatDetayi(satir.canli->id);
    if (oturumNo != oturumNo_)
        co_return;
    if (acilmis)
        co_await tebligatiAc(*satir.canli);
    else
        acmayiBekle(satir);
}

// Asks UETS for nothing, so that nothing can be opened by it.
Gorev<void> TebligatlarModeli::arsivdekiniGoster(TebligatSatiri satir)
{
    const auto tebligat = birlesim_.yerelden
                              ? TebligatKutusu::canliBul(satir, {kaynaklar_.arsiv.yerel->tebligatlar, {}, {}})
                              : std::nullopt;
    if (!tebligat)
        co_return;
    const qint64 oturumNo = oturumNo_;
    const auto detay = co_await arsiv_->tebligatDetayi(tebligat->id);
    if (!detay || oturumNo != oturumNo_)
        co_return;
    // Moves the number on, so an opening still under way cannot write its answer over this one.
    ++acmaNo_;
    yaz(acik_, AcikTebligat{*tebligat, Yukleme<UetsTebligatDetayi>::hazir(*detay), {}, {}, {}});
}

void TebligatlarModeli::acmayiBekle(const TebligatSatiri& satir)
{
    bekleyenAcma_ = bekleyenSatir(satir);
    yaz(baglanti_.bilgi, TebligatKutusu::acmaBaglaniyor);
    // A log-in that is already under way serves this opening too, so a second one is not started.
    if (!baglanti_.yol)
        baglan(Yol::eimza);
}

void TebligatlarModeli::bekleyenAcmayiSurdur()
{
    // Taken out before it is used, so one request leads to one opening. Callers must have the live
    // list in place.
    const auto satir = std::exchange(bekleyenAcma_, std::nullopt);
    if (!satir)
        return;
    const auto tebligat = TebligatKutusu::canliBul(*satir, *kaynaklar_.canli);
    yaz(baglanti_.bilgi, tebligat ? std::nullopt : std::optional(TebligatKutusu::gelenKutusundaYok));
    if (tebligat)
        sorYaDaAc(*tebligat);
}

void TebligatlarModeli::bekleyenAcmayiBirak()
{
    // The message is cleared just when an opening was really waiting, so other messages stay.
    if (std::exchange(bekleyenAcma_, std::nullopt))
        yaz(baglanti_.bilgi, std::nullopt);
}

void TebligatlarModeli::acmayiIste(const UetsTebligati& tebligat)
{
    if (!baglanti_.uetsMesgul)
        sorYaDaAc(tebligat);
}

void TebligatlarModeli::sorYaDaAc(const UetsTebligati& tebligat)
{
    // Where consent is needed, the notification is merely noted here. UETS is not asked to open it
    // until acmayiYanitla() brings a yes.
    if (TebligatKutusu::onayGerekirMi(tebligat.durum))
        yaz(uetsOnayBekleyen_, tebligat);
    else
        kapsam_.baslat(tebligatiAc(tebligat));
}

void TebligatlarModeli::acmayiYanitla(bool onay)
{
    // Copied before the question is cleared, which also makes a second answer have no effect.
    const auto tebligat = uetsOnayBekleyen_;
    yaz(uetsOnayBekleyen_, std::nullopt);
    if (onay && tebligat)
        kapsam_.baslat(tebligatiAc(*tebligat));
}

Gorev<void> TebligatlarModeli::tebligatiAc(UetsTebligati tebligat)
{
    const AcikTebligat aciliyor{tebligat, Yukleme<UetsTebligatDetayi>::yukleniyor(), {}, {}, {}};
    // Asking again for the one that is still loading changes nothing, so a double click sends one
    // request.
    if (!yaz(acik_, aciliyor))
        co_return;
    // Two numbers for two questions: whether the sheet still shows this opening, and whether the
    // list still belongs to the same session. Closing the sheet drops the detail, but the row is
    // still updated.
    const qint64 acmaNo = ++acmaNo_, oturumNo = oturumNo_;
    const auto detay = co_await dene(servisler_.uetsTebligatAc(tebligat.id, true));
    if (acmaNo == acmaNo_)
        yaz(acik_.uetsDetay, detay);
    // The list is changed in a copy and written back whole. kaynakYaz() can then see the
    // difference and rebuild the rows.
    if (auto canli = kaynaklar_.canli; canli && detay.deger() && oturumNo == oturumNo_) {
        for (UetsTebligati& listedeki : canli->tebligatlar)
            TebligatKutusu::acilmayiIsle(listedeki, detay.deger()->tebligat);
        kaynakYaz(kaynaklar_.canli, canli);
    }
    // Also after a failure: it may have been opened all the same.
    if (baglanti_.uetsBagli())
        co_await canliYukle();
}

void TebligatlarModeli::uetsSayfasiniKapat()
{
    // Answers still on their way for the closed sheet no longer match and are dropped.
    ++acmaNo_;
    yaz(acik_, AcikTebligat());
}

Gorev<void> TebligatlarModeli::delilleriGetir()
{
    if (!acik_.uetsSecili)
        co_return;
    // The number is noted but not raised: the evidence belongs to the sheet that is already open.
    const qint64 acmaNo = acmaNo_;
    yaz(acik_.uetsDeliller, Yukleme<QList<UetsDelilOlayi>>::yukleniyor());
    const auto deliller = co_await dene(servisler_.uetsDelilleri(acik_.uetsSecili->id));
    if (acmaNo == acmaNo_)
        yaz(acik_.uetsDeliller, deliller);
}

void TebligatlarModeli::parcaIndir(const UetsParcasi& parca, bool ac)
{
    // One part at a time: a second request is ignored until the first has finished.
    if (!acik_.uetsSecili || acik_.uetsParcaMesgul)
        return;
    yaz(acik_.uetsParcaMesgul, parca.id);
    yaz(acik_.uetsParcaHatasi, std::nullopt);
    // Runs in the application's task scope and not in this model's own, so leaving the page does
    // not break off the download.
    ortam_.modeller.al<GorevKapsami>().baslat(parcayiKaydet(ortam_, this, parca, ac));
}

Gorev<void> TebligatlarModeli::parcayiKaydet(ArayuzOrtami ortam, QPointer<TebligatlarModeli> model,
                                             UetsParcasi parca, bool ac)
{
    // The model may be gone after a wait. What is needed from it is read before the first one, and
    // the pointer is checked again before it is written to.
    const qint64 acmaNo = model->acmaNo_;
    std::optional<QString> hata;
    try {
        const auto belge = co_await ortam.panelServisleri.uetsBelgeIndir(model->acik_.uetsSecili->id, parca);
        // The file is written in the background, with its name copied into the task.
        const QString yol =
            co_await arkaPlanda([belge, ad = parca.ad] { return indirilenlereKaydet(belge, ad); });
        (ac ? belgeyiAc : klasordeGoster)(yol);
    } catch (const std::exception& h) {
        hata = panelHataMetni(h);
    }
    // The result goes to the sheet if that is still the same one. Otherwise a failure is reported
    // through the application's general message, and a success needs no word.
    if (model && acmaNo == model->acmaNo_) {
        model->yaz(model->acik_.uetsParcaHatasi, hata);
        model->yaz(model->acik_.uetsParcaMesgul, std::nullopt);
    } else if (hata) {
        ortam.model.hataIletisi.ata(u"“%1” indirilemedi: %2"_s.arg(parca.ad, *hata));
    }
}

} // namespace kovenar::arayuz
