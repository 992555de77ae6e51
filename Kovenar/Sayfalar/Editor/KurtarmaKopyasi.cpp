#include "Kovenar/Sayfalar/Editor/KurtarmaKopyasi.h"

#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <QDir>
#include <QUuid>

namespace kovenar::arayuz {

namespace {

// After the automatic save, which mostly makes a copy needless.
constexpr qint64 gecikmeMs = 3'000;
const QString uzanti = u".enc"_s;

QString klasor(const ArayuzOrtami& ortam, const QString& sahip)
{
    const QString kok = ortam.tercihler.klasor() + u"/Kurtarma"_s;
    return sahip.isEmpty() ? kok : kok + u'/' + onaltilikYaz(sha256(sahip.toUtf8())).left(32);
}

// The title, a zero byte, the document.
QByteArray paketle(QString baslik, const uyap::UdfBelge& belge)
{
    return baslik.remove(QChar(0)).toUtf8() + '\0' + UdfDosyasi::paketle(belge);
}

} // namespace

QList<KurtarmaKopyasi::Kalan> KurtarmaKopyasi::kalanlar(const ArayuzOrtami& ortam)
{
    QList<Kalan> sonuc;
    for (const QString& sahip : QSet{QString(), ortam.model.kullaniciId()}) {
        const QString yer = klasor(ortam, sahip);
        for (const QString& ad : QDir(yer).entryList({u'*' + uzanti}, QDir::Files)) {
            const QByteArray veri = ortam.kaynakDeposu.servisler().sifreliDepo(yer)->oku(ad).veri;
            const qsizetype ayrac = veri.indexOf('\0');
            if (auto belge = uyap::UdfBelgeOkuyucu::okuUdf(veri.mid(ayrac + 1)))
                sonuc.append({sahip, ad, QString::fromUtf8(veri.left(ayrac)), *std::move(belge)});
        }
    }
    return sonuc;
}

KurtarmaKopyasi::KurtarmaKopyasi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model)
    : ortam_(ortam)
    , model_(model)
    , sahip_(ortam.model.kullaniciId())
{
    // One thread keeps the order.
    yazici_.setMaxThreadCount(1);
    connect(&model, &BelgeEditoruModeli::duzenlendi, this, [this] {
        geride_ = true;
        bekleme_.degistir(birazdanYaz());
    });
    connect(&model, &BelgeEditoruModeli::degisti, this, [this] {
        if (model_.kayit() == BelgeEditoruModeli::KayitDurumu::kaydedildi)
            sil();
    });
}

void KurtarmaKopyasi::devral(const Kalan& kalan)
{
    const QString kullaniciId = std::exchange(sahip_, kalan.sahip);
    dosyaAdi_ = kalan.dosyaAdi;
    sahipAyarla(kullaniciId);
}

void KurtarmaKopyasi::sahipAyarla(const QString& kullaniciId)
{
    if (kullaniciId == sahip_)
        return;
    yazici_.waitForDone();
    const QDir eski(klasor(ortam_, sahip_)), yeni(klasor(ortam_, kullaniciId));
    if (dosyaAdi_.isEmpty() ||
        (klasorHazirla(yeni.path()) && QFile::rename(eski.filePath(dosyaAdi_), yeni.filePath(dosyaAdi_))))
        sahip_ = kullaniciId;
}

Gorev<void> KurtarmaKopyasi::birazdanYaz()
{
    co_await ortam_.saat.bekle(gecikmeMs);
    yaz();
}

void KurtarmaKopyasi::yaz()
{
    // The keyring may have been unlocked since, or the disk have room again.
    if (!std::exchange(geride_, false) && (dosyaAdi_.isEmpty() || !yazilamadi_))
        return;
    if (dosyaAdi_.isEmpty())
        dosyaAdi_ = QUuid::createUuid().toString(QUuid::Id128) + uzanti;
    const std::shared_ptr depo = ortam_.kaynakDeposu.servisler().sifreliDepo(klasor(ortam_, sahip_));
    yazici_.start([this, depo, ad = dosyaAdi_, baslik = model_.baslik(), belge = model_.belge()] {
        yazilamadi_ = true;
        try {
            yazilamadi_ = !depo->yaz(ad, paketle(baslik, belge));
            if (yazilamadi_)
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
    return !yazilamadi_;
}

void KurtarmaKopyasi::sil()
{
    geride_ = false;
    bekleme_.iptal();
    if (dosyaAdi_.isEmpty())
        return;
    yazici_.waitForDone();
    DosyaDeposu(klasor(ortam_, sahip_)).sil(std::exchange(dosyaAdi_, {}));
}

} // namespace kovenar::arayuz
