#pragma once

#include "KovenarHizmetler/Arsiv/ArsivDiski.h"
#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarTemel/Gorev/IsParcacigi.h"

#include <QMap>

namespace kovenar::hizmet {

// What the portals answered, encrypted on this computer, for each identity. Used on the main thread; the
// files are worked on by a thread of its own, one operation after the other. Nothing fails: what cannot be
// read is missing, and a write tells whether it was taken. A write or a deletion begins when it is called
// and runs to its end, whatever becomes of its caller.
class YerelArsiv
{
public:
    // A document to look for, with its `ArsivKurallari::Belge::kunye`.
    struct Aranan
    {
        QString ad;
        JSONDegeri::Nesne kunye = {};
    };

    YerelArsiv(QString kok, SaatPortu& saat, ArsivDiski::AnahtarSaglayici anahtarSaglayici,
               ArsivDiski::DepoFabrikasi depoFabrikasi);

    const QString& kok() const { return kok_; }
    // Whether the key can be had.
    Gorev<bool> kullanilabilir();
    const ArsivAyarlari& ayarlar() const { return durum_.ayarlar; }
    void ayarlariDegistir(ArsivAyarlari ayarlar);
    bool saklaniyor(ArsivVerisi veri) const;

    // Wakes an observer when there may be something new to show; wake-ups do not pile up.
    Akis<std::monostate> degisiklikAkisi() { return gozlemciler_.akis(1); }
    // Every change from now on, for one consumer: the previous stream ends.
    Akis<ArsivDegisimi> degisimAkisi();
    // Told at once, with the folder or with nothing for all, when case files are about to be deleted.
    void dosyalarSilinirken(std::function<void(const std::optional<QString>&)> dinleyici);

    // Whose archives may be shown: each account has the identities that it connected last, and finds them
    // again. Without an account there are none until somebody connects.
    void hesapAyarla(const std::optional<QString>& hesap);
    // Gives the account the identities that were kept before accounts were told apart.
    void sahipsizleriVer(const QString& hesap);
    // Makes the identity the active one of its kind and answers its folder; nothing if it is no longer
    // wanted once the folder is there.
    Gorev<std::optional<QString>> kimlikKaydet(ArsivKimligi kimlik, std::function<bool()> isteniyor = {});
    Gorev<std::optional<QString>> etkinKlasor(ArsivTuru tur);
    Gorev<std::optional<ArsivEtkinKimlik>> etkinKimlik(ArsivTuru tur);
    // Until it is registered again; the second also after the program has been started anew.
    void etkinKimligiGizle(ArsivTuru tur);
    void etkinKimligiBirak(ArsivTuru tur);
    // Whether the active folder is this identity's; nothing without one.
    Gorev<std::optional<bool>> sahibininMi(ArsivTuru tur, ArsivKimligi kimlik);
    void bagliIsaretle(ArsivTuru tur, bool bagli);
    bool bagli(ArsivTuru tur) const { return bagli_.value(tur); }
    // Counts the connections of this run.
    qint64 oturumDamgasi() const { return oturumDamgasi_; }

    // JSON documents reach the disk 5 s after the last change, and 30 s after the first at the latest.
    Gorev<std::optional<JSONDegeri>> oku(QString klasor, QString ad);
    Gorev<bool> yaz(QString klasor, QString ad, JSONDegeri deger);
    // Reads, changes and writes as one step. The function runs on the archive's thread.
    Gorev<bool> guncelle(QString klasor, QString ad, ArsivDiski::Degisiklik degisiklik);
    Gorev<void> bekleyenleriYaz();

    // Counts the documents that the disk or the keyring refused.
    qint64 yazilamayanBelge() const { return yazilamayanBelge_; }
    // Binary documents are on the disk at once. Copies that are damaged, no documents or another one's count
    // as missing.
    Gorev<bool> belgeYaz(QString klasor, QString ad, ArsivBelgesi belge);
    Gorev<std::optional<ArsivBelgesi>> belgeOku(QString klasor, QString ad, JSONDegeri::Nesne kunye = {});
    // The sidecar alone; a null when there is none.
    Gorev<JSONDegeri> belgeMetasi(QString klasor, QString ad);
    Gorev<ArsivKopyasi> kopya(QString klasor, QString ad, JSONDegeri::Nesne kunye = {});
    Gorev<QList<ArsivKopyasi>> kopyalar(QString klasor, QList<Aranan> arananlar);
    // The documents of a sub-folder as "sub-folder/name", sorted; also those that wait for the disk.
    Gorev<QStringList> belgeAdlari(QString klasor, QString altKlasor);

    // For what counts over a whole archive: reads the stored documents side by side, on worker threads, and
    // hands each there to the function, with its place in `adlar`.
    Gorev<void> topluOku(QString klasor, QStringList adlar,
                         std::function<void(qsizetype, const JSONDegeri&)> islem);

    Gorev<QStringList> klasorler();
    // These two walk the disk.
    Gorev<QList<ArsivKimlikBilgisi>> kimlikler();
    Gorev<std::optional<ArsivKimlikBilgisi>> kimlikBilgisi(QString klasor);

    Gorev<void> kimlikSil(QString klasor);
    Gorev<void> turuTemizle(ArsivVerisi veri);
    Gorev<void> tumunuSil();

private:
    using Klasorler = QMap<ArsivTuru, QString>;
    struct KokDurumu
    {
        // By account; under an empty name where there are no accounts.
        QMap<QString, Klasorler> sonKimlikler;
        ArsivAyarlari ayarlar;
    };

    static KokDurumu durumuOku(const QString& kok);
    void durumuKaydet();
    void etkinleriKaydet();
    void gozlemcileriUyar() { gozlemciler_.yayinla({}); }
    void yazimPlanla();
    Gorev<void> sonraYaz(qint64 ms);

    template <class F>
    auto diskte(F islem);
    template <class T>
    Gorev<T> sonunaDek(Gorev<T> gorev);
    Gorev<std::optional<QString>> kaydet(ArsivKimligi kimlik, std::function<bool()> isteniyor);
    Gorev<bool> degistir(ArsivDegisimi degisim, std::function<bool(ArsivDiski&)> islem);
    Gorev<void> bosalt();
    Gorev<void> sil(std::function<void(ArsivDiski&)> islem);

    const QString kok_;
    SaatPortu& saat_;
    KokDurumu durum_;
    std::optional<QString> hesap_ = QString();
    Klasorler etkinler_;
    QMap<ArsivTuru, bool> bagli_;
    qint64 oturumDamgasi_ = 0;
    qint64 yazilamayanBelge_ = 0;
    std::optional<qint64> ilkBekleyen_;
    Yayin<std::monostate> gozlemciler_;
    Yayin<ArsivDegisimi> degisimler_;
    std::function<void(const std::optional<QString>&)> silmeDinleyicisi_ = [](const auto&) {};
    ArsivDiski disk_;
    IsParcacigi parcacik_;
    GorevKutusu yazimGorevi_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
