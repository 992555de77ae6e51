#pragma once

#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"
#include "KovenarTemel/Dosya/UyapDepoPortu.h"

#include <functional>
#include <map>
#include <memory>
#include <set>

namespace kovenar::hizmet {

// The archive's files: one folder for each identity, every document in it sealed. Everything here blocks
// and belongs to one thread.
class ArsivDiski
{
public:
    // Nothing while the key cannot be had.
    using AnahtarSaglayici = std::function<std::optional<QByteArray>()>;
    // The encrypted store of a folder.
    using DepoFabrikasi = std::function<std::unique_ptr<UyapDepoPortu>(const QString& klasor)>;
    // From the stored document, a null when there is none, to the new one.
    using Degisiklik = std::function<JSONDegeri(JSONDegeri)>;

    ArsivDiski(QString kok, AnahtarSaglayici anahtarSaglayici, DepoFabrikasi depoFabrikasi);

    bool kullanilabilir();
    bool klasorVar(const QString& klasor) const;
    // None without the key.
    std::optional<QString> klasoru(const ArsivKimligi& kimlik);
    // The identity's folder, once it is there with its "meta".
    std::optional<QString> kimlikKaydet(const ArsivKimligi& kimlik, qint64 simdi);
    void durumuKaydet(const QByteArray& durum);

    std::optional<JSONDegeri> oku(const QString& klasor, const QString& ad, qint64 simdi);
    // These two change the memory only, and no folder that is gone.
    bool yaz(const QString& klasor, const QString& ad, JSONDegeri deger);
    bool guncelle(const QString& klasor, const QString& ad, const Degisiklik& degisiklik, qint64 simdi);
    // False when something still waits.
    bool bekleyenleriYaz();

    bool belgeYaz(const QString& klasor, const QString& ad, ArsivBelgesi belge);
    // These two know only whole documents, and whose by this `ArsivKurallari::Belge::kunye`.
    std::optional<ArsivBelgesi> belgeOku(const QString& klasor, const QString& ad,
                                         const JSONDegeri::Nesne& kunye);
    ArsivKopyasi kopya(const QString& klasor, const QString& ad, const JSONDegeri::Nesne& kunye);
    std::optional<JSONDegeri> metaOku(const QString& klasor, const QString& ad);
    QStringList belgeAdlari(const QString& klasor, const QString& altKlasor) const;
    // The stored files for other threads, without what still waits for the disk.
    std::shared_ptr<const UyapDepoPortu> okuyucu() const { return depoFabrikasi_(kok_); }

    QStringList klasorler() const;
    // What the folder's lists tell; `olc` adds what takes a walk, from any thread.
    std::optional<ArsivKimlikBilgisi> bilgi(const QString& klasor, qint64 simdi);
    static void olc(const QString& kok, ArsivKimlikBilgisi& bilgi);

    void kimlikSil(const QString& klasor);
    void turuTemizle(ArsivVerisi veri);

    static QString durumDosyasi(const QString& kok);

private:
    struct Okuma
    {
        std::optional<JSONDegeri> deger;
        bool erisilemedi = false;
    };

    Okuma getir(const QString& yol, qint64 simdi);
    bool diskeYaz(const QString& yol, const JSONDegeri& deger);
    // Removes a document, or a folder with all below it.
    void kaldir(const QString& yol);
    UyapDepoPortu& depo();
    QString tamYol(const QString& yol) const { return kok_ + u'/' + yol; }

    const QString kok_;
    const AnahtarSaglayici anahtarSaglayici_;
    const DepoFabrikasi depoFabrikasi_;
    std::unique_ptr<UyapDepoPortu> depo_;
    std::optional<QByteArray> anahtar_;
    // By "folder/name": a folder's own few documents, and whatever waits for the disk.
    std::map<QString, JSONDegeri> onbellek_;
    std::set<QString> kirli_;
    // What cannot be read, and since when. Another key may have sealed it, and that may come back: it stays
    // where it is until something takes its place.
    std::map<QString, qint64> okunamayanlar_;
    std::optional<QByteArray> bekleyenDurum_;
};

} // namespace kovenar::hizmet
