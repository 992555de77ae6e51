/*
 * Lets the user download the documents of her cases in the background, from a card that holds the
 * scope, an estimate, the progress and the buttons. A stream of summaries from the downloader
 * fills ozet_, and most of the card is derived from that. Whatever changes the state ends in
 * yenile, which asks for a new estimate if needed and has the card built again. The saved scope
 * and the estimate are read only for an open card and dropped when it closes.
 */
#include "Kovenar/Sayfalar/Arsiv/BilgisayaraIndirDugmesi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Arsiv/GeriSayim.h"
#include "Kovenar/Sayfalar/Arsiv/IlerlemeCubugu.h"
#include "Kovenar/Sayfalar/Arsiv/TopluIndirmeDurumSatiri.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Metin/SayiMetni.h"

namespace kovenar::arayuz {

namespace {

const QString ad = u"Bilgisayara indir"_s;
const QString kapaliDosyaUyarisi =
    u"Kapalı dosyalar çok olabilir; indirme uzun sürer ve UYAP sınırlarına uyulur."_s;

// The pace that the portal is asked at.
constexpr qint64 saatteEvrak = 300;
// The 24 hours of a day less the break from 00 to 06 that the text below mentions.
constexpr qint64 gundeSaat = 18;

// What she starts. The cases whose lists are known stand for the others.
QString sureMetni(const hizmet::IndirmeTahmini& t)
{
    // Only cases whose document list is known can stand for the rest. With none there is no
    // estimate, just the daily limit of 18 * 300 = 5400.
    const qint64 listeli = t.kapsamDosya - t.listesizDosya;
    if (listeli <= 0)
        return u"Kaç evrak olduğu, evrak listeleri alındıkça belli olur. UYAP'tan günde en çok %1 evrak alınır."_s
            .arg(sayiMetni(gundeSaat * saatteEvrak));
    // Missing documents, plus the known average for each case without a list. With 10 cases, 2 of
    // them without a list, 1000 known documents and 100 missing: 100 + 2 * 1000 / 8 = 350.
    const qint64 evrak = t.eksikEvrak + t.listesizDosya * t.bilinenEvrak / listeli;
    if (evrak == 0)
        return {};
    // Rounded up, so 350 documents take 2 hours. Up to 18 hours are told in hours, more in days of
    // 18: 19 hours are 2 days.
    const qint64 saat = (evrak + saatteEvrak - 1) / saatteEvrak;
    const QString sure =
        saat <= gundeSaat ? u"%1 saat"_s.arg(saat) : u"%1 gün"_s.arg((saat + gundeSaat - 1) / gundeSaat);
    return u"Yaklaşık %1 evrak inecek; Kovenar açıkken %2 sürer (saatte en çok %3 evrak, 00–06 arası ara verilir)."_s
        .arg(sayiMetni(evrak), sure, sayiMetni(saatteEvrak));
}

} // namespace

BilgisayaraIndirDugmesi::BilgisayaraIndirDugmesi(const ArayuzOrtami& ortam)
    : ArkaPlanIsDugmesi(u"arrow.down.circle"_s, ad, [this] { return icerik(); })
    , model_(ortam.model)
    , saat_(ortam.saat)
    , indirici_(indirici(ortam))
{
    connect(&model_, &UygulamaModeli::degisti, this, &BilgisayaraIndirDugmesi::yenile);
    // Without a downloader the button still follows the model, but has no summary, saved scope or
    // estimate to read.
    if (!indirici_)
        return;
    connect(this, &ArkaPlanIsDugmesi::acildi, this, [this] { kapsamOkuma_.degistir(kayitliKapsamiOku()); });
    connect(this, &ArkaPlanIsDugmesi::kapandi, this, [this] {
        kapsamOkuma_.iptal();
        tahminGorevi_.iptal();
        tahmin_.reset();
        // Without this yenile would take the question for answered at the next opening and ask for
        // no estimate.
        tahminEdilen_.reset();
    });
    kapsam_.baslat(ozetiIzle());
}

void BilgisayaraIndirDugmesi::yenile()
{
    // An estimate holds for a scope, and for whether a download or a scan is running. The question
    // is noted before it is asked, and the same one isn't asked twice. Otherwise tahminEt, which
    // ends in yenile, would start itself again without end.
    if (const TahminSorusu soru(gosterilenKapsam(), ozet_ && ozet_->suruyor(), ozet_ && ozet_->tarama);
        kart() && indirici_ && soru != tahminEdilen_) {
        tahminEdilen_ = soru;
        tahminGorevi_.degistir(tahminEt(gosterilenKapsam()));
    }
    goster(ozet_ && ozet_->suruyor());
}

// A running download's scope goes before the user's choice. If its summary names none, it counts
// as acik.
BilgisayaraIndirDugmesi::Kapsam BilgisayaraIndirDugmesi::gosterilenKapsam() const
{
    return aktifIndirme() ? ozet_->kapsam.value_or(Kapsam::acik) : secim_;
}

QLayout* BilgisayaraIndirDugmesi::icerik()
{
    return dikey(10,
                 {etiketMetni(ad, altinYazisi), kapsamSecici(),
                  tahmin_ ? aciklama(tahmin_->metin(), Yazi::dipnot) : nullptr,
                  tahmin_ && !aktifIndirme() ? aciklamaVarsa(sureMetni(*tahmin_), Yazi::dipnot) : nullptr,
                  gosterilenKapsam() != Kapsam::acik ? aciklama(kapaliDosyaUyarisi, Yazi::dipnot) : nullptr,
                  ilerleme(), hata_ ? satirHatasi(*hata_) : nullptr, dugmeler()});
}

QWidget* BilgisayaraIndirDugmesi::kapsamSecici()
{
    QStringList basliklar;
    for (const Kapsam kapsam : butunDegerler<Kapsam>())
        basliklar << hizmet::kapsamBasligi(kapsam);
    // The position in the strip is cast to Kapsam and back, so the enum must count from 0 in the
    // order of butunDegerler.
    auto* secici = secimSeridi(
        u"Kapsam"_s, basliklar, int(gosterilenKapsam()), [this](int sira) { kapsamSecildi(Kapsam(sira)); },
        true);
    ipucuVer(secici, aktifIndirme() ? u"Süren indirmenin kapsamı; değiştirmek indirmeyi yeniden başlatır."_s
                                    : u"İndirilecek dosyalar"_s);
    return secici;
}

Oge BilgisayaraIndirDugmesi::ilerleme()
{
    if (!ozet_)
        return durumOlsun(aciklama(u"Etkin UYAP kimliğinin seçilen dosyalarındaki evraklar sırayla, UYAP "
                                   u"sınırlarına takılmadan bu bilgisayara indirilir."_s));
    using Durum = hizmet::IndirmePlani::Durum;
    // By cases: documents are counted only as their case is reached, so that bar would always be nearly full.
    const auto [biten, toplam] = ozet_->tarama.value_or(
        hizmet::IndirmeOzeti::Tarama{ozet_->bitenDosya, ozet_->bitenDosya + ozet_->kalanDosya});
    const bool bekliyor = ozet_->durum == Durum::sinirBekliyor || ozet_->durum == Durum::tempoBekliyor;
    auto* durum = genis(kutu(dikey(0, {metin(ozet_->metin(), Yazi::aciklama)})));
    // Not each document is news.
    durum->setAccessibleName(ozet_->suruyor() ? ozet_->metin().section(u':', 0, 0) : ozet_->metin());
    return dikey(
        10, {durumOlsun(durum),
             ozet_->tarama || toplam > 0 ? new IlerlemeCubugu(u"Evrak indirme"_s, biten, toplam) : nullptr,
             bekliyor && ozet_->bekleBitis ? new GeriSayim(saat_, *ozet_->bekleBitis, u"Yeniden deneme:"_s)
                                           : nullptr});
}

Oge BilgisayaraIndirDugmesi::dugmeler()
{
    if (aktifIndirme())
        return yatay(12, {duraklatDevamDugmesi(*indirici_, *ozet_),
                          dugme(u"Durdur"_s, [this] { indirici_->durdur(); }, {.tur = DugmeTuru::tehlike})});
    const bool bagli = model_.bilesenDurumu(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli;
    // The scope is read at the click, not when the button is built.
    const auto basla = [this] {
        if (indirici_)
            kapsam_.baslat(baslat(secim_, indirici_->kapsamlaBaslat(secim_)));
    };
    return yatay(12, {dugme(u"Başlat"_s, basla, {.tur = DugmeTuru::birincil, .etkin = bagli}),
                      bagli ? nullptr : pay(aciklama(u"Önce UYAP'a bağlanın."_s, Yazi::dipnot))});
}

// During a download a new scope means starting over, so it is asked about first, and until then
// yenile puts the strip back to the running scope. Otherwise the choice holds and is saved at
// once.
void BilgisayaraIndirDugmesi::kapsamSecildi(Kapsam kapsam)
{
    if (kapsam == gosterilenKapsam())
        return;
    if (aktifIndirme()) {
        kapsam_.baslat(sorupYenidenBaslat(kapsam));
    } else {
        // A saved scope that is still being read would overwrite the choice just made.
        kapsamOkuma_.iptal();
        secim_ = kapsam;
        if (indirici_)
            indirici_->kapsamKaydet(kapsam);
    }
    yenile();
}

// Runs until the stream ends, and keeps just the latest summary.
Gorev<void> BilgisayaraIndirDugmesi::ozetiIzle()
{
    auto akis = indirici_->ozetAkisi();
    while (const auto ozet = co_await akis.sonraki()) {
        ozet_ = *ozet;
        yenile();
    }
}

Gorev<void> BilgisayaraIndirDugmesi::kayitliKapsamiOku()
{
    secim_ = co_await indirici_->kayitliKapsam();
    yenile();
}

Gorev<void> BilgisayaraIndirDugmesi::tahminEt(Kapsam kapsam)
{
    tahmin_ = co_await indirici_->tahmin(kapsam);
    yenile();
}

Gorev<void> BilgisayaraIndirDugmesi::sorupYenidenBaslat(Kapsam kapsam)
{
    const QString soru =
        u"İndirme yeniden başlatılsın mı? Süren indirme durdurulur ve “%1” kapsamıyla baştan "
        u"başlar. İndirilmiş evraklar korunur."_s.arg(hizmet::kapsamBasligi(kapsam));
    // Without her consent nothing has changed: the old download goes on.
    if (co_await onayAl(this, soru, u"Yeniden başlat"_s))
        co_await baslat(kapsam, indirici_->kapsamDegistir(kapsam));
}

// Shared by the first start and the restart. The old error disappears before the task is awaited,
// and a new one shows after it. secim_ follows only on success, so a failed start leaves the
// earlier choice.
Gorev<void> BilgisayaraIndirDugmesi::baslat(Kapsam kapsam, Gorev<void> islem)
{
    hata_.reset();
    yenile();
    try {
        co_await std::move(islem);
        secim_ = kapsam;
    } catch (const KovenarHatasi& hata) {
        hata_ = hata.ileti;
    } catch (const std::exception&) {
        hata_ = u"İşlem tamamlanamadı."_s;
    }
    yenile();
}

} // namespace kovenar::arayuz
