/*
 * Keeps a copy of an edited document on disk until the document is saved, and finds the copies
 * that were left behind. An edit starts a wait, then yaz takes a snapshot and the single-threaded
 * `yazici_` writes it, sealed if possible. kalanlar collects what is left through oku, and devral
 * goes on with such a copy under its old file name. sahipAyarla and sil wait for `yazici_` before
 * they touch the file.
 */
#include "Kovenar/Sayfalar/Editor/KurtarmaKopyasi.h"

#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarAlan/Hesap/KisiOzeti.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <QDirIterator>
#include <QUuid>

namespace kovenar::arayuz {

namespace {

// After the automatic save, which mostly makes a copy needless.
constexpr qint64 gecikmeMs = 3'000;
constexpr qint64 yenidenDenemeMs = 30'000;
const QString muhurluUzanti = u".enc"_s;
const QString acikUzanti = u".acik"_s;

// An empty owner means the root folder, where copies without an account lie.
QString klasor(const ArayuzOrtami& ortam, const QString& sahip)
{
    const QString kok = ortam.tercihler.klasor() + u"/Kurtarma"_s;
    return sahip.isEmpty() ? kok : kok + u'/' + kisiOzeti(sahip);
}

constexpr char denendiImi = '!';

// The title, a zero byte, the mark of a filing that was begun, the document.
QByteArray paketle(QString baslik, bool gonderimDenendi, const uyap::UdfBelge& belge)
{
    const QByteArray im(gonderimDenendi ? 1 : 0, denendiImi);
    // oku splits at the first zero byte, so the title must hold none.
    return baslik.remove(QChar(0)).toUtf8() + '\0' + im + UdfDosyasi::paketle(belge);
}

} // namespace

// A locked keyring must not cost her the text: then it is kept unsealed, readable for her alone.
KurtarmaKopyasi::Kopya KurtarmaKopyasi::kopyaYaz(UyapDepoPortu& depo, const QString& yer, const QString& ad,
                                                 const QByteArray& veri)
{
    // The new copy is written before the other kind goes, so an end in between leaves two copies
    // rather than none. When both writes fail, nothing is deleted.
    DosyaDeposu dosyalar(yer);
    if (depo.yaz(ad + muhurluUzanti, veri)) {
        dosyalar.sil(ad + acikUzanti);
        return Kopya::muhurlu;
    }
    if (!dosyalar.yaz(ad + acikUzanti, veri))
        return Kopya::eksik;
    dosyalar.sil(ad + muhurluUzanti);
    return Kopya::acik;
}

struct KurtarmaKopyasi::Yer
{
    QString yol;
    std::shared_ptr<UyapDepoPortu> depo;
    std::optional<QString> sahip; // absent: another account's
    QStringList adlar = {};
};

Gorev<QList<KurtarmaKopyasi::Kalan>>
KurtarmaKopyasi::kalanlar(const ArayuzOrtami& ortam, const QStringList& tutulanlar, QThreadPool& okuyucu)
{
    const QString kok = klasor(ortam, {}), kullaniciId = ortam.model.kullaniciId();
    const auto yer = [&ortam](const QString& yol, const std::optional<QString>& sahip) {
        return Yer{yol, ortam.kaynakDeposu.servisler().sifreliDepo(yol), sahip};
    };
    QList<Yer> yerler{yer(kok, QString())};
    // Those of earlier texts too, which lie a folder deeper and have no owner here.
    QDirIterator hesaplar(kok, QDir::Dirs | QDir::NoDotAndDotDot, QDirIterator::Subdirectories);
    while (hesaplar.hasNext()) {
        const QString yol = hesaplar.next();
        yerler.append(
            yer(yol, yol == klasor(ortam, kullaniciId) ? std::optional(kullaniciId) : std::nullopt));
    }
    // Now: a copy that begins while these are read belongs to its window.
    for (Yer& y : yerler) {
        for (const QFileInfo& dosya : QDir(y.yol).entryInfoList(QDir::Files, QDir::Time)) {
            if (!tutulanlar.contains(dosya.completeBaseName()))
                y.adlar.append(dosya.completeBaseName());
        }
        // A sealed and an open copy of one document share the name without its ending.
        y.adlar.removeDuplicates();
    }
    return arkaPlanda(
        [yerler] {
            QList<Kalan> sonuc;
            for (const Yer& y : yerler) {
                for (const QString& ad : y.adlar) {
                    if (auto kalan = oku(y, ad))
                        sonuc.append(*std::move(kalan));
                }
            }
            return sonuc;
        },
        &okuyucu);
}

std::optional<KurtarmaKopyasi::Kalan> KurtarmaKopyasi::oku(const Yer& yer, const QString& ad)
{
    // The newest counts: an end between two steps may have left both kinds.
    const auto dosyalar =
        QDir(yer.yol).entryInfoList({ad + muhurluUzanti, ad + acikUzanti}, QDir::Files, QDir::Time);
    const bool acik = !dosyalar.isEmpty() && dosyalar[0].fileName().endsWith(acikUzanti);
    // A sealed copy with no owner here is passed over. An open one is still read, so that kopyaYaz
    // below can try to seal it, though without an owner it isn't returned.
    if (dosyalar.isEmpty() || !(acik || yer.sahip))
        return std::nullopt;
    const QString dosya = dosyalar[0].fileName();
    const QByteArray veri = (acik ? DosyaDeposu(yer.yol).oku(dosya) : yer.depo->oku(dosya)).veri;
    if (veri.isEmpty())
        return std::nullopt;
    const Kopya kopya = acik ? kopyaYaz(*yer.depo, yer.yol, ad, veri) : Kopya::muhurlu;
    const qsizetype ayrac = veri.indexOf('\0');
    QByteArray udf = veri.mid(ayrac + 1);
    const bool denendi = udf.startsWith(denendiImi);
    auto belge = yer.sahip ? uyap::UdfBelgeOkuyucu::okuUdf(udf.remove(0, denendi ? 1 : 0)) : std::nullopt;
    if (!belge)
        return std::nullopt;
    return Kalan{*yer.sahip, ad, QString::fromUtf8(veri.left(ayrac)), *std::move(belge), denendi, kopya};
}

KurtarmaKopyasi::KurtarmaKopyasi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model)
    : ortam_(ortam)
    , model_(model)
    , sahip_(ortam.model.kullaniciId())
{
    // One thread keeps the order.
    yazici_.setMaxThreadCount(1);
    // Typing on without a pause still gets a copy about 3 seconds after the first key, as
    // `geride_` stays set until yaz clears it.
    connect(&model, &BelgeEditoruModeli::duzenlendi, this, [this] {
        // Further keys don't put it off.
        if (!std::exchange(geride_, true))
            bekleme_.degistir(birazdanYaz());
    });
    // Written at once and with the mark, so that a copy found later tells that a filing was begun.
    connect(&model, &BelgeEditoruModeli::gonderilecek, this, [this] {
        gonderimDenendi_ = true;
        if (gerekli()) {
            geride_ = true;
            hemenYaz();
        }
    });
    connect(&model, &BelgeEditoruModeli::degisti, this, [this] {
        if (model_.kayit() == BelgeEditoruModeli::KayitDurumu::kaydedildi)
            sil();
    });
}

void KurtarmaKopyasi::devral(const Kalan& kalan)
{
    // The copy's owner goes in first, so that sahipAyarla looks for the file where it lies and
    // moves it from there to this window's account.
    const QString kullaniciId = std::exchange(sahip_, kalan.sahip);
    dosyaAdi_ = kalan.dosyaAdi;
    kopya_ = kalan.kopya;
    gonderimDenendi_ = kalan.gonderimDenendi;
    sahipAyarla(kullaniciId);
    if (kopya_ != Kopya::muhurlu)
        bekleme_.degistir(birazdanYaz());
}

void KurtarmaKopyasi::sahipAyarla(const QString& kullaniciId)
{
    if (kullaniciId == sahip_)
        return;
    // A queued write still goes to the old folder and settles `kopya_`, which picks the ending
    // below.
    yazici_.waitForDone();
    const QDir eski(klasor(ortam_, sahip_)), yeni(klasor(ortam_, kullaniciId));
    const QString dosya = dosyaAdi_ + (kopya_ == Kopya::acik ? acikUzanti : muhurluUzanti);
    // If the move fails, the owner stays as it was, and later copies still go to the old folder.
    if (dosyaAdi_.isEmpty() ||
        (klasorHazirla(yeni.path()) && QFile::rename(eski.filePath(dosya), yeni.filePath(dosya))))
        sahip_ = kullaniciId;
}

Gorev<void> KurtarmaKopyasi::birazdanYaz()
{
    co_await ortam_.saat.bekle(gecikmeMs);
    yaz();
    // The keyring may open, or the disk have room again.
    for (;;) {
        // A sealed copy ends the retries; an open or missing one is tried again after every 30
        // seconds.
        co_await ortam_.saat.bekle(yenidenDenemeMs);
        if (kopya_ == Kopya::muhurlu)
            co_return;
        yaz();
    }
}

void KurtarmaKopyasi::yaz()
{
    // Without new edits there is still work when the earlier copy is open or missing: this is how
    // the retries get through.
    if (!std::exchange(geride_, false) && (dosyaAdi_.isEmpty() || kopya_ == Kopya::muhurlu))
        return;
    if (dosyaAdi_.isEmpty())
        dosyaAdi_ = QUuid::createUuid().toString(QUuid::Id128);
    const QString yer = klasor(ortam_, sahip_);
    const std::shared_ptr depo = ortam_.kaynakDeposu.servisler().sifreliDepo(yer);
    // What the job needs of the model is copied here, so later edits don't reach into the write.
    yazici_.start([this, depo, yer, ad = dosyaAdi_, baslik = model_.baslik(), denendi = gonderimDenendi_,
                   belge = model_.belge()] {
        // Set first, so that an exception leaves it standing.
        kopya_ = Kopya::eksik;
        try {
            kopya_ = kopyaYaz(*depo, yer, ad, paketle(baslik, denendi, belge));
            if (kopya_ == Kopya::eksik)
                qWarning("A document's recovery copy could not be written");
        } catch (const std::exception& hata) {
            qWarning("A document's recovery copy could not be made: %s", hata.what());
        }
    });
}

bool KurtarmaKopyasi::hemenYaz()
{
    yaz();
    yazici_.waitForDone();
    // An open copy counts as success too; only a missing one doesn't.
    return kopya_ != Kopya::eksik;
}

void KurtarmaKopyasi::sil()
{
    geride_ = false;
    bekleme_.iptal();
    if (dosyaAdi_.isEmpty())
        return;
    // A write still under way could bring the file back after its deletion.
    yazici_.waitForDone();
    DosyaDeposu dosyalar(klasor(ortam_, sahip_));
    for (const QString& uzanti : {muhurluUzanti, acikUzanti})
        dosyalar.sil(dosyaAdi_ + uzanti);
    dosyaAdi_.clear();
    // Nothing is left to retry, and the next copy gets a new name.
    kopya_ = Kopya::muhurlu;
}

} // namespace kovenar::arayuz
