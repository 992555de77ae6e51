#include "Kovenar/Sayfalar/Editor/KurtarmaKopyasi.h"

#include "Kovenar/Sayfalar/Belge/Indirilenler.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <QDir>
#include <QUuid>

namespace kovenar::arayuz {

namespace {

// After the automatic save, which mostly makes a copy needless.
constexpr qint64 gecikmeMs = 3'000;
// Leaves room in the 255 bytes of a file's name.
constexpr qsizetype enUzunBaslik = 50;

QString klasor(const ArayuzOrtami& ortam)
{
    return ortam.tercihler.klasor() + u"/Kurtarma"_s;
}

QString yeniDosyaAdi(const QString& baslik)
{
    return QUuid::createUuid().toString(QUuid::Id128) + u' ' + dosyaAdiTemizle(baslik.left(enUzunBaslik)) +
           u".udf"_s;
}

} // namespace

QList<KurtarmaKopyasi::Kalan> KurtarmaKopyasi::kalanlar(const ArayuzOrtami& ortam)
{
    QList<Kalan> sonuc;
    for (const QFileInfo& dosya : QDir(klasor(ortam)).entryInfoList({u"*.udf"_s}, QDir::Files)) {
        if (auto belge = uyap::UdfBelgeOkuyucu::okuUdf(DosyaDeposu(dosya.path()).oku(dosya.fileName()).veri))
            sonuc.append({dosya.fileName(), dosya.completeBaseName().section(u' ', 1), *std::move(belge)});
    }
    return sonuc;
}

KurtarmaKopyasi::KurtarmaKopyasi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model)
    : ortam_(ortam)
    , model_(model)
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

Gorev<void> KurtarmaKopyasi::birazdanYaz()
{
    co_await ortam_.saat.bekle(gecikmeMs);
    yaz();
}

void KurtarmaKopyasi::yaz()
{
    if (!std::exchange(geride_, false))
        return;
    if (dosyaAdi_.isEmpty())
        dosyaAdi_ = yeniDosyaAdi(model_.baslik());
    yazici_.start([yer = klasor(ortam_), ad = dosyaAdi_, belge = model_.belge()] {
        try {
            if (!DosyaDeposu(yer).yaz(ad, UdfDosyasi::paketle(belge)))
                qWarning("A document's recovery copy could not be written");
        } catch (const std::exception& hata) {
            qWarning("A document's recovery copy could not be made: %s", hata.what());
        }
    });
}

void KurtarmaKopyasi::hemenYaz()
{
    yaz();
    yazici_.waitForDone();
}

void KurtarmaKopyasi::sil()
{
    geride_ = false;
    bekleme_.iptal();
    if (dosyaAdi_.isEmpty())
        return;
    yazici_.waitForDone();
    DosyaDeposu(klasor(ortam_)).sil(std::exchange(dosyaAdi_, {}));
}

} // namespace kovenar::arayuz
