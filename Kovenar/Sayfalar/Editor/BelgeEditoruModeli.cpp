/*
 * Holds the text that is being edited and keeps it in step with its place, a draft on the server
 * or a file. An edit passes through degisiklikOldu and a short wait to kendiligindenKaydet, which
 * saves under the lock of that place. In the other direction yokla and dosyayaBak look for
 * somebody else's changes; these are loaded when nothing is unsaved, and otherwise settled by
 * uzlastir or by the save itself. nesil_ grows when a save begins or a newer text is taken in,
 * which marks answers asked for earlier as outdated. After a co_await, taslak_ and dosya_ may have
 * changed.
 */
#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"

#include "Kovenar/Sayfalar/Editor/KayitYeri.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"
#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QCryptographicHash>
#include <QFileInfo>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

// Counted from the last edit, as each one replaces the waiting task: keys at 0, 1000 and 2000 ms
// lead to one save at 3500.
constexpr qint64 kayitGecikmesiMs = 1500;
constexpr qint64 yoklamaAraligiMs = 4000;
// A share that is away must not hold up a filing.
constexpr qint64 diskSiniriMs = 5000;
const QString yuklemeGeriAlindi =
    u"Başkasının değişikliği geri alındı; Ctrl+Y ya da UDF Editörü'nde “Önceki hâlini aç” ile geri gelir."_s;
const QString degistirilemez = u"Taslak onaylandığı ya da kapandığı için değiştirilemez."_s;

bool icerikVar(const UdfBelge& belge)
{
    return std::ranges::any_of(belge.bloklar, [](const UdfBlok& blok) {
        const auto* paragraf = std::get_if<UdfParagraf>(&blok);
        return !paragraf || std::ranges::any_of(paragraf->runlar, [](const UdfRun& run) {
            return !run.metin.isEmpty() || run.gorsel;
        });
    });
}

QByteArray metinOzeti(const QString& metin)
{
    return QCryptographicHash::hash(metin.toUtf8(), QCryptographicHash::Sha256);
}

} // namespace

BelgeEditoruModeli::BelgeEditoruModeli(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , imza_(ortam, *this)
{
    connect(&ortam.kaynakDeposu, &KaynakDeposu::degisti, this, &DegisenModel::degisti);
    connect(&depo_, &QTextDocument::undoCommandAdded, this, [this] {
        // What was taken back before can't come again.
        if (yuklemeGeride_ && !yukleniyor_)
            yuklemeAdimi_ = 0;
    });
    // Unfinished input also counts as a change of the contents, but not as a modification.
    connect(&depo_, &QTextDocument::contentsChanged, this, [this] {
        // Loading also changes the contents, but it is neither an edit nor an undo of hers.
        if (yukleniyor_)
            return;
        yuklemeyeBak();
        if (depo_.isModified())
            degisiklikOldu();
        // With every edit undone, closing has nothing to ask.
        if (!yeriVar() && !depo_.isUndoAvailable())
            kayitAyarla(acilista_);
    });
}

BelgeEditoruModeli::BelgeEditoruModeli(const ArayuzOrtami& ortam, const Taslak& taslak,
                                       TaslakBildirimi bildir)
    : BelgeEditoruModeli(ortam)
{
    bildir_ = bildir ? std::move(bildir) : [](const Taslak&) {};
    // Must come before yokla, whose loop ends at once without a draft. taslak_ is still empty
    // here, so this first load can't be undone.
    taslagiYukle(taslak, true);
    yoklamaGorevi_.degistir(yokla());
}

BelgeEditoruModeli::BelgeEditoruModeli(const ArayuzOrtami& ortam, const UdfBelge& belge,
                                       std::optional<QString> yol, const QString& baslik,
                                       const OkunanUdf& okunan)
    : BelgeEditoruModeli(ortam)
{
    dosya_ = std::make_shared<BelgeDosyasi>(yol, okunan);
    baslik_ = yol ? QFileInfo(*yol).completeBaseName() : baslik;
    depoyaYukle(UdfXmlYazici::yazilan(belge), false);
    // Text that came from no file is unsaved from the start, and acilista_ keeps that for when
    // every later edit is undone.
    if (!yol && okunan.veri.isEmpty() && icerikVar(belge) && !saltOkunur())
        kayit_ = acilista_ = KayitDurumu::degisti;
}

std::unique_ptr<BelgeEditoruModeli> BelgeEditoruModeli::duzenlenebilirKopya(const ArayuzOrtami& ortam,
                                                                            const UdfBelge& belge,
                                                                            const QString& imzaliDosya,
                                                                            const OkunanUdf& okunan)
{
    const QString baslik = QFileInfo(imzaliDosya).completeBaseName() + u" (düzenlenmiş)"_s;
    // Built without a path so that the given title is used and not the file's name. dosya_ and
    // imzaliAsil_ are then one object until dosyayaYaz puts another in dosya_.
    auto kopya = std::make_unique<BelgeEditoruModeli>(ortam, belge, std::nullopt, baslik, okunan);
    kopya->dosya_ = kopya->imzaliAsil_ = std::make_shared<BelgeDosyasi>(imzaliDosya, okunan);
    kopya->imzaGecerli_ = UdfDosyasi::imza(okunan.veri) == UdfImzasi::gecerli;
    return kopya;
}

// The state

void BelgeEditoruModeli::kayitAyarla(KayitDurumu kayit, const QString& hata)
{
    if (kayit_ == kayit && kayitHatasi_ == hata)
        return;
    kayit_ = kayit;
    kayitHatasi_ = hata;
    Q_EMIT degisti();
}

void BelgeEditoruModeli::bildirimAyarla(const QString& bildirim)
{
    // oteki_ belongs to the notice that named it. Who wants it with a new notice sets it after
    // this call.
    oteki_.reset();
    ata(bildirim_, bildirim);
}

void BelgeEditoruModeli::baslikAyarla(const QString& baslik)
{
    const bool baska = baslik != baslik_;
    ata(baslik_, baslik);
    if (baska && taslak_)
        degisiklikOldu();
}

void BelgeEditoruModeli::evrakTuruAyarla(const QString& tur)
{
    const bool baska = tur != evrakTuru_;
    ata(evrakTuru_, tur);
    if (baska)
        degisiklikOldu();
}

bool BelgeEditoruModeli::saltOkunur() const
{
    return depo_.yalinMi() || (taslak_ && taslak_->durum != TaslakDurumu::bekliyor);
}

// With the steps of her own she may take back somebody else's text, too, and bring it again.
void BelgeEditoruModeli::yuklemeyeBak()
{
    // yuklemeAdimi_ is the number of undo steps right after the load, 0 when there is none to
    // watch. With 5, an undo to 4 takes the load back, and a redo to 5 brings it again.
    const bool geride = depo_.availableUndoSteps() < yuklemeAdimi_;
    if (!yuklemeAdimi_ || geride == yuklemeGeride_)
        return;
    yuklemeGeride_ = geride;
    dosya_->yuklemeGeriAlindi(geride);
    if (geride) {
        Q_EMIT metniGitti(*dosya_->yol(), dosya_->yazdigimiz());
        bildirimAyarla(baskasindan_ = yuklemeGeriAlindi);
        return;
    }
    baskasindan_.clear();
    // Looks for a part, because eksiksizMi may have put its own words around the notice. yandaki_
    // is the one about a copy kept beside, if that is still unread.
    if (bildirim_.contains(yuklemeGeriAlindi))
        bildirimAyarla(yandaki_);
}

UdfBelge BelgeEditoruModeli::belge() const
{
    UdfBelge sonuc = sabit_;
    if (!depo_.yalinMi())
        sonuc.bloklar = UdfMetinCozucu::bloklar(depo_);
    return sonuc;
}

void BelgeEditoruModeli::depoyaYukle(const UdfBelge& belge, bool geriAlinir)
{
    Q_EMIT yuklenecek();
    sabit_ = belge;
    // Writing begins justified.
    const bool bos = belge.bloklar.isEmpty() || (!yol() && belge.bloklar == UdfBelge::bos().bloklar);
    const QList<UdfBlok> bloklar =
        bos ? QList<UdfBlok>{UdfParagraf{.hizalama = UdfHizalama::ikiYana}} : belge.bloklar;
    yukleniyor_ = true;
    if (geriAlinir)
        depo_.degistir(bloklar, belge.sayfa);
    else
        depo_.yukle(bloklar, belge.sayfa);
    yukleniyor_ = false;
    if (depo_.yalinMi())
        bildirim_ = UdfMetni::yalinUyarisi + u" Düzenlenemiyor."_s;
    Q_EMIT yuklendi();
}

// Saving

void BelgeEditoruModeli::degisiklikOldu()
{
    if (saltOkunur())
        return;
    kayitAyarla(KayitDurumu::degisti);
    Q_EMIT duzenlendi();
    if (yeriVar())
        kayitGorevi_.degistir(birazdanKaydet());
}

Gorev<void> BelgeEditoruModeli::birazdanKaydet()
{
    co_await ortam_.saat.bekle(kayitGecikmesiMs);
    // The next key ends this wait, but not the save.
    if (yeriVar())
        baslat(kendiligindenKaydet());
}

Gorev<void> BelgeEditoruModeli::kaydet(bool zorla)
{
    // Or it is about to be saved in the place that she has just chosen.
    if (!yeriVar() && !yerKilidi_.mesgul()) {
        if (zorla || kaydedilir())
            co_await farkliKaydet();
        co_return;
    }
    // The shared path saves, and what it left behind decides: a file that is gone leads to the
    // choice of another place, an error or conflict ends here, and a good save makes these bytes
    // what geriVer puts back.
    co_await kendiligindenKaydet(zorla);
    if (dosyaYok())
        co_await farkliKaydet();
    else if (kayit_ != KayitDurumu::hata && !catismaVar())
        dosya_->eldenKaydedildi();
}

Gorev<void> BelgeEditoruModeli::kendiligindenKaydet(bool zorla)
{
    if (yerKilidi_.mesgul())
        co_await yerKilidi_.al();
    if (!yeriVar())
        co_return;
    // A share that was away may come back with another text, which this one must not replace.
    if (dosyaYok() && dosya_->tutar(belge())) {
        co_await dosyayaBak();
        co_return;
    }
    // Only the version that the user has seen is overwritten.
    const auto gorulen = zorla ? catisma_ : std::nullopt;
    // The copy keeps the file object, and with it the lock taken here, alive while this waits,
    // even if dosya_ is replaced.
    const Dosya dosya = dosya_;
    SeriKilit& sira = taslak_ ? sunucuKilidi_ : dosya->sira();
    const bool bekledi = sira.mesgul();
    const KilitTutamaci kilit = co_await sira.al();
    // Nothing is saved when the draft was closed meanwhile; when all is saved already, unless she
    // forces it and no other save ran before; when a conflict came that she hasn't seen; or when
    // the file rests for one and she didn't ask.
    if (saltOkunur() || (kayit_ == KayitDurumu::kaydedildi && (bekledi || !zorla)) ||
        (catisma_ && !gorulen) || (dosya->catisan() && !zorla))
        co_return;
    if (taslak_) {
        // The digest of the version she chose to overwrite is sent as the expected one, so that a
        // still newer one is refused. gorulen is set here, or the check above would have returned.
        const Taslak& taban = catisma_ && gorulen->icerikSha256 ? *gorulen : *taslak_;
        co_await taslagiKaydet(taban.icerikSha256.value_or(QString()));
    } else if (yol() && &sira == &dosya_->sira()) {
        // The lock was taken for the place of that time. If another was chosen during the wait,
        // this lock doesn't cover it, and nothing is written.
        co_await dosyayaYaz(dosya, zorla ? BelgeDosyasi::Yazma::uzerine : BelgeDosyasi::Yazma::kendiliginden);
    }
}

UdfBelge BelgeEditoruModeli::kaydaBasla()
{
    // From here to the copy of the text nothing is awaited, so no key falls in between. Clearing
    // the modified flag lets contentsChanged tell later edits from unfinished input.
    ++nesil_;
    kayitGorevi_.iptal();
    kayitAyarla(KayitDurumu::kaydediliyor);
    depo_.setModified(false);
    return belge();
}

void BelgeEditoruModeli::kayitBitti()
{
    // Still kaydediliyor means that nothing was typed during the save. After typing it is degisti,
    // and the rest needs a save of its own.
    if (kayit_ == KayitDurumu::kaydediliyor)
        kayitAyarla(KayitDurumu::kaydedildi);
    else
        degisiklikOldu();
}

// Drafts

Gorev<void> BelgeEditoruModeli::taslagiKaydet(QString beklenen)
{
    const QString id = taslak_->id;
    const QString baslik = kenarBosluksuz(baslik_).toString();
    const QString tur = kenarBosluksuz(evrakTuru_).toString();
    // kaydaBasla runs here, while the lambda is being made; only the writing of the XML happens in
    // the background.
    const auto yazilan = co_await arkaPlanda([belge = kaydaBasla()] {
        const QString xml = UdfXmlYazici::yaz(belge);
        return std::pair(xml, metinOzeti(xml));
    });
    if (!taslak_)
        co_return;
    // Noted before sending: if the answer is lost, the text may have arrived all the same, and
    // uzlastir then knows it as ours.
    yanitsizlar_.insert(yazilan.second);
    std::optional<Taslak> yeni;
    QString kod, ileti = u"Kaydedilemedi; bağlantıyı denetleyip yeniden deneyin."_s;
    try {
        yeni = co_await ortam_.panelServisleri.taslakDuzenle(id, baslik, tur, yazilan.first, beklenen);
    } catch (const KovenarHatasi& hata) {
        kod = hata.kod;
        ileti = kod == u"DEGISTIRILEMEZ" ? degistirilemez : hata.ileti;
    } catch (const std::exception&) {
    }
    if (!taslak_)
        co_return;
    if (yeni) {
        yeni->metin = yazilan.first;
        tabanYap(*yeni);
        kayitBitti();
        bildir_(*yeni);
        co_return;
    }
    // Also after a refused digest: the check that follows may fail too.
    kayitAyarla(KayitDurumu::hata, ileti);
    // With a conflict on the bar already, a refused digest means a version newer than the one she
    // saw. That is no failure: she is asked again with the new one.
    if (kod == u"HASH_UYUSMAZ" && catisma_)
        kayitAyarla(KayitDurumu::degisti);
    if (kod == u"HASH_UYUSMAZ" || kod == u"DEGISTIRILEMEZ")
        co_await sunucudanYenile();
}

Gorev<void> BelgeEditoruModeli::yokla()
{
    while (taslak_) {
        co_await ortam_.saat.bekle(yoklamaAraligiMs);
        if (taslak_ && !sunucuKilidi_.mesgul())
            co_await sunucudanYenile();
    }
}

Gorev<void> BelgeEditoruModeli::sunucudanYenile()
{
    const quint64 nesil = nesil_;
    std::optional<Taslak> yeni;
    try {
        yeni = (co_await ortam_.panelServisleri.taslakAyrintisi(taslak_->id)).taslak;
    } catch (const std::exception&) {
        // The next check tries again.
    }
    // A save or load that began during the request has raised nesil_, and the answer then
    // describes an older state.
    if (yeni && taslak_ && nesil == nesil_)
        uzlastir(*yeni);
}

void BelgeEditoruModeli::uzlastir(const Taslak& yeni)
{
    // A conflict already shown is the measure, or the same one would be reported at each check.
    const Taslak& bilinen = catisma_ ? *catisma_ : *taslak_;
    if (yeni.icerikSha256 == bilinen.icerikSha256 && yeni.durum == bilinen.durum)
        return;
    const bool bizim = yanitsizlar_.contains(metinOzeti(yeni.metin));
    const bool ayniMetin = bizim || yeni.metin == taslak_->metin;
    const bool acik = yeni.durum == TaslakDurumu::bekliyor;

    // Loads when nothing is unsaved, or when the server has exactly what is on the screen because
    // only the answer to our save was lost.
    if (kayit_ == KayitDurumu::kaydedildi ||
        (bizim && yeni.metin == UdfXmlYazici::yaz(belge()) && yeni.baslik == kenarBosluksuz(baslik_) &&
         yeni.evrakTuru == kenarBosluksuz(evrakTuru_))) {
        if (!ayniMetin)
            bildirim_ = u"Taslak başka bir yerden güncellendi (ör. asistan); en son hâli yüklendi."_s;
        taslagiYukle(yeni, !ayniMetin);
    } else if (ayniMetin && acik) {
        // Merged before tabanYap replaces the old base. With base A and the server's B, an
        // untouched A becomes B, while a C that she typed stays and is saved onto the new base.
        baslik_ = baslik_ == taslak_->baslik ? yeni.baslik : baslik_;
        evrakTuru_ = evrakTuru_ == taslak_->evrakTuru ? yeni.evrakTuru : evrakTuru_;
        tabanYap(yeni);
        degisiklikOldu();
    } else {
        // The status counts at once, so that a closed draft becomes read-only; the other text
        // waits in catisma_ for her choice.
        taslak_->durum = yeni.durum;
        ata(catisma_, yeni);
        kayitAyarla(acik ? KayitDurumu::degisti : KayitDurumu::hata, acik ? QString() : degistirilemez);
        if (acik)
            return;
    }
    bildir_(yeni);
}

void BelgeEditoruModeli::tabanYap(const Taslak& yeni)
{
    ++nesil_;
    taslak_ = yeni;
    catisma_.reset();
    yanitsizlar_.clear();
    Q_EMIT degisti();
}

void BelgeEditoruModeli::taslagiYukle(const Taslak& yeni, bool metniDe)
{
    if (metniDe)
        depoyaYukle(hizmet::TaslakBelgesi::gosterilen(yeni.metin), taslak_.has_value());
    depo_.setModified(false);
    baslik_ = yeni.baslik;
    evrakTuru_ = yeni.evrakTuru;
    kayitGorevi_.iptal();
    kayitAyarla(KayitDurumu::kaydedildi);
    tabanYap(yeni);
}

void BelgeEditoruModeli::onlarinkiniYukle()
{
    if (const auto surum = dosya_->catisan(); surum && !dosya_->sira().mesgul()) {
        const QByteArray benimki = dosya_->paketle(belge());
        kayitGorevi_.iptal();
        // Without this dosyayaBak, called below, would save instead of looking.
        kayitAyarla(KayitDurumu::kaydedildi);
        baskasininkiniYukle(*surum);
        // The last one kept is the first that she is offered.
        Q_EMIT metniGitti(*dosya_->yol(), benimki);
        // They may have gone on.
        baslat(dosyayaBak());
    }
    // While ours is on its way, theirs is about to be replaced.
    if (!catisma_ || sunucuKilidi_.mesgul())
        return;
    // A copy, because tabanYap clears catisma_ and sets taslak_ from what it is given.
    const Taslak yeni = *catisma_;
    taslagiYukle(yeni, true);
    bildir_(yeni);
}

void BelgeEditoruModeli::taslaktanAyir()
{
    // Ends yokla, and a save still on its way finds no draft and says nothing. Undoing all edits
    // must not make the text look saved, hence acilista_.
    taslak_.reset();
    catisma_.reset();
    kayitAyarla(acilista_ = KayitDurumu::degisti);
    bildirimAyarla(u"Oturum kapandığı için taslak kaydedilemedi. Yazdıklarınızı .udf olarak "
                   u"kaydedebilirsiniz."_s);
}

// Files

Gorev<bool> BelgeEditoruModeli::dosyayaYaz(Dosya dosya, BelgeDosyasi::Yazma yazma)
{
    yazilan_ = dosya;
    std::optional<UdfDosyasi::Kopya> kopya;
    QString hata;
    try {
        kopya = co_await dosya->yaz(kaydaBasla(), yazma);
    } catch (const std::exception& neden) {
        hata = (dosya->kayip() ? QString() : u"Kaydedilemedi: "_s) + UdfDosyasi::hataMetni(neden);
    }
    // She has chosen another place meanwhile.
    if (yazilan_ != dosya)
        co_return false;
    if (!hata.isEmpty()) {
        kayitAyarla(KayitDurumu::hata, hata);
        co_return false;
    }
    if (dosya->catisan()) {
        // Set directly, since after typing kayit_ is degisti already, and kayitAyarla would then
        // send no signal for the new conflict.
        kayit_ = KayitDurumu::degisti;
        Q_EMIT degisti();
        co_return false;
    }
    // The document moves to the new place only after the write has succeeded, and before
    // kayitBitti, which may schedule the next save there.
    if (dosya_ != dosya) {
        baslik_ = QFileInfo(*dosya->yol()).completeBaseName();
        ata(dosya_, dosya);
    }
    kayitBitti();
    if (sahibindeMi())
        YerelUdfBelgeleri::paylasilan(ortam_).ekle(*dosya->yol());
    if (kopya)
        kopyayiBildir(*kopya);
    co_return true;
}

void BelgeEditoruModeli::kopyayiBildir(const UdfDosyasi::Kopya& kopya)
{
    const QString neden =
        kopya.baskasinin ? u"Dosya siz düzenlerken başka bir yerden değiştirilmiş; değişmiş hâli"_s
        : sabit_.yitenler.isEmpty()
            ? u"Üzerine yazdığınız dosyanın önceki hâli"_s
            : u"Kovenar dosyadaki şunları saklayamıyor: %1. Önceki hâli"_s.arg(sabit_.yitenler.join(u", "_s));
    bildirimAyarla(neden + u" aynı klasöre kaydedildi: "_s + QFileInfo(kopya.yol).fileName());
    // Both are for eksiksizMi: the copy beside has yet to be read, while a version loaded earlier
    // no longer matters.
    if (kopya.baskasinin) {
        yandaki_ = bildirim_;
        baskasindan_.clear();
    }
}

Gorev<void> BelgeEditoruModeli::farkliKaydet()
{
    const auto yer = co_await kayitYeriIste(ortam_, *this, u"UDF belgesini kaydet"_s, u".udf"_s);
    if (!yer)
        co_return;
    const KilitTutamaci kilit = co_await yerKilidi_.al();
    if (const QString onceki = std::exchange(yerHatasi_, {}); !onceki.isEmpty() && onceki == bildirim_)
        bildirimAyarla({});
    const bool kayitliydi = kayit_ == KayitDurumu::kaydedildi;
    if (yer->engel)
        kayitAyarla(KayitDurumu::hata, *yer->engel);
    else if (co_await yeniYereYaz(*yer))
        co_return;
    // In its own place the document is as it was.
    if (!yeriVar() || kayit_ != KayitDurumu::hata)
        co_return;
    bildirimAyarla(yerHatasi_ = kayitHatasi_);
    // The old place still stands, so the failure is a notice, and saving there goes on. The
    // modified flag tells whether she typed during the attempt.
    if (kayitliydi && !depo_.isModified())
        kayitAyarla(KayitDurumu::kaydedildi);
    else
        degisiklikOldu();
}

Gorev<bool> BelgeEditoruModeli::yeniYereYaz(KayitYeri yer)
{
    if (sahibindeMi())
        YerelUdfBelgeleri::paylasilan(ortam_).sonKlasoruKaydet(QFileInfo(yer.yol).path());
    // A draft's save that is still on its way must not report into this one.
    const auto eskiTaslak = std::exchange(taslak_, std::nullopt);
    const auto eskiCatisma = std::exchange(catisma_, std::nullopt);
    // The same real file under another name keeps its object, and with it the lock and what is
    // known of its contents.
    const Dosya eski = dosya_,
                yeni = eski->ayniMi(yer.gercekYol) ? eski : eski->yeniYerde(yer.yol, yer.gercekYol);
    const KilitTutamaci sira = co_await yeni->sira().al();
    if (!co_await dosyayaYaz(yeni, BelgeDosyasi::Yazma::yeniYere)) {
        if (eskiTaslak) {
            catisma_ = eskiCatisma;
            ata(taslak_, eskiTaslak);
            yoklamaGorevi_.degistir(yokla());
        }
        co_return false;
    }
    yeni->eldenKaydedildi();
    if (eski == yeni || !eski->yol())
        co_return true;
    // Renamed, it may be the very file that she has chosen.
    const bool adiDegismis = eski->kayip() == std::errc::no_such_file_or_directory;
    // From a.udf to b.udf she has made a new document, and a.udf is put back to its former text.
    // From a.udf to a.udf in another folder she has made a copy, and both keep the text.
    if (eski->ad() != yeni->ad() && !adiDegismis) {
        co_await sinirla(kapsam_, ortam_.saat, cevir(eski), diskSiniriMs);
    } else if (!eski->oncekisi().isEmpty()) {
        // The same name in another place is a copy, and both keep the text. Or another client's petition.
        Q_EMIT metniGitti(*eski->yol(), eski->oncekisi());
        if (eski->kayip() || eski->catisan())
            co_return true;
        bildirimAyarla(u"Yazdıklarınız önceki yerinde de duruyor: "_s + UdfDosyasi::kisaYol(*eski->yol()));
        ata(oteki_, eski);
    }
    co_return true;
}

// An old petition that she made a new one from is as it was: typing had been saved in it unasked.
Gorev<void> BelgeEditoruModeli::cevir(Dosya eski)
{
    QString sonuc;
    Dosya cevrilen;
    try {
        if (co_await eski->geriVer()) {
            cevrilen = eski;
            sonuc = eski->geriVerildi() ? u" önceki hâline döndürüldü."_s : u" yazdıklarınızla kaydedildi."_s;
        } else if (!eski->oncekisi().isEmpty()) {
            sonuc = u" bu arada değiştirilmiş; olduğu gibi kaldı."_s;
        }
    } catch (const std::exception& neden) {
        sonuc = (eski->geriVerildi() ? u" kaydedilemedi: "_s : u" önceki hâline döndürülemedi: "_s) +
                UdfDosyasi::hataMetni(neden);
    }
    // After a successful geriVer this is the text just taken out of the file.
    Q_EMIT metniGitti(*eski->yol(), eski->oncekisi());
    if (sonuc.isEmpty())
        co_return;
    bildirimAyarla(eski->ad() + sonuc);
    ata(oteki_, cevrilen);
}

Gorev<void> BelgeEditoruModeli::otekiniCevir()
{
    // Copied first, as bildirimAyarla clears oteki_.
    const Dosya eski = oteki_;
    bildirimAyarla({});
    co_await cevir(eski);
}

Gorev<void> BelgeEditoruModeli::dosyayaBak()
{
    const Dosya dosya = dosya_;
    if (!dosya->yol())
        co_return;
    // Unsaved text calls for a save, not a look. The exception is a missing file that last held
    // this very text: if it is back, there is nothing to save.
    if (kayit_ != KayitDurumu::kaydedildi && !(dosyaYok() && dosya->tutar(belge()))) {
        const bool yoktu = dosyaYok();
        // Her button for another place stays as long as there is nothing to save to.
        if (yoktu)
            co_await dosya->bak();
        // Saving looks for itself.
        if (yol() && !dosyaYok() && (yoktu || kayit_ != KayitDurumu::hata))
            co_await kendiligindenKaydet();
        co_return;
    }
    const quint64 nesil = nesil_;
    const KayitDurumu kayit = kayit_;
    const auto yeni = co_await dosya->bak();
    if (nesil != nesil_ || dosya != dosya_ || kayit != kayit_)
        co_return;
    if (dosya->kayip()) {
        // On a stick that she has taken along, or a share that is away, the text is where it was.
        if (yol() && !UdfDosyasi::uzaktaMi(dosya->kayip())) {
            // It is in this window alone by now.
            kayitAyarla(KayitDurumu::hata, UdfDosyasi::hataMetni(std::system_error(dosya->kayip())));
            Q_EMIT duzenlendi();
        }
        co_return;
    }
    kayitAyarla(KayitDurumu::kaydedildi);
    if (yeni)
        baskasininkiniYukle(*yeni);
}

void BelgeEditoruModeli::baskasininkiniYukle(const BelgeDosyasi::Surum& surum)
{
    ++nesil_;
    // Both are read before yuklendi replaces what they are taken from.
    Q_EMIT metniGitti(*dosya_->yol(), dosya_->oncekisi());
    Q_EMIT metniGitti(*dosya_->yol(), dosya_->yazdigimiz());
    dosya_->yuklendi(surum);
    imzaGecerli_ = surum.imza == UdfImzasi::gecerli;
    Q_EMIT degisti();
    // Other bytes with the same document, such as a new signature, need no load and leave the undo
    // steps alone.
    if (surum.belge == belge())
        return;
    eksikKabul_ = false;
    depoyaYukle(surum.belge, true);
    yuklemeAdimi_ = depo_.availableUndoSteps();
    yuklemeGeride_ = false;
    bildirimAyarla(
        u"Dosya başka bir yerden değiştirilmiş; en son hâli yüklendi. Önceki metin Ctrl+Z ile geri gelir."_s);
    baskasindan_ = bildirim_;
}

Gorev<bool> BelgeEditoruModeli::eksiksizMi()
{
    co_await sinirla(kapsam_, ortam_.saat, dosyayaBak(), diskSiniriMs);
    // What is still on its way must not change the text any more.
    ++nesil_;
    // The bar asks already.
    if (dosya_->catisan())
        co_return false;
    // Stops once for each such change: the words are cleared here, so a second try with the same
    // text gets past.
    if (!baskasindan_.isEmpty() || !yandaki_.isEmpty()) {
        const QString olan = std::exchange(baskasindan_, {}) + u' ' + std::exchange(yandaki_, {});
        bildirimAyarla(u"Metni okuyup yeniden deneyin. "_s + olan.trimmed());
        co_return false;
    }
    // A yes holds until another text is loaded. With yitenler empty nothing is lost, and in a file
    // that we wrote the losses have already happened.
    if (!eksikKabul_)
        eksikKabul_ = sabit_.yitenler.isEmpty() || dosya_->bizYazdik() || co_await eksikSor(sabit_.yitenler);
    co_return eksikKabul_;
}

} // namespace kovenar::arayuz
